/*
 * Measures the processor's share of showing a crowd of avatars. Run sets up a stage, times it
 * empty, adds the people and times them twice: skinned by the processor, then in the shaders.
 * MeasureFrames repeats PlayFrame, which moves everybody, steps the loop and stops the clock
 * before waiting for the device. Quality, skinning and the recorder's switch are shared with the
 * rest of the program, so Run puts them back at the end. A graphics device must exist beforehand.
 */
using System.Diagnostics;
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace Quorrin.Bench;

/// <summary>What other players cost: the real avatars of the shared world, dressed and walking close before the camera.</summary>
public sealed class PeopleComparison : Comparison
{
    private const int Count = 40, Frames = 200;

    private static readonly string[][] s_outfits =
    [
        ["striped_shirt", "jeans", "sneakers", "straw_hat", "axe"],
        ["hoodie", "shorts", "rain_boots", "frog_backpack"],
        ["overalls", "leather_shoes", "wool_cap", "round_glasses"],
        ["sundress", "sneakers", "braids", "red_scarf"],
    ];

    public override string Name => "people";
    public override string Summary => "processor time for 40 dressed avatars in view, all but the draw calls themselves (needs a display)";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        Loop.Claim();
        Log.WritesToConsole = false;
        // Leaves the draw calls out, so that the times show the work done before them.
        CallRecorder.Shared.SkipsDrawing = true;
        var device = GraphicsDevice.Current!;
        var quality = Cameras.Quality;
        var skinsOnGpu = device.SkinsOnGpu;
        using (var target = new RenderTarget(1280, 720))
        {
            BuildStage(target);
            List<PlayerCharacter> people = [];
            Cameras.Quality = Quality.Low();
            device.SkinsOnGpu = false;
            // The cost of the bare stage, taken while the list is still empty. Both figures for
            // the crowd subtract it: 2.1 ms with people and 0.4 ms without give 1.7 ms.
            var empty = MeasureFrames(people).Milliseconds;
            people.AddRange(Enumerable.Range(0, Count).Select(AddPerson));
            figures.Add("a frame as it is without a GPU (Low, skinned by the processor)",
                MeasureFrames(people).Milliseconds - empty, "ms", aim: 2);

            // Only the models of the higher levels: clearing and copying their buffers would count the driver's work.
            Cameras.Quality.FarModelBias = 1;
            device.SkinsOnGpu = true;
            var (milliseconds, bytes) = MeasureFrames(people);
            figures.Add("a frame as it is with one (near models, skinned in the shaders)", milliseconds - empty, "ms", aim: 2);
            figures.Add("triangles in view then", device.TrianglesOf(1280, 720) / 1000.0, "thousand");
            figures.Add("allocated in a frame", bytes, "bytes", aim: 1);
            // Each person changes once, one after another, which gives 40 samples. Here the empty
            // stage is not subtracted.
            figures.Add("a frame in which somebody changes clothes", Figures.MedianOf(people.ConvertAll(Change)), "ms", aim: 8);
        }

        Cameras.Quality = quality;
        device.SkinsOnGpu = skinsOnGpu;
        CallRecorder.Shared.SkipsDrawing = false;
        Loop.End();
    }

    private static void BuildStage(RenderTarget target)
    {
        GameModels.OpenWorks();
        ItemData.Set(GameContent.Get().Items);
        Outdoors.Add(hour: 10);
        // Looks at the origin, which is also the middle of the crowd that AddPerson lays out.
        var camera = new SceneObject("Camera") { Position = new Vector3(0, 5, -8) }.Add<Camera>();
        camera.Transform.LookAt(Vector3.Zero);
        camera.Target = target;
    }

    private static PlayerCharacter AddPerson(int number)
    {
        // Eight to a row and five rows, 1.2 apart: number 10 stands at (2 - 3.5, 0, 1 - 2) * 1.2 =
        // (-1.8, 0, -1.2).
        var person = AvatarTemplates.Player.Make(new Vector3(number % 8 - 3.5f, 0, number / 8 - 2f) * 1.2f).Get<PlayerCharacter>()!;
        person.player_id = $"player {number}";
        person.Object.Name = person.player_id;
        person.Inventory.ShowExactly([.. s_outfits[number % s_outfits.Length]]);

        var animator = person.GetBelow<Animator>()!;
        // Keeps the walking animation going, so that poses have to be worked out in the measured
        // frames.
        animator.Set("Move", true);
        animator.Set("MoveZ", 0.8f);
        return person;
    }

    /// <summary>Medians, after as many frames for warming up.</summary>
    private static (double Milliseconds, double Bytes) MeasureFrames(List<PlayerCharacter> people)
    {
        List<double> times = [], bytes = [];
        // Negative rounds are the warm-up and are thrown away.
        for (var i = -Frames; i < Frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            // Steps forward and back in turn, so after an even number of frames everybody is where
            // they began and stays in view.
            var time = PlayFrame(people, step: i % 2 == 0 ? 0.05f : -0.05f);
            if (i < 0) continue;

            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            times.Add(time);
        }

        // The bytes are a mean, not a median, so that rare allocations show: 400 bytes in one
        // frame of 200 give 2, where a median would give 0.
        return (Figures.MedianOf(times), bytes.Average());
    }

    private static double PlayFrame(List<PlayerCharacter> people, float step)
    {
        var start = Stopwatch.GetTimestamp();
        foreach (var person in people) person.Position += Vector3.UnitZ * step;
        Loop.Frame(1 / 60f);
        var milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // Outside the timed part, but still done in each frame, so that no waiting work of the
        // device runs into the next one.
        GraphicsDevice.Current!.Finish();
        return milliseconds;
    }

    private static double Change(PlayerCharacter person)
    {
        var start = Stopwatch.GetTimestamp();
        person.Inventory.ShowExactly(["raincoat", "rain_boots"]);
        // Adds the next frame, since part of the change may only be done there. The empty list
        // means that nobody is moved.
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds + PlayFrame([], 0);
    }
}
