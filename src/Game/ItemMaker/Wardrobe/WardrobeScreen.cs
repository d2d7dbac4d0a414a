/*
 * Builds the wardrobe screen in one go, in the constructor, which Add calls. It puts two managers
 * on the root widget, links them to each other, then adds the panels and stores their widgets in
 * the managers' fields. After that clicks go straight to the managers; only saving and the
 * switches pass through a method here. The order counts: AddTextures, the photo screen and the
 * opening step read what earlier steps have stored.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The screen of "Wardrobe": models at the left, their textures at the right, kinds below.</summary>
public sealed class WardrobeScreen
{
    /// <summary>
    /// The root of the screen, made before the constructor's body runs. The managers, the models
    /// panel and the popups hang here; the other panels hang on _base inside it.
    /// </summary>
    private readonly Widget _edges = StudioScreen.Add();
    private readonly Widget _base;
    private readonly ModelEditManager _wardrobe;
    private readonly ListTextureManager _textures;

    private WardrobeScreen(MaterialManager materials, Mannequin mannequin, CameraPhoto photo)
    {
        _base = _edges.AddWidget<Widget>("Wardrobe").Fill();
        _wardrobe = _edges.Object.Add<ModelEditManager>();
        mannequin.HandTo(_wardrobe);
        _wardrobe.materialManager = materials;
        _wardrobe.listTextureManager = _edges.Object.Add<ListTextureManager>();
        _textures = _wardrobe.listTextureManager;
        // The managers point at each other. SelectTypeEquip reaches the textures through
        // modelEditManager.listTextureManager, so both links must stand before a button can be
        // pressed.
        _textures.modelEditManager = _wardrobe;
        _textures.materialManager = materials;

        // The delegate takes the object that _textures holds at this moment, so the field must be
        // set above.
        _base.AddTitle("Wardrobe", _textures.LoadSceneModelSelection);
        _base.AddTopButtons(row =>
        {
            row.AddButton("Save outfit", SaveOutfit, icon: Icons.Save);
            row.AddButton("Pose and photo", photo.EnableCameraPhoto, ButtonKind.Primary, Icons.Camera);
        });
        _base.AddArrows(_wardrobe.SwitchModelToLeft, _wardrobe.SwitchModelToRight);
        // Comes before AddTextures, which reads modelCanvasManager.ModelsList for the notice.
        AddModels();
        AddTextures();
        AddSwitches();
        AddKinds();

        photo.canvasBase = _base.Object;
        // The models panel hangs on _edges and not on _base, so canvasBase does not include it and
        // it is handed over separately.
        photo.CanvasModel = _wardrobe.modelCanvasManager.ModelsList;
        PhotoScreen.Add(_edges, photo, mannequin);
        // Index 0 exists only once AddKinds has filled the list. It is the kind with the lowest
        // value in ModelType. Its handler reads currentEquip.material, so that kind's model must
        // be set before the handler runs.
        Opening.Add(_textures.ButtonSwitchModelType[0].OnLoadTextureOfType);
    }

    /// <summary>
    /// The instance is dropped here on purpose: the "Save outfit" button's handler refers to it.
    /// </summary>
    public static void Add(MaterialManager materials, Mannequin mannequin, CameraPhoto photo) =>
        _ = new WardrobeScreen(materials, mannequin, photo);

    private void SaveOutfit()
    {
        // When SaveWardrobe returns false, this method shows nothing.
        if (_textures.SaveWardrobe()) Toasts.ShowGood("Outfit saved");
    }

    private void AddModels()
    {
        var panel = _edges.AddSidePanel().At(32, 128);
        var list = _edges.Object.Add<ModelCanvasManager>();
        _wardrobe.modelCanvasManager = list;
        list.modelEditManager = _wardrobe;
        list.ModelsList = panel.Object;
        list.title = panel.AddLabel("", TextStyle.Heading3);
        list.contentModelSelectButton = panel.AddModelGrid();
    }

    private void AddTextures()
    {
        var panel = _base.AddSidePanel().At(Spot.TopRight, 32, 128);
        panel.AddRow(0, row =>
        {
            row.AddLabel("Textures", TextStyle.Heading3).Growing();
            row.AddButton("", _textures.OnDeleteTextureWindow, icon: Icons.Trash).Sized(48, 48).Named("Delete texture");
        });
        _textures.TextureView = panel.Object;
        _textures.containTextrues = panel.AddThumbnailList(height: 204);

        var notice = _edges.Object.Add<CanvasBaseAnimation>();
        _textures.canvasBaseAnimation = notice;
        notice.CannotDeletePopup = _edges.AddNotice("The original texture can't be deleted");
        notice.SelectModelsSwitch = _wardrobe.modelCanvasManager.ModelsList;
        _textures.confirmDeleteTexutre = _edges.AddQuestion("Delete this texture?", "It can't be brought back.", Icons.Trash, answers =>
        {
            answers.AddButton("Delete", _textures.ConfirmDelete, ButtonKind.Danger);
            answers.AddButton("Cancel", _textures.DontDelete);
        });
    }

    private void AddSwitches()
    {
        // The textures panel starts at 128 from the same corner, which leaves it 338 (466 - 128)
        // for its heading row and the list of 204. A taller list means moving this panel too.
        var panel = _base.AddSidePanel().At(Spot.TopRight, 32, 466);
        panel.AddLabel("Show", TextStyle.Heading3);
        AddSwitch(panel, "Hat", _wardrobe.UpdateIsEnableHead);
        AddSwitch(panel, "Glasses", _wardrobe.UpdateIsEnableGlasses);
        AddSwitch(panel, "Pet", _wardrobe.UpdateStatePet);
        AddSwitch(panel, "Vehicle", _wardrobe.UpdateStateVehicle);
        var help = App.IsMobile ? TouchKeys.AddTo(_base).AddMode("Turn the camera", Icons.TurnRight, Key.Mouse1)
            : _base.AddKeyHelp(("Turn the camera", ["Right drag"]), ("Front, side, top", ["1", "2", "3"]));
        help.At(Spot.BottomRight, 32, 32);
    }

    private static void AddSwitch(Column panel, string name, Action flip) => panel.AddRow(0, row =>
    {
        row.AddLabel(name, TextStyle.Label).Growing();
        var toggle = row.AddWidget<Toggle>($"Show {name}");
        // Set before the handler is added, and silently, so that building the screen flips
        // nothing. The handler drops the toggle's new value, so flip must keep its own state, and
        // that has to begin as shown.
        toggle.SetSilently(true);
        toggle.Changed.Add(_ => flip());
    });

    private void AddKinds()
    {
        var bar = _base.AddToolBar().At(Spot.Bottom, 0, 32);
        var lights = bar.Object.Add<ModelSwitchManager>();
        foreach (var kind in Enum.GetValues<ModelType>())
        {
            var choice = bar.AddKind(kind);
            var button = choice.Object.Add<SelectTypeEquip>();
            button.modelType = kind;
            button.highLight = choice;
            button.modelEditManager = _wardrobe;
            button.modelSwitchManager = lights;
            choice.Clicked.Add(button.OnLoadTextureOfType);
            // Positions here follow the rising order of ModelType. They equal
            // SelectTypeEquip.indexButton only while the enum's values run 0, 1, 2 and so on
            // without a gap.
            lights.highLightModelSwitchButton.Add(choice);
            _textures.ButtonSwitchModelType.Add(button);
        }
    }
}
