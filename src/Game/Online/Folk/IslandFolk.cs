/*
 * Builds twelve person templates, ten walkers and two riders, and puts into the island's scene
 * what brings them to life. Add creates one holder object with the waypoint chains, one network
 * spawner for each template and the navigation baker, then hands it to the grid as its traffic
 * spawners. The templates' callbacks compose look, network parts and steering, with the steering
 * switched off. MetaverseGenericSpawners.SpawnNPC later sets a first waypoint on each person it
 * spawns and switches the steering on.
 */
using System.Runtime.CompilerServices;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine.Game;

/// <summary>
/// The people who stroll and drive through the village. One process without a window moves them all; every game shows copies. Each has a
/// template and a spawner of their own, so that they look the same everywhere.
/// </summary>
[Templates]
public static class IslandFolk
{
    /// <summary>Below the folder of the content.</summary>
    internal const string WaypointFile = "island/waypoints.txt";

    private const int WalkerCount = 10;
    private const float DrivingSpeed = 2.2f;

    /// <summary>
    /// Keyed by the moving clip, so everybody who uses one clip shares one plan. The table holds
    /// its keys weakly and doesn't keep a clip alive.
    /// </summary>
    private static readonly ConditionalWeakTable<Clip, AnimationPlan> s_plans = [];

    /// <summary>
    /// The number is also the seed of the look, here 1 to 10. The riders use 21 and 22, so no seed
    /// occurs twice.
    /// </summary>
    private static readonly Template[] s_walkers =
        [.. Enumerable.Range(1, WalkerCount).Select(number => new Template($"Walker {number}", root => ComposeWalker(root, number)))];

    private static readonly Template[] s_drivers =
    [
        new("Moped rider", root => ComposeDriver(root, "rose_moped", "ride", seed: 21)),
        new("Scooter rider", root => ComposeDriver(root, "scooter", "ride_scooter", seed: 22)),
    ];

    /// <summary>Composes their share of the shared world.</summary>
    public static void Add(MakeGrid grid)
    {
        var folk = new SceneObject("Island folk");
        // A missing file throws here, and a malformed point throws a FormatException in AddChains.
        var lines = File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "content", WaypointFile));
        AddSpawners(folk, s_walkers, NetworkIds.FirstNpcSpawner, Waypoint.AddChains(folk, lines, "walk"));
        // Walkers take the first ten ids, offsets 0 to 9, and riders offsets 10 and 11. A new
        // WalkerCount therefore moves the riders' ids too, and every process must count alike.
        AddSpawners(folk, s_drivers, NetworkIds.FirstNpcSpawner + WalkerCount, Waypoint.AddChains(folk, lines, "drive"));
        // Comes after both AddChains calls, because Cover widens the baked bounds only by the
        // waypoints it is given.
        folk.Add<NavigationBaker>().Cover(folk.GetAllBelow<Waypoint>());
        grid.trafficSpawners = folk;
    }

    private static void AddSpawners(SceneObject folk, Template[] templates, uint firstId, SceneObject waypoints) =>
        folk.Add<MetaverseGenericSpawners>(all =>
        {
            all.NPCWaypoints = waypoints;
            // Runs parallel to networkSpawners: Spawn reads both arrays at the same index, so they
            // need equal lengths.
            all.spawnAmount = Array.ConvertAll(templates, _ => 1);
            all.networkSpawners = [.. templates.Select((template, index) => AddSpawner(folk, template, firstId + (uint)index))];
        });

    private static NetworkSpawner AddSpawner(SceneObject folk, Template template, uint id) =>
        new SceneObject($"{template.Name} spawner", folk).Add<NetworkSpawner>(spawner =>
        {
            spawner.NetworkIDSerialized = id;
            spawner.Prefab = template;
        });

    private static void ComposeWalker(SceneObject root, int seed)
    {
        var walk = ClipOf("walk");
        // The flag must equal ServerNPCController.MovingFlag, or the walk would never start.
        AddPerson(root, seed).Get<Animator>()!.Plan = s_plans.GetValue(walk, _ => PlanFor("Walking", ClipOf("idle"), walk));
        AddSteering<ServerNPCController>(root, walk.Speed, turnSpeed: 260);
    }

    private static void ComposeDriver(SceneObject root, string vehicle, string clip, int seed)
    {
        var ride = ClipOf(clip);
        // The vehicle goes in before AddPerson, so that the layer set there for all of the root
        // covers it as well.
        GameModels.Get(vehicle)!.AddTo(root);
        // Both states play the riding clip, so a halt doesn't change the pose. The flag must still
        // match TrafficController.MovingFlag.
        AddPerson(root, seed).Get<Animator>()!.Plan = s_plans.GetValue(ride, _ => PlanFor("Move", ride, ride));
        AddSteering<TrafficController>(root, DrivingSpeed, turnSpeed: 420);
    }

    private static SceneObject AddPerson(SceneObject root, int seed)
    {
        var person = Villager.Stranger(seed).AddTo(root);
        root.SetLayerOfAll(Layers.Folk);
        root.Add<NetworkPrefab>();
        // SpawnNPC turns this to true on the people it spawns.
        root.Add<NetworkAuthority>().Authority = false;
        root.Add<NetworkTransform>().SyncScale = NetworkSyncModeVector3.None;
        root.Add<NetworkAnimator>();
        root.Add<FolkDetour>();
        root.Add<CharacterOptimization>();
        return person;
    }

    // Asleep on copies; the spawner wakes it on those that it makes itself.
    private static void AddSteering<T>(SceneObject root, float speed, float turnSpeed) where T : NavigationController, new()
    {
        root.Add<T>(controller =>
        {
            controller.movementSpeed = speed;
            controller.rotationSpeed = turnSpeed;
            controller.stopDistance = 0.6f;
            controller.Enabled = false;
        });
        // Follows the controller, which NavigationAI looks up in OnCreate.
        root.Add<NavigationAI>().Enabled = false;
    }

    private static Clip ClipOf(string name) => GameModels.Get("moves")!.FindClip(name)!;

    private static AnimationPlan PlanFor(string flag, Clip standing, Clip moving)
    {
        var plan = new AnimationPlan().Flag(flag);
        var body = plan.AddLayer("Body");
        var still = body.Add("Still", standing);
        var underWay = body.Add("Under way", moving);
        still.ChangeTo(underWay).When(flag);
        underWay.ChangeTo(still).Unless(flag);
        return plan;
    }
}
