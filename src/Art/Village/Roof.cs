namespace Quorrin.Art.Village;

/// <summary>
/// A hollow roof of round tiles over a rectangle. Its ridge runs along x; the eaves are at y = 0, the ridge at its rise.
/// </summary>
/// <param name="Length">Along the ridge.</param>
/// <param name="HalfSpan">From below the ridge to an eave.</param>
/// <param name="Rise">From the eaves to the ridge.</param>
internal sealed record Roof(float Length, float HalfSpan, float Rise, Color Tiles, Color Shade)
{
    public int Rows { get; init; } = 6;
    public int Seed { get; init; }

    private const float TileWidth = 0.40f;

    /// <summary>The height of the roof so far from the ridge, 0 at the ridge and 1 at the eave.</summary>
    public float HeightAt(float share) => Rise * (1 - share) * (1 - 0.16f * MathF.Sin(share * MathF.PI));

    /// <summary>Both sides with the ridge on top.</summary>
    public Mesh Make() => Side(0).Add(Side(1).Turn(0, 180, 0)).Add(Ridge());

    /// <summary>The side that looks forward (+z), for a roof that leans on a wall.</summary>
    public Mesh Side(int side = 0)
    {
        var rows = Detail.IsFar ? Math.Max(2, Rows / 2) : Rows;
        return Mesh.Of(Enumerable.Range(0, rows).Select(row => Row(row, rows, Seed + side * 9)));
    }

    /// <summary>
    /// One row of tiles, cut from a single board. It lies flatter than the slope, so that its lower edge stands off and
    /// throws a shadow on the next one.
    /// </summary>
    private Mesh Row(int row, int rows, int seed)
    {
        var upper = new Vector2(HalfSpan * row / rows, HeightAt(row / (float)rows));
        var lower = new Vector2(HalfSpan * (row + 1) / rows, HeightAt((row + 1f) / rows));
        var slope = MathF.Atan2(upper.Y - lower.Y, lower.X - upper.X);
        var length = (lower - upper).Length() * (row == 0 ? 1 : 1.25f) + (row == 0 ? 0 : 0.05f);
        var flatter = MathF.Atan(0.075f / length);

        var tone = Color.Lerp(Shade, Tiles, 1 - 0.75f * row / (rows - 1)).Toned(Scatter.Between(0.95f, 1.05f, seed, row));
        var lift = new Vector2(MathF.Sin(slope), MathF.Cos(slope)) * 0.075f;
        return Wood.Panel(Tiled(length, row % 2 == 1), 0.055f, 0.014f, tone)
            .Turn((slope - flatter) * Angles.ToDegrees - 90, 0, 0).Move(0, lower.Y + lift.Y, lower.X + lift.X);
    }

    /// <summary>A strip with a straight upper edge and round tiles below, every second row shifted by half a tile.</summary>
    private Vector2[] Tiled(float height, bool isShifted)
    {
        const float Depth = 0.085f;
        var tiles = Math.Max(2, (int)MathF.Round(Length / (Detail.IsFar ? TileWidth * 3 : TileWidth)));
        var width = Length / tiles;
        var points = new List<Vector2> { new(Length / 2, height), new(-Length / 2, height) };
        for (var i = 0; i < (isShifted ? tiles + 1 : tiles); i++)
        {
            var from = -Length / 2 + MathF.Max(0, i - (isShifted ? 0.5f : 0)) * width;
            var to = -Length / 2 + MathF.Min(tiles, i + 1 - (isShifted ? 0.5f : 0)) * width;
            for (var k = i == 0 ? 0 : 1; k <= 3; k++)
                points.Add(new(Vectors.Lerp(from, to, k / 3f), Depth - Depth * MathF.Sqrt(MathF.Max(0, MathF.Sin(MathF.PI * k / 3)))));
        }

        return [.. points];
    }

    private Mesh Ridge()
    {
        var height = Rise + 0.045f;
        return Shapes.Tube(8, [(new(-Length / 2, height, 0), 0.10f), (new(Length / 2, height, 0), 0.10f)]).Paint(Shade);
    }

    /// <summary>The wood below the tiles.</summary>
    public Mesh Boards() => Shapes.Board(Profile(Detail.IsFar ? 0 : 0.035f, 0.065f), Length - 0.12f, 0.012f).Turn(0, 90, 0)
        .Paint(Detail.IsFar ? Shade : Color.Parse("C98F62"));

    /// <summary>The white board along an end of the roof, seen from there and around z = 0.</summary>
    public Mesh Barge() => Shapes.Board(Profile(0.045f, 0.13f), 0.07f, 0.015f).Paint(Palette.WhitePaint);

    /// <summary>An outline of the roof from its end, so far above and below its curve.</summary>
    private Vector2[] Profile(float above, float below)
    {
        var steps = Detail.IsFar ? 3 : 7;
        var upper = Enumerable.Range(-steps, 2 * steps + 1).Select(i => new Vector2(HalfSpan * 0.985f * i / steps, Height(i) + above));
        var lower = Enumerable.Range(-steps, 2 * steps + 1).Select(i => new Vector2(HalfSpan * 0.955f * -i / steps, Height(i) - below));
        return [.. upper, .. lower];

        float Height(int i) => HeightAt(MathF.Abs(i) / (float)steps);
    }
}
