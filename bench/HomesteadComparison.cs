/*
 * Measures a farm of a thousand saved things through its life in one scene: restoring it, letting
 * it fall to the ground, frames in the rain, autosaves and build mode. The farm is not placed in
 * the scene but written into the player's data, from which a newly added TheGame brings it back.
 * The order in Run matters, because the empty meadow has to be measured before the farm exists,
 * and the later figures need a farm that has settled. The BenchMaster and the number of visitors
 * outlive a call of Run; the scene does not.
 */
using System.Diagnostics;
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>
/// A crowded farm on the meadow of the starting island, with the player and their interface in its middle, without drawing.
/// </summary>
public sealed class HomesteadComparison : Comparison
{
    private const int Constructions = 300, DroppedItems = 200, Plants = 500, Columns = 20, Frames = 600, SettleFrames = 120, Saves = 9;
    private const float FrameSeconds = 1 / 60f;

    // The ground was higher when all of it was saved.
    private static readonly Vector3 s_corner = new(82, 1.5f, 9);
    /// <summary>
    /// Halfway between columns 9 and 10 and between rows 6 and 7 of the grid that PlaceOf lays out:
    /// 82 + 9.5 * 1.5 and 9 + 6.5 * 1.5. The player so starts beside the constructions and not
    /// inside one.
    /// </summary>
    private static readonly Vector3 s_middle = new(96.25f, 0, 18.75f);
    private static readonly string[] s_built = ["fence", "fence", "fence", "gate", "chest", "campfire", "bench", "lamp",
        "furnace", "workbench"];
    private static readonly string[] s_dropped = ["wood", "stone", "carrot", "copper_ore", "axe"];
    private static readonly string[] s_sown = ["carrot_plant", "tomato_plant", "wheat_plant"];
    private static readonly Template s_person = new("bench settler", root => AvatarTemplates.AddPerson(root));

    private BenchMaster? _master;
    private int _visitors;

    public override string Name => "homestead";
    public override string Summary => "300 constructions, 200 dropped items and 500 plants in the rain: restoring, a frame, and build mode";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        _master ??= new BenchMaster();
        var player = Arrive();
        // Has to come before Restore: these are the figures of the same scene without the farm.
        var (emptyTime, _, emptyBytes) = Measure();

        var restoring = Restore();
        // Arrive has already raised the count, so it is 1 in the first call of Run. That one is
        // reported under its own name, since it also pays for what a process does only once.
        if (_visitors == 1) figures.Add("restoring, the first time in a process", restoring, "ms", aim: 100);
        else figures.Add("restoring, later", restoring, "ms", aim: 100);

        figures.Add("the longest frame while all comes down from a levelled hill", Settle(), "ms", aim: 8);

        var sky = WeatherSystem.Add("island");
        Loop.Frame(FrameSeconds);
        sky.ChangeWeather(sky.GetWeather("rainy"));

        // The day's own draw would end the rain.
        sky.weathers = [];

        var (time, usualTime, bytes) = Measure();
        // These three counts show what the frames just measured contained. A farm that failed to
        // grow, get wet or stay standing would make them look cheap.
        figures.Add("plants growing", Plant.GetAll().Count, "things");
        figures.Add("soils wet", Soil.GetAll().Count(soil => soil.IsWatered()), "things");
        figures.Add("constructions standing", Construction.GetAll().Count, "things");
        figures.Add("a frame on the empty meadow, mean", emptyTime, "ms");
        figures.Add("a frame among them, mean", time, "ms", aim: 1);
        figures.Add("allocated in a frame on the empty meadow, mean", emptyBytes, "bytes");
        figures.Add("allocated in a frame among them, mean", bytes, "bytes", aim: 1);

        // Comes after the frames are measured, because it fills inventories and starts writes in
        // the background.
        MeasureSaving(figures, isFirstRound: _visitors == 1);

        player.Crafting!.CraftConstructionBuildMode(ConstructionData.Get("workbench")!, pay_craft_cost: false);
        // Compares medians, which a few slow frames hardly move. The usual median was taken with
        // the pointer at rest, so the difference holds the cost of following the pointer as well.
        figures.Add("build mode adds, between the medians", Measure(movesPointer: true).Median - usualTime, "ms", aim: 0.3);
        // Had build mode ended during the frames, the figure above would describe ordinary frames,
        // so the run fails instead.
        if (!player.Crafting.IsBuildMode()) throw new InvalidOperationException("Build mode ended by itself.");

        Loop.End();
    }

    private PlayerCharacter Arrive()
    {
        var name = $"settler{_visitors++}";
        _master!.SignIn(name);

        // Assigned within the lambda; the lines after Compose rely on it having run by then.
        PlayerCharacter player = null!;
        SceneObject.Compose(() =>
        {
            AddRules();
            Outdoors.Add().AddLightManager();
            Island.Add();
            ControlTemplates.Controls.Make();
            ControlTemplates.FollowCamera.Make();
            Autosave.Add();
            WorldInterface.AddTo(new SceneObject("Interface"));
            player = s_person.Make(s_middle).Get<PlayerCharacter>()!;
            player.player_id = name;
        });
        PlayerCharacter.SetFirst(player);
        BenchMaster.PlayUntil(() => Island.IsWhole);
        return player;
    }

    /// <summary>Those of the shared island.</summary>
    internal static void AddRules()
    {
        var rules = new SceneObject("Rules");
        // The switches are set in the callback handed to Add, together with the component's
        // creation, and not on a component that is already in use.
        rules.Add<TheGameplay>(all =>
        {
            all.isMetaverseScene = true;
            all.destructibleHpEnabled = true;
            all.craftItemActionEnabled = true;
            all.playerAttributesEnabled = true;
            all.itemDurabilityEnabled = true;
            all.constructionDurabilityEnabled = true;
        });
        rules.Add<TheData>().assets.action_selector = ActionSelector.Template;
        rules.Add<TheRender>();
        // TheGame gets an object of its own, because Restore destroys that object. On the object
        // of the rules it would take the other components along.
        new SceneObject("Game").Add<TheGame>();
    }

    /// <summary>
    /// Milliseconds for the frame in which a new game manager restores the saved things, and for their first frame after it.
    /// </summary>
    private static double Restore()
    {
        // From here to the clock only saved data changes; nothing is timed yet.
        var game = PlayerData.LoadLast();
        var scene = SceneNav.GetCurrentScene();
        for (var i = 0; i < Constructions; i++)
            game.AddConstruction(s_built[i % s_built.Length], scene, PlaceOf(i), Quaternion.Identity, 1000);
        // Half a row's distance further on, so that the items lie between the rows of
        // constructions. 200 of them fill the first ten rows.
        for (var i = 0; i < DroppedItems; i++)
            game.AddDroppedItem(s_dropped[i % s_dropped.Length], scene, PlaceOf(i) + Vector3.UnitZ * 0.75f, 1, 1000);
        for (var i = 0; i < Plants; i++)
        {
            // Plants stand closer than constructions, 1 apart in 20 columns and 25 rows, from 3
            // before the corner to 21 behind it. Each gets a soil at the same place, so 500 plants
            // add 500 constructions to the data.
            var cell = s_corner + new Vector3(i % Columns, 0, i / Columns - 3);
            game.AddConstruction("soil", scene, cell, Quaternion.Identity, 1000);
            game.AddPlant(s_sown[i % s_sown.Length], scene, cell, Quaternion.Identity, i % 2);
        }

        // The old manager has to be gone before the new one is added, and its removal stays
        // outside the clock.
        TheGame.Get()!.Object.DestroyNow();
        // The clock spans the creation of the manager and two frames, because the things restored
        // in the first frame have their own first frame in the second.
        var start = Stopwatch.GetTimestamp();
        new SceneObject("Game").Add<TheGame>();
        Loop.Frame(FrameSeconds);
        Loop.Frame(FrameSeconds);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private static double Settle()
    {
        // Takes the longest of 120 frames, two seconds of game time, since a mean would hide a
        // single stutter.
        var longest = 0.0;
        for (var frame = 0; frame < SettleFrames; frame++) longest = Math.Max(longest, Milliseconds(() => Loop.Frame(FrameSeconds)));

        // The things were saved at a height of 1.5. If any is still above 0.1, the later figures
        // would include falling, so the run fails.
        var hanging = Construction.GetAll().Count(one => one.Position.Y > 0.1f);
        if (hanging > 0) throw new InvalidOperationException($"{hanging} things still hang in the air.");
        return longest;
    }

    /// <summary>The frame in which an autosave begins and those while it is written, beside serialising on the main thread.</summary>
    private static void MeasureSaving(Figures figures, bool isFirstRound)
    {
        var game = PlayerData.LoadLast();
        // One in ten of the constructions is a chest, so this fills 30 inventories with 20 stacks
        // each, 600 stacks for the save to serialise.
        for (var chest = 0; chest < Constructions / s_built.Length; chest++)
        {
            var inventory = game.GetInventoryData(InventoryType.Storage, $"chest_{chest}")!;
            for (var slot = 0; slot < 20; slot++) inventory.AddItemAt("wood", slot, 20, 0, UniqueID.GenerateUniqueID());
        }

        var starts = new double[Saves];
        var longestFrames = new double[Saves];
        for (var save = 0; save < Saves; save++)
        {
            // Times only the call itself, which is the part of a background save that the main
            // thread has to wait for.
            starts[save] = Milliseconds(() => TheGame.Get()!.Save(game.filename, inBackground: true));
            // The frames after each save show what the writing costs the main thread meanwhile.
            // The pauses give the writer time and lie outside the clock.
            for (var frame = 0; frame < 30; frame++)
            {
                longestFrames[save] = Math.Max(longestFrames[save], Milliseconds(() => Loop.Frame(FrameSeconds)));
                Thread.Sleep(2);
            }
        }

        // The first save ever made in the process is shown by itself, though it also counts in the
        // median below.
        if (isFirstRound) figures.Add("an autosave on the main thread, the first in a process", starts[0], "ms");
        figures.Add("an autosave on the main thread, median", Figures.MedianOf(starts), "ms", aim: 1);
        figures.Add("the longest frame while it is written, median", Figures.MedianOf(longestFrames), "ms", aim: 4);
        figures.Add("a whole save on the main thread", Milliseconds(() => TheGame.Get()!.Save()), "ms");
    }

    /// <summary>
    /// The integer division gives the row. Number 45 is in column 5 of row 2, at (89.5, 1.5, 12).
    /// </summary>
    private static Vector3 PlaceOf(int number) => s_corner + new Vector3(number % Columns, 0, number / Columns) * 1.5f;

    /// <summary>For one frame, after some for warming up.</summary>
    private static (double Mean, double Median, double Bytes) Measure(bool movesPointer = false)
    {
        // One array serves all five passes. Each overwrites the one before, so only the last
        // counts, and noting a time allocates nothing that would show in the bytes.
        var times = new double[Frames];
        void Play()
        {
            for (var i = 0; i < Frames; i++)
            {
                var start = Stopwatch.GetTimestamp();
                // Moves the pointer in every frame, from (300, 250) by 3 to the right and 1 down.
                // It returns to the left edge after 200 frames and to the top after 50.
                if (movesPointer) InputFeed.MovePointer(new Vector2(300 + i % 200 * 3, 250 + i % 50));
                Loop.Frame(FrameSeconds);
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
        }

        // Four passes, 2,400 frames, warm up before the 600 that are reported.
        for (var i = 0; i < 4; i++) Play();
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        Play();
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        return (times.Average(), Figures.MedianOf(times), bytes / (double)Frames);
    }
}
