namespace Quorrin.Art.Village;

/// <summary>The carpenter's shelf: boards that differ a little in tone, posts, and panels for walls.</summary>
internal static class Wood
{
    /// <summary>Between the middle and the light wood of the palette, another one for each number.</summary>
    public static Color Tone(int board) => Color.Lerp(Palette.Wood, Palette.WoodLight, Scatter.At(board, 4));

    /// <summary>A bevelled board around the origin, in a tone of its own.</summary>
    public static Mesh Board(float width, float height, float depth, int number, float bevel = 0.015f) =>
        Shapes.Box(width, height, depth, bevel).Paint(Tone(number));

    /// <summary>A painted or plain beam whose middle is at a place.</summary>
    public static Mesh Beam(Vector3 size, Vector3 middle, Color color, float bevel = 0.02f) =>
        Shapes.Box(size.X, size.Y, size.Z, bevel).Move(middle).Paint(color);

    /// <summary>A board along an outline that looks forward (+z), without a back; for everything that hangs on a wall.</summary>
    public static Mesh Panel(Vector2[] outline, float thickness, float bevel, Color color) =>
        Shapes.Board(outline, thickness, bevel, hasBack: false).Turn(0, 180, 0).Paint(color);

    /// <summary>A door or window with a round top, standing on the origin.</summary>
    public static Vector2[] Arch(float width, float height, int steps = 10)
    {
        if (Detail.IsFar) steps = 4;
        var top = Enumerable.Range(0, steps + 1).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / steps);
            return new Vector2(cos * width / 2, height - width / 2 + sin * width / 2);
        });
        return [new(-width / 2, 0), new(width / 2, 0), .. top];
    }
}
