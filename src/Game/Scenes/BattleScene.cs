/*
 * Builds the arena first, then what depends on it: the rules with their entry points, the camera
 * that watches its trees, and the loot on its places. The ring and the fighters need only their
 * own settings. HasPlayer and FighterCount steer the build, and a derived scene overrides them to
 * get another kind of battle, as ComputerBattleScene does to leave the player out. Sound, effects
 * and screens come last, and only where somebody plays.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The battle royale: twenty fighters, loot and a ring that closes for five minutes.</summary>
[Scene(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE)]
public class BattleScene : Scene
{
    // Who follows the orbs stays where the others are.
    private const float OrbRadius = 42;

    /// <summary>
    /// The arena needs at least this many entry points, because AddRules cuts its list to this
    /// length and the cut throws on a shorter one.
    /// </summary>
    protected virtual int FighterCount => 20;
    /// <summary>
    /// When false, no player template is set, a computer fighter takes the free place, and the
    /// build skips the player's rules, sound and screens.
    /// </summary>
    protected virtual bool HasPlayer => true;

    protected override void Build()
    {
        var arena = BattleArena.Build();
        AddRules(arena);
        var camera = BattleArena.AddCamera().Object;
        camera.Add<FollowCamera>().Offset = BattleArena.CameraOffset;
        camera.Add<SeeThroughTrees>().Watch(arena.Scenery);
        camera.Add<DestroyIfIsServer>();
        AddSpawning();
        AddZone();
        AddLoot(arena);
        AddFighters();
        // A server and a battle of computers both end here, with everything the match itself needs
        // already in place.
        if (!HasPlayer || NetworkHostHelper.IsServer) return;

        TheAudio.Template.Make();
        BattleEffects.Prepare();
        BattleScreens.Add();
    }

    /// <summary>
    /// The parameter is called ground because arena names the Arena component in the callback
    /// below.
    /// </summary>
    private void AddRules(BattleArena ground)
    {
        var rules = Add("Game");
        rules.Add<TheGameplay>().isBattleRoyaleScene = true;
        rules.Add<Match>();
        rules.Add<Arena>(arena =>
        {
            arena.EntryPoints = ground.EntryPoints[..FighterCount];
            // A square around the middle, two radii wide and one metre high, although the arena is
            // given by a radius.
            arena.WalkableArea = new Bounds(new Vector3(-BattleArena.Radius, -0.5f, -BattleArena.Radius),
                new Vector3(BattleArena.Radius, 0.5f, BattleArena.Radius));
        });
        rules.Add<SkillDatabase>().passiveSkills =
        [
            Skill<HealthModifierData>(Icons.Heart, 30, ModifyValueUnit.FixedValue),
            Skill<DamageModifierData>(Icons.Sword, 20),
            Skill<ReloadSpeedModifierData>(Icons.Energy, 10),
            Skill<PlayerSpeedModifierData>(Icons.Shoe, 8),
            Skill<ProjectileLifeTimeModifierData>(Icons.Target, 20),
            Skill<ProjectileSpeedModifierData>(Icons.Dash, 25),
        ];
        if (!HasPlayer) return;

        rules.Add<CustomTheGame>();
        rules.Add<UsernameDatabase>();
    }

    /// <summary>
    /// Values are percentages unless a unit is passed: the 20 of the sword means 20 percent, while
    /// the 30 of the heart is a fixed amount.
    /// </summary>
    private static T Skill<T>(Icon icon, float value, ModifyValueUnit unit = ModifyValueUnit.Percentage) where T : SkillData, new() =>
        new() { skillIcon = icon, modifyValue = value, modifyValueUnit = unit };

    private static void AddSpawning()
    {
        var spawning = Add<NetworkSpawnerHelper>("Spawning");
        spawning.NetworkIDSerialized = NetworkIds.SpawnerHelper;
        spawning.templatesToSpawn =
        [
            FighterTemplates.Player, FighterTemplates.PlayerInput, FighterTemplates.Brawler, FighterTemplates.Looter,
            LootTemplates.Orb, LootTemplates.HealthPotion, LootTemplates.ShieldPotion, LootTemplates.Box, .. LootTemplates.Weapons,
            WeaponTemplates.Arrow, WeaponTemplates.Bolt,
        ];

        // Filled now, so that the first shot of the match does not have to.
        var missiles = Add<NetworkObjectPooler>("Missiles");
        missiles.Templates = [WeaponTemplates.Arrow, WeaponTemplates.Bolt];
        missiles.Size = 40;
    }

    private static void AddZone()
    {
        var ring = Add("Safe zone");
        ring.Layer = Layers.SafeZone;
        ring.Add<NetworkPrefab>();
        ring.Add<NetworkAuthority>(authority =>
        {
            authority.Locked = true;
            authority.Authority = false;
        });
        var damage = ring.Add<RingDamageOnTouch>();
        damage.MinDamageCaused = 3;
        damage.MaxDamageCaused = 3;
        damage.RepeatSeconds = 1;
        // The damage has to exist by now, because the area's handler raises it with each
        // narrowing.
        var zone = AddShrinkingArea(ring, damage);
        ring.Add<FightPace>().MatchSeconds = zone.SecondsToClose;
        ring.Add<NetworkRing>();
        // Passed as functions, so that the look can ask for the ring's present place and radius
        // instead of keeping those from the start.
        ZoneLook.AddTo(ring, () => zone.Position, () => zone.RingRadius);
        if (App.HasArgument("--quick-battle")) SpeedUpRing(zone, damage);
    }

    // 80, 65, 50, 35, 20 and 5 metres, one step every 57 seconds; each makes the outside worse.
    private static RestrictedArea AddShrinkingArea(SceneObject ring, RingDamageOnTouch damage)
    {
        var zone = ring.Add<RestrictedArea>();
        zone.initialAreaRadius = 80;
        zone.minAreaRadius = 5;
        zone.narrowRadiusEachPhase = 15;
        zone.narrowInterval = 44;
        zone.narrowDurationEachPhase = 12;
        zone.warningBeforeNarrowTime = 15;
        zone.scaleUnitPerRadiusUnit = 6;
        // The damage starts at 3 and gains 2 with each call. Five narrowings lead from a radius of
        // 80 to 5, so one call for each ends at 13.
        zone.OnNarrowRestrictedArea.Add((_, _) =>
        {
            damage.MinDamageCaused += 2;
            damage.MaxDamageCaused += 2;
        });
        return zone;
    }

    // The middle stays safe, wherever the ring is drawn to.
    private static void SpeedUpRing(RestrictedArea zone, RingDamageOnTouch damage)
    {
        // Runs after AddShrinkingArea and overwrites its values. One step of 40 leads from 80 to
        // 40, and a second would reach 0, so the least radius is raised to 20. The handler added
        // there still applies and raises the 15 by 2 each time.
        zone.minAreaRadius = 20;
        zone.narrowInterval = 4;
        zone.narrowDurationEachPhase = 2;
        zone.narrowRadiusEachPhase = 40;
        damage.MinDamageCaused = 15;
        damage.MaxDamageCaused = 15;
    }

    private static void AddLoot(BattleArena arena)
    {
        DropAt("Weapons", arena.WeaponPlaces, LootTemplates.Weapons);
        DropAt("Loot boxes", arena.BoxPlaces, [LootTemplates.Box]);
        DropAt("Potions", arena.LootPlaces, [LootTemplates.HealthPotion, LootTemplates.ShieldPotion, LootTemplates.Orb]);

        var orbs = AddLootSpawner<EnvironmentLootSpawner>("Orbs");
        orbs.lootToSpawn = LootTemplates.Orb;
        orbs.maxSpawnLootCount = 400;
        // Measured from the middle of the arena, which makes the area round: a place at (40, 0,
        // 40) is about 56.6 away and is refused, though both its coordinates are below 42.
        orbs.IsReachable = place => place.Length() < OrbRadius && arena.IsFree(place, 0.6f);
        orbs.environmentBounds = Bounds.Around(Vector3.Zero, new Vector3(OrbRadius, 0, OrbRadius));
    }

    /// <summary>
    /// Each place becomes a child of the spawner's own object, and that same object is given as
    /// weaponPoints. Anything else put under it would stand among the places.
    /// </summary>
    private static void DropAt(string name, Vector3[] places, Template[] loot)
    {
        var spawner = AddLootSpawner<WeaponLootSpawner>(name);
        spawner.lootToSpawns = loot;
        spawner.weaponPoints = spawner.Object;
        foreach (var place in places) Add("Place", spawner.Object).Position = place;
    }

    private static T AddLootSpawner<T>(string name) where T : LootSpawner, new()
    {
        var spawner = Add<T>(name);
        // The shift binds tighter than the |, so this is the obstacle mask plus the single bit of
        // the loot layer.
        spawner.ignoredLayer = Arena.ObstacleMask | 1 << Layers.Loot;
        spawner.boxMask = spawner.Object.Add<BoxCollider>();
        spawner.boxMask.Enabled = false;
        return spawner;
    }

    private void AddFighters()
    {
        var computers = HasPlayer ? FighterCount - 1 : FighterCount;
        // Multiplies before it divides, since 2 / 5 alone is 0 in whole numbers. With a player, 19
        // computers give 38 / 5 = 7 brawlers and 12 looters; without one, 20 give 8 and 12. The
        // looters take the remainder, so the sum stays right.
        var brawlers = computers * 2 / 5;
        var fighters = Add<NetworkPlayerManager>("Fighters");
        fighters.NetworkIDSerialized = NetworkIds.BattlePlayers;
        fighters.templatePlayer = HasPlayer ? FighterTemplates.Player : null;
        fighters.templateInputManager = FighterTemplates.PlayerInput;
        fighters.templateAI = [FighterTemplates.Brawler, FighterTemplates.Looter, FighterTemplates.Looter];
        fighters.shouldSpawnRandomPlayers = true;
        fighters.playerSpawnSetup.playerGroups = [new(FighterTemplates.Brawler, brawlers),
            new(FighterTemplates.Looter, computers - brawlers)];
    }
}
