/*
 * Checks that things saved on an island land in the right place when the ground has changed before
 * the owner returns. The tests draw ground, write things straight into the saved game with Save,
 * and let a player arrive, whereupon the Homestead moves what no longer fits until its Waiting
 * count is 0. PlaceOf then reads where a thing is and checks that the save agrees. The long test
 * repeats this over many visits on randomly reshaped ground and uses rays and a flood fill to
 * judge the result.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Drawing;
using Quorrin.Game.Tests.Core;
using Quorrin.Game.Tests.Grid;
using Quorrin.Game.Tests.MapEditing;

namespace Quorrin.Game.Tests.World;

/// <summary>What a player has built, sown and laid down, while others change the island between the visits.</summary>
public class ChangingGroundTests
{
    /// <summary>
    /// Side is the meadow's length in cells, and Strokes is how many changes one maker paints in a
    /// round.
    /// </summary>
    private const int Visits = 15, Side = 40, Strokes = 8;

    /// <summary>
    /// Visits take turns through this list: ana comes on the even ones, ben on the odd ones.
    /// </summary>
    private static readonly string[] s_makers = ["ana", "ben"];

    private static readonly Template s_person = new("returning settler", root => AvatarTemplates.AddPerson(root));

    [Fact]
    public void Each_thing_comes_back_to_the_real_ground_below_it()
    {
        using var world = new IslandWorld();
        // Digits are heights in steps of 1.5, so the lamp under a 2 is expected at 3 and the chest
        // under a 1 at 1.5. Waves are water.
        world.Draw(2, 2, "222~~~000 222~~~000 222~~~000 222000000 222000000 222000000");
        // The corners are cut off, so a lamp at (32.45, 4.45), in the outer corner of the last
        // cell, still stands on low ground.
        world.Draw(30, 2, "111 111 111", isRound: true);
        world.Draw(40, 2, "~~~ ~~~ ~~~ ~~~ ~~~ ~~~ ~~~");
        world.Put(State.BridgeIncline, "bridge", 41, 4.5f);
        world.Put(State.Building, "cottage", 12, 4);
        world.Draw(4, 20, "1111 1111 1111 1111");
        world.Put(State.BridgeIncline, "stairs", 5.5f, 24.5f);
        // This terrace has no stairs, unlike the one before, so whatever is saved below it has to
        // move away instead of being lifted.
        world.Draw(14, 20, "1111 1111 1111 1111");
        world.Draw(34, 12, "1111 1111 1111 1111");
        world.Draw(44, 20, "%%::::: %%::::: %%::::: %%::::: %%:::::");
        world.Add<TheData>();

        (string What, string Id, Vector3 Before, Vector3 After)[] things =
        [
            ("under a hill", "lamp", new(3, 0, 5), new(3, 3, 5)),
            ("under a terrace with stairs", "chest", new(6, 0, 21), new(6, 1.5f, 21)),
            ("a ladder", "ladder", new(35, 0, 15.75f), new(35, 0, 15.75f)),
            ("up the ladder", "chest", new(35, 1.5f, 13), new(35, 1.5f, 13)),
            ("over levelled ground", "chest", new(20, 3, 5), new(20, 0, 5)),
            ("below a round cliff", "lamp", new(32.45f, 0, 4.45f), new(32.45f, 0, 4.45f)),
            ("in a room above a pond", "chest", new(6, 70, 6), new(6, 70, 6)),
            ("untouched", "bench", new(24, 0, 5), new(24, 0, 5)),
            ("a fence over sand", "fence", new(49, 0, 22), new(49, -0.17f, 22)),
            ("a bed over sand", "soil", new(48, 0, 22), new(48, -0.17f, 22)),
            ("half on a boardwalk", "lamp", new(45.7f, 0.067f, 22), new(45.7f, 0.067f, 22)),
            ("a stack under a hill", "wood", new(3.3f, 0, 3.2f), new(3.3f, 3, 3.2f)),
            ("a stack over levelled ground", "wood", new(22, 1.5f, 5), new(22, 0, 5)),
            ("a stack on a bridge", "wood", new(41, 0.49f, 4.5f), new(41, 0.49f, 4.5f)),
        ];
        // ToList makes the saves happen here, once. Left lazy, they would run when the checks go
        // through the list, after the arrival.
        var saved = things.Select(thing => Save(thing.Id, thing.Before)).ToList();
        var drowned = Save("chest", new(6, 0, 5));
        var housed = Save("chest", new(12, 0, 5));
        var roundAndHoused = Save("campfire", new(13, 0, 4));
        // Two beds of soil lie next to the chest, so that the checks can tell whether neighbours
        // move by the same way.
        string[] lifted =
        [
            Save("chest", new(15, 0, 21)), Save("soil", new(16, 0, 21)), Save("soil", new(16, 0, 22)), Save("bed", new(14, 0, 22)),
            Save("campfire", new(14, 0, 20)), Save("cooking_pot", new(17, 0, 20)), Save("furnace", new(17, 0, 23)),
        ];
        var fenced = Save("chest", new(30, 0, 22));
        // Puts three fences on each of the four sides, 2 away from the chest: (1, 0) gives x = 32
        // and z from 21 to 23.
        foreach (var (x, z) in new[] { (-1, 0), (0, -1), (1, 0), (0, 1) })
            for (var side = -1; side <= 1; side++) Save("fence", new(30 + 2 * x + side * z, 0, 22 + 2 * z + side * x));
        Arrive(world, new(20, 0, 10));

        Assert.All(saved.Index(), one =>
        {
            var (what, _, _, after) = things[one.Index];
            // The index leads from the saved id back to its row. A small tolerance is enough, as
            // these things may change their height but not their spot.
            Assert.True(Vector3.Distance(PlaceOf(one.Item), after) < 0.02f, $"{what}: {PlaceOf(one.Item)}");
        });
        // At least 1 away proves that it left its cell, and at most 4 that it went to a shore
        // close by.
        Assert.InRange(Vector3.Distance(PlaceOf(drowned), new(6, 0, 5)), 1, 4);
        Assert.False(world.Grid.GetCellAt(PlaceOf(drowned))!.IsOpenWater);
        Assert.InRange(Vector3.Distance(PlaceOf(housed), new(12, 0, 5)), 2, 6);
        Assert.InRange(Vector3.Distance(PlaceOf(roundAndHoused), new(13, 0, 4)), 2, 6);

        // Nobody gets onto a terrace without stairs, but everybody hops over a fence.
        Assert.Equal(new Vector3(30, 0, 22), PlaceOf(fenced));
        // None may be lifted onto the terrace, where nobody could reach it.
        Assert.All(lifted, thing => Assert.Equal(0, PlaceOf(thing).Y));
        // Chest and soil were 1 apart along x before, and they must be so after the move.
        Assert.Equal(new Vector3(1, 0, 0), PlaceOf(lifted[1]) - PlaceOf(lifted[0]));
        Assert.Equal(new Vector3(1, 0, 1), PlaceOf(lifted[2]) - PlaceOf(lifted[0]));
    }

    [Fact]
    public void A_tree_buries_a_chest_only_until_it_is_felled()
    {
        using var world = new IslandWorld();
        world.Put(State.NaturalFeature, "oak", 24, 14);
        var felled = world.Put(State.NaturalFeature, "oak", 28, 14);
        world.Add<TheData>();
        // Marks the second oak as felled in the save, by the id that its place on the map gives
        // it. This has to happen before Load, so that the tree is known to be gone.
        PlayerData.LoadLast().RemoveObject(new MapPlace(State.NaturalFeature, felled.x, felled.y, felled.z).Uid);
        var underTree = Save("chest", new(24, 0, 14));
        var atStump = Save("chest", new(28, 0, 14));
        // The player starts far off at x = 75, and is brought close after loading to control the
        // frame in which the homestead begins.
        SceneObject.Compose(() => AddPlayer(world, new(75, 0, 10)));
        world.Load();

        // In frames of this length the homestead looks at the ground in each: the felled tree removes itself at the end of its first.
        PlayerCharacter.GetFirst()!.Position = new(20, 0, 10);
        world.Frame(0.3f);
        world.Frame(0.3f);
        // Waits until nothing is left to be placed, for 60 seconds at most.
        world.PlayUntil(() => Find.First<Homestead>()!.Waiting == 0, "the homestead", 60);

        Assert.InRange(Vector3.Distance(PlaceOf(underTree), new(24, 0, 14)), 1, 4);
        // The felled tree no longer counts as an obstacle, so this chest has to keep its exact
        // place.
        Assert.Equal(new Vector3(28, 0, 14), PlaceOf(atStump));
    }

    [Fact]
    public void What_belongs_together_moves_together()
    {
        using var world = new IslandWorld();
        // Covers x from 5 to 10 and z from 5 to 7, so the four beds and the sprinkler at z = 6 are
        // all under water.
        world.Draw(5, 5, "~~~~~~ ~~~~~~ ~~~~~~");
        world.Add<TheData>();
        var soils = new List<string>();
        var crops = new List<string>();
        for (var x = 6; x < 10; x++)
        {
            soils.Add(Save("soil", new(x, 0, 6)));
            crops.Add(Save("carrot_plant", new(x, 0, 6)));
        }

        var sprinkler = Save("sprinkler", new(10, 0, 6));

        // As an earlier version left them: the soil ashore, its carrots over the water.
        var oldSoil = Save("soil", new(8, 0, 12));
        // Saved 7 away from its soil. It has to end up on that soil, not merely somewhere on the
        // shore.
        var oldCrop = Save("carrot_plant", new(8, 0, 5));

        // Saved at 1.5 over ground that is now level, as if a terrace had been taken away below
        // it.
        var bench = Save("workbench", new(20, 1.5f, 6));
        // A second workbench is made far off just to measure its collider, whose height gives the
        // level of the table top.
        var top = 1.5f + Template.Get("workbench")!.Make(new(50, 0, 30)).Get<BoxCollider>()!.Size.Y;
        var cup = Save("wood", new(20.2f, top, 6));

        // As an earlier version left them: the workbench on low ground, and what lay on it in the air.
        Save("workbench", new(26, 0, 12));
        // This bench already stands at 0, so its cup hangs 2 above the table top. Both cups must
        // end at the same height, top - 1.5.
        var oldCup = Save("wood", new(26, top + 0.5f, 12));
        // A fence, a gate and a fence at x = 24, 25 and 26. The last check asks whether the row
        // still goes on from its first piece once it is on the ground.
        foreach (var (x, id) in new[] { "fence", "gate", "fence" }.Index()) Save(id, new(24 + x, 1.5f, 6));
        Arrive(world, new(20, 0, 10));

        // The way of the first bed is the measure for the others: beds, carrots and sprinkler must
        // all have been moved by exactly this.
        var way = PlaceOf(soils[0]) - new Vector3(6, 0, 6);
        Assert.InRange(way.Length(), 1, 4);
        for (var i = 0; i < soils.Count; i++)
        {
            Assert.Equal(new Vector3(6 + i, 0, 6) + way, PlaceOf(soils[i]));
            Assert.Equal(PlaceOf(soils[i]), PlaceOf(crops[i]));
        }
        Assert.Equal(new Vector3(10, 0, 6) + way, PlaceOf(sprinkler));
        Assert.Equal(PlaceOf(oldSoil), PlaceOf(oldCrop));
        Assert.Equal(new Vector3(20, 0, 6), PlaceOf(bench));
        Assert.Equal(top - 1.5f, PlaceOf(cup).Y, 0.01f);
        Assert.Equal(top - 1.5f, PlaceOf(oldCup).Y, 0.01f);
        Assert.True(BuiltFences.GoesOn(new(24, 0, 6), Vector3.UnitX, "fence"));
    }

    [Fact]
    public void A_field_in_two_chunks_comes_ashore_as_one_when_its_owner_arrives_from_afar()
    {
        using var world = new IslandWorld();
        world.Draw(16, 14, "~~~~~~~ ~~~~~~~ ~~~~~~~ ~~~~~~~");
        world.Add<TheData>();
        // Ten places, with z running fastest. The ids below come in the same order, so both lists
        // can be compared item by item.
        List<Vector3> before = [.. from x in Enumerable.Range(17, 5) from z in Enumerable.Range(15, 2) select new Vector3(x, 0, z)];
        var soils = before.ConvertAll(place => Save("soil", place));
        SceneObject.Compose(() => AddPlayer(world, new(75, 0, 15)));
        world.Load();
        // Walks in from x = 75 to 25 in steps of 1, with time to load in between. The field comes
        // near bit by bit, and its first part must not settle without the rest.
        for (var x = 75; x > 24; x--)
        {
            PlayerCharacter.GetFirst()!.Position = new(x, 0, 20);
            world.Play(0.3f);
        }

        Assert.Equal(0, Find.First<Homestead>()!.Waiting);
        var way = PlaceOf(soils[0]) - before[0];
        Assert.InRange(way.Length(), 1, 6);
        // Compares whole lists, so a single bed that went another way fails the test.
        Assert.Equal(before.ConvertAll(place => place + way), soils.ConvertAll(PlaceOf));
    }

    [Fact]
    public void Beds_lie_flush_in_a_field()
    {
        using var world = new IslandWorld();
        world.Draw(10, 10, "===== ===== =====");
        world.Add<TheData>();

        // Below the field's surface and on top of it, as earlier versions left them.
        foreach (var (x, height) in new[] { (11, 0.001f), (13, 0.09f) })
        {
            // Soil and carrot get the same wrong height, and after the arrival both kinds of error
            // have to be gone.
            Save("soil", new(x, height, 11));
            Save("carrot_plant", new(x, height, 11));
        }
        Arrive(world, new(20, 0, 10));

        // A third carrot is planted by hand at x = 12, between the two saved ones, to compare a
        // new bed with old ones.
        var ghost = Plant.CreateBuildMode(PlantData.Get("carrot_plant")!, new(12, 0, 11), 0).Get<Buildable>()!;
        ghost.StartBuild(PlayerCharacter.GetFirst()!);
        ghost.SetBuildPosition(new(12, 0.09f, 11));
        // Building has to be allowed right between two beds, and is asked before FinishBuild,
        // which ends the choice of a place.
        Assert.True(ghost.CheckIfCanBuild());
        ghost.FinishBuild();
        world.Frame();

        // The highest point of the ground's mesh within 1 of the new bed, which is the level the
        // beds are measured against.
        var furrows = world.Grid.ground.Object.GetAllBelow<MeshRenderer>().SelectMany(ground => ground.Mesh!.Points)
            .Where(point => Vector3.Distance(point, new(12, 0, 11)) < 1).Max(point => point.Y);
        // Just two beds were saved, so the third came with the carrot that was planted.
        Assert.Equal(3, Soil.GetAll().Count);
        // A bed may rise above the furrows by 0.02 at most, and must not sink below them.
        Assert.All(Soil.GetAll(), soil => Assert.InRange(soil.mesh!.Bounds.Max.Y - furrows, 0, 0.02f));
        Assert.All(Plant.GetAll(), plant => Assert.Equal(0, plant.Position.Y, 0.01f));

        var fallen = Item.Create(ItemData.Get("carrot")!, Plant.GetAll()[0].Position, 1);
        world.Frame();
        // The carrot has to lie on the raised earth of the field, not at height 0 where the plants
        // have their foot.
        Assert.InRange(fallen.Position.Y, 0.08f, furrows);
    }

    [Theory]
    [InlineData(2)]
    public void Only_what_the_ground_moves_or_drowns_is_put_elsewhere_and_to_where_one_gets(int seed)
    {
        // Shared by all visits, so that a saved game outlives the world in which it was made.
        var folder = Directory.CreateTempSubdirectory("quorrin-").FullName;
        var clock = new Clock();
        // A fixed seed makes each run paint the same strokes, so a failure can be repeated.
        var chance = new Random(seed);
        Meadow? meadow = null;
        var moves = 0;
        for (var visit = 0; visit < Visits; visit++)
        {
            // Each has a homestead of their own, on the same ground.
            var visitor = s_makers[visit % s_makers.Length];
            using var world = new IslandWorld();
            // Gives each maker a saved game of their own. It has to be set before anything is
            // loaded or saved.
            App.DataFolder = Path.Combine(folder, visitor);
            Time.Device = clock;
            world.Grid.rows = Side;
            // Takes over the meadow of the visit before, which carries the changed ground into a
            // new world.
            meadow = new Meadow(world.Master, meadow) { Player = visitor, Clock = clock };
            world.Add<TheData>();
            // The first two visits belong to different makers, so each settles once, on ground
            // that is still untouched.
            if (visit < s_makers.Length) Settle();
            // Has to be read before the arrival, which is what moves things and changes the save.
            var before = ListPlaces();
            Arrive(world, new(20, 0, 20), visitor);
            moves += CheckHomestead($"visit {visit}", before);
            // What was moved is kept for the same maker's next visit, two rounds later.
            Assert.True(TheGame.Get()!.Save());

            // The upper bound is exclusive, so 1 to 14 days pass.
            clock.Now += TimeSpan.FromDays(chance.Next(1, 15));
            meadow.ReleaseUnused();
            // After each visit both makers change the ground, which makes 2 * 8 = 16 strokes until
            // the next one.
            foreach (var maker in s_makers)
            {
                meadow.Player = maker;
                Shape(world, chance);
            }
        }

        // Guards against an empty success: if hardly anything moved, the checks on moved things
        // would have proved little.
        Assert.True(moves > 100, $"The ground has moved things only {moves} times.");
        Directory.Delete(folder, recursive: true);
    }

    private static Dictionary<string, Vector3> ListPlaces()
    {
        // Joins three kinds of saved things in one table. ToDictionary throws on a repeated key,
        // so an id may occur once among them all.
        var game = PlayerData.LoadLast();
        return game.built_constructions.Select(thing => (thing.Key, Place: (Vector3)thing.Value.pos))
            .Concat(game.sowed_plants.Select(plant => (plant.Key, Place: (Vector3)plant.Value.pos)))
            .Concat(game.dropped_items.Select(item => (item.Key, Place: (Vector3)item.Value.pos)))
            .ToDictionary(thing => thing.Key, thing => thing.Place);
    }

    /// <summary>Every kind of thing that can be built, the round ones, too, and a field around its sprinkler.</summary>
    private static void Settle()
    {
        // Lays the kinds out in rows of 8, 3 apart: number 10 goes to x = 8 + 3 * 2 = 14 and z = 8
        // + 3 * 1 = 11. Soil and sprinkler are left to the field below.
        foreach (var (number, kind) in ConstructionData.GetAll().Index())
            if (kind.id is not ("soil" or "sprinkler")) Save(kind.id, new(8 + 3 * (number % 8), 0, 8 + 3 * (number / 8)));
        for (var x = 0; x < 4; x++)
        {
            Save("fence", new(14 + x, 0, 24));
            Save("wood", new(15.2f + 2 * x, 0, 20.1f));
            for (var z = 0; z < 5; z++)
            {
                // The field is 4 by 5 cells with the sprinkler at (24, 20), so there are 19 beds
                // and as many carrots.
                var isMiddle = (x, z) == (2, 2);
                Save(isMiddle ? "sprinkler" : "soil", new(22 + x, 0, 18 + z));
                if (!isMiddle) Save("carrot_plant", new(22 + x, 0, 18 + z));
            }
        }
    }

    /// <summary>What somebody makes of the ground in the map editor, and saves.</summary>
    private static void Shape(IslandWorld world, Random chance)
    {
        var changes = world.Grid.Changes;
        // Clears what was recorded before, so that this round saves its own strokes and nothing
        // else.
        changes.Cells.Clear();
        for (var stroke = 0; stroke < Strokes; stroke++) Paint(world.Grid, chance);
        changes.Save();
        // The save runs on over several frames. The next maker may start, or the world be closed,
        // only when it is done.
        world.PlayUntil(() => !changes.IsSaving, "the save");
    }

    /// <summary>A hill, a pond, a path or level lawn, below something that stands there.</summary>
    private static void Paint(MakeGrid grid, Random chance)
    {
        // Starting from a thing that stands there makes nearly every stroke matter to somebody. It
        // needs at least one such thing in the scene.
        var below = chance.GetItems(Craftable.GetAll().ToArray(), 1)[0].Position;
        var (width, depth) = (chance.Next(3, 9), chance.Next(3, 9));
        // Going back by less than the width keeps the thing inside the rectangle. The clamp then
        // keeps a margin of 4 cells: with a width of 8, x is at most 28 and the last row 35.
        var x = Math.Clamp((int)below.X - chance.Next(width), 4, Side - 4 - width);
        var z = Math.Clamp((int)below.Z - chance.Next(depth), 4, Side - 4 - depth);
        // Ground is listed three times, so it comes up in three strokes of five on average.
        var cover = chance.GetItems([State.Ground, State.Ground, State.Ground, State.Water, State.Path], 1)[0];
        // Ground gets a height of 0, 1 or 2, where 0 levels a hill again. Water and paths stay
        // flat.
        var height = cover == State.Ground ? chance.Next(3) : 0;
        var isRound = chance.Next(2) == 0;
        for (var row = x; row < x + width; row++)
        {
            for (var column = z; column < z + depth; column++)
            {
                var cell = grid.cubeArray[row, column];
                cell.SetCover(cover, path: 0);
                cell.height = height;
                cell.waterCorner = isRound;
                // A cliff needs a height, so level ground gets no round one.
                cell.cliffcorner = isRound && height > 0;
                grid.Changes.RecordCell(cell);
            }
        }
    }

    /// <summary>How many things have moved.</summary>
    private static int CheckHomestead(string when, Dictionary<string, Vector3> before)
    {
        var after = ListPlaces();
        // Nothing may be lost or doubled on the way. The ids are sorted, because their order in
        // the save does not matter.
        Assert.Equal(before.Keys.Order(), after.Keys.Order());
        // Carrots were saved fully grown, so each must still bear fruit and stand on a bed of its
        // own place.
        Assert.All(Plant.GetAll(), plant => Assert.True(plant.HasFruit() && Soil.GetNearest(plant.Position, 0.01f) != null, when));
        var mainland = FindMainland();
        var moves = 0;
        foreach (var (uid, place) in after)
        {
            var thing = UniqueID.GetByID(uid)!.Get<Craftable>()!;
            var what = $"{when}: the {thing.GetData()!.id} of {before[uid]} at {place}";
            // Over water or outside the ground FindLand gives null, and the pattern then fails as
            // well.
            Assert.True(FindLand(place) is { } land && MathF.Abs(land - place.Y) < 0.06f, $"{what} is not on the ground");
            if (place == before[uid]) continue;

            // True if there is still land at the old height. The thing could have stayed there, so
            // moving it would be wrong.
            var isGroundKept = FindLand(before[uid]) is { } old && MathF.Abs(old - before[uid].Y) < 0.01f;
            Assert.False(isGroundKept, $"{what} has moved without a reason");

            // Only a path was laid below it, or taken away.
            if (Vector3.Distance(place, before[uid]) < 0.1f) continue;

            moves++;
            // Plants, dropped items and furniture are not asked for a way to them. Any other
            // construction must be usable from the mainland.
            Assert.True(thing is not Construction built || built.HasGroup(GroupData.Get("furniture")) || CanBeReached(built, mainland),
                $"{what} is out of reach");
        }
        return moves;
    }

    /// <summary>
    /// Looks straight down from a height of 20. Water is part of the mask, so the ray ends at its
    /// surface and gives null instead of finding the bottom below.
    /// </summary>
    private static float? FindLand(Vector3 place) =>
        Physics.Ray(place with { Y = 20 }, -Vector3.UnitY, out var ground, 30, Footing.Mask | 1 << Layers.Water)
            && ground.Layer != Layers.Water ? ground.Point.Y : null;

    /// <summary>The height of each cell in the largest part of the meadow in which one can walk and swim everywhere.</summary>
    private static Dictionary<(int X, int Z), float> FindMainland()
    {
        const float highestBank = 0.6f;
        // Cells not yet assigned to a part. Water counts here by the height of its surface, and
        // cells where the ray hits nothing are left out.
        Dictionary<(int X, int Z), float> left = [];
        for (var x = 0; x < Side; x++)
            for (var z = 0; z < Side; z++)
                if (Physics.Ray(new(x, 20, z), -Vector3.UnitY, out var top, 30, Footing.Mask | 1 << Layers.Water))
                    left[(x, z)] = top.Point.Y;

        Dictionary<(int X, int Z), float> largest = [];
        // Stops as soon as the cells left are too few to form a larger part. Each round removes at
        // least the cell it starts from, so the loop ends.
        while (left.Count > largest.Count)
        {
            Dictionary<(int X, int Z), float> part = [];
            // Each entry carries the height of the cell it was reached from. The first one carries
            // its own, so it passes the test for the step.
            Queue<((int X, int Z), float)> open = new([(left.First().Key, left.First().Value)]);
            while (open.TryDequeue(out var from))
            {
                var ((x, z), height) = from;
                // Skips cells already taken, cells outside the meadow and steps that are too high.
                // A cell refused for its step stays in the list, since it may be reached from
                // another side.
                if (!left.TryGetValue((x, z), out var own) || MathF.Abs(own - height) > highestBank) continue;

                left.Remove((x, z));
                part[(x, z)] = own;
                foreach (var next in new[] { (x + 1, z), (x - 1, z), (x, z + 1), (x, z - 1) }) open.Enqueue((next, own));
            }
            if (part.Count > largest.Count) largest = part;
        }
        return largest;
    }

    private static bool CanBeReached(Construction thing, Dictionary<(int X, int Z), float> mainland)
    {
        // One stands on a bed to work it, so its own cell counts instead of those around it.
        if (thing.Object.Has<Soil>()) return IsOnMainland(thing.Position);

        for (var side = 0; side < 8; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / 8);
            // Rounding turns the eight directions into the neighbouring cells: at 45 degrees both
            // 0.71 become 1, which gives the diagonal one.
            var foot = thing.Position + new Vector3(MathF.Round(sin), 0, MathF.Round(cos));
            // A neighbour counts if it has a floor, if the thing can be used from there, and if
            // that floor belongs to the mainland.
            if (Footing.TryFind(foot, 1, 1, Footing.Mask, out var floor) && thing.GetSelectable()!.IsInUseRange(floor)
                && IsOnMainland(floor))
                return true;
        }
        return false;

        bool IsOnMainland(Vector3 place) =>
            mainland.TryGetValue((GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z)), out var height)
            && MathF.Abs(height - place.Y) < 0.1f;
    }

    /// <summary>Puts a thing of any kind into the saved game, and returns its id.</summary>
    private static string Save(string id, Vector3 place)
    {
        var game = PlayerData.LoadLast();
        var scene = SceneNav.GetCurrentScene();
        // Constructions are tried first, then plants. Any other id is taken for an item and saved
        // as one dropped piece.
        if (ConstructionData.Get(id) != null) return game.AddConstruction(id, scene, place, Quaternion.Identity, 0).uid;
        // The last growth stage makes the plant fully grown, which the check for fruit relies on.
        if (PlantData.Get(id) is { } plant)
            return game.AddPlant(id, scene, place, Quaternion.Identity, plant.growth_stage_prefabs.Count - 1).uid;

        return game.AddDroppedItem(id, scene, place, 1, 0).uid;
    }

    /// <summary>Where it stands, which has to be what is saved.</summary>
    private static Vector3 PlaceOf(string uid)
    {
        var game = PlayerData.LoadLast();
        var place = UniqueID.GetByID(uid)!.Position;
        // The id is looked up among constructions, then plants, then dropped items, and has to be
        // one of them.
        Vector3 saved = game.GetConstructed(uid)?.pos ?? game.GetSowedPlant(uid)?.pos ?? game.GetDroppedItem(uid)!.pos;
        Assert.Equal(place, saved);
        return place;
    }

    private static void AddPlayer(IslandWorld world, Vector3 place, string name = "ana")
    {
        world.Add<TheGame>();
        var player = s_person.Make(place).Get<PlayerCharacter>()!;
        // The id is set before the player is made the first one, so whoever asks for the first
        // player finds the right owner.
        player.player_id = name;
        PlayerCharacter.SetFirst(player);
    }

    private static void Arrive(IslandWorld world, Vector3 place, string name = "ana")
    {
        // The player is put into the scene before Load, since the homestead works for whoever is
        // there.
        SceneObject.Compose(() => AddPlayer(world, place, name));
        world.Load();
        // The homestead may not exist in the first frames, so its presence is asked before its
        // count.
        world.PlayUntil(() => Find.First<Homestead>().IsAlive(out var homestead) && homestead.Waiting == 0, "the homestead", 60);
        world.Play(0.1f);
    }
}
