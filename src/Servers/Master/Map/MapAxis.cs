namespace Quorrin.Servers.Master;

/// <summary>One side of the map, cut into chunks. Its last chunk also takes what stands on the edge or beyond.</summary>
internal readonly record struct MapAxis(int Cells, int ChunkSize)
{
    private const double ShareOfOwnChunk = 0.95;   // the last twentieth counts to the next chunk, in the game as well

    private int LastChunk => Math.Max(0, (Cells - 1) / ChunkSize);

    public long FirstCellOf(long chunk) => chunk * ChunkSize;

    public int ChunkOfCell(int cell) => Math.Clamp(cell / ChunkSize, 0, LastChunk);

    /// <param name="quarters">A position in quarters of a metre, as objects store it.</param>
    public int ChunkOfPosition(int quarters)
    {
        var chunks = (double)quarters / PlacedObject.QuartersInMetre / ChunkSize;
        return (int)Math.Clamp(Math.Ceiling(chunks - ShareOfOwnChunk), 0, LastChunk);
    }

    /// <summary>A stretch of positions that surely holds these chunks, and a little more.</summary>
    public (long From, long To) PositionsAround(int firstChunk, int lastChunk)
    {
        var from = firstChunk <= 0 ? long.MinValue : FirstCellOf(firstChunk - 1) * PlacedObject.QuartersInMetre;
        var to = lastChunk >= LastChunk ? long.MaxValue : FirstCellOf(lastChunk + 1) * PlacedObject.QuartersInMetre;
        return (from, to);
    }
}
