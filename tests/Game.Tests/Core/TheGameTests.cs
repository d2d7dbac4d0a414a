/*
 * Checks what passing time does to a game: the date and hour, sleep, pauses, death, changes of
 * scene, decay, regrowth and culling. A test enters a fresh GameWorld, sets its clock, rules or
 * objects, lets time pass with Frame or Play, and then compares the state or what its listeners
 * recorded. The device's clock decides the day and hour, while Play moves the seconds that timers
 * count, so a test picks the one its subject depends on. Tests about saved state call Save and
 * enter the same world again.
 */
using System.Numerics;
using KorvelEngine;

namespace Quorrin.Game.Tests.Core;

public class TheGameTests
{
    [Fact]
    public void The_day_follows_the_device_and_counts_the_dates_that_passed()
    {
        using var world = new GameWorld().Enter();
        world.Clock.Now = new DateTime(2030, 6, 1, 14, 45, 0);
        // Even at speed 50 the hour has to be that of the device, 14:45 or 14.75, so the
        // multiplier must not reach day_time.
        world.Manager.SetGameSpeedMultiplier(50);
        world.Frame();
        Assert.Equal((1, 14.75f), (world.Game.day, world.Game.day_time));

        world.Manager.Save();
        // Without unloading, the second Enter could go on with the data in memory instead of what
        // was saved.
        PlayerData.Unload();
        world.Clock.Now = new DateTime(2030, 6, 4, 6, 30, 0);
        world.Enter();
        // Dates are counted, not spans of 24 hours: from 1 to 4 June three midnights pass, so day
        // 1 becomes 4, though less than three full days went by.
        Assert.Equal((4, 6.5f), (world.Game.day, world.Game.day_time));
        // Three whole days and the hour of the fourth: 3 * 24 + 6.5 = 78.5.
        Assert.Equal(78.5f, world.Game.GetTotalTime());
    }

    /// <summary>
    /// Morning is at 6. From 22 that is 2 + 6 = 8 hours over midnight, so the day becomes 2; from 5
    /// it is one hour within the same day, which stays 1.
    /// </summary>
    [Theory]
    [InlineData(22f, 8f, 2)]
    [InlineData(5f, 1f, 1)]
    public void Sleeping_skips_to_the_morning(float bedtime, float skipped, int day)
    {
        using var world = new GameWorld().Enter();
        world.Rules.start_day_time = 6;
        var told = 0f;
        world.Manager.onSkipTime.Add(hours => told = hours);

        world.Game.day_time = bedtime;
        world.Manager.GoToNextDay();
        Assert.Equal((skipped, day, 6f), (told, world.Game.day, world.Game.day_time));
    }

    [Fact]
    public void The_clock_ends_a_day_once_for_each_date()
    {
        using var world = new GameWorld().Enter();
        world.Rules.end_day_time = 22;
        var nights = 0;
        TheGame.onCurtainFall.Add(() => nights++);

        world.Clock.Now = new DateTime(2030, 6, 1, 22, 5, 0);
        // Many frames run after 22:00, and the day may end in just one of them.
        world.Play(seconds: 5);
        Assert.Equal(1, nights);

        world.Clock.Now = new DateTime(2030, 6, 2, 22, 5, 0);
        world.Play(seconds: 5);
        Assert.Equal(2, nights);
        // Day 1 and two ended days make 3. The date that changed between the two evenings must not
        // be counted on top.
        Assert.Equal(3, world.Game.day);
    }

    [Fact]
    public void A_pause_ends_when_nobody_wants_it_any_more()
    {
        using var world = new GameWorld().Enter();
        var told = new List<bool>();
        world.Manager.onPause.Add(told.Add);

        // After 30 days, or 2,592,000 seconds, neighbouring float values lie 0.25 apart, so the
        // time of a single frame would be rounded away. The sum below comes out right only if
        // play_time is kept more precisely.
        world.Game.play_time = TimeSpan.FromDays(30).TotalSeconds;
        world.Manager.Pause();
        world.Manager.PauseScripts();
        world.Manager.Unpause();
        var played = world.Game.play_time;
        world.Play(seconds: 1);
        // Unpause took back one of two requests; the one from PauseScripts still holds the time.
        Assert.Equal(played, world.Game.play_time);

        world.Manager.UnpauseScripts();
        world.Play(seconds: 1);
        Assert.Equal(played + 1, world.Game.play_time, 0.01f);
        // Each of the four calls reports the state that results, so Unpause still tells true and
        // the last call alone tells false.
        Assert.Equal([true, true, true, false], told);
    }

    [Fact]
    public void The_game_is_over_once_two_seconds_after_death()
    {
        using var world = new GameWorld().Enter();
        var ends = 0;
        world.Manager.onGameOver.Add(() => ends++);

        world.Player.Kill();
        world.Play(seconds: 1.9f);
        Assert.Equal(0, ends);

        world.Play(seconds: 5);
        Assert.Equal(1, ends);
        // 6.9 seconds were played, but play_time stopped near 2, so the end of the game also halts
        // its time.
        Assert.InRange(world.Game.play_time, 1.9f, 2.2f);
    }

    [Fact]
    public void Who_leaves_by_an_exit_arrives_at_its_other_side()
    {
        using var world = new GameWorld().Enter();
        // Of these three requests the second wins: "Nowhere" leads to no change and does not block
        // the next one, and "Island" comes too late to replace a change that is already under way.
        world.Manager.TransitionToScene("Nowhere", 2);
        world.Manager.TransitionToScene("Cave", 2);
        world.Manager.TransitionToScene("Island", 1);
        // The door is built when a scene has loaded, so it is there for the arrival. Its index 2
        // matches the 2 in the request for "Cave".
        Scenes.Loaded.Add(_ => new SceneObject("Door") { Position = new Vector3(10, 0, 0) }.Add<ExitZone>(door =>
        {
            door.entry_index = 2;
            door.entry_offset = new Vector3(0, 0.5f, -2);
        }));

        // The scene changes between 0.9 and 1.1 seconds after the request.
        world.Play(seconds: 0.9f);
        Assert.Equal("Island", Scenes.ActiveName);
        world.Play(seconds: 0.2f);
        Assert.Equal("Cave", Scenes.ActiveName);
        // Door plus offset: (10, 0, 0) + (0, 0.5, -2). The player also looks along the offset,
        // away from the door, hence -1 for Z below.
        Assert.Equal(new Vector3(10, 0.5f, -2), world.Player.Position);
        Assert.Equal(-1, world.Player.facing.Z, 0.01f);
        Assert.Equal(-1, world.Player.Transform.Forward.Z, 0.01f);
        Assert.Equal(world.Player.Position, (Vector3)world.Player.Data.position);
    }

    [Fact]
    public void Pets_wait_beside_their_master()
    {
        using var world = new GameWorld().Enter();
        world.Player.Position = new Vector3(20, 0, 20);
        // The goat is recorded in another scene and far from the player, so the distance of 1
        // after entering again can only come from being a pet.
        var goat = world.Game.AddCharacter(GameWorld.Goat.id, "Cave", Vector3.Zero, Quaternion.Identity);
        world.Player.Data.AddPet(goat.uid, GameWorld.Goat.id);
        world.Manager.Save();

        world.Enter();
        Assert.Equal(1, Vector3.Distance(Find.First<Character>()!.Position, world.Player.Position), 0.01f);
    }

    [Fact]
    public void Time_wears_out_what_lies_and_stands_about()
    {
        using var world = new GameWorld().Enter();
        // At 3600 a second played is an hour in the game. What lasts 1.5 hours is therefore still
        // there after the first Play and gone after the second, at 2.2 hours.
        world.Manager.SetGameSpeedMultiplier(3600);
        Item.Create(GameWorld.Pear, Vector3.Zero, quantity: 2);
        Craftable.Create(GameWorld.Hut, Vector3.Zero);
        world.Player.Data.AddTimedBonus(BonusType.SpeedBoost, 1, 1.5f);
        world.Player.Data.AddTimedBonus(BonusType.HappyUp, 1, 1.5f);
        // Both regrowths fall due together, as do both bonuses, so several entries must be
        // removable at once. With chance 1 a palm appears, with chance 0 none does, yet both
        // records go.
        foreach (var (uid, chance) in new[] { ("felled", 1f), ("gone", 0f) })
        {
            var regrowth = new RegrowthData
            {
                data_id = GameWorld.Palm.id,
                uid = uid,
                scene = "Island",
                pos = new Vector3(5, 0, 0),
                scale = 1,
                time = 1.5f,
                probability = chance,
            };
            world.Game.AddWorldRegrowth(uid, regrowth);
        }

        world.Play(seconds: 1);
        // The stack of two pears counts as one, beside the hut.
        Assert.Equal(2, Craftable.GetAll().Count);
        Assert.Equal(1, world.Player.Data.GetTotalTimedBonus(BonusType.SpeedBoost));

        world.Play(seconds: 1.2f);
        Assert.Empty(Craftable.GetAll());
        Assert.Empty(world.Game.dropped_items);
        Assert.Empty(world.Player.Data.timed_bonus_effects);
        Assert.Empty(world.Game.world_regrowth);
        Assert.Single(Find.All<Spawnable>());
    }

    [Fact]
    public void Nothing_grows_back_through_a_player()
    {
        using var world = new GameWorld().Enter();
        world.Manager.SetGameSpeedMultiplier(3600);
        Regrowth.CreateRegrowthData("felled", GameWorld.Palm.id, "Island", world.Player.Position, Quaternion.Identity, 1, 0.1f, 1);

        // The regrowth is long due after this hour but has to wait, not lapse, while the player
        // stands on its place.
        world.Play(seconds: 1);
        Assert.Empty(Find.All<Spawnable>());

        world.Player.Position += new Vector3(3, 0, 0);
        world.Play(seconds: 1);
        Assert.Single(Find.All<Spawnable>());
    }

    [Fact]
    public void Things_far_from_the_view_stand_still()
    {
        using var world = new GameWorld().Enter(extras: () =>
        {
            new SceneObject("Render").Add<TheRender>();
            // The two lamps stand on either side of the limit: 39.9 is still near enough, 40 is
            // not.
            foreach (var x in new[] { 39.9f, 40f }) new SceneObject("Lamp") { Position = new Vector3(x, 0, 0) }.Add<Selectable>();
        });

        // Distances are not checked in every frame: nothing has changed after 0.4 seconds, and the
        // far lamp is off by 0.6.
        world.Play(seconds: 0.4f);
        Assert.All(Selectable.GetAll(), lamp => Assert.True(lamp.Enabled));
        world.Play(seconds: 0.2f);
        Assert.Equal([true, false], Selectable.GetAll().Select(lamp => lamp.Enabled));
    }

    [Fact]
    public void Playing_a_full_game_makes_no_garbage()
    {
        using var world = new GameWorld().Enter();
        // Hundreds of records make any allocation per record show up in the measurement.
        for (var i = 0; i < 100; i++)
        {
            InventoryData.Get(InventoryType.Storage, $"chest {i}")!.AddItem("carrot", 5, 240, "");
            world.Game.AddDroppedItem("egg", "Cave", Vector3.Zero, 1, 120);
            world.Game.AddConstruction("sprinkler", "Cave", Vector3.Zero, Quaternion.Identity, 720);
        }

        // One second runs unmeasured, so that what the first frames allocate once is not counted.
        world.Play(seconds: 1);
        Assert.Equal(0, TestWorld.MeasureGarbage(() => world.Play(seconds: 1)));
    }
}
