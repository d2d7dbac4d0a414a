namespace Quorrin.Engine.Interface;

public enum Weight { Regular, Medium, SemiBold, Bold }

/// <summary>Size and weight of a text, in canvas units.</summary>
/// <param name="Line">From one line to the next.</param>
/// <param name="IsSoft">Rounded like a toy letter: filled and stroked in one colour.</param>
public sealed record TextStyle(float Size, float Line, Weight Weight, bool IsSoft = false)
{
    public static readonly TextStyle Title = new(72, 96, Weight.Bold, true);
    public static readonly TextStyle LargeTitle = new(88, 96, Weight.Bold, true);

    /// <summary>Sign-in.</summary>
    public static readonly TextStyle Heading1 = new(44, 52, Weight.Bold, true);

    /// <summary>Window titles.</summary>
    public static readonly TextStyle Heading2 = new(32, 40, Weight.Bold, true);

    /// <summary>Card titles.</summary>
    public static readonly TextStyle Heading3 = new(24, 32, Weight.Bold, true);

    /// <summary>Rows, names.</summary>
    public static readonly TextStyle Label = new(22, 30, Weight.SemiBold);

    /// <summary>Descriptions, fields.</summary>
    public static readonly TextStyle Body = new(20, 28, Weight.Medium);

    public static readonly TextStyle Button = new(21, 28, Weight.Bold);
    public static readonly TextStyle SmallButton = new(18, 24, Weight.Bold);

    /// <summary>Second lines.</summary>
    public static readonly TextStyle Small = new(17, 24, Weight.Medium);
    public static readonly TextStyle SmallStrong = new(17, 24, Weight.SemiBold);
    public static readonly TextStyle Chat = new(18, 26, Weight.Medium);

    /// <summary>Over a field.</summary>
    public static readonly TextStyle FieldLabel = new(18, 24, Weight.SemiBold);

    /// <summary>Captions, percentages, key caps.</summary>
    public static readonly TextStyle Note = new(15, 20, Weight.SemiBold);
    public static readonly TextStyle StrongNote = new(15, 20, Weight.Bold);

    /// <summary>Letters that lack room never shrink below this: in a window of 1280 x 720 they are 11 pixels high.</summary>
    public const float SmallestSize = 16.5f;

    // Small letters grow to so many pixels on the screen, but no further than the lines that they stand in.
    private const float ReadablePixels = 11f, HighestInLine = 20f;

    /// <summary>The size that small letters take to be readable on a screen where a canvas unit has so many pixels.</summary>
    internal static float ReadableSize(float size, float pixelsPerUnit) =>
        MathF.Max(size, MathF.Min(ReadablePixels / pixelsPerUnit, HighestInLine));

    /// <inheritdoc cref="ReadableSize"/>
    internal TextStyle ReadableAt(float pixelsPerUnit)
    {
        var size = ReadableSize(Size, pixelsPerUnit);
        return size > Size ? this with { Size = size } : this;
    }

    public TextStyle WithSize(float size) => this with { Size = size, Line = MathF.Round(size * 1.35f) };
    public TextStyle WithWeight(Weight weight) => this with { Weight = weight };
}
