using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Sends its controller from waypoint to waypoint: to and fro along a chain, and now and then into a side way.</summary>
public class NavigationAI : Script
{
    /// <summary>Where it is going now.</summary>
    public Waypoint? currentWaypoint;

    /// <summary>0 forward, 1 backward.</summary>
    public int direction = Chance.Shared.Range(0, 2);

    private NavigationController controller = null!;

    protected override void OnCreate() => controller = Get<NavigationController>()!;

    protected override void OnFirstFrame()
    {
        if (currentWaypoint != null) controller.SetDestination(currentWaypoint.GetPosition());
    }

    protected override void OnFrame()
    {
        if (!controller.reachedDestination || currentWaypoint == null) return;

        var next = ChooseNext(currentWaypoint);
        if (next == null) return;

        currentWaypoint = next;
        controller.SetDestination(next.GetPosition());
    }

    private Waypoint? ChooseNext(Waypoint from)
    {
        if (from.branches.Count > 0 && Chance.Shared.Hits(from.branchRatio)) return Chance.Shared.Pick(from.branches);

        if (Ahead(from) == null) direction = 1 - direction;
        return Ahead(from);
    }

    private Waypoint? Ahead(Waypoint from) => direction == 0 ? from.nextWaypoint : from.previousWaypoint;
}
