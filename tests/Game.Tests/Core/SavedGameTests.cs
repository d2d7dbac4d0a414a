/*
 * Writes games to disk and reads them back, to show that a save restores the world, that old or
 * damaged files do no harm, and that a failed or interrupted save leaves the last good one in
 * place. Tests open a GameWorld and work on real files in its folder: "name.farming" is a save,
 * ".farming.new" is where the next one is written, and ".farming.damaged" is where an unreadable
 * one goes. PlayerData, SaveSystem and App are static and keep their state between calls, so tests
 * call PlayerData.Unload where the next load must come from disk. One test starts this same
 * program again, running only Victim, and kills it while it saves.
 */
using System.Diagnostics;
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Core;

public class SavedGameTests
{
    /// <summary>
    /// Names the environment variable that carries the folder to the second process: StartVictim
    /// sets it and Victim reads it.
    /// </summary>
    private const string VictimFolder = "QUORRIN_TEST_VICTIM";

    [Fact]
    public void Everything_stands_where_it_was_left()
    {
        // These two outlive the first world, so that a second one can open the same folder and
        // compare what it loads with what was saved.
        string folder;
        PlayerData saved;
        using (var world = new GameWorld().Enter())
        {
            folder = world.Folder;
            world.Player.Position = new Vector3(3, 0, -7);
            world.Player.Data.AddTimedBonus(BonusType.SpeedBoost, 0.2f, 5);
            world.Player.Data.SetAttributeValue(AttributeType.Hunger, 55, 100);
            InventoryData.Get(InventoryType.Inventory, "ana")!.AddItem("milk", 4, 40, "milk", "definition", true, "token");
            Item.Create(GameWorld.Pear, new Vector3(1, 0, 0), quantity: 3);
            Craftable.Create(GameWorld.Hut, new Vector3(2, 0, 0));
            Craftable.Create(GameWorld.Goat, new Vector3(3, 0, 0));
            world.Game.AddPlant(GameWorld.Vine.id, "Island", new Vector3(4, 0, 0), Quaternion.Identity, stage: 1);
            // This vine grows in another scene. Below, Single() finds one plant, the one at 4, so
            // the vine at 9 is kept in the save but not built on the island.
            world.Game.AddPlant(GameWorld.Vine.id, "Cave", new Vector3(9, 0, 0), Quaternion.Identity, stage: 1);
            Spawnable.Create(GameWorld.Palm, new Vector3(5, 0, 0), Quaternion.Identity, scale: 1.5f);
            // The load below is given no name, so LoadLast has to find out by itself that "summer"
            // was the last save.
            Assert.True(world.Manager.Save("summer"));
            saved = world.Game;
        }

        using (var world = new GameWorld(folder))
        {
            // Compared before the world is entered, so that nothing which entering does to the
            // data can hide a difference. With strict, entries that only the loaded game has fail
            // too.
            Assert.Equivalent(saved, PlayerData.LoadLast(), strict: true);

            world.Enter();
            Assert.Equal(new Vector3(3, 0, -7), world.Player.Position);
            // Single() throws on none and on two, so these lines also prove that loading builds
            // nothing twice.
            Assert.Equal((1, 3), (Find.All<Item>().Single().Position.X, Find.All<Item>().Single().quantity));
            Assert.Equal(2, Find.All<Construction>().Single().Position.X);
            Assert.Equal(3, Find.All<Character>().Single().Position.X);
            Assert.Equal(4, Find.All<Plant>().Single().Position.X);
            Assert.Equal((5, 1.5f), (Find.All<Spawnable>().Single().Position.X, Find.All<Spawnable>().Single().Transform.LocalScale.X));
        }
    }

    /// <summary>Saves carry the names of types and fields. This file was written by version 0.1.0 and is never written again.</summary>
    [Fact]
    public void A_save_of_the_first_version_is_still_read()
    {
        using var world = new GameWorld();
        File.Copy(Path.Combine(AppContext.BaseDirectory, "old-files", "0.1.0.farming"), Path.Combine(world.Folder, "old.farming"));

        // Here the comparison isn't strict: what the expected game lists must be in the file, but
        // further entries in a collection of the loaded game would pass.
        Assert.Equivalent(GameWithEveryRecord(), PlayerData.Load("old"));
    }

    /// <summary>
    /// Builds in code what the stored file holds. The two must agree value by value, and since the
    /// file stays as it is, a number changed here breaks the test. Neighbouring fields mostly
    /// differ, such as the volumes 0.5, 0.25 and 0.75, so that two fields read in the wrong order
    /// are noticed.
    /// </summary>
    private static PlayerData GameWithEveryRecord()
    {
        var place = new Vector3(1, 2, 3);
        // A turn of length one, since 0.6² + 0.8² = 1, so normalizing it on the way wouldn't
        // change it noticeably.
        var turn = new Quaternion(0, 0.6f, 0, 0.8f);
        var game = new PlayerData("old")
        {
            version = "0.1.0",
            last_save = new DateTime(2026, 12, 26),
            currentTime = new DateTime(2026, 12, 25),
            world_seed = 7,
            current_scene = "Metaverse",
            current_entry_index = -1,
            day = 3,
            day_time = 9.5f,
            play_time = 60,
            new_day = false,
            master_volume = 0.5f,
            music_volume = 0.25f,
            sfx_volume = 0.75f,
            unique_ids = { ["a"] = 1 },
            unique_floats = { ["b"] = 2 },
            unique_strings = { ["c"] = "three" },
            removed_objects = { ["d"] = 1 },
            hidden_objects = { ["e"] = 1 },
        };
        // In the records from here to "l" the key and the uid are the same, and each map has its
        // own letter, so a record that lands in the wrong map shows at once.
        game.dropped_items["f"] = new() { uid = "f", item_id = "apple", scene = "Metaverse", pos = place, quantity = 2, durability = 4 };
        game.built_constructions["g"] = new()
        {
            uid = "g",
            construction_id = "chest",
            scene = "S",
            pos = place,
            rot = turn,
            durability = 5,
        };
        game.sowed_plants["h"] = new() { uid = "h", plant_id = "wheat_plant", scene = "S", pos = place, rot = turn, growth_stage = 2 };
        game.trained_characters["i"] = new() { uid = "i", character_id = "dog", scene = "S", pos = place, rot = turn };
        game.spawned_objects["j"] = new() { uid = "j", id = "fir", scene = "S", pos = place, rot = turn, scale = 1.5f };
        game.scene_objects["k"] = new() { uid = "k", scene = "S", pos = place, rot = turn };
        game.world_regrowth["l"] = new()
        {
            uid = "l",
            data_id = "fir",
            scene = "S",
            pos = place,
            rot = turn,
            scale = 2,
            time = 3,
            probability = 1,
        };
        // The storage belongs to the chest built above, whose uid is "g". The hat lies in slot 4
        // with the slots before it unfilled, so the slot number itself must survive.
        game.GetInventoryData(InventoryType.Storage, "g")!.AddItemAt("straw_hat", 4, 1, 40, "m", "definition", true, "token");

        var ana = game.GetPlayerCharacter("ana");
        ana.position = place;
        ana.gold = 120;
        ana.xp = 8;
        ana.SetAttributeValue(AttributeType.Hunger, 55, 100);
        ana.AddTimedBonus(BonusType.SpeedBoost, 0.25f, 1.5f);
        ana.AddCraftCount("axe", 2);
        ana.AddKillCount("wolf", 1);
        ana.UnlockID("bread");
        // The pet refers to the trained dog above by its uid "i".
        ana.AddPet("i", "dog");
        return game;
    }

    [Fact]
    public void No_damage_to_a_file_throws_or_takes_much_memory()
    {
        using var world = new GameWorld();
        var sound = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "old-files", "0.1.0.farming"));
        var path = Path.Combine(world.Folder, "old.farming");
        // The fixed seed gives the same damage on each run, so a failure can be repeated.
        var random = new Random(1);
        for (var i = 0; i < 5000; i++)
        {
            // A fresh copy each round keeps the damage to a single byte instead of letting it pile
            // up.
            var bytes = sound.ToArray();
            // Even rounds write any byte, odd rounds only 0 to 15, so that small values come up
            // often. The new byte can equal the old one, and then the file is still sound.
            bytes[random.Next(bytes.Length)] = (byte)(i % 2 == 0 ? random.Next(256) : random.Next(16));
            File.WriteAllBytes(path, bytes);

            // Read after the file is written, and for this thread only, so that just the loading
            // is measured.
            var before = GC.GetAllocatedBytesForCurrentThread();
            // Null means that the file was refused and set aside. Removing the copy leaves that
            // place free for the next round. A game that loads in spite of its changed byte is
            // accepted as well.
            if (SaveSystem.LoadFile("old") == null) File.Delete($"{path}.damaged");
            // 4 << 20 is 4,194,304 bytes. A damaged length that was believed and allocated at once
            // would go far beyond it.
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 4 << 20);
        }
    }

    [Fact]
    public void After_a_damaged_save_the_game_goes_on_from_the_one_before_and_says_so()
    {
        using var world = new GameWorld().Enter();
        world.Player.Data.gold = 10;
        // This first save, with 10 gold, is the one to fall back on. The second replaces it as the
        // current file, and that file is then spoiled.
        world.Manager.Save();
        world.Player.Data.gold = 20;
        world.Manager.Save();
        File.WriteAllText(Path.Combine(world.Folder, "player.farming"), "no game at all");

        // Without this, LoadLast could answer from memory with 20 gold and never touch the spoiled
        // file.
        PlayerData.Unload();
        Assert.Equal(10, PlayerData.LoadLast().GetPlayerCharacter("ana").gold);
        Assert.EndsWith("player.farming.damaged", SaveSystem.TakeNotice());
    }

    [Fact]
    public void A_save_that_cannot_be_opened_for_a_while_is_neither_set_aside_nor_overwritten()
    {
        using var world = new GameWorld().Enter();
        PlayerData.OpenAccount("ana").day = 9;
        world.Manager.Save();
        PlayerData.Unload();
        // FileShare.None keeps the file shut while the account is opened. The game then starts at
        // day 1, not at the saved day 9.
        using (File.Open(Path.Combine(world.Folder, "player_ana.farming"), FileMode.Open, FileAccess.Write, FileShare.None))
            Assert.Equal(1, PlayerData.OpenAccount("ana").day);

        // Saving now would put the new game over the one nobody could read, so it must be refused.
        // The file is free again by then, and the next OpenAccount has to bring back day 9 without
        // an Unload in between.
        Assert.False(world.Manager.Save());
        Assert.Equal(9, PlayerData.OpenAccount("ana").day);
    }

    [Fact]
    public void A_find_is_saved_within_five_seconds_and_idling_writes_nothing()
    {
        using var world = new GameWorld().Enter(extras: () => Autosave.Add());
        // Ten seconds let the changes made by entering be written. Only then does deleting the
        // file show whether idling writes it again.
        world.Play(10);
        SaveSystem.DeleteFile("player");
        world.Play(10);
        Assert.Null(SaveSystem.LoadFile("player"));

        InventoryData.Get(InventoryType.Inventory, "ana")!.AddItem("wood", 1, 0, "found");
        world.Play(5);
        Assert.Equal("wood", SaveSystem.LoadFile("player")!.inventories["ana"].items[0].item_id);
    }

    [Fact]
    public void An_autosave_writes_the_game_as_it_was_when_it_began()
    {
        using var world = new GameWorld().Enter();
        var game = world.Game;
        // MutableParts follows the entries a map holds, so the maps are filled first. In an empty
        // one, records shared between game and snapshot would go unnoticed.
        InventoryData.Get(InventoryType.Inventory, "ana")!.AddItem("wood", 1, 0, "found");
        world.Player.Data.AddPet("goat", GameWorld.Goat.id);
        world.Player.Data.AddTimedBonus(BonusType.SpeedBoost, 1, 1);
        game.AddDroppedItem("egg", "Cave", default, 1, 1);

        // Compares by reference: an object found in both would let play change a snapshot while it
        // is being written.
        Assert.Empty(MutableParts(game.TakeSnapshot()).Intersect(MutableParts(game), ReferenceEqualityComparer.Instance));

        world.Manager.Save("player", inBackground: true);
        // Done right after the save has begun. If the writer still looked at the live game, the
        // wood would be missing from the file.
        game.inventories.Clear();
        Assert.True(SaveSystem.LoadFile("player")!.inventories["ana"].HasItem("wood"));
    }

    [Fact]
    public void Who_faints_right_after_the_first_save_finds_it()
    {
        using var world = new GameWorld().Enter();
        Assert.True(world.Manager.Save("summer"));

        // The disk is busy with another file until this thread waits for it.
        var player = Thread.CurrentThread;
        using var isBusy = new ManualResetEventSlim();
        var isAsking = false;
        // This job occupies the disk, so the save of "player" asked for below has to wait behind
        // it.
        SaveSystem.ChangeFileInBackground("summer", _ =>
        {
            isBusy.Set();
            // Both conditions are needed: this thread also sleeps in isBusy.Wait, and that must
            // not end the job before the save is asked for. The full name is there because
            // System.Diagnostics has a ThreadState too.
            SpinWait.SpinUntil(() => Volatile.Read(ref isAsking) && player.ThreadState.HasFlag(System.Threading.ThreadState.WaitSleepJoin));
        });
        Assert.True(isBusy.Wait(TimeSpan.FromSeconds(30)));
        world.Manager.Save("player", inBackground: true);
        Volatile.Write(ref isAsking, true);
        // HasSave has to wait for the save still in line. If it only looked at the disk, the file
        // wouldn't be there yet.
        Assert.True(PlayerData.HasSave("player"));
    }

    // By reflection, so that a map that is added later and not copied fails the test.
    private static IEnumerable<object> MutableParts(object? value) => value switch
    {
        null or string => [],
        System.Collections.IEnumerable map => [map, .. map.Cast<dynamic>().SelectMany(entry => MutableParts((object)entry.Value))],
        ValueType => [],
        _ => [value, .. value.GetType().GetFields().SelectMany(field => MutableParts(field.GetValue(value)))],
    };

    [Fact]
    public void Watching_for_changes_makes_no_garbage()
    {
        using var world = new GameWorld().Enter(extras: () => Autosave.Add());
        // Gives the autosave something to write before the measuring, so that work done once only,
        // such as creating buffers, is over by then.
        InventoryData.Get(InventoryType.Inventory, "ana")!.AddItem("wood", 1, 0, "found");
        world.Play(10);

        var before = GC.GetAllocatedBytesForCurrentThread();
        // 100 frames of 0.1 are ten seconds of play, and the 1000 below are 100 seconds of pause.
        // The call of Pause lies between the two readings, so it may allocate nothing either.
        for (var frame = 0; frame < 100; frame++) Loop.Frame(0.1f);
        world.Manager.Pause();
        for (var frame = 0; frame < 1000; frame++) Loop.Frame(0.1f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_saved_item_stays_on_its_hill_while_the_ground_is_still_flat()
    {
        using var world = new GameWorld().Enter();
        // Goes into the game's data only. The item itself is built when the world is entered
        // again, now with a flat lawn, and must stay at height 3 instead of being set down on it.
        world.Game.AddDroppedItem(GameWorld.Pear.id, "Island", new Vector3(0, 3, 0), 1, 2, "pear");

        world.Enter(extras: () => new SceneObject("Lawn") { Layer = Layers.Cells }.Add<BoxCollider>());
        world.Play(0.1f);
        Assert.Equal(3, Find.All<Item>().Single().Position.Y);
    }

    [Fact]
    public void A_save_that_cannot_be_read_is_kept_and_a_new_game_begins()
    {
        using var world = new GameWorld();
        File.WriteAllText(Path.Combine(world.Folder, "player.farming"), "no game at all");

        world.Enter();
        Assert.True(world.Manager.Save());
        // The file set aside must not turn up in the list as a save of its own.
        Assert.Equal(["player"], SaveSystem.GetAllSave());
        Assert.Equal("no game at all", File.ReadAllText(Path.Combine(world.Folder, "player.farming.damaged")));
    }

    [Fact]
    public void A_save_that_can_be_neither_read_nor_moved_is_never_overwritten()
    {
        using var world = new GameWorld();
        var path = Path.Combine(world.Folder, "player.farming");
        File.WriteAllText(path, "no game at all");
        // A folder that already has the name for the damaged file makes the move fail.
        var obstacle = Directory.CreateDirectory($"{path}.damaged");

        world.Enter();
        // Refused, since writing would destroy the only copy. Once the folder is gone, the same
        // call moves the old file aside and then saves.
        Assert.False(world.Manager.Save());
        obstacle.Delete();
        Assert.True(world.Manager.Save());
        Assert.Equal("no game at all", File.ReadAllText($"{path}.damaged"));
    }

    [Fact]
    public void The_player_hears_of_a_save_that_failed()
    {
        using var world = new GameWorld().Enter();
        var told = "";
        SaveSystem.SaveFailed.Add(text => told = text);
        Assert.True(world.Manager.Save("summer"));

        // Where the new file should be written stands a folder.
        Directory.CreateDirectory(Path.Combine(world.Folder, "winter.farming.new"));
        Assert.False(world.Manager.Save("winter"));
        Assert.StartsWith("Your game is not saved yet", told);
        // A save counts as the last one only when it has succeeded, or the next start would look
        // for a "winter" that doesn't exist.
        Assert.Equal("summer", PlayerData.GetLastSave());
    }

    [Fact]
    public void Who_leaves_or_quits_reads_that_the_last_save_has_failed()
    {
        const string Held = "Your game is not saved yet: another program has its file open. Save again in a moment.";
        const string Saved = "Your things are saved, and the boat waits until you are back.";
        // A static field, so it is cleared here and again at the end, to keep the words of one
        // test out of another.
        App.LastWords = null;
        // Declared outside the block because the file must stay locked while the session is being
        // closed.
        FileStream backup;
        using (var game = new SignedIn().EnterWorld())
        {
            game.Press(Key.Escape);
            var leaving = TheUI.Get()!.pause_panel!.Get<PausePanelController>()!;
            leaving.OnPauseButtonClick();
            game.WaitFor(Saved);
            leaving.OnNoClick();
            game.Press(Key.Escape);

            var path = SaveSystem.PathOf(PlayerData.GetLastSave());
            // Holding the file that the next save writes to makes that save fail, while the good
            // save beside it stays untouched.
            backup = new($"{path}.new", FileMode.Create, FileAccess.Write, FileShare.None);
            leaving.OnPauseButtonClick();
            Assert.Contains(Find.First<Popup>()!.Object.GetAllBelow<Label>(), label => label.Text == Held);
        }

        backup.Dispose();
        Assert.StartsWith("What you did last is not saved.", App.LastWords);
        App.LastWords = null;
    }

    [Theory]
    [InlineData(" ")]
    [InlineData("my.game")]
    [InlineData("../elsewhere")]
    public void Names_that_are_no_file_names_are_refused(string name)
    {
        using var world = new GameWorld().Enter();

        Assert.False(world.Manager.Save(name));
        Assert.False(TheGame.Load(name));
        // A refused name must leave no trace: the last save is still "player", and the folder
        // holds no file.
        Assert.Equal("player", PlayerData.GetLastSave());
        Assert.Empty(Directory.GetFiles(world.Folder));
    }

    /// <summary>A kill takes most of a second, so a thousand of them are asked for: QUORRIN_TEST_KILLS=1000.</summary>
    [Fact]
    public void Killing_the_program_in_the_middle_of_a_save_loses_nothing()
    {
        using var world = new GameWorld();
        // Gives the first round a save to start from, so that Load has something to return even
        // after the earliest kill.
        PlayerData.Save("player", new PlayerData("player"));
        // Left without a seed, unlike the damage test, so that each run kills at other moments.
        var random = new Random();
        var before = 0;
        var changes = 0;
        var kills = int.TryParse(Environment.GetEnvironmentVariable("QUORRIN_TEST_KILLS"), out var asked) ? asked : 6;
        for (var i = 0; i < kills; i++)
        {
            using (var victim = StartVictim(world.Folder))
            {
                // The file "busy" appears once the other process has finished a save. The wait of
                // 0 to 29 milliseconds after it lets the kill land anywhere in the saves that
                // follow.
                world.PlayUntil(() => File.Exists(Path.Combine(world.Folder, "busy")), "the first save of the other process");
                Thread.Sleep(random.Next(30));
                victim.Kill();
                victim.WaitForExit();
            }

            // Left in place, it would end the next wait before the new process has saved anything.
            File.Delete(Path.Combine(world.Folder, "busy"));
            PlayerData.Unload();
            var game = PlayerData.Load("player");
            Assert.NotNull(game);
            // Gold only rises, so a smaller number means that a finished save was lost. Ana and
            // Zoe get the same amount before each save, so unequal numbers mean that a file mixes
            // two saves.
            Assert.True(game.GetPlayerCharacter("ana").gold >= before);
            Assert.Equal(game.GetPlayerCharacter("ana").gold, game.GetPlayerCharacter("zoe").gold);
            if (game.GetPlayerCharacter("ana").gold > before) changes++;
            before = game.GetPlayerCharacter("ana").gold;
        }

        // Of 6 kills, at least 3 must have found new gold. Otherwise the other process hardly
        // saved, and the test proved nothing.
        Assert.InRange(changes, kills / 2, kills);
    }

    private static Process StartVictim(string folder)
    {
        // Starts the running test program again and has it run only the explicit test whose name
        // ends in Victim.
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["-explicit", "only", "-method", $"*{nameof(Victim)}"])
        {
            RedirectStandardOutput = true,
        };
        start.Environment[VictimFolder] = folder;
        return Process.Start(start)!;
    }

    /// <summary>Saves and saves in a process of its own until somebody kills it.</summary>
    [Fact(Explicit = true)]
    public void Victim()
    {
        // Must come before LoadLast, which looks for the save in this folder.
        App.DataFolder = Environment.GetEnvironmentVariable(VictimFolder)!;
        var game = PlayerData.LoadLast();
        // 2000 filled slots make the file large and each save slow, so that a kill is likely to
        // fall in the middle of one.
        for (var slot = 0; slot < 2000; slot++)
            game.GetInventoryData(InventoryType.Storage, "chest")!.AddItemAt("wood", slot, 1, 0, $"{slot}");
        while (true)
        {
            game.GetPlayerCharacter("ana").gold++;
            game.GetPlayerCharacter("zoe").gold = game.GetPlayerCharacter("ana").gold;
            game.Save();
            // Written after the save, never before, because the waiting process takes it as proof
            // that one is complete.
            File.WriteAllText(Path.Combine(App.DataFolder, "busy"), "");
        }
    }
}
