/*
 * Times how the starting island comes from a bench server into a scene, with the frame loop driven
 * by hand. Each round makes three visits, each under a new name and with its own rules objects:
 * for the time to stand, for the chunks met on a walk, and for memory. PlayUntil drives them all:
 * it calls Frame until a condition holds, and Frame adds each duration to _frames, which the walk
 * clears and returns. The server is made in the first round and kept, so later rounds get other
 * labels and aims.
 */
using System.Diagnostics;
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>The starting island on its way from a real master server into a scene, at 60 frames a second and without drawing.</summary>
public sealed class StreamingComparison : Comparison
{
    private const float FrameSeconds = 1 / 60f;
    private const float RunningSpeed = 12;

    /// <summary>
    /// From the first point on, the legs are 30, 80, 60 and 80 units, 250 together; at 12 / 60 =
    /// 0.2 a frame that is about 1,250 steps.
    /// </summary>
    private static readonly Vector3[] s_route = [new(20, 0, 50), new(20, 0, 20), new(100, 0, 20), new(100, 0, 80), new(20, 0, 80)];

    private readonly List<double> _frames = [];
    private BenchMaster? _master;
    private int _visitors;

    public override string Name => "streaming";
    public override string Summary => "the island from the master server: time to stand, cost of new chunks, memory";

    public override void Run(Figures figures)
    {
        // Has to be read before the next line makes the server, or no round would count as the
        // first.
        var isFirst = _master == null;
        _master ??= new BenchMaster();

        Visit(() => Arrive(figures, isFirst));
        Visit(() => Explore(figures, isFirst));
        Visit(() => Weigh(figures));
    }

    private void Visit(Action play)
    {
        _master!.SignIn($"visitor{_visitors++}");

        var rules = new SceneObject("Rules");
        rules.Add<TheGameplay>().isMetaverseScene = true;
        rules.Add<TheData>();
        rules.Add<TheGame>();
        play();
        Loop.End();
    }

    private void Arrive(Figures figures, bool isFirst)
    {
        var start = Stopwatch.GetTimestamp();
        var grid = AddIsland();
        PlayUntil(() => Island.IsWhole);
        var milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (isFirst) figures.Add("the whole island stands, in a program and a server that have just started", milliseconds, "ms");
        else figures.Add("the whole island stands", milliseconds, "ms", aim: 1000);

        figures.Add("longest frame of a run across the island", Run(grid).Max(), "ms", aim: 4);
    }

    private void Weigh(Figures figures)
    {
        // Models and music belong to their bundle, whatever scene uses them.
        var settled = Time.Now + 1;
        PlayUntil(() => Time.Now > settled);
        // Comes before the first count, so that what is loaded here is already in it and drops out
        // of both differences.
        foreach (var model in Island.ListModels()) GameModels.Get(model);
        var before = CountLiveBytes();
        var grid = AddIsland();
        PlayUntil(() => Island.IsWhole);
        figures.Add("memory for the island with all that stands on it", (CountLiveBytes() - before) / 1e6, "MB");

        ControlManager.current.ResetEvent();
        // With the placed objects gone, the same baseline gives what the cells alone hold. That is
        // a part of the figure above, not an addition to it.
        grid.Object.GetAllBelow<MapObjectControl>(inactiveToo: true).ForEach(placed => grid.Placed.TakeOff(placed.Object));
        Frame();
        figures.Add("memory for 12,000 cells with their ground and water", (CountLiveBytes() - before) / 1e6, "MB", aim: 60);
    }

    /// <summary>As after a server that was away: only what lies around has come, and each step into a new chunk asks for more.</summary>
    private void Explore(Figures figures, bool isFirst)
    {
        var grid = AddIsland();
        TestHooks.LoadsHorizon = false;
        // Does not wait for the whole island, only until the grid is built and at rest, so that
        // the walk starts with no work left over.
        PlayUntil(() => grid.IsBuilt && !grid.IsBusy);
        grid.Budget.HurryUntil = 0;
        var frames = Run(grid);
        figures.Add("longest frame while new ranges of chunks come", frames.Max(), "ms", aim: 4);
        figures.Add("frames above 4 ms among these 1,400", frames.Count(milliseconds => milliseconds > 4), "frames");
        if (isFirst) figures.Add("that longest frame in a program that has just started", frames.Max(), "ms");

        // Generation 0 holds all that this run makes, so its collection falls into some later frame.
        var start = Stopwatch.GetTimestamp();
        GC.Collect(0);
        figures.Add("the one collection that is due afterwards", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
    }

    private static long CountLiveBytes()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        // What survived the last full collection, so garbage and gaps in the heap are not counted.
        // The second collection above takes what the finalizers let go.
        return GC.GetGCMemoryInfo(GCKind.FullBlocking).PromotedBytes;
    }

    private static MakeGrid AddIsland()
    {
        MakeGrid grid = null!;
        // Compose has to run the action before it returns, or the caller would get null.
        SceneObject.Compose(() => grid = Island.Add());
        return grid;
    }

    private List<double> Run(MakeGrid grid)
    {
        // Clears away what loading left behind, so that it is less likely to bring a collection
        // into the measured frames.
        GC.Collect();
        _frames.Clear();
        var center = grid.centerobject;
        foreach (var goal in s_route)
            PlayUntil(() => StepToward(goal) == goal, () => grid.IsBusy);
        PlayUntil(() => !grid.IsBusy);
        // This is the shared list and no copy: the next Frame adds to it, so a caller reads it
        // before playing on.
        return _frames;

        // The value of an assignment is what was assigned, so the caller compares the new place
        // with the goal exactly. As the condition of PlayUntil it runs once before each frame,
        // which makes one step a frame.
        Vector3 StepToward(Vector3 goal) => center.Position = Maths.Vectors.MoveToward(center.Position, goal, RunningSpeed * FrameSeconds);
    }

    /// <param name="needsTime">False while nothing happens on other threads, so that frames may follow each other at once.</param>
    private void PlayUntil(Func<bool> condition, Func<bool>? needsTime = null)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The island does not come.");

            var left = FrameSeconds * 1000 - Frame();
            // Without needsTime this compares null with false and so keeps the pace: a frame of 4
            // ms leaves 12.67, cut to a sleep of 12.
            if (left > 0 && needsTime?.Invoke() != false) Thread.Sleep((int)left);
        }
    }

    private double Frame()
    {
        var start = Stopwatch.GetTimestamp();
        Loop.Frame(FrameSeconds);
        _frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        return _frames[^1];
    }
}
