using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

public partial class LiveryCreator
{
    private static readonly Color s_blank = new(1, 1, 1, 0);
    private static readonly Color s_unpainted = new(0.9f, 0.9f, 0.9f);

    /// <summary>What strokes and fills change. An imported picture is the working texture only until the first of those.</summary>
    private Texture _texTest = null!;

    /// <summary>Where the canvas texture lags behind the working texture.</summary>
    private readonly List<Rect> _staleAreas = new(64);

    private Color _tint = s_unpainted;

    // Each step has its number. With 0, and with the step that was stored last, nothing would be lost.
    private int _step, _storedStep, _lastStep;

    public UndoHistory undoTex { get; } = new();

    /// <summary>There is paint that would be lost on leaving.</summary>
    public bool HasUnsavedPaint => _step != 0 && _step != _storedStep;

    /// <summary>Setting it is a step that undo takes back.</summary>
    public Texture WorkingTexture
    {
        get => baseMaterial.MainTexture!;
        set
        {
            BeginStep();
            Show(value);
        }
    }

    /// <summary>
    /// Gives the body picker's colour to the background, which is whatever has the colour of the corner; with its switch
    /// <see cref="BodyPaintPicker.overwrite"/>, to the marks as well.
    /// </summary>
    public void bodypaintFinal()
    {
        BeginStep();
        var picture = TakeCanvas();
        if (bodyPaintPicker.overwrite) picture.Fill(bodyPaintPicker.resultColor);
        else picture.Replace(picture[1, 1], bodyPaintPicker.resultColor);

        ShowCanvas();
        Tint(Color.White);
    }

    /// <summary>Whether the background has this colour.</summary>
    public bool IsFilledWith(Color color) => WorkingTexture.Picture![1, 1].ToHex() == color.ToHex();

    public void ClearCanvas()
    {
        BeginStep();
        _texTest.Picture!.Fill(s_blank);
        ShowCanvas();
        Tint(s_unpainted);
        _step = 0;
    }

    public void Undo()
    {
        if (undoTex.TakeLast() is not { } before) return;

        _step = before.Step;
        Tint(before.Tint);
        if (before.Picture is not { Width: CanvasSide, Height: CanvasSide })
        {
            Show(new Texture(before.Picture));
            return;
        }

        before.Picture.Pixels.CopyTo(_texTest.Picture!.Pixels);
        undoTex.Reuse(before.Picture);
        ShowCanvas();
    }

    /// <summary>The whole model in one colour, while that is being picked; null shows the painting again.</summary>
    public void ShowPlain(Color? color)
    {
        canvasMaterial.MainTexture = color == null ? canvasTexture.Texture : null;
        canvasMaterial.Color = color ?? _tint;
    }

    // Who has chosen an earlier painting goes on from it, in the colours of the wardrobe.
    private void OpenCanvas()
    {
        var canvas = new Picture(CanvasSide, CanvasSide, s_blank);
        if (modelManager.indexTexture > 0 && modelManager.GetTexture() is { } chosen)
        {
            Stamp.Stretch(chosen.Picture!, canvas);
            _tint = Color.White;
        }

        _texTest = new Texture(canvas) { HasSmallCopies = false };
        Show(_texTest);
        ShowPlain(null);
        undoTex.PrepareNext();
    }

    /// <summary>Puts what is shown into the history, before it changes. Gives the number of the new step.</summary>
    private int BeginStep()
    {
        // Nothing changes an imported picture, so it needs no copy.
        var shown = WorkingTexture.Picture!;
        undoTex.Add(new CanvasState(WorkingTexture == _texTest ? undoTex.Copy(shown) : shown, _tint, _step));
        return _step = ++_lastStep;
    }

    private void Tint(Color color)
    {
        _tint = color;
        canvasMaterial.Color = color;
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

    private void ShowCanvas()
    {
        _texTest.Apply();
        Show(_texTest);
    }

    private void Show(Texture texture)
    {
        var before = baseMaterial.MainTexture;
        if (before != texture && before != _texTest) before?.Dispose();
        baseMaterial.MainTexture = texture;
        _staleAreas.Clear();
        _staleAreas.Add(new Rect(0, 0, CanvasSide, CanvasSide));
    }
}
