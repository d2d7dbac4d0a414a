/*
 * Plain value arithmetic on inclusive chunk rectangles; a range whose minimum exceeds its maximum
 * is empty and yields no chunks, and Cover splits an irregular set of chunks into rectangles that
 * don't overlap.
 */
namespace KorvelEngine.Editor;

/// <summary>A rectangle of chunks, both ends included. X counts along the world's x, Y along its z.</summary>
public readonly record struct ChunkRange(int MinX, int MaxX, int MinY, int MaxY)
{
    public static readonly ChunkRange None = new(0, -1, 0, -1);

    public bool IsEmpty => MinX > MaxX || MinY > MaxY;

    /// <summary>Row by row.</summary>
    public IEnumerable<(int X, int Y)> Chunks
    {
        get
        {
            for (var x = MinX; x <= MaxX; x++)
                for (var y = MinY; y <= MaxY; y++) yield return (x, y);
        }
    }

    /// <summary>
    /// The result is not clipped: around 0 with reach 2 it starts at -2.
    /// </summary>
    public static ChunkRange Around(int x, int y, int reach) => new(x - reach, x + reach, y - reach, y + reach);

    /// <summary>Rectangles that cover just the chunks for which something holds.</summary>
    public List<ChunkRange> Cover(Func<int, int, bool> holds)
    {
        var left = Chunks.Where(chunk => holds(chunk.X, chunk.Y)).ToHashSet();
        var covers = new List<ChunkRange>();
        // The filter runs lazily, so chunks that an earlier cover took out of the set are skipped
        // here.
        foreach (var (x, y) in Chunks.Where(left.Contains))
        {
            var cover = new ChunkRange(x, x, y, y);
            while (left.Contains((x, cover.MaxY + 1))) cover = cover with { MaxY = cover.MaxY + 1 };
            // Widens by a whole column of the same y span or not at all. With (0,0), (0,1), (1,0)
            // held, the first cover is x 0, y 0 to 1, and (1,0) gets its own.
            while ((cover with { MinX = cover.MaxX + 1, MaxX = cover.MaxX + 1 }).Chunks.All(left.Contains))
                cover = cover with { MaxX = cover.MaxX + 1 };
            left.ExceptWith(cover.Chunks);
            covers.Add(cover);
        }
        return covers;
    }

    public bool Contains(int x, int y) => x >= MinX && x <= MaxX && y >= MinY && y <= MaxY;

    /// <summary>
    /// Ranges that don't meet give an empty one: x 0 to 2 within 5 to 7 becomes 5 to 2.
    /// </summary>
    public ChunkRange Within(ChunkRange other) =>
        new(Math.Max(MinX, other.MinX), Math.Min(MaxX, other.MaxX), Math.Max(MinY, other.MinY), Math.Min(MaxY, other.MaxY));
}
