/*
 * Copies the ring's centre and radius into the wandering action, first at creation and then at
 * every OnNarrow event while enabled. The action draws its random points and judges nearness to
 * the edge from these values, so wandering follows the ring. Once the ring is small enough, the
 * wandering state's limit is lifted too.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Keeps a computer fighter's wandering inside the safe zone.</summary>
public class AIGlobalStateListener : Script
{
    public const string WanderingState = "Move Randomly";

    private AIActionMoveRandomly3DInsideBounds _aiActionMoveInsideBounds = null!;
    private RestrictedArea _restrictedArea = null!;

    protected override void OnCreate()
    {
        _aiActionMoveInsideBounds = GetBelow<AIActionMoveRandomly3DInsideBounds>()!;
        _restrictedArea = Find.First<RestrictedArea>()!;
        WanderIn(_restrictedArea.CurrentAreaCenter, _restrictedArea.CurrentAreaRadius);
    }

    protected override void OnEnable() => EventBus.Listen<RestrictedAreaEvent>(OnZone);
    protected override void OnDisable() => EventBus.StopListening<RestrictedAreaEvent>(OnZone);

    private void OnZone(RestrictedAreaEvent zone)
    {
        if (zone.restrictedAreaState != RestrictedAreaState.OnNarrow) return;

        WanderIn(zone.currentAreaCenter, zone.currentAreaRadius);
        // From an initial radius of 60, a ring of 31 stops here and one of 30 goes on.
        if (zone.currentAreaRadius > _restrictedArea.initialAreaRadius / 2) return;

        Get<AIBrain>()!.FindState(WanderingState)!.ShouldBeLimited = false;
        // With a sphere radius of 30, random points can now lie up to 15 from the centre.
        _aiActionMoveInsideBounds.maxDistanceFromCenter = 1;
    }

    private void WanderIn(Vector3 center, float radius)
    {
        _aiActionMoveInsideBounds.sphereCenter = center;
        _aiActionMoveInsideBounds.sphereRadius = radius;
    }
}
