using System.Diagnostics;
using System.Numerics;
using KorvelEngine;

namespace Quorrin.Game.Tests.Core;

public class SavedGameTests
{
    private const string VictimFolder = "QUORRIN_TEST_VICTIM";

    [Fact]
    public void Everything_stands_where_it_was_left()
    {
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
            world.Game.AddPlant(GameWorld.Vine.id, "Cave", new Vector3(9, 0, 0), Quaternion.Identity, stage: 1);
            Spawnable.Create(GameWorld.Palm, new Vector3(5, 0, 0), Quaternion.Identity, scale: 1.5f);
            Assert.True(world.Manager.Save("summer"));
            saved = world.Game;
        }

        using (var world = new GameWorld(folder))
        {
            Assert.Equivalent(saved, PlayerData.LoadLast(), strict: true);

            world.Enter();
            Assert.Equal(new Vector3(3, 0, -7), world.Player.Position);
            Assert.Equal((1, 3), (Find.All<Item>().Single().Position.X, Find.All<Item>().Single().quantity));
            Assert.Equal(2, Find.All<Construction>().Single().Position.X);
            Assert.Equal(3, Find.All<Character>().Single().Position.X);
            Assert.Equal(4, Find.All<Plant>().Single().Position.X);
            Assert.Equal((5, 1.5f), (Find.All<Spawnable>().Single().Position.X, Find.All<Spawnable>().Single().Transform.LocalScale.X));
        }
    }

    [Fact]
    public void A_save_that_cannot_be_read_is_kept_and_a_new_game_begins()
    {
        using var world = new GameWorld();
        File.WriteAllText(Path.Combine(world.Folder, "player.farming"), "no game at all");

        world.Enter();
        Assert.True(world.Manager.Save());
        Assert.Equal(["player"], SaveSystem.GetAllSave());
        Assert.Equal("no game at all", File.ReadAllText(Path.Combine(world.Folder, "player.farming.damaged")));
    }

    [Fact]
    public void A_save_that_can_be_neither_read_nor_moved_is_never_overwritten()
    {
        using var world = new GameWorld();
        var path = Path.Combine(world.Folder, "player.farming");
        File.WriteAllText(path, "no game at all");
        var obstacle = Directory.CreateDirectory($"{path}.damaged");

        world.Enter();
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
        Assert.Equal("summer", PlayerData.GetLastSave());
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
        Assert.Equal("player", PlayerData.GetLastSave());
        Assert.Empty(Directory.GetFiles(world.Folder));
    }

    /// <summary>A kill takes most of a second, so a thousand of them are asked for: QUORRIN_TEST_KILLS=1000.</summary>
    [Fact]
    public void Killing_the_program_in_the_middle_of_a_save_loses_nothing()
    {
        using var world = new GameWorld();
        PlayerData.Save("player", new PlayerData("player"));
        var random = new Random();
        var before = 0;
        var changes = 0;
        var kills = int.TryParse(Environment.GetEnvironmentVariable("QUORRIN_TEST_KILLS"), out var asked) ? asked : 6;
        for (var i = 0; i < kills; i++)
        {
            using (var victim = StartVictim(world.Folder))
            {
                world.PlayUntil(() => File.Exists(Path.Combine(world.Folder, "busy")), "the first save of the other process");
                Thread.Sleep(random.Next(30));
                victim.Kill();
                victim.WaitForExit();
            }

            File.Delete(Path.Combine(world.Folder, "busy"));
            PlayerData.Unload();
            var game = PlayerData.Load("player");
            Assert.NotNull(game);
            Assert.True(game.GetPlayerCharacter("ana").gold >= before);
            Assert.Equal(game.GetPlayerCharacter("ana").gold, game.GetPlayerCharacter("zoe").gold);
            if (game.GetPlayerCharacter("ana").gold > before) changes++;
            before = game.GetPlayerCharacter("ana").gold;
        }

        Assert.InRange(changes, kills / 2, kills);
    }

    private static Process StartVictim(string folder)
    {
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
        App.DataFolder = Environment.GetEnvironmentVariable(VictimFolder)!;
        var game = PlayerData.LoadLast();
        for (var slot = 0; slot < 2000; slot++)
            game.GetInventoryData(InventoryType.Storage, "chest")!.AddItemAt("wood", slot, 1, 0, $"{slot}");
        while (true)
        {
            game.GetPlayerCharacter("ana").gold++;
            game.GetPlayerCharacter("zoe").gold = game.GetPlayerCharacter("ana").gold;
            game.Save();
            File.WriteAllText(Path.Combine(App.DataFolder, "busy"), "");
        }
    }
}
