/*
 * Sets up a small playable game for tests. The constructor points the engine at a data folder, a
 * clock and two scenes, and Enter loads one of them and plays a frame. Island then builds the
 * scene with the usual data, one extra definition of each kind and the player "ana". Scenes are
 * registered by type alone, so the rules and extras reach Island through static fields, and the
 * world made or entered last decides them.
 */
using KorvelEngine;

namespace Quorrin.Game.Tests.Core;

/// <summary>A scene in which the saved game is played, with a player, a clock to turn, and a data folder of its own.</summary>
public class GameWorld : TestWorld
{
    /// <summary>
    /// Set anew by each Enter, also to null, so that the extras of one scene do not turn up in the
    /// next.
    /// </summary>
    private static Action? s_extras;
    private static GameData s_rules = null!;

    public readonly Clock Clock = new();
    /// <summary>
    /// The very object that Island gives to TheData, so a test can change a rule before it calls
    /// Enter.
    /// </summary>
    public readonly GameData Rules = new();
    public readonly string Folder;

    /// <param name="folder">That of an earlier world, to go on with its saves.</param>
    public GameWorld(string? folder = null)
    {
        Folder = folder ?? Directory.CreateTempSubdirectory("quorrin-").FullName;
        App.DataFolder = Folder;
        Time.Device = Clock;
        s_rules = Rules;
        Scenes.Add<Island>("Island");
        // The same content under a second name, so a test can go from one scene to another.
        Scenes.Add<Island>("Cave");
    }

    // One definition of each kind, with the plainest template that can be saved.
    public static readonly ItemData Pear = new()
    {
        id = "test_pear",
        item_prefab = "test_pear",
        durability_type = DurabilityType.Spoilage,
        durability = 2,
    };
    /// <summary>
    /// Thing runs in these static initializers, so its templates are made once and serve all worlds
    /// of the test run.
    /// </summary>
    public static readonly ConstructionData Hut = new()
    {
        id = "test_hut",
        construction_prefab = Thing<Construction>(),
        durability_type = DurabilityType.UsageTime,
        durability = 2,
    };
    public static readonly PlantData Vine = new() { id = "test_vine", growth_stage_prefabs = ["none", Thing<Plant>()] };
    public static readonly CharacterData Goat = new() { id = "test_goat", character_prefab = Thing<Character>() };
    public static readonly SpawnData Palm = new() { id = "test_palm", prefab = Thing<Spawnable>() };

    /// <summary>
    /// These three are looked up at each access, so they follow a change of scene. The ! means that
    /// they are for use after Enter.
    /// </summary>
    public PlayerData Game => PlayerData.Get()!;
    public TheGame Manager => TheGame.Get()!;
    public PlayerCharacter Player => PlayerCharacter.GetFirst()!;

    /// <summary>Enters a scene and plays its first frame.</summary>
    public GameWorld Enter(string scene = "Island", Action? extras = null)
    {
        // Has to come before the scene is loaded, because Island.Build reads it.
        s_extras = extras;
        Scenes.Load(scene);
        Frame();
        return this;
    }

    /// <summary>
    /// Makes a template with the parts its kind needs and returns the name, which is what the
    /// definitions store: Thing&lt;Plant&gt;() gives "test Plant".
    /// </summary>
    private static string Thing<T>() where T : SObject, new()
    {
        var template = new Template($"test {typeof(T).Name}", thing =>
        {
            thing.Add<UniqueID>();
            thing.Add<Buildable>();
            var made = thing.Add<T>();
            if (made is Plant or Character)
            {
                thing.Add<Selectable>();
                thing.Add<Destructible>();
            }

            if (made is not Character animal) return;

            // Keeps the animal from moving on its own during a test.
            animal.move_enabled = false;
            thing.Add<Body>();
        });
        return template.Name;
    }

    private class Island : Scene
    {
        protected override void Build()
        {
            Add("Switches").Add<TheGameplay>(all =>
            {
                all.isMetaverseScene = true;
                all.itemDurabilityEnabled = true;
                all.constructionDurabilityEnabled = true;
                all.dropItemActionEnabled = true;
            });
            // The test definitions are added behind those already there, so real ids can be used
            // beside them. Palm is not put in craftDatas, being a SpawnData.
            var data = Add<TheData>("Data");
            data.data = s_rules;
            data.itemDatas = [.. data.itemDatas, Pear];
            data.constructionDatas = [.. data.constructionDatas, Hut];
            data.plantDatas = [.. data.plantDatas, Vine];
            data.characterDatas = [.. data.characterDatas, Goat];
            data.spawnDatas = [.. data.spawnDatas, Palm];
            data.craftDatas.AddRange([Pear, Hut, Vine, Goat]);
            Add<TheGame>("Game");
            var ana = Add("Ana");
            ana.Add<PlayerCharacterCombat>();
            // InventoryTests asks for the inventories of "ana" by this id.
            PlayerCharacter.SetFirst(ana.Add<PlayerCharacter>(player => player.player_id = "ana"));
            // Comes last, so the extras find the data, the game and the player in place.
            s_extras?.Invoke();
        }
    }
}

/// <summary>The device's clock, in the hands of a test.</summary>
public sealed class Clock : TimeProvider
{
    /// <summary>
    /// A test sets this to turn the clock. It must not be a DateTime of kind Local, since
    /// DateTimeOffset refuses a zero offset for one wherever local time differs from UTC.
    /// </summary>
    public DateTime Now = new(2030, 6, 1, 12, 0, 0);

    public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
    /// <summary>
    /// Keeps local times the same on machines in different time zones.
    /// </summary>
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
}
