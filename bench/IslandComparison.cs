/*
 * Compares the engine with the least that its picture can cost. It builds a crowded island in
 * front of a render target, records the OpenGL calls of one frame with a CallRecorder, and then
 * times whole frames of the engine beside replays of those calls. Before that it checks that a
 * replay gives the same picture, since the ratio would mean nothing otherwise. A last series skips
 * the drawing, which leaves the engine's own work. Times holds the samples of each series.
 */
using System.Diagnostics;
using System.IO.Compression;
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace Quorrin.Bench;

/// <summary>A crowded island drawn by the engine, and by a program that only repeats the engine's calls to OpenGL.</summary>
public sealed class IslandComparison : Comparison
{
    private const int Rows = 120, Columns = 100, ThingCount = 1500, PeopleCount = 40;
    private const int Width = 1280, Height = 720;
    private const int FrameCount = 5;

    private static readonly string[] s_cells = ["ground_flat", "ground_flat", "ground_flat", "ground_flat", "ground_sand", "ground_block"];
    private static readonly string[] s_things = ["oak", "apple_tree", "maple", "rock", "boulder", "rock_flat", "cherry_tree", "rock_small"];
    private static readonly string[] s_outfit = ["bob", "hoodie", "jeans"];

    public override string Name => "island";
    public override string Summary => "12,000 cells, 1,500 objects and 40 people with shadows beside the bare draw calls (needs a display)";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        Loop.Claim();
        var recorder = CallRecorder.Shared;
        GameModels.OpenWorks();
        MeasureLoading(figures);

        // The block disposes the target before the loop ends.
        using (var target = new RenderTarget(Width, Height))
        {
            BuildIsland(target);
            MeasureDrawing(figures, target, recorder);
        }

        Loop.End();
    }

    private static void MeasureLoading(Figures figures)
    {
        using var works = ZipFile.OpenRead(Path.Combine(AppContext.BaseDirectory, "works.zip"));
        var clock = Stopwatch.StartNew();
        // The archive serves only as a list of names here; the models themselves come through
        // Assets. The clock starts after it is opened.
        foreach (var entry in works.Entries)
            if (entry.Name.EndsWith(".glb")) Assets.Get<Model>(entry.Name);
        figures.Add("loading all models", clock.Elapsed.TotalMilliseconds, "ms", aim: 1000);
    }

    private static void BuildIsland(RenderTarget target)
    {
        Outdoors.Add(hour: 10).AddLightManager();
        // The remainders scatter the kinds without chance, so each run draws the same island: i =
        // 5 gives 35 % 31 % 6 = 4, sand. Here x runs from 0 to 119 and z from 0 to 99.
        for (var i = 0; i < Rows * Columns; i++) Put(s_cells[i * 7 % 31 % s_cells.Length], i % Rows, i / Rows);
        // Every hundredth thing is a cottage, 15 in all. z never falls below 12, which keeps the
        // strip with the people free: i = 1 is an apple tree at (37, 65).
        for (var i = 0; i < ThingCount; i++)
            Put(i % 100 == 0 ? "cottage" : s_things[i % s_things.Length], i * 37 % Rows, 12 + i * 53 % 89 % (Columns - 12));

        // One plan is shared by the animators of all 40 people, who stand in two rows of 20 at z =
        // 3 and z = 6.
        var walking = new AnimationPlan();
        walking.AddLayer("Body").Add("Walk", GameModels.Get("moves")!.FindClip("walk")!);
        for (var i = 0; i < PeopleCount; i++) AddPerson(walking, 40 + i % 20 * 2, 3 + i / 20 * 3);

        var camera = new SceneObject("Camera") { Position = new Vector3(Rows / 2f, 70, -32) }.Add<Camera>();
        camera.Transform.LookAt(new Vector3(Rows / 2f, 0, 35));
        camera.Target = target;
        camera.FocusDistance = 100;
    }

    private static SceneObject Put(string model, float x, float z)
    {
        var copy = GameModels.Get(model)!.AddTo(null);
        copy.Position = new Vector3(x, 0, z);
        return copy;
    }

    private static void AddPerson(AnimationPlan plan, float x, float z)
    {
        var person = Put("female", x, z);
        // Clothes are models of their own, of which only the nodes with a skinned mesh are taken.
        // Nodes without a mesh or a skin are passed over.
        foreach (var piece in s_outfit.SelectMany(name => GameModels.Get(name)!.Nodes).Where(node => node.Mesh?.Skin != null))
        {
            var worn = new SceneObject(piece.Name, person).Add<SkinnedRenderer>(added =>
            {
                added.Mesh = piece.Mesh;
                added.Material = piece.Material!;
            });
            // Ties the garment to the person's own transforms, so that the one animator below
            // moves body and clothes together.
            worn.BindTo(person.Transform);
        }

        person.Add<Animator>().Plan = plan;
    }

    private static void MeasureDrawing(Figures figures, RenderTarget target, CallRecorder recorder)
    {
        static void Frame() => Loop.Frame(1 / 60f);
        // These frames warm up, so that the recorded one holds the calls of a steady frame and not
        // those of first use.
        for (var i = 0; i < FrameCount; i++) Frame();
        recorder.Record(Frame);
        DemandSamePicture(target, recorder, Frame);

        // Its function is looked up at the first call, which would count as made by the first frame.
        GraphicsDevice.Current!.Finish();

        var engine = new Times();
        var bare = new Times();
        for (var i = 0; i < FrameCount; i++)
        {
            // Engine and replay take turns, so that a change in the machine's speed during the run
            // touches both alike.
            engine.Take(Frame);
            bare.Take(recorder.Replay);
        }

        var own = new Times();
        // Now the same frames run without their draw calls. They are cheap enough to take 100
        // instead of 5.
        recorder.SkipsDrawing = true;
        for (var i = 0; i < FrameCount * 20; i++) own.Take(Frame);
        // The recorder is shared, so the switch has to be turned back before anything else is to
        // be drawn.
        recorder.SkipsDrawing = false;

        figures.Add("triangles in view", GraphicsDevice.Current!.TrianglesOf(Width, Height) / 1000.0, "thousand");
        figures.Add("draw calls", recorder.DrawCalls, "a frame");
        figures.Add("processor time until the last call is made", engine.Calls, "ms");
        figures.Add("the same beside the bare calls", engine.Calls / bare.Calls, "times", aim: 1.3);
        figures.Add("of that, all but the draw calls: posing, skinning, culling, uploads", own.Calls, "ms", aim: 1.5);
        figures.Add("time until the picture is finished", engine.Picture, "ms");
        figures.Add("the same beside the bare picture", engine.Picture / bare.Picture, "times", aim: 1.3);
        // A sum over all 105 frames and not a median, so that an allocation in a single frame
        // still shows.
        figures.Add("allocated in all steady frames together", engine.Allocated + own.Allocated, "bytes", aim: 1);
    }

    private static void DemandSamePicture(RenderTarget target, CallRecorder recorder, Action drawAnother)
    {
        var recorded = target.ReadPixels();
        // Another frame overwrites the target first. Otherwise a replay that draws nothing would
        // leave the recorded picture there and pass.
        drawAnother();
        recorder.Replay();
        if (!target.ReadPixels().Bytes.SequenceEqual(recorded.Bytes))
            throw new InvalidOperationException("The bare calls draw another picture.");
    }

    /// <summary>The median times of some pictures, and what all of them allocated.</summary>
    private sealed class Times
    {
        private readonly List<double> _calls = [], _pictures = [], _allocated = [];

        public double Calls => Figures.MedianOf(_calls);
        public double Picture => Figures.MedianOf(_pictures);
        public double Allocated => _allocated.Sum();

        public void Take(Action draw)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            draw();
            // Both times run from the same start: this one ends when the calls are made, the next
            // when the GPU has finished them, so the second includes the first.
            var called = Stopwatch.GetElapsedTime(start);
            GraphicsDevice.Current!.Finish();
            var finished = Stopwatch.GetElapsedTime(start);
            // The difference is computed before the lists grow, so their own allocations are not
            // counted.
            _allocated.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            _calls.Add(called.TotalMilliseconds);
            _pictures.Add(finished.TotalMilliseconds);
        }
    }
}
