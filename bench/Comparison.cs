using System.Diagnostics;

namespace Quorrin.Bench;

/// <summary>
/// Measures one part of the project, mostly beside a library that does the same job.
/// A class that derives from this one is found by itself; <c>-- NAME</c> runs it.
/// </summary>
public abstract class Comparison
{
    /// <summary>What is typed to run it.</summary>
    public abstract string Name { get; }

    /// <summary>One line for the list.</summary>
    public abstract string Summary { get; }

    /// <summary>How often <see cref="Run"/> is called; each figure printed is the median of all calls.</summary>
    public virtual int Rounds => 5;

    /// <summary>Measures everything once.</summary>
    public abstract void Run(Figures figures);

    protected static double Milliseconds(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
