using System.Numerics;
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

    // Everybody has a place of their own beside the way, or they would walk inside each other and through whoever stands on it.
    private const float FarthestAside = 0.9f;
    private readonly Vector2 _aside = Chance.Shared.InCircle() * FarthestAside;

    private NavigationController _controller = null!;

    protected override void OnCreate() => _controller = Get<NavigationController>()!;

    protected override void OnFirstFrame()
    {
        if (currentWaypoint != null) GoTo(currentWaypoint);
    }

    protected override void OnFrame()
    {
        if (!_controller.reachedDestination || currentWaypoint == null) return;

        var next = ChooseNext(currentWaypoint);
        if (next == null) return;

        currentWaypoint = next;
        GoTo(next);
    }

    private void GoTo(Waypoint point) => _controller.SetDestination(point.GetPosition() + new Vector3(_aside.X, 0, _aside.Y));

    private Waypoint? ChooseNext(Waypoint from)
    {
        if (from.branches.Count > 0 && Chance.Shared.Hits(from.branchRatio)) return Chance.Shared.Pick(from.branches);

        if (Ahead(from) == null) direction = 1 - direction;
        return Ahead(from);
    }

    private Waypoint? Ahead(Waypoint from) => direction == 0 ? from.nextWaypoint : from.previousWaypoint;
}
