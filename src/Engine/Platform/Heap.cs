namespace Quorrin.Engine;

/// <summary>Asks the garbage collector to do its work at a moment when nobody feels it.</summary>
public static class Heap
{
    /// <summary>
    /// Moves all that was just built into the oldest generation, which takes two collections. Left to the collector, each of them is a
    /// hitch of 10 to 40 ms in the middle of play.
    /// </summary>
    public static void Settle()
    {
        GC.Collect(1);
        GC.Collect(1);
    }
}
