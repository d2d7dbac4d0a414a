using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Game.Tests.Core;
using Quorrin.Game.Tests.Grid;
using Quorrin.Game.Tests.MapEditing;

namespace Quorrin.Game.Tests.World;

/// <summary>What a player has built, sown and laid down, while others change the island between the visits.</summary>
public class ChangingGroundTests
{
    private const int Visits = 100;

    private static readonly Template s_person = new("returning settler", root => AvatarTemplates.AddPerson(root));

    [Fact]
    public void Each_thing_comes_back_to_the_real_ground_below_it()
    {
        using var world = new IslandWorld();
        world.Draw(2, 2, "222~~~000 222~~~000 222~~~000 222000000 222000000 222000000");
        world.Draw(30, 2, "111 111 111", isRound: true);
        world.Draw(40, 2, "~~~ ~~~ ~~~ ~~~ ~~~ ~~~ ~~~");
        world.Put(State.BridgeIncline, "bridge", 41, 4.5f);
        world.Put(State.Building, "cottage", 12, 4);
        world.Add<TheData>();

        (string What, string Id, Vector3 Before, Vector3 After)[] things =
        [
            ("under a hill", "chest", new(3, 0, 5), new(3, 3, 5)),
            ("over levelled ground", "chest", new(20, 3, 5), new(20, 0, 5)),
            ("below a round cliff", "lamp", new(32.45f, 0, 4.45f), new(32.45f, 0, 4.45f)),
            ("in a room above a pond", "chest", new(6, 70, 6), new(6, 70, 6)),
            ("untouched", "bench", new(24, 0, 5), new(24, 0, 5)),
            ("a stack under a hill", "wood", new(3.3f, 0, 3.2f), new(3.3f, 3, 3.2f)),
            ("a stack over levelled ground", "wood", new(22, 1.5f, 5), new(22, 0, 5)),
            ("a stack on a bridge", "wood", new(41, 0.49f, 4.5f), new(41, 0.49f, 4.5f)),
        ];
        var saved = things.Select(thing => Save(thing.Id, thing.Before)).ToList();
        var drowned = Save("chest", new(6, 0, 5));
        var housed = Save("chest", new(12, 0, 5));
        Arrive(world, new(20, 0, 10));

        Assert.All(saved.Index(), one =>
        {
            var (what, _, _, after) = things[one.Index];
            Assert.True(Vector3.Distance(PlaceOf(one.Item), after) < 0.02f, $"{what}: {PlaceOf(one.Item)}");
        });
        Assert.InRange(Vector3.Distance(PlaceOf(drowned), new(6, 0, 5)), 1, 4);
        Assert.False(world.Grid.GetCellAt(PlaceOf(drowned))!.IsOpenWater);
        Assert.InRange(Vector3.Distance(PlaceOf(housed), new(12, 0, 5)), 2, 6);
    }

    [Fact]
    public void What_belongs_together_moves_together()
    {
        using var world = new IslandWorld();
        world.Draw(5, 5, "~~~~~~ ~~~~~~ ~~~~~~");
        world.Add<TheData>();
        var soils = new List<string>();
        var crops = new List<string>();
        for (var x = 6; x < 10; x++)
        {
            soils.Add(Save("soil", new(x, 0, 6)));
            crops.Add(Save("carrot_plant", new(x, 0, 6)));
        }

        // As an earlier version left them: the soil ashore, its carrots over the water.
        var oldSoil = Save("soil", new(8, 0, 12));
        var oldCrop = Save("carrot_plant", new(8, 0, 5));

        var bench = Save("workbench", new(20, 1.5f, 6));
        var top = 1.5f + Template.Get("workbench")!.Make(new(50, 0, 30)).Get<BoxCollider>()!.Size.Y;
        var cup = Save("wood", new(20.2f, top, 6));
        foreach (var (x, id) in new[] { "fence", "gate", "fence" }.Index()) Save(id, new(24 + x, 1.5f, 6));
        Arrive(world, new(20, 0, 10));

        var way = PlaceOf(soils[0]) - new Vector3(6, 0, 6);
        Assert.InRange(way.Length(), 1, 4);
        for (var i = 0; i < soils.Count; i++)
        {
            Assert.Equal(new Vector3(6 + i, 0, 6) + way, PlaceOf(soils[i]));
            Assert.Equal(PlaceOf(soils[i]), PlaceOf(crops[i]));
        }
        Assert.Equal(PlaceOf(oldSoil), PlaceOf(oldCrop));
        Assert.Equal(new Vector3(20, 0, 6), PlaceOf(bench));
        Assert.Equal(top - 1.5f, PlaceOf(cup).Y, 0.01f);
        Assert.True(BuiltFences.GoesOn(new(24, 0, 6), Vector3.UnitX, "fence"));
    }

    [Fact]
    public void After_a_hundred_visits_to_changing_ground_every_chest_opens_and_every_field_bears()
    {
        var folder = Directory.CreateTempSubdirectory("quorrin-").FullName;
        var clock = new Clock();
        var chance = new Random(5);
        Meadow? meadow = null;
        var moves = 0;
        for (var visit = 0; visit <= Visits; visit++)
        {
            using var world = new IslandWorld();
            App.DataFolder = folder;
            Time.Device = clock;
            world.Grid.rows = 40;
            meadow = new Meadow(world.Master, meadow);
            world.Add<TheData>();
            if (visit == 0) Settle();
            var before = ListPlaces();
            Arrive(world, new(20, 0, 20));
            moves += ListPlaces().Except(before).Count();
            CheckHomestead($"visit {visit}");
            Assert.True(TheGame.Get()!.Save());

            clock.Now += TimeSpan.FromDays(chance.Next(1, 15));
            foreach (var maker in (string[])["ana", "ben"])
            {
                meadow.Player = maker;
                Shape(world, chance);
            }
        }

        Assert.Equal(2, meadow!.Cells.Values.Select(cell => cell.ownerAccountId).Distinct().Count());
        Assert.True(moves > Visits / 2, $"The ground has moved things only {moves} times.");
        Directory.Delete(folder, recursive: true);
    }

    private static List<Vector3> ListPlaces()
    {
        var game = PlayerData.LoadLast();
        return [.. game.built_constructions.Values.Select(thing => (Vector3)thing.pos)];
    }

    private static void Settle()
    {
        for (var x = 0; x < 4; x++)
        {
            Save("chest", new(14 + 2 * x, 0, 14));
            Save("fence", new(14 + x, 0, 24));
            for (var z = 0; z < 3; z++)
            {
                Save("soil", new(22 + x, 0, 18 + z));
                Save("carrot_plant", new(22 + x, 0, 18 + z));
            }
            Save("wood", new(15.2f + 2 * x, 0, 20.1f));
        }
        Save("gate", new(18, 0, 24));
    }

    /// <summary>A hill, a pond, a path or level lawn, as large as one stroke of the map editor.</summary>
    private static void Shape(IslandWorld world, Random chance)
    {
        var (x, z) = (chance.Next(8, 28), chance.Next(8, 28));
        var (width, depth) = (chance.Next(3, 9), chance.Next(3, 9));
        var cover = chance.GetItems([State.Ground, State.Ground, State.Ground, State.Water, State.Path], 1)[0];
        var height = cover == State.Ground ? chance.Next(3) : 0;
        var isRound = chance.Next(2) == 0;
        var changes = world.Grid.Changes;
        changes.Cells.Clear();
        for (var row = x; row < x + width; row++)
        {
            for (var column = z; column < z + depth; column++)
            {
                var cell = world.Grid.cubeArray[row, column];
                cell.SetCover(cover, path: 0);
                cell.height = height;
                cell.waterCorner = isRound;
                cell.cliffcorner = isRound && height > 0;
                changes.RecordCell(cell);
            }
        }
        changes.Save();
        world.PlayUntil(() => !changes.IsSaving, "the save");
    }

    private static void CheckHomestead(string when)
    {
        foreach (var thing in Craftable.GetAll())
        {
            var place = thing.Position;
            var isOnLand = Physics.Ray(place with { Y = 20 }, -Vector3.UnitY, out var ground, 30, Footing.Mask | 1 << Layers.Water)
                && ground.Layer != Layers.Water;
            Assert.True(isOnLand && MathF.Abs(ground.Point.Y - place.Y) < 0.06f, $"{when}: {thing.Name} at {place}, ground {ground.Point}");
        }

        Assert.Equal(4, Construction.GetAllOf(ConstructionData.Get("chest")!).Count);
        Assert.Equal(12, Plant.GetAll().Count);
        Assert.Equal(4, Item.GetAll().Count);
        Assert.All(Plant.GetAll(), plant => Assert.True(plant.HasFruit() && Soil.GetNearest(plant.Position, 0.01f) != null, when));
        foreach (var chest in Construction.GetAllOf(ConstructionData.Get("chest")!))
            Assert.True(CanStandBeside(chest), $"{when}: nobody reaches the chest at {chest.Position}");
    }

    private static bool CanStandBeside(Construction chest)
    {
        for (var side = 0; side < 8; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / 8);
            var foot = chest.Position + new Vector3(sin, 0, cos);
            if (Footing.TryFind(foot, 1, 1, Footing.Mask, out var floor) && chest.GetSelectable()!.IsInUseRange(floor)) return true;
        }
        return false;
    }

    /// <summary>Puts a thing of any kind into the saved game, and returns its id.</summary>
    private static string Save(string id, Vector3 place)
    {
        var game = PlayerData.LoadLast();
        var scene = SceneNav.GetCurrentScene();
        if (ConstructionData.Get(id) != null) return game.AddConstruction(id, scene, place, Quaternion.Identity, 0).uid;
        if (PlantData.Get(id) is { } plant)
            return game.AddPlant(id, scene, place, Quaternion.Identity, plant.growth_stage_prefabs.Count - 1).uid;

        return game.AddDroppedItem(id, scene, place, 1, 0).uid;
    }

    /// <summary>Where it stands, which has to be what is saved.</summary>
    private static Vector3 PlaceOf(string uid)
    {
        var game = PlayerData.LoadLast();
        var place = UniqueID.GetByID(uid)!.Position;
        Vector3 saved = game.GetConstructed(uid)?.pos ?? game.GetSowedPlant(uid)?.pos ?? game.GetDroppedItem(uid)!.pos;
        Assert.Equal(place, saved);
        return place;
    }

    private static void Arrive(IslandWorld world, Vector3 place)
    {
        SceneObject.Compose(() =>
        {
            world.Add<TheGame>();
            var player = s_person.Make(place).Get<PlayerCharacter>()!;
            player.player_id = "ana";
            PlayerCharacter.SetFirst(player);
        });
        world.Load();
        world.PlayUntil(() => Find.First<Homestead>().IsAlive(out var homestead) && homestead.Waiting == 0, "the homestead", 60);
        world.Play(0.1f);
    }
}
