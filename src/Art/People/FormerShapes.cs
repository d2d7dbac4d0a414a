/*
 * Rebuilds earlier shoes and a straw hat along with their texture coordinates. A shoe is modelled
 * for the right foot as fields, turned into a painted mesh, mirrored by Pair, and only then laid
 * out. The hat is built twice by the same method, and the finer one takes its layout from the
 * simpler one. Sizes, colours and the order of the steps all feed into the result.
 */
namespace Quorrin.Art.People;

/// <summary>
/// Clothes as they once were. Only players' paintings know them, which are brought onto the present ones. So nothing here may change, not
/// even a colour, since the layout of the texture depends on it. They have their texture coordinates.
/// </summary>
internal static class FormerShapes
{
    public static Model Sneakers() => Pair(Sneaker(Palette.Red));
    public static Model LeatherShoes() => Pair(Low(Color.Parse("8C5A44"), Palette.Cream));
    public static Model RainBoots() => Pair(Shoe(0.190f, 0.061f, Palette.Mustard, Palette.Mustard.Toned(0.8f)));

    private static Model Pair(Mesh right)
    {
        var pair = right.WithMirror();
        // Created only for its effect on the mesh, which gets its coordinates here. It has to
        // follow the mirroring, so that the layout covers both shoes.
        _ = new TextureLayout(pair);
        return new Model(pair);
    }

    private static Mesh Low(Color leather, Color sole) => Shoe(0.140f, 0.056f, leather, sole);

    private static Mesh Shoe(float top, float shaftRadius, Color leather, Color sole)
    {
        var foot = Field.Egg(new(0.086f, 0.062f, 0.035f), new(0.060f, 0.052f, 0.092f)).Within(0.008f, Field.Above(0.01f));
        // A slab from the ground to 0.030, wider and longer than the foot, so that the sole stands
        // out.
        var tread = Field.Egg(new(0.086f, 0.025f, 0.032f), new(0.069f, 0.075f, 0.104f)).Within(0.008f, Field.Above(0), Field.Below(0.030f));
        var shaft = Field.Limb(new(0.084f, 0.075f, -0.004f), new(0.084f, top, 0), 0.057f, shaftRadius).Within(0.006f, Field.Below(top));
        // The small radius of 0.007 keeps the edge of the sole crisp, while foot and shaft flow
        // together over 0.03. The sole is painted where the function is negative, below 0.031, and
        // after the gradient, which would otherwise cover it.
        var shoe = Field.Join(0.007f, Field.Join(0.03f, foot, shaft), tread).ToMesh(0.0115f, 240)
            .PaintUp(leather.Shaded(), leather.Lit(), 0.03f, top).PaintWhere(p => p.Y - 0.031f, sole).Reduce(260);
        // A ring around the opening, which hides the flat cut of the shaft.
        var rim = Shapes.Lathe(11,
            [(shaftRadius - 0.014f, -0.010f), (shaftRadius + 0.002f, -0.010f), (shaftRadius + 0.004f, 0.003f),
            (shaftRadius - 0.012f, 0.009f)]);
        return shoe.Add(rim.Move(0.084f, top, 0).Paint(leather.Lit()));
    }

    private static Mesh Sneaker(Color cloth)
    {
        // The toe cap: negative, and so painted, where z is beyond 0.088.
        var shoe = Low(cloth, Palette.WhitePaint).PaintWhere(p => 0.088f - p.Z, Palette.WhitePaint);
        // Two laces, the second 0.012 lower and 0.022 further forward.
        for (var i = 0; i < 2; i++)
            shoe.Add(Shapes.Box(0.054f, 0.010f, 0.012f, 0).Turn(38, 0, 0).Move(0.086f, 0.114f - i * 0.012f, 0.040f + i * 0.022f));
        return shoe;
    }

    /// <summary>It had become rounder before, and kept the layout of a simpler hat.</summary>
    public static Model StrawHat()
    {
        var simple = Hat(26, [(0.255f, 1.30f), (0.235f, 1.365f), (0.180f, 1.408f), (0.09f, 1.425f), (0, 1.428f)]);
        var hat = Hat(46, [
            (0.258f, 1.300f), (0.250f, 1.335f), (0.234f, 1.367f), (0.208f, 1.393f), (0.172f, 1.411f), (0.125f, 1.422f),
            (0.065f, 1.427f), (0, 1.428f)]);
        // Both hats come out of Hat with the same tilt and scale, so their surfaces lie close
        // together when the layout is carried over.
        new TextureLayout(simple.Parts[0].Mesh).Follow(hat.Parts[0].Mesh);
        return hat;
    }

    private static Model Hat(int sides, (float, float)[] crown)
    {
        // Only rows 0 to 3, the underside and edge of the brim, are waved, by up to 1.2 percent
        // with two crests around; the crown stays round for the ribbon.
        var straw = Shapes.Lathe(sides, [
                (0.20f, 1.215f), (0.30f, 1.200f), (0.452f, 1.178f), (0.466f, 1.190f), (0.456f, 1.204f), (0.31f, 1.226f),
                (0.262f, 1.240f), .. crown],
            (angle, row) => row <= 3 ? 1 + 0.012f * MathF.Sin(angle * 2 + 0.6f) : 1, crease: 60);
        var ribbon = Shapes.Lathe(sides,
            [(0.20f, 1.236f), (0.268f, 1.234f), (0.272f, 1.246f), (0.268f, 1.280f), (0.258f, 1.292f), (0.20f, 1.29f)]);
        return Hats.Tilted(straw.Add(ribbon).Scale(1, 1, 0.98f), back: 7, side: 2).WornAt(Spots.Hat);
    }
}
