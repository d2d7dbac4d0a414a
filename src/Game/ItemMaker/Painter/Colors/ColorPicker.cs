using System.Buffers.Binary;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>A hue bar and a square of saturation and value. The square's corners are greys, so it gives neither white nor black.</summary>
public abstract class ColorPicker : PainterTool
{
    private static readonly Color[] s_hues =
        [new(1, 0, 0), new(1, 0.92156863f, 0.015686275f), new(0, 1, 0), new(0, 1, 1), new(0, 0, 1), new(1, 0, 1)];

    /// <summary>What is picked now; other tools put their colour here before a fill.</summary>
    public Color resultColor;

    private readonly Texture _squareTexture = new(new Picture(2, 2)) { HasSmallCopies = false };
    private Color _color = new(1, 0, 0);
    private Action<Color>? _onValueChange;
    private Image _square = null!, _bar = null!;
    private Widget _squareKnob = null!, _hueKnob = null!;
    private Panel _result = null!, _hueDot = null!;
    private Label _hex = null!;
    private Image? _dragged;
    private float _hue;
    private Vector2 _saturationValue;

    public Color Color
    {
        get => _color;
        set => Setup(value);
    }

    protected abstract float Darkest { get; }

    protected override void OnCreate() => Setup(Color.White);

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Mouse0)) BeginDrag(Pointer.FindTarget(Input.PointerPosition));
        if (_dragged == null) return;

        Follow(_dragged);
        if (Input.IsHeld(Key.Mouse0))
        {
            OnPicking();
            return;
        }

        _dragged = null;
        OnPicked();
    }

    public void Setup(Color inputColor)
    {
        if (_square == null) FindWidgets();

        Place(inputColor);
        Apply();
    }

    /// <summary>Goes on from a colour that was chosen elsewhere, and keeps it exactly. Nobody is told.</summary>
    public void Take(Color chosen)
    {
        Place(chosen);
        ShowSquare();
        ShowResult(chosen.WithAlpha(1));
        _color = resultColor;
    }

    public void SetOnValueChangeCallback(Action<Color>? callback) => _onValueChange = callback;

    /// <summary>In each frame of a drag, with <see cref="resultColor"/> as it is under the pointer.</summary>
    protected abstract void OnPicking();

    /// <summary>The button was released.</summary>
    protected abstract void OnPicked();

    private void Place(Color color)
    {
        var max = MathF.Max(color.R, MathF.Max(color.G, color.B));
        var delta = max - MathF.Min(color.R, MathF.Min(color.G, color.B));
        _hue = HueOf(color, max, delta);
        _saturationValue = new Vector2(max == 0 ? 0 : delta / max, max);
    }

    /// <summary>From 0 to 6.</summary>
    private static float HueOf(Color color, float max, float delta) =>
        delta == 0 ? 0
        : max == color.R ? ((color.G - color.B) / delta + 6) % 6
        : max == color.G ? (color.B - color.R) / delta + 2
        : (color.R - color.G) / delta + 4;

    private void FindWidgets()
    {
        _square = Child<Image>("SaturationValue");
        _squareKnob = Child<Widget>("SaturationValue/Knob");
        _bar = Child<Image>("Hue");
        _hueKnob = Child<Widget>("Hue/Knob");
        _hueDot = Child<Panel>("Hue/Knob/Image");
        _result = Child<Panel>("Result");
        _hex = Child<Label>("HEX CODE1");

        // Cut from the middle of the first pixel to that of the last, so that filtering makes the gradients.
        var hues = new Picture(1, 7);
        for (var i = 0; i < 7; i++) hues[0, i] = s_hues[i % 6];
        _bar.Sprite = new Sprite(new Texture(hues) { HasSmallCopies = false }, new Rect(0, 0.5f, 1, 6));
        _square.Sprite = new Sprite(_squareTexture, new Rect(0.5f, 0.5f, 1, 1));
    }

    private T Child<T>(string path) where T : Widget => Object.FindChild(path)!.Get<T>()!;

    private void BeginDrag(Widget? pressed) => _dragged = pressed == _bar ? _bar : pressed == _square ? _square : null;

    private void Follow(Image widget)
    {
        var part = Vector2.Clamp(widget.ToLocalPoint(Input.PointerPosition) / widget.Size + widget.Pivot, Vector2.Zero, Vector2.One);
        if (widget == _bar) _hue = part.Y * 6;
        else _saturationValue = part;

        Apply();
    }

    private void Apply()
    {
        var (dark, light, hue) = ShowSquare();
        ShowResult(Color.Lerp(dark, Color.Lerp(light, hue, _saturationValue.X), _saturationValue.Y));
        if (Vector4.DistanceSquared(resultColor.ToVector4(), _color.ToVector4()) < 1e-10f) return;

        _onValueChange?.Invoke(resultColor);
        _color = resultColor;
    }

    /// <summary>With the knobs. Gives the colours of its lower corners and of the two upper ones.</summary>
    private (Color Dark, Color Light, Color Hue) ShowSquare()
    {
        var sector = Math.Clamp((int)_hue, 0, 5);
        var hue = Color.Lerp(s_hues[sector], s_hues[(sector + 1) % 6], _hue - sector);
        var dark = new Color(Darkest, Darkest, Darkest);
        var light = new Color(1 - Darkest, 1 - Darkest, 1 - Darkest);

        var corners = _squareTexture.Picture!;
        corners[0, 0] = dark;
        corners[1, 0] = dark;
        corners[0, 1] = light;
        corners[1, 1] = hue;
        _squareTexture.Apply();
        _square.Repaint();

        _squareKnob.AnchoredPosition = _saturationValue * _square.Size;
        _hueKnob.AnchoredPosition = _hueKnob.AnchoredPosition with { Y = _hue / 6 * _bar.Height };
        _hueDot.Look = new Look(hue, default, 0);
        return (dark, light, hue);
    }

    private void ShowResult(Color color)
    {
        resultColor = color;
        _result.Look = new Look(color, default, 0);
        _hex.Text = $"{BinaryPrimitives.ReverseEndianness(Picture.Pack(color)):X8}";
    }
}
