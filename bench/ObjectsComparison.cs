/*
 * Times three things in turn: making and destroying objects, running frames over many components,
 * and switching and hitting box colliders. The parts share one running loop, so each removes its
 * objects before the next begins; otherwise they would weigh on the later figures. Measure gives
 * the median time of an action in microseconds, and the callers convert or compare it. Loop.Claim
 * comes before all scene work and Loop.End after it.
 */
using System.Diagnostics;
using System.Numerics;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>What scene objects, their hooks and their colliders cost.</summary>
public sealed class ObjectsComparison : Comparison
{
    /// <summary>
    /// The labels of the figures spell these counts out, so change both together.
    /// </summary>
    private const int CopyCount = 10_000;
    private const int ComponentCount = 20_000;
    private const int WorkerCount = 2_000;
    private const int FrameCount = 500;

    private static readonly Template s_crate = new("crate", crate =>
    {
        crate.Add<Worker>();
        crate.Add<Idler>();
        crate.Add<Idler>();
        crate.Add<Idler>();
    });

    public override string Name => "objects";
    public override string Summary => "objects, frames and colliders of the engine beside plain loops";
    public override int Rounds => 5;

    public override void Run(Figures figures)
    {
        Loop.Claim();
        Log.WritesToConsole = false;
        MeasureCopies(figures);
        MeasureFrames(figures);
        MeasureBoxes(figures);
        Loop.End();
    }

    private static void MeasureCopies(Figures figures)
    {
        var copies = new SceneObject[CopyCount];
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < copies.Length; i++) copies[i] = s_crate.Make(new Vector3(i, 0, 0));
        foreach (var copy in copies) copy.Destroy();
        // Timed as well, so that work which destruction leaves to the next frame is counted.
        Loop.Frame(0);
        figures.Add("10,000 objects with four components made and destroyed", clock.Elapsed.TotalMilliseconds, "ms", aim: 60);
    }

    private static void MeasureFrames(Figures figures)
    {
        var workers = new Worker[WorkerCount];
        for (var i = 0; i < ComponentCount; i++)
        {
            var holder = new SceneObject("holder");
            // The first 2,000 holders get a frame hook, the other 18,000 a script without one,
            // which shows what idle components add to a frame.
            if (i < WorkerCount) workers[i] = holder.Add<Worker>();
            else holder.Add<Idler>();
        }

        // Work does the same sum as OnFrame, so the ratio below shows the cost of the engine
        // around it.
        var plain = Measure(() =>
        {
            foreach (var worker in workers) worker.Work();
        });
        var engine = Measure(static () => Loop.Frame(1 / 60f));
        // Measure has already run many frames by now, so one-time allocations of the first ones
        // stay out.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < FrameCount; i++) Loop.Frame(1 / 60f);
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        figures.Add("frame over 20,000 components with 2,000 frame hooks", engine, "µs");
        figures.Add("the same beside a plain loop of 2,000 virtual calls", engine / plain, "times", aim: 3);
        figures.Add("allocated in a steady frame", allocated / (double)FrameCount, "bytes", aim: 1);
        Clear();
    }

    private static void MeasureBoxes(Figures figures)
    {
        var chunks = new SceneObject[100];
        SceneObject.Compose(() =>
        {
            // Chunks lie 10 apart and their boxes 1 apart, which makes an unbroken grid from 0 to
            // 99 in x and z. Chunk 44 stands at (40, 0, 40).
            for (var i = 0; i < chunks.Length; i++) chunks[i] = MakeChunk(new Vector3(i % 10, 0, i / 10) * 10);
        });

        var chunk = chunks[44];
        var switching = Measure(() =>
        {
            chunk.SetActive(false);
            // Asks the physics after each switch, so that an update put off until the next query
            // is counted too. One measured call holds both switches and both rays.
            Physics.Ray(Vector3.UnitY, Vector3.UnitY, out _);
            chunk.SetActive(true);
            Physics.Ray(Vector3.UnitY, Vector3.UnitY, out _);
        });
        figures.Add("a chunk of 100 static boxes off and on", switching, "µs");
        // Dividing turns microseconds into milliseconds; the figure stays that of all 1,000 rays.
        figures.Add("1,000 rays against 10,000 boxes", Measure(CastRays) / 1000, "ms");
        Clear();
    }

    private static SceneObject MakeChunk(Vector3 position)
    {
        var chunk = new SceneObject("chunk") { Position = position };
        for (var i = 0; i < 100; i++)
            new SceneObject("box", chunk).Add<BoxCollider>().Transform.LocalPosition = new Vector3(i % 10, 0, i / 10);
        return chunk;
    }

    private static void CastRays()
    {
        for (var i = 0; i < 1000; i++)
        {
            // Starts between 20 and 79, and drifts by less than 5 on the way down, so every ray
            // ends inside the grid. For i = 1 it goes from (27, 20, 33) along (-1, -9, 0) and
            // reaches height 0 near x = 24.8.
            var origin = new Vector3(20 + i * 7 % 60, 20, 20 + i * 13 % 60);
            if (!Physics.Ray(origin, new Vector3(i % 5 - 2, -9, i % 3 - 1), out _))
                throw new InvalidOperationException("A ray missed the boxes.");
        }
    }

    /// <summary>Microseconds for one call: the median of many, since other programs take their turns in between.</summary>
    private static double Measure(Action action)
    {
        // The compiler needs a moment until it has seen what matters.
        for (var warmUp = Stopwatch.StartNew(); warmUp.ElapsedMilliseconds < 200;) action();

        var times = new double[FrameCount];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMicroseconds;
        }

        Array.Sort(times);
        return times[FrameCount / 2];
    }

    private static void Clear()
    {
        // Goes by the root, since a chunk is given no collider of its own and is found through its
        // boxes.
        foreach (var component in Find.All<Component>(inactiveToo: true)) component.Object.Root.Destroy();
        Loop.Frame(0);
    }

    private class Idler : Script;

    private class Worker : Script
    {
        public float Age;

        public virtual void Work() => Age += Time.Delta;
        protected override void OnFrame() => Age += Time.Delta;
    }
}
