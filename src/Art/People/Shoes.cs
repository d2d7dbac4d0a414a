using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Shoes and boots, always as a pair.</summary>
public sealed class Shoes : Family
{
    public Shoes()
    {
        Add("leather_shoes", () => Low(Color.Parse("8C5A44"), Palette.Cream));
        Add("sneakers", () => Sneaker(Palette.Red));
        Add("rain_boots", () => Boot(Palette.Mustard));
    }

    private void Add(string name, Func<Mesh> right) =>
        Add(name, () => new Model(right().WithMirror().OnFeet()) { Skeleton = Body.Skeleton })
        .UpTo(920).Far(from: 17, upTo: 360).Worn("Feet", "SkinFeet").Paintable()
        .Shade(new Occlusion(0.2f, 0.5f)).Among(() => [Body.Shape.Value]);

    private static readonly Field s_sole = Field.Egg(new(0.086f, 0.025f, 0.032f), new(0.069f, 0.075f, 0.104f))
        .Within(0.008f, Field.Above(0), Field.Below(0.030f));

    private static readonly Field s_foot = Field.Egg(new(0.086f, 0.062f, 0.035f), new(0.060f, 0.052f, 0.092f))
        .Within(0.008f, Field.Above(0.01f));

    /// <summary>Foot, sole and shaft in one skin, with a rolled rim on top.</summary>
    private static Mesh Shoe(float top, float shaftRadius, Color leather, Color sole)
    {
        var shaft = Field.Limb(new(0.084f, 0.075f, -0.004f), new(0.084f, top, 0), 0.057f, shaftRadius).Within(0.006f, Field.Below(top));
        var shoe = Field.Join(0.007f, Field.Join(0.03f, s_foot, shaft), s_sole).ToMesh(0.0115f, 240)
            .PaintUp(leather.Shaded(), leather.Lit(), 0.03f, top).PaintWhere(p => p.Y - 0.031f, sole).Reduce(260);
        var rim = Shapes.Lathe(11,
            [(shaftRadius - 0.014f, -0.010f), (shaftRadius + 0.002f, -0.010f), (shaftRadius + 0.004f, 0.003f),
            (shaftRadius - 0.012f, 0.009f)]);
        return shoe.Add(rim.Move(0.084f, top, 0).Paint(leather.Lit()));
    }

    private static Mesh Low(Color leather, Color sole) => Shoe(0.140f, 0.056f, leather, sole).Coat(Finish.Leather);

    private static Mesh Boot(Color rubber) => Shoe(0.190f, 0.061f, rubber, rubber.Toned(0.8f)).Coat(Finish.Glazed);

    private static Mesh Sneaker(Color cloth)
    {
        var shoe = Shoe(0.140f, 0.056f, cloth, Palette.WhitePaint).PaintWhere(p => 0.088f - p.Z, Palette.WhitePaint);
        if (Detail.IsFar) return shoe;

        for (var i = 0; i < 2; i++)
            shoe.Add(Shapes.Box(0.054f, 0.010f, 0.012f, 0).Turn(38, 0, 0).Move(0.086f, 0.114f - i * 0.012f, 0.040f + i * 0.022f)
                .Paint(Palette.WhitePaint));
        return shoe;
    }
}
