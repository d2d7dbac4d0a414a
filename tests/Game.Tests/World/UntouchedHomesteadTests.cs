/*
 * Fills five places on the real island with buildings, plants and items, then returns 30 times and
 * demands that each recorded position stays exactly the same. The test signs in, loads the Home
 * scene through Arrive, builds at each place, and takes ListPlaces as its reference. Later visits
 * either load the whole scene again or replace only the game objects through Restore, then walk
 * the places until the Homestead has nothing waiting. A single seeded random generator drives the
 * spots and rotations, so the order of the building calls matters.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.World;

/// <summary>A crowded homestead on the island as new players find it.</summary>
public sealed class UntouchedHomesteadTests : IDisposable
{
    /// <summary>
    /// Visits 0, 10 and 20 load the whole scene; the other 27 use Restore.
    /// </summary>
    private const int Visits = 30, VisitsToAScene = 10, Attempts = 12;
    /// <summary>
    /// Half the side of the square around a place. PickSpot stays inside it and GoTo waits for the
    /// ground at its corners, so the two have to agree.
    /// </summary>
    private const float Reach = 12;

    private static readonly Template s_person = new("settler at home", root => AvatarTemplates.AddPerson(root));

    // The free meadow, the river in the village, the terraces in the north, a bay and the boardwalk.
    private static readonly Vector3[] s_places = [new(96, 0, 18), new(60, 0, 40), new(20, 0, 85), new(25, 0, 35), new(62, 0, 21)];

    /// <summary>
    /// Set by the test, because the seed is a theory argument. One extra draw in PickSpot or Build
    /// shifts all later spots and rotations.
    /// </summary>
    private Random _chance = null!;
    private readonly TestWorld _world = new();
    private readonly RealMaster _server = new();

    public UntouchedHomesteadTests()
    {
        Scenes.Add<Home>("Home");
    }

    private static PlayerCharacter Player => PlayerCharacter.GetFirst()!;

    public void Dispose()
    {
        _world.Dispose();
        _server.Dispose();
    }

    [Theory]
    [InlineData(4)]
    public void On_unchanged_ground_nothing_ever_moves(int seed)
    {
        _chance = new(seed);
        GameModels.OpenWorks();
        GameTemplates.Register();
        var signIn = SingletonMasterClient.Register(new() { username = "ana", password = "warm-kettle", email = "ana@example.org" });
        Assert.Null(_world.Await(signIn).Exception);

        Arrive();
        foreach (var place in s_places)
        {
            GoTo(place);
            // Comes before BuildAnywhere, which plants the carrots in the soil laid here.
            if (place == s_places[0]) BuildCloseTogether(place);
            BuildAnywhere(place);
            DropAnywhere(place);
        }
        // These two checks guard the seed: each kind must have been built at least once, and some
        // ladder must stand where there is no ground, or the visits would prove less.
        Assert.All(ConstructionData.GetAll(), kind => Assert.NotEmpty(Construction.GetAllOf(kind)));
        Assert.Contains(Construction.GetAllOf(ConstructionData.Get("ladder")!), ladder => Footing.FindGround(ladder.Position) == null);

        var built = ListPlaces();
        for (var visit = 0; visit < Visits; visit++)
        {
            if (visit % VisitsToAScene == 0) Arrive();
            else Restore();
            var homestead = Find.First<Homestead>()!;
            // Goes round all five places at least once, then on while things still wait. After 50
            // stops the assertion gives up instead of looping forever.
            for (var i = 0; i < s_places.Length || homestead.Waiting > 0; i++)
            {
                Assert.True(i < 10 * s_places.Length, $"visit {visit}: {homestead.Waiting} things still wait");
                GoTo(s_places[i % s_places.Length]);
            }
            // Except compares key, id and position together, so the smallest shift counts. A key
            // missing from the reference makes the lookup throw, which fails the test as well.
            var moved = ListPlaces().Except(built).Select(one => $"{built[one.Key]} is now at {one.Value.Place}").ToList();
            Assert.True(moved.Count == 0, $"Visit {visit}: {string.Join('\n', moved)}");
        }
    }

    private void Arrive()
    {
        Scenes.Load("Home");
        _world.Frame();
        _world.PlayUntil(() => Island.IsWhole, "the island", 60);
    }

    /// <summary>As in another visit, without a new island.</summary>
    private void Restore()
    {
        // The old objects go first, so that the Find.First that follows in the test can only meet
        // the new Homestead.
        TheGame.Get()!.Object.DestroyNow();
        Find.First<Homestead>()!.Object.DestroyNow();
        _world.Add<TheGame>();
        _world.Frame();
    }

    private void GoTo(Vector3 place)
    {
        Player.Position = Island.OnGround(place);
        var corner = new Vector3(Reach, 0, Reach);
        // Two opposite corners stand for the square: around (96, 0, 18) they are (108, 0, 30) and
        // (84, 0, 6).
        _world.PlayUntil(() => Footing.IsReadyAt(place + corner) && Footing.IsReadyAt(place - corner), "the ground");
        _world.Play(0.6f);
    }

    /// <summary>A chest in a ring of fences, and a bed of carrots between a well, a furnace and a pot.</summary>
    private void BuildCloseTogether(Vector3 middle)
    {
        for (var x = -1; x <= 1; x++)
        {
            for (var z = -1; z <= 1; z++)
            {
                // The chest stands at x - 6 with eight fences around it, while the nine soils lie
                // around the middle itself. Build may refuse any of them.
                Build((x, z) == (0, 0) ? "chest" : "fence", middle + new Vector3(x - 6, 0, z));
                Build("soil", middle + new Vector3(x, 0, z));
            }
        }
        Build("well", middle + new Vector3(2.4f, 0, 0));
        Build("furnace", middle + new Vector3(0, 0, 2.2f));
        Build("cooking_pot", middle - new Vector3(0, 0, 2));
    }

    /// <summary>Wherever the game allows it: on ledges, along the shore, under trees and beside each other.</summary>
    private void BuildAnywhere(Vector3 middle)
    {
        foreach (var kind in ConstructionData.GetAll())
            for (var attempt = 0; attempt < Attempts; attempt++) Build(kind.id, PickSpot(middle, Footing.Mask));

        // From the water, too, a ladder leans on its bank.
        for (var attempt = 0; attempt < 5 * Attempts; attempt++) Build("ladder", PickSpot(middle, Footing.Mask | 1 << Layers.Water));
        foreach (var soil in Soil.GetAll().FindAll(soil => soil.IsEmpty)) Plant.Create(PlantData.Get("carrot_plant")!, soil.Position, 0);
    }

    /// <summary>
    /// Takes the same path as a player: a ghost is turned, placed and checked, then finished or
    /// removed. Refused ghosts are destroyed at once, so they don't stand in the way of later
    /// attempts. The rotation is drawn before the check, so a refusal uses up a random number too.
    /// </summary>
    private void Build(string kind, Vector3 place)
    {
        var built = Construction.CreateBuildMode(ConstructionData.Get(kind)!, place);
        var ghost = built.GetBuildable();
        built.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, _chance.NextSingle() * MathF.Tau);
        ghost.StartBuild(Player);
        ghost.SetBuildPosition(place);
        if (ghost.CheckIfCanBuild()) ghost.FinishBuild();
        else built.Object.DestroyNow();
    }

    /// <summary>Chests out of the backpack, which ask for less room, and wood, where somebody can stand.</summary>
    private void DropAnywhere(Vector3 middle)
    {
        var chest = ConstructionData.Get("chest")!;
        for (var attempt = 0; attempt < 3 * Attempts; attempt++)
        {
            var spot = PickSpot(middle, Layers.Ground);
            // A spot without standing room still uses up one of the 36 attempts.
            if (!AvatarPathfinder.HasRoomAt(spot)) continue;

            Player.Position = spot;
            Item.Create(ItemData.Get("wood")!, spot, 1);
            if (Player.Crafting!.HasRoomFor(chest)) Player.Crafting.CraftConstruction(chest, pay_craft_cost: false);
        }
        _world.Frame();
    }

    private Vector3 PickSpot(Vector3 middle, int ground)
    {
        // Each axis is offset by -12 up to just under 12. The ray then falls from height 20 to
        // -10; if it hits nothing, the spot keeps the height of the middle.
        var spot = middle + new Vector3(_chance.NextSingle() - 0.5f, 0, _chance.NextSingle() - 0.5f) * (2 * Reach);
        return Physics.Ray(spot with { Y = 20 }, -Vector3.UnitY, out var hit, 30, ground) ? hit.Point : spot;
    }

    private static Dictionary<string, (string Id, Vector3 Place)> ListPlaces()
    {
        // Reads the game's records, not the objects in the scene, so things that have not been
        // spawned yet are listed too. ToDictionary throws on a repeated key, so keys must be
        // unique across buildings, plants and items.
        var game = PlayerData.LoadLast();
        return game.built_constructions.Select(thing => (thing.Key, (thing.Value.construction_id, (Vector3)thing.Value.pos)))
            .Concat(game.sowed_plants.Select(plant => (plant.Key, (plant.Value.plant_id, (Vector3)plant.Value.pos))))
            .Concat(game.dropped_items.Select(item => (item.Key, (item.Value.item_id, (Vector3)item.Value.pos))))
            .ToDictionary();
    }

    private sealed class Home : Scene
    {
        protected override void Build()
        {
            Add<TheGameplay>("Rules").isMetaverseScene = true;
            Island.Add();
            Add<TheData>("Data");
            Add<TheGame>("Game");
            var player = s_person.Make(s_places[0]).Get<PlayerCharacter>()!;
            // Matches the username with which the test signs in before the scene loads.
            player.player_id = "ana";
            PlayerCharacter.SetFirst(player);
        }
    }
}
