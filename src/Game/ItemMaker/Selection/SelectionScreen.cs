/*
 * Builds the screen for choosing a model and wires its components together. The constructor gives
 * the model manager and the canvas manager a reference to each other, then adds the panels, whose
 * buttons call into the components. A chosen model ends up in the model manager, which marks the
 * thumbnails stale and raises ModelShown. After construction the work is done by the components,
 * not by this object.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The screen of "Model Selection": models at the left, kinds below, stored textures at the right.</summary>
public sealed class SelectionScreen
{
    private readonly ModelManager _models = new SceneObject("Model manager").Add<ModelManager>();
    private readonly Widget _edges = StudioScreen.Add();
    private readonly CanvasManager _canvas;

    private SelectionScreen(Transform showSpot)
    {
        _canvas = _edges.Object.Add<CanvasManager>();
        _canvas.modelManager = _models;
        _models.canvasManager = _canvas;
        _models.loactionCreateModel = showSpot;

        _edges.AddTitle("Choose a model", _canvas.LoadMenuScene);
        _edges.AddTopButtons(row =>
        {
            row.AddButton("Try on", _canvas.LoadWardrobeScene, icon: Icons.Hanger);
            // This is the one way out that keeps the model manager, which carries the chosen model
            // into the painter; the other two destroy it on leaving.
            row.AddButton("Paint", _canvas.LoadScene, ButtonKind.Primary, Icons.Brush).Wide(180);
        });
        _edges.AddArrows(_canvas.SwitchModelLeftButton, _canvas.SwitchModelRightButton);
        // The model row has to be there before the kinds, since each kind button takes it from the
        // model manager.
        AddModels();
        AddKinds();
        AddTextures();
    }

    public static void Add(Transform showSpot) => _ = new SelectionScreen(showSpot);

    private void AddModels()
    {
        var panel = _edges.AddSidePanel().At(32, 128);
        var title = panel.AddLabel("", TextStyle.Heading3);
        // The heading follows the model that is shown, whichever button or arrow led to it, so the
        // kind buttons need not set it.
        _models.ModelShown.Add(title, model => title.Text = Languages.Translate(StudioScreen.NameOf(model.modelType)));

        var row = panel.Object.Add<ButtonSelectManager2>();
        _models.buttonSelectManager2 = row;
        row.contentSelectButton = panel.AddModelGrid();
        row.canvasManager = _canvas;
    }

    private void AddKinds()
    {
        // The bar starts at 32 - 300 = -268, out of sight below the edge. The canvas manager's
        // drawer has a way of 300, which brings it to 32, so the two numbers must change together.
        var bar = _edges.AddToolBar().At(Spot.Bottom, 0, 32 - 300);
        _canvas.ListModelTypeCanvas = bar;
        var row = bar.Object.Add<ButtonSelectManager>();
        row.contentSelectButton = bar;
        row.canvasManager = _canvas;
        foreach (var kind in Enum.GetValues<ModelType>())
        {
            var choice = bar.AddKind(kind);
            var button = choice.Object.Add<ModelTypeSelection>();
            button.modelTypeButton = kind;
            button.highLight = choice;
            button.modelManager = _models;
            button.buttonSelectManager = row;
            button.buttonSelectManager2 = _models.buttonSelectManager2!;
            choice.Clicked.Add(button.OnUpdateModelType);
            // Added directly and not through AddElementForButtonSelects, which would also make
            // this row the canvas manager's, and the arrows would then no longer step through the
            // models.
            row.imageButtons.Add(choice);
        }

        _edges.AddButton("Kinds", _canvas.OnListModelTypeAnimation, icon: Icons.Grid).At(Spot.BottomLeft, 32, 36);
        // isOnListModelType starts as false, so the first call of this toggle slides the bar out
        // and the next one slides it back.
        Opening.Add(_canvas.OnListModelTypeAnimation);
    }

    private void AddTextures()
    {
        var thumbnails = _edges.Object.Add<TextureLoadManager>();
        _models.textureLoadManager = thumbnails;
        thumbnails.modelManager = _models;

        var panel = _edges.AddSidePanel().At(Spot.BottomRight, 32, 128);
        thumbnails.TextureView = panel.Object;
        panel.AddLabel("Saved textures", TextStyle.Heading3);
        var grid = panel.AddThumbnailGrid();
        // Each button passes on its own i, so a button's place in this array is also the index of
        // the texture it selects.
        thumbnails.textureArrayButton =
        [
            .. Enumerable.Range(0, TextureLoadManager.ThumbnailCount)
                .Select(i => grid.AddChoice($"Texture {i}", () => thumbnails.SelectTexture(i))),
        ];

        _edges.AddButton("My textures", thumbnails.EnableTextureView, icon: Icons.Image).At(Spot.BottomRight, 32, 36);
    }
}
