/*
 * Runs the painter frame by frame: pressing the mouse button starts a drag, its deed decides what
 * the pointer's movement does, and letting go ends it. OnFirstFrame ties the chosen model's
 * material to the canvas render target; from then on OnFrame paints or moves the brush. Places
 * that need redrawing collect in _staleAreas, which OnLateFrame renders into the canvas texture
 * and then empties. OnDestroy takes the canvas off the material again.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>
/// The painter. The working texture lies on a flat quad with the brush cursors over it; a camera draws both into the canvas texture that
/// the model wears. It runs before its tools, which look at the model's material in their first frame.
/// </summary>
[HookOrder(-1)]
public partial class LiveryCreator : Script
{
    public const int CanvasSide = 2048;

    public Camera sceneCamera = null!;
    public Camera canvasCam = null!;
    public Transform brushContainer = null!;
    public BrushCursor brushCursor = null!;
    public BrushCursor mirrorBrush = null!;
    public Material baseMaterial = null!;
    public Transform locatonCreate = null!;

    public SceneObject listTexReplay = null!;
    public SceneObject ConfirmWindow = null!;
    public Choice mirrorHighLight = null!;

    public BodyPaintPicker bodyPaintPicker = null!;
    public DecalPaintPicker decalPaintPicker = null!;
    public ColorReUseManager colorReUseManager = null!;
    public DecalColorReUse decalColorReUse = null!;
    public SampleColor sampleColor = null!;

    /// <summary>The picture that <see cref="ColorReUseManager.LoadColorReUse"/> loads.</summary>
    public string pathLoad = "";

    public ModelManager modelManager = null!;
    public int indexModel;
    public Material canvasMaterial = null!;
    public RenderTarget canvasTexture = null!;
    public bool isOnMirror;

    private PaintSurface _surface = null!;
    private BrushDrag? _drag;

    public bool isMouseOverUI => Pointer.IsOverInterface;

    /// <summary>
    /// Usable only once OnFirstFrame has set modelManager and indexModel.
    /// </summary>
    public ModelHandle Model => modelManager.modelList[indexModel];

    protected override void OnFirstFrame()
    {
        FileDialogs.Saved.Add(this, onSaveFileComplete);
        modelManager = Find.First<ModelManager>()!;
        indexModel = modelManager.index;
        Model.Shape.Show(locatonCreate.Position);
        _surface = Model.Shape.MakeSurface();

        // The render target and canvasMaterial must exist before OpenCanvas, which puts the one on
        // the other.
        canvasTexture = new RenderTarget(CanvasSide, CanvasSide, "Canvas");
        canvasCam.Target = canvasTexture;
        canvasMaterial = Model.material;
        OpenCanvas();
        SetBrushColor(new Color(1, 1, 1, 0.5f));
    }

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Mouse0)) BeginDrag();
        if (!Focus.IsInWindow) ReadKeys();

        if (_drag?.Deed == BrushDeed.Resize) Resize(_drag);
        if (_drag?.Deed == BrushDeed.Turn) controlRot = _drag.ValueAt(Input.PointerPosition, rotateSensitivity);

        if (_drag?.Deed == BrushDeed.Paint) Paint(_drag);
        else PlaceBrush(Input.PointerPosition);

        // Comes last, so that the frame of the release still paints, resizes or turns, and a
        // colour is picked where PlaceBrush has just put the cursor.
        if (!Input.IsHeld(Key.Mouse0)) EndDrag();
    }

    // Drawing all four million texels in every frame would halve the frame rate without a GPU.
    protected override void OnLateFrame()
    {
        const int layers = 1 << Layers.Painting | 1 << Layers.PaintingCursor;
        var isSeen = _drag?.Deed != BrushDeed.Paint && !sampleColor.isSampleColor;
        // Both cursors get the list before the loop below, so that areas they add are rendered in
        // this same frame.
        brushCursor.Draw(_surface, isSeen, _staleAreas);
        mirrorBrush.Draw(_surface, isSeen, _staleAreas);
        foreach (var area in _staleAreas) canvasCam.RenderArea(canvasTexture, area, layers);
        _staleAreas.Clear();
    }

    // The material outlives the scene.
    protected override void OnDestroy()
    {
        // Null if the first frame never came; then the material and the textures below aren't set
        // either.
        if (canvasTexture == null) return;

        canvasMaterial.Color = Color.White;
        canvasMaterial.MainTexture = null;
        canvasTexture.Dispose();
        // While an imported picture is shown, this is another texture than _texTest, and both have
        // to go.
        WorkingTexture.Dispose();
        _texTest.Dispose();
    }

    public void OnMirrorFeature()
    {
        isOnMirror = !isOnMirror;
        mirrorHighLight.IsLit = isOnMirror;
    }

    private void BeginDrag()
    {
        if (isMouseOverUI) return;

        listTexReplay.SetActive(false);
        var start = Input.PointerPosition;
        // Shift goes before Ctrl, and both go before the eyedropper: with Shift held, a drag
        // resizes the brush even while a colour is to be picked. Resize and Turn take along the
        // value they start from.
        _drag = Input.IsHeld(Key.LeftShift) ? new BrushDrag(BrushDeed.Resize, start, sizeSlider)
            : Input.IsHeld(Key.LeftControl) ? new BrushDrag(BrushDeed.Turn, start, controlRot)
            : new BrushDrag(sampleColor.isSampleColor ? BrushDeed.PickColor : BrushDeed.Paint, start);
    }

    private void EndDrag()
    {
        // The colour is taken on release, not on the press, so the pointer can still be moved to
        // the right spot. Without a mark under the cursor nothing is picked.
        if (_drag?.Deed == BrushDeed.PickColor && brushCursor.Mark != null) sampleColor.GetSampleColor(brushCursor.Spot, baseMaterial);
        _drag = null;
    }

    private void ReadKeys()
    {
        if (Input.IsReleased(Key.Z)) Undo();
        StretchBrush();
    }
}
