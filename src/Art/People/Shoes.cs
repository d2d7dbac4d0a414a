using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Shoes and boots, always as a pair.</summary>
public sealed class Shoes : Family
{
    // Around the right foot, from its middle.
    private const float FootX = 0.085f;
    private const float Rim = 0.142f;

    private static readonly Color s_brown = Color.Parse("8C5A44");
    private static readonly Color s_laces = Color.Parse("5E3B2E");

    // Height, half width, heel and toe.
    private static readonly (float, float, float, float)[] s_upper =
    [
        (0.031f, 0.061f, -0.069f, 0.131f), (0.046f, 0.061f, -0.069f, 0.131f), (0.066f, 0.0600f, -0.068f, 0.121f),
        (0.086f, 0.059f, -0.067f, 0.097f), (0.106f, 0.056f, -0.063f, 0.070f),
    ];

    private static readonly (float, float, float, float)[] s_sole =
    [
        (0, 0.061f, -0.070f, 0.131f), (0.005f, 0.068f, -0.077f, 0.140f), (0.025f, 0.069f, -0.078f, 0.141f),
        (0.031f, 0.064f, -0.073f, 0.135f), (0.031f, 0.058f, -0.066f, 0.127f),
    ];

    public Shoes()
    {
        Add("leather_shoes", Leather, () => PaintedShoe(0.140f, 0.056f));
        Add("sneakers", () => Sneaker(Palette.Red), PaintedSneaker);
        Add("rain_boots", () => Boot(Palette.Mustard), () => PaintedShoe(0.190f, 0.061f));
    }

    private void Add(string name, Func<Mesh> right, Func<Mesh> painted) =>
        Add(name, () => Pair(right().DropHidden())).PaintedAs(() => Pair(painted()))
        .UpTo(1200).Far(from: 17, upTo: 400).Worn("Feet", "SkinFeet").Paintable()
        .Shade(new Occlusion(0.2f, 0.5f)).Among(() => [Body.Shape.Value]);

    private static Model Pair(Mesh right) => new(right.WithMirror().OnFeet()) { Skeleton = Body.Skeleton };

    private static Mesh Rings(params (float Height, float HalfWidth, float Heel, float Toe)[] rings)
    {
        var sides = Detail.IsFar ? 8 : 16;
        if (Detail.IsFar) rings = [.. rings.Where((_, i) => i % 2 == 0 || i == rings.Length - 1)];
        return Shapes.Sheath([.. rings.Select(ring => Enumerable.Range(0, sides).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            var width = ring.HalfWidth * (0.94f + 0.06f * cos);   // narrower at the heel
            return new Vector3(FootX + sin * width, ring.Height, (ring.Heel + ring.Toe) / 2 + cos * (ring.Toe - ring.Heel) / 2);
        }).ToArray())], crease: 55);
    }

    /// <summary>A sole, and an upper with a padded rim that one can look into.</summary>
    private static Mesh Shoe(float top, Color color, Color sole)
    {
        var upper = Rings([.. s_upper, (top - 0.016f, 0.056f, -0.061f, 0.061f), (top, 0.060f, -0.065f, 0.060f),
            (top + 0.007f, 0.055f, -0.060f, 0.055f), (top + 0.002f, 0.047f, -0.051f, 0.046f),
            (top - 0.005f, 0.034f, -0.036f, 0.032f)]);
        upper.PaintUp(color.Shaded(), color.Lit(), 0.03f, top);
        upper.Paint(v => v.Position.Y > top - 0.014f && v.Position.Y < top + 0.005f
            && new Vector2(v.Position.X - FootX, v.Position.Z).Length() < 0.053f ? color.Toned(0.45f) : v.Color);
        return upper.Add(Rings(s_sole).Paint(sole));
    }

    private static Mesh Leather() => Laced(Shoe(Rim, s_brown, Palette.Cream), s_laces).Coat(Finish.Leather);

    private static Mesh Boot(Color rubber) => Shoe(0.192f, rubber, rubber.Toned(0.8f)).Coat(Finish.Glazed);

    private static Mesh Sneaker(Color cloth) =>
        Laced(Shoe(Rim, cloth, Palette.WhitePaint).PaintWhere(p => 0.100f - p.Z, Palette.WhitePaint), Palette.WhitePaint);

    // Painted on, as the texture that players paint has no room for more parts.
    private static Mesh Laced(Mesh shoe, Color color)
    {
        if (Detail.IsFar) return shoe;

        for (var i = 0; i < 3; i++)
        {
            var height = 0.090f + i * 0.016f;
            shoe.PaintWhere(
                p => MathF.Max(0.03f - p.Z, MathF.Max(MathF.Abs(p.Y - height) - 0.0045f, MathF.Abs(p.X - FootX) - 0.026f)), color);
        }

        return shoe;
    }

    // What players have painted: foot, sole and shaft in one skin. Only its layout on the texture is still used.
    private static Mesh PaintedShoe(float top, float shaftRadius)
    {
        var sole = Field.Egg(new(0.086f, 0.025f, 0.032f), new(0.069f, 0.075f, 0.104f)).Within(0.008f, Field.Above(0), Field.Below(0.030f));
        var foot = Field.Egg(new(0.086f, 0.062f, 0.035f), new(0.060f, 0.052f, 0.092f)).Within(0.008f, Field.Above(0.01f));
        var shaft = Field.Limb(new(0.084f, 0.075f, -0.004f), new(0.084f, top, 0), 0.057f, shaftRadius).Within(0.006f, Field.Below(top));
        var shoe = Field.Join(0.007f, Field.Join(0.03f, foot, shaft), sole).ToMesh(0.0115f, 240)
            .PaintWhere(p => p.Y - 0.031f, Palette.Cream).Reduce(260);
        var rim = Shapes.Lathe(11,
            [(shaftRadius - 0.014f, -0.010f), (shaftRadius + 0.002f, -0.010f), (shaftRadius + 0.004f, 0.003f),
            (shaftRadius - 0.012f, 0.009f)]);
        return shoe.Add(rim.Move(0.084f, top, 0));
    }

    private static Mesh PaintedSneaker()
    {
        var shoe = PaintedShoe(0.140f, 0.056f).PaintWhere(p => 0.088f - p.Z, Palette.WhitePaint);
        for (var i = 0; i < 2; i++)
            shoe.Add(Shapes.Box(0.054f, 0.010f, 0.012f, 0).Turn(38, 0, 0).Move(0.086f, 0.114f - i * 0.012f, 0.040f + i * 0.022f));
        return shoe;
    }
}
