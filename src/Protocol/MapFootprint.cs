namespace KorvelEngine.Editor;

/// <summary>
/// The cells that a placed object stands on, both ends included. Whoever places it needs them all, and owns them afterwards.
/// </summary>
public readonly record struct MapFootprint(int FirstRow, int LastRow, int FirstColumn, int LastColumn)
{
    private const double QuartersInMetre = 4;

    // A cell reaches half a metre from its centre; an object may hang over it by a quarter without standing on it.
    private const double Reach = 0.24;

    public IEnumerable<(int Row, int Column)> Cells
    {
        get
        {
            for (var row = FirstRow; row <= LastRow; row++)
                for (var column = FirstColumn; column <= LastColumn; column++) yield return (row, column);
        }
    }

    /// <param name="x">In quarters of a metre, as is z.</param>
    /// <param name="rotation">In eighths of a turn.</param>
    /// <param name="size">In cells along x and z, before it is turned.</param>
    public static MapFootprint Of(int x, int z, int rotation, ReadOnlySpan<float> size)
    {
        var (width, depth) = (rotation & 3) switch
        {
            0 => (size[0], size[1]),
            2 => (size[1], size[0]),
            _ => (Math.Max(size[0], size[1]), Math.Max(size[0], size[1])),
        };
        return new(First(x, width), Last(x, width), First(z, depth), Last(z, depth));
    }

    private static int First(int quarters, float size) => (int)Math.Ceiling(quarters / QuartersInMetre - Math.Max(size, 1) / 2 - Reach);

    private static int Last(int quarters, float size) => (int)Math.Floor(quarters / QuartersInMetre + Math.Max(size, 1) / 2 + Reach);
}
