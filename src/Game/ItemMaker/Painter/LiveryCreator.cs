using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>
/// The painter. The working texture lies on a flat quad with the brush cursors over it; a camera draws both into the canvas texture that
/// the model wears. It runs before the colour pickers, so that it still sees them dragged in the frame of the release.
/// </summary>
[HookOrder(-1)]
public partial class LiveryCreator : Script
{
    public const int CanvasSide = 2048;

    private static readonly Color s_blank = new(1, 1, 1, 0);
    private static readonly Color s_unpainted = new(0.9f, 0.9f, 0.9f);

    public Camera sceneCamera = null!;
    public Camera canvasCam = null!;
    public Transform brushContainer = null!;
    public BrushCursor brushCursor = null!;
    public BrushCursor mirrorBrush = null!;
    public Material baseMaterial = null!;
    public Transform locatonCreate = null!;

    /// <summary>The mirrored ray runs from the first to the second.</summary>
    public Transform mirrorPoint = null!, mirrorTouchPoint = null!;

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

    /// <summary>What strokes, fills and undo change. An imported picture is the working texture only until the first of those.</summary>
    private Texture _texTest = null!;

    /// <summary>A stroke has been pressed, and its end is not in the history yet.</summary>
    private bool _validClick;

    private bool _isPressOnInterface;

    /// <summary>An import or a new start hides the last entry of the history, which undo shows again before it goes further back.</summary>
    private bool _isLastHidden;

    /// <summary>Where the canvas texture lags behind the working texture.</summary>
    private readonly List<Rect> _staleAreas = new(64);

    public UndoHistory undoTex { get; } = new();

    /// <summary>There is paint that would be lost on leaving.</summary>
    public bool HasUnsavedPaint { get; private set; }

    public bool isMouseOverUI => Pointer.IsOverInterface;

    public ModelHandle Model => modelManager.modelList[indexModel];

    public Texture WorkingTexture
    {
        get => baseMaterial.MainTexture!;
        set
        {
            var before = baseMaterial.MainTexture;
            if (before != value && before != _texTest) before?.Dispose();
            baseMaterial.MainTexture = value;
            _isLastHidden |= value != _texTest;
            HasUnsavedPaint |= value != _texTest;
            _staleAreas.Clear();
            _staleAreas.Add(new Rect(0, 0, CanvasSide, CanvasSide));
        }
    }

    // The last frame counts too: a quick hand moves far in it.
    private bool IsPainting =>
        (Input.IsHeld(Key.Mouse0) || Input.IsReleased(Key.Mouse0)) && !IsShapingBrush && !_isPressOnInterface;

    private static bool IsShapingBrush => Input.IsHeld(Key.LeftShift) || Input.IsHeld(Key.LeftControl);

    protected override void OnFirstFrame()
    {
        FileDialogs.Saved.Add(this, onSaveFileComplete);
        modelManager = Find.First<ModelManager>()!;
        indexModel = modelManager.index;
        Model.Shape.Show(locatonCreate.Position);
        Model.LoadTexturesOfModel();

        canvasTexture = new RenderTarget(CanvasSide, CanvasSide, "Canvas");
        canvasCam.Target = canvasTexture;
        canvasMaterial = Model.material;
        canvasMaterial.MainTexture = canvasTexture.Texture;
        canvasMaterial.Color = s_unpainted;
        _texTest = new Texture(new Picture(CanvasSide, CanvasSide, s_blank)) { HasSmallCopies = false };
        WorkingTexture = _texTest;
        SetBrushColor(new Color(1, 1, 1, 0.5f));
    }

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Mouse0)) HandlePress();
        if (decalPaintPicker.IsDragged) FollowDecalPicker();
        if (bodyPaintPicker.IsDragged) FollowBodyPicker();
        if (!Focus.IsInWindow) ReadKeys();

        ShapeCursors();
        if (IsPainting) Stroke();
        else PlaceCursors(Input.PointerPosition);

        if (Input.IsReleased(Key.Mouse0) && !IsShapingBrush && !isMouseOverUI) Release();
    }

    // Drawing all four million texels in every frame would halve the frame rate without a GPU.
    protected override void OnLateFrame()
    {
        const int paper = 1 << Layers.Painting;
        const int withCursors = paper | 1 << Layers.PaintingCursor;
        if (_staleAreas.Count == 0 && !brushCursor.HasChanged && !mirrorBrush.HasChanged) return;

        foreach (var area in _staleAreas) canvasCam.RenderArea(canvasTexture, area, paper);
        canvasCam.RenderArea(canvasTexture, brushCursor.DrawnArea, paper);
        canvasCam.RenderArea(canvasTexture, mirrorBrush.DrawnArea, paper);
        canvasCam.RenderArea(canvasTexture, brushCursor.MarkDrawn(), withCursors);
        canvasCam.RenderArea(canvasTexture, mirrorBrush.MarkDrawn(), withCursors);
        _staleAreas.Clear();
    }

    // The material outlives the scene.
    protected override void OnDestroy()
    {
        if (canvasTexture == null) return;

        canvasMaterial.Color = Color.White;
        canvasMaterial.MainTexture = null;
        canvasTexture.Dispose();
        WorkingTexture.Dispose();
        _texTest.Dispose();
    }

    public void OnMirrorFeature()
    {
        isOnMirror = !isOnMirror;
        mirrorHighLight.IsLit = isOnMirror;
    }

    /// <summary>
    /// Gives the body picker's colour to the background, which is whatever has the colour of the corner; with its switch
    /// <see cref="BodyPaintPicker.overwrite"/>, to the marks as well.
    /// </summary>
    public void bodypaintFinal()
    {
        var picture = TakeCanvas();
        if (bodyPaintPicker.overwrite) picture.Fill(bodyPaintPicker.resultColor);
        else picture.Replace(picture[1, 1], bodyPaintPicker.resultColor);

        ShowCanvas();
        Remember(picture);
        canvasMaterial.Color = Color.White;
    }

    public void Undo()
    {
        if ((_isLastHidden ? undoTex.Last : undoTex.StepBack()) is not { } before) return;

        _isLastHidden = false;
        before.Pixels.CopyTo(_texTest.Picture!.Pixels);
        ShowCanvas();
        HasUnsavedPaint = true;
    }

    /// <summary>The history stays as it is.</summary>
    public void ClearCanvas()
    {
        _texTest.Picture!.Fill(s_blank);
        ShowCanvas();
        _isLastHidden = true;
        HasUnsavedPaint = false;
    }

    private void HandlePress()
    {
        _isPressOnInterface = isMouseOverUI;
        if (!isMouseOverUI) listTexReplay.SetActive(false);
    }

    private void FollowDecalPicker()
    {
        SetBrushColor(decalPaintPicker.resultColor.WithAlpha(0.5f));
        sampleColor.saveColor1.Color = decalPaintPicker.resultColor;
        if (Input.IsReleased(Key.Mouse0)) decalColorReUse.SetColorElementDecal(decalPaintPicker.resultColor);
    }

    // While the button is down the whole model shows the colour; the texture is filled once, at the release.
    private void FollowBodyPicker()
    {
        var color = bodyPaintPicker.resultColor;
        if (!Input.IsReleased(Key.Mouse0))
        {
            if (canvasMaterial.MainTexture != null) canvasMaterial.MainTexture = null;
            canvasMaterial.Color = color;
            return;
        }

        bodypaintFinal();
        colorReUseManager.SetColorElement(color);
        sampleColor.Take(color);
        canvasMaterial.MainTexture = canvasTexture.Texture;
    }

    private void ReadKeys()
    {
        if (Input.IsReleased(Key.Z)) Undo();
        ReadBrushShape();
    }

    private void Release()
    {
        if (sampleColor.isSampleColor)
        {
            if (brushCursor.IsOnModel && !_isPressOnInterface) sampleColor.GetSampleColor(brushCursor.Spot, baseMaterial);
        }
        else if (_validClick && !Input.IsReleased(Key.R))
        {
            Remember(TakeCanvas());
            _validClick = false;
        }
    }

    private void Remember(Picture canvas)
    {
        undoTex.Add(canvas);
        _isLastHidden = false;
        HasUnsavedPaint = true;
    }

    /// <summary>The working texture as a picture of the canvas's size that may be changed.</summary>
    private Picture TakeCanvas()
    {
        var canvas = _texTest.Picture!;
        if (WorkingTexture == _texTest) return canvas;

        Stamp.Stretch(WorkingTexture.Picture!, canvas);
        ShowCanvas();
        return canvas;
    }

    private void MarkStale(Rect area)
    {
        for (var i = 0; i < _staleAreas.Count; i++)
        {
            if (!_staleAreas[i].Overlaps(area)) continue;

            _staleAreas[i] = _staleAreas[i].With(area);
            return;
        }

        _staleAreas.Add(area);
    }

    private void ShowCanvas()
    {
        _texTest.Apply();
        WorkingTexture = _texTest;
    }
}
