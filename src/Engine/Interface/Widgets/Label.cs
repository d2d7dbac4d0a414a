using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A text. It is shown as typed unless it is told to read tags.</summary>
public class Label : Widget
{
    private TextBlock _block = TextBlock.Empty;
    private float _blockRoom = float.NaN;
    private float _blockScale;
    private TextKey _key;
    private bool _isFollowing;
    private string _plain = "";

    public string Text
    {
        get;
        set
        {
            // Many panels write the same text in every frame.
            value ??= "";
            if (field == value) return;

            field = value;
            ForgetText();
        }
    } = "";

    public TextStyle Style { get; set => ChangeText(ref field, value); } = TextStyle.Body;

    /// <summary>Null takes the ink that can be read on what lies behind it.</summary>
    public Color? Color { get; set => SetLook(ref field, value); }

    /// <summary>Takes the paler ink of second lines, unless it has a colour of its own.</summary>
    public bool IsSecond { get; set => SetLook(ref field, value); }

    public TextAlign TextAlign { get; set => SetLook(ref field, value); }

    /// <summary>A text that needs more grows a little smaller, and is then cut with "…".</summary>
    public int MaxLines { get; set => ChangeText(ref field, value); } = 1;

    /// <summary>It wraps or is cut at this width, however much room there is.</summary>
    public float MaxWidth { get; set => ChangeText(ref field, value); } = float.PositiveInfinity;

    /// <summary>Room left free before the first line, for something that stands there.</summary>
    public float Indent { get; set => ChangeText(ref field, value); }

    /// <summary>Colour tags and line breaks in the text count. Never set it for texts of other players.</summary>
    public bool ReadsTags { get; set => ChangeText(ref field, value); }

    /// <summary>A dark rim around the letters, for numbers on bars and names over the world.</summary>
    public float Outline { get; set => SetLook(ref field, value); }

    public Color OutlineColor { get; set => SetLook(ref field, value); } = Palette.Outline;

    /// <summary>As it is laid out now, it ends in "…".</summary>
    public bool IsCut => BlockFor(Size.X).IsCut;

    /// <summary>Shows a text of the language tables and follows the chosen language; without one there the plain text.</summary>
    public void Follow(TextKey key, string plain)
    {
        if (!_isFollowing) Languages.Changed.Add(this, ShowTranslation);
        _key = key;
        _plain = plain;
        _isFollowing = true;
        ShowTranslation();
    }

    /// <summary>The same for a text of the interface, on a label that is made after its screen.</summary>
    public void Follow(string english) => Follow(new TextKey(Languages.InterfaceTable, english), english);

    /// <summary>How high a text would be at a width, with every line that it needs.</summary>
    public float HeightAt(float width) => TextLayout.Set(Text, Style.ReadableAt(PixelsPerUnit), width, int.MaxValue, ReadsTags).Height;

    protected override float Overhang => Outline + Style.Size * 0.15f;

    protected override Vector2 OnMeasure(float room)
    {
        var size = BlockFor(MathF.Min(room, MaxWidth)).Size;
        return new Vector2(MathF.Ceiling(size.X), size.Y);
    }

    protected override void OnPaint(Painter painter)
    {
        var color = Color ?? (IsSecond ? Inks.Second : Inks.First);
        painter.Text(BlockFor(Size.X), new Rect(0, 0, Size.X, Size.Y), TextAlign, color, Outline, OutlineColor);
    }

    private void ShowTranslation() => Text = _key.Or(_plain);

    private TextBlock BlockFor(float room)
    {
        var scale = PixelsPerUnit;
        if (_blockRoom == room && _blockScale == scale) return _block;

        // A text that has all the room it needs looks the same with more.
        var isWhole = _blockRoom >= _block.Width && !_block.IsCut && _block.Style.Size == TextStyle.ReadableSize(Style.Size, scale);
        if (isWhole && room >= _block.Width && MaxLines == 1) return _block;

        _block = TextLayout.Fit(Text, Style.ReadableAt(scale), room, MaxLines, ReadsTags, Indent);
        _blockRoom = room;
        _blockScale = scale;
        return _block;
    }

    private void ChangeText<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        ForgetText();
    }

    private void ForgetText()
    {
        _blockRoom = float.NaN;
        _block = TextBlock.Empty;
        Rearrange();
    }
}
