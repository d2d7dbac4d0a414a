/*
 * Plays the starting island without a window, in two parts. First a player runs a fixed round for
 * ten minutes of game time, and the animals that ended up in a wrong place are counted. Then the
 * island's animals are destroyed, and the same frames are measured without and with a hundred new
 * ones, so that the difference is their share. The BenchMaster outlives a call of Run, while each
 * call signs in under a new name, composes its own scene and ends the loop.
 */
using System.Diagnostics;
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>The real animals on the starting island, without drawing.</summary>
public sealed class HerdComparison : Comparison
{
    private const int Count = 100, Frames = 1200;
    private const float FrameSeconds = 1 / 60f, RunningSpeed = 6;

    private static readonly Vector3 s_lawn = new(66, 0, 29);
    private static readonly string[] s_kinds = ["chicken", "sheep", "deer", "cow", "chick", "pig", "doe", "brown_chicken", "gull", "dog"];

    private static readonly Vector3[] s_route =
        [new(47, 0, 50), new(27, 0, 42), new(23, 0, 65), new(60, 0, 20), new(86, 0, 36), new(85, 0, 60), new(104, 0, 75), new(60, 0, 40)];

    private static readonly Template s_person = new("bench shepherd", root => AvatarTemplates.AddPerson(root));

    private BenchMaster? _master;
    private int _visitors;

    public override string Name => "herd";
    public override string Summary => "100 animals awake around the player, and where the island's own are after ten minutes";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        _master ??= new BenchMaster();
        var player = Arrive();

        // Ten minutes at 60 frames a second are about 36,000 frames, played as fast as they can be
        // computed.
        RunAbout(player, minutes: 10);
        figures.Add("animals of the island", Character.GetAll().Count, "animals");
        figures.Add("of those in water, hill or air after ten minutes", Character.GetAll().Count(IsMisplaced), "animals", aim: 1);

        foreach (var animal in Character.GetAll()) animal.Object.Destroy();
        player.Position = s_lawn;
        // The island, the player and the rules cost time too. This reading without animals is
        // subtracted from the one with them.
        var (emptyTime, emptyBytes) = Measure();
        for (var i = 0; i < Count; i++) AddAnimal(i);
        var (time, bytes) = Measure();
        // Counted after the measuring, so it tells how many of the hundred were still awake by
        // then.
        figures.Add("animals awake", Character.GetAll().Count(animal => animal.Enabled && !animal.IsResting()), "animals");
        figures.Add("their share of a frame, mean", time - emptyTime, "ms", aim: 2);
        figures.Add("allocated for them in a frame, mean", bytes - emptyBytes, "bytes", aim: 1);
        Loop.End();
    }

    private PlayerCharacter Arrive()
    {
        var name = $"shepherd{_visitors++}";
        _master!.SignIn(name);

        // Filled inside the lambda and used right after Compose, so this relies on Compose running
        // the lambda before it returns.
        PlayerCharacter player = null!;
        SceneObject.Compose(() =>
        {
            var rules = new SceneObject("Rules");
            rules.Add<TheGameplay>().isMetaverseScene = true;
            rules.Add<TheData>();
            rules.Add<TheGame>();
            rules.Add<TheRender>();
            Island.Add();
            ControlTemplates.Controls.Make();
            ControlTemplates.FollowCamera.Make();
            player = s_person.Make(s_route[^1]).Get<PlayerCharacter>()!;
            player.player_id = name;
        });
        PlayerCharacter.SetFirst(player);
        // Without this wait the run would begin on an island that is only partly there.
        BenchMaster.PlayUntil(() => Island.IsWhole);
        return player;
    }

    // Straight through fences and herds, which shoves the animals about more than a player could.
    private static void RunAbout(PlayerCharacter player, int minutes)
    {
        // The walk is tracked apart from the player's position, because OnGround may change the
        // height while the stops lie at height 0. The comparison with a stop would fail on the
        // corrected position.
        var place = player.Position;
        var stop = 0;
        for (var frame = 0; frame < minutes * 60 / FrameSeconds; frame++)
        {
            // A step is 6 / 60 = 0.1 units. The exact comparison below works because MoveToward
            // ends on its target instead of passing it.
            place = Vectors.MoveToward(place, s_route[stop], RunningSpeed * FrameSeconds);
            if (place == s_route[stop]) stop = (stop + 1) % s_route.Length;
            player.Position = Island.OnGround(place);
            Loop.Frame(FrameSeconds);
        }
    }

    private static bool IsMisplaced(Character animal)
    {
        // The pattern covers both states, so a living bird that flies or is coming down is never
        // misplaced, however high it is.
        if (animal.Get<Bird>().IsAlive(out var bird) && bird.GetState() is BirdState.Fly or BirdState.FlyDown) return false;

        var cell = MakeGrid.current!.GetCellAt(animal.Position)!;
        // An animal may be 0.2 above the surface of its cell at most, and 0.1 below it, or 0.5 on
        // a beach. At -0.3 it passes on a beach and counts as misplaced elsewhere.
        var lowest = cell.IsBeach ? -0.5f : -0.1f;
        var height = animal.Position.Y - cell.SurfaceHeight;
        var isMisplaced = cell.IsOpenWater || height < lowest || height > 0.2f;
        if (isMisplaced) Console.WriteLine($"The {animal.Name} is at {animal.Position}.");
        return isMisplaced;
    }

    private static void AddAnimal(int number)
    {
        // Ten columns 2 apart and ten rows 1.5 apart, around the lawn's point: number 0 stands at
        // (-8.5, -6.5) from it and number 99 at (9.5, 7).
        var place = s_lawn + new Vector3(number % 10 * 2 - 8.5f, 0, number / 10 * 1.5f - 6.5f);
        // Each row starts one kind later, so neighbours differ in both directions: number 0 is a
        // chicken, 1 and 10 are sheep. Each of the ten kinds comes ten times.
        Character.Create(CharacterData.Get(s_kinds[(number + number / 10) % s_kinds.Length])!, place);
    }

    /// <summary>For one frame, after as many for warming up. Means, since animals think in some frames only.</summary>
    private static (double Milliseconds, double Bytes) Measure()
    {
        // Warming up takes 3,600 frames, a minute of game time, before the 1,200 that count.
        for (var i = 0; i < 3 * Frames; i++) Loop.Frame(FrameSeconds);

        // Counts this thread's allocations only; what other threads allocate is not in the figure.
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Frames; i++) Loop.Frame(FrameSeconds);
        return (Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames,
            (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }
}
