using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

// Leaving what a player has built on top of it.
public partial class Character
{
    private const float StepLength = 0.1f, FarthestStep = 4f;
    private const int StepWays = 16;
    private const float StepHeight = 0.5f;

    // It presses so far into a fence on which it leans.
    private const float LeanDepth = 0.04f;

    // Off the ground, which may slope.
    private const float Lift = 0.1f;

    private static readonly List<Collider> s_touched = Statics.SceneList<Collider>();

    /// <summary>
    /// By the shortest way out of what it really overlaps or stands on, and never across a fence. Who only stands beside something stays.
    /// </summary>
    /// <param name="from">Null for everything that is built.</param>
    public void StepAside(Construction? from = null)
    {
        if ((_buildable != null && _buildable.IsBuilding()) || !FindTouched(from).IsAlive(out var thing)) return;

        // Down from a bed, too. Before the ground is awake, only the bed tells how high it is.
        var feet = Position with { Y = thing.Position.Y };
        for (var metres = StepLength; metres < FarthestStep; metres += StepLength)
        {
            for (var way = 0; way < StepWays; way++)
            {
                var (sin, cos) = MathF.SinCos(way * MathF.Tau / StepWays);
                if (!TryFindRoom(feet, feet + new Vector3(sin, 0, cos) * metres, out var spot)) continue;

                PutAt(spot);
                return;
            }
        }
    }

    private float Girth => Get<CapsuleCollider>().IsAlive(out var body) ? body.Radius : 0.2f;

    private Construction? FindTouched(Construction? thing)
    {
        var radius = Girth - LeanDepth;
        Physics.OverlapSphere(Position + Vector3.UnitY * (radius - LeanDepth), radius, s_touched, FreeSpot.Solids);
        foreach (var touched in s_touched)
            if (!touched.IsTrigger && touched.Object.GetAbove<Construction>().IsAlive(out var built) && (thing == null || built == thing)
                && built.IsBuilt())
                return built;

        return null;
    }

    // A ray passes over what it begins in, so it tells of all that is between here and there.
    private bool TryFindRoom(Vector3 from, Vector3 place, out Vector3 spot)
    {
        spot = place;
        var here = CentreAt(from);
        return FreeSpot.HasRoom(place, Girth, Object)
            && !PhysicsTool.RaycastCollisionLayer(here, CentreAt(place) - here, FreeSpot.Solids, out _)
            && (!Footing.IsReadyAt(place) || Footing.TryFind(place, StepHeight, StepHeight, Footing.Mask, out spot));
    }

    private Vector3 CentreAt(Vector3 feet) => feet + Vector3.UnitY * (Girth + Lift);
}
