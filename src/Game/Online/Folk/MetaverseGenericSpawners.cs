using System.Numerics;
using Corvane.Scene.Components;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Game;

/// <summary>Puts walkers or vehicles on their waypoints, once, in the process that moves them.</summary>
public class MetaverseGenericSpawners : Script, ITrafficSpawner
{
    /// <summary>Its children are the waypoints.</summary>
    public SceneObject NPCWaypoints = null!;

    public NetworkSpawner[] networkSpawners = [];

    /// <summary>For each spawner.</summary>
    public int[] spawnAmount = [];

    private readonly List<Waypoint> _free = [];

    public void Spawn()
    {
        foreach (var (index, spawner) in networkSpawners.Index())
            for (var made = 0; made < spawnAmount[index] && spawner != null; made++)
                if (SpawnNPC(spawner) == null) break;
    }

    /// <summary>Null when another process has the spawner.</summary>
    public NetworkPrefab? SpawnNPC(NetworkSpawner spawner)
    {
        if (!spawner.IsAuthority) return null;

        var start = DrawWaypoint();
        var npc = spawner.Spawn(start.Position, Quaternion.Identity);
        var authority = npc.Get<NetworkAuthority>()!;
        authority.SetAuthority(true);
        authority.Claim(1);

        var mind = npc.Get<NavigationAI>()!;
        mind.currentWaypoint = start;
        mind.Enabled = true;
        npc.Get<NavigationController>()!.Enabled = true;
        return npc;
    }

    // Two who began at one place would walk inside each other for good.
    private Waypoint DrawWaypoint()
    {
        if (_free.Count == 0) NPCWaypoints.GetAllBelow(_free);

        var drawn = Chance.Shared.Pick(_free);
        _free.RemoveAll(point => point.Position == drawn.Position);
        return drawn;
    }
}
