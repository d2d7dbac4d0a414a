namespace Quorrin.Art.People;

/// <summary>
/// Shoes as they once were: foot, sole and shaft in one skin. Only players' paintings know them, which are brought onto today's shoes. So
/// nothing here may change, not even a colour, since the layout of the texture depends on it.
/// </summary>
internal static class FirstShoes
{
    public static Model Sneakers() => Pair(Sneaker(Palette.Red));
    public static Model LeatherShoes() => Pair(Low(Color.Parse("8C5A44"), Palette.Cream));
    public static Model RainBoots() => Pair(Shoe(0.190f, 0.061f, Palette.Mustard, Palette.Mustard.Toned(0.8f)));

    private static Model Pair(Mesh right) => new(right.WithMirror());

    private static Mesh Low(Color leather, Color sole) => Shoe(0.140f, 0.056f, leather, sole);

    private static Mesh Shoe(float top, float shaftRadius, Color leather, Color sole)
    {
        var foot = Field.Egg(new(0.086f, 0.062f, 0.035f), new(0.060f, 0.052f, 0.092f)).Within(0.008f, Field.Above(0.01f));
        var tread = Field.Egg(new(0.086f, 0.025f, 0.032f), new(0.069f, 0.075f, 0.104f)).Within(0.008f, Field.Above(0), Field.Below(0.030f));
        var shaft = Field.Limb(new(0.084f, 0.075f, -0.004f), new(0.084f, top, 0), 0.057f, shaftRadius).Within(0.006f, Field.Below(top));
        var shoe = Field.Join(0.007f, Field.Join(0.03f, foot, shaft), tread).ToMesh(0.0115f, 240)
            .PaintUp(leather.Shaded(), leather.Lit(), 0.03f, top).PaintWhere(p => p.Y - 0.031f, sole).Reduce(260);
        var rim = Shapes.Lathe(11,
            [(shaftRadius - 0.014f, -0.010f), (shaftRadius + 0.002f, -0.010f), (shaftRadius + 0.004f, 0.003f),
            (shaftRadius - 0.012f, 0.009f)]);
        return shoe.Add(rim.Move(0.084f, top, 0).Paint(leather.Lit()));
    }

    private static Mesh Sneaker(Color cloth)
    {
        var shoe = Low(cloth, Palette.WhitePaint).PaintWhere(p => 0.088f - p.Z, Palette.WhitePaint);
        for (var i = 0; i < 2; i++)
            shoe.Add(Shapes.Box(0.054f, 0.010f, 0.012f, 0).Turn(38, 0, 0).Move(0.086f, 0.114f - i * 0.012f, 0.040f + i * 0.022f));
        return shoe;
    }
}
