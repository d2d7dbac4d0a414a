using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The make of a surface: its face, a lighter edge along its top, and the lip it stands on.</summary>
/// <param name="Edge">Height of the top edge.</param>
/// <param name="Lip">How far the lip shows below the face.</param>
public sealed record Look(Color Color, Color EdgeColor, float Edge, Color LipColor = default, float Lip = 0)
{
    /// <summary>The body of a window, on the world like a thick tile.</summary>
    public static readonly Look Window = new(Palette.Shell, Color.White, 3, Palette.Rim, 8);

    /// <summary>A card in a window or on the world.</summary>
    public static readonly Look Card = new(Palette.Milk, Color.White, 2, Palette.Rim, 4);

    /// <summary>A plate on the world, which tells and can't be pressed.</summary>
    public static readonly Look Glass = new(Palette.Glass, default, 0);

    public static readonly Look Primary = new(Palette.Sun, Palette.SunEdge, 3, Palette.SunLip, 6);
    public static readonly Look Quiet = new(Palette.Milk, Color.White, 2, Palette.Rim, 5);
    public static readonly Look Danger = On(Palette.Bad, Palette.BadLip);
    public static readonly Look Good = On(Palette.Good, Palette.GoodLip);
    public static readonly Look Off = new(Palette.Oat, default, 0);

    /// <summary>What can be read on it.</summary>
    public Inks Inks { get; } = Color.R * 0.3f + Color.G * 0.6f + Color.B * 0.1f < 0.55f
        ? new Inks(Palette.OnGlass, Palette.SecondOnGlass)
        : new Inks(Palette.Ink, Palette.SecondInk);

    /// <summary>As it looks under the pointer.</summary>
    public Look Lighter(float by) =>
        this with { Color = Lighten(Color, by), EdgeColor = Lighten(EdgeColor, by), LipColor = Lighten(LipColor, by) };

    /// <summary>A strong colour under white text.</summary>
    public static Look On(Color color, Color lip) => new(color, Color.Lerp(color, Color.White, 0.28f), 3, lip, 5);

    public static Look Chosen(Accent accent) => accent.Raised;

    private static Color Lighten(Color color, float by) =>
        new(MathF.Min(1, color.R * by), MathF.Min(1, color.G * by), MathF.Min(1, color.B * by), color.A);
}

/// <summary>The colours of texts on a surface: the usual one and that of second lines.</summary>
public readonly record struct Inks(Color First, Color Second);

/// <summary>The shadow under something that floats.</summary>
/// <param name="Drop">How far below the thing it lies.</param>
public sealed record Shade(float Drop, float Softness, float Strength)
{
    public static readonly Shade Window = new(36, 30, 0.34f);
    public static readonly Shade Menu = new(20, 20, 0.32f);

    /// <summary>A card or bubble on the world.</summary>
    public static readonly Shade Card = new(14, 12, 0.22f);

    /// <summary>How far it can be seen beyond the thing.</summary>
    public float Reach => Drop + Softness * 3;
}
