using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>Wanders from one random point of an area to the next.</summary>
public class AIActionMoveRandomly3DInsideBounds : AIActionWalk
{
    /// <summary>In seconds, as is the time between obstacle casts.</summary>
    public float MaximumDurationInADirection = 2;
    public float ObstaclesCheckFrequency = 1;

    public float MinimumDistance = 1;
    public int ObstacleLayerMask = Arena.ObstacleMask;
    public float ObstaclesDetectionDistance = 1;

    /// <summary>The share of the full speed at which it strolls inside its sphere.</summary>
    public float Pace = 1;

    public BoundsType boundsType;
    public Bounds squareBounds = Bounds.Around(Vector3.Zero, Vector3.UnitX / 2);
    public Vector3 sphereCenter;
    public float sphereRadius = 100;

    /// <summary>At 1 the points reach half of the sphere's radius, at 0 there is only its centre.</summary>
    public float maxDistanceFromCenter;

    private FighterPath? _path;
    private SceneObject? _cachedTarget;
    private Vector3 _targetPosition;
    private double _lastObstacleDetectionTimestamp;
    private double _lastDirectionChangeTimestamp;

    protected override void OnFirstFrame() => PickRandomPosition();

    protected override void OnDestroy()
    {
        if (_cachedTarget != null) _cachedTarget.Destroy();
    }

    public override void PerformAction()
    {
        CheckForObstacles();
        CheckForDuration();
        CheckForDestinationReached();
        Move();
    }

    public override void OnExitState()
    {
        if (_path != null) _path.Stop();
        base.OnExitState();
    }

    public virtual void PickRandomPosition()
    {
        _lastDirectionChangeTimestamp = Time.Now;
        if (boundsType == BoundsType.Square)
        {
            _targetPosition.X = Chance.Shared.Range(squareBounds.Min.X, squareBounds.Max.X);
            _targetPosition.Z = Chance.Shared.Range(squareBounds.Min.Z, squareBounds.Max.Z);
            return;
        }

        _targetPosition = DrawPosition().Flat();
    }

    public void CheckForObstacles()
    {
        if (Time.Now - _lastObstacleDetectionTimestamp < ObstaclesCheckFrequency) return;

        _lastObstacleDetectionTimestamp = Time.Now;
        if (Movement.IsHeadingInto(ObstacleLayerMask, ObstaclesDetectionDistance)) PickRandomPosition();
    }

    public void CheckForDuration()
    {
        if (Time.Now - _lastDirectionChangeTimestamp > MaximumDurationInADirection) PickRandomPosition();
    }

    public void CheckForDestinationReached()
    {
        if (Vectors.FlatDistance(Fighter.Position, _targetPosition) <= MinimumDistance) PickRandomPosition();
    }

    public void Move()
    {
        // Not a child of the fighter, or the point would walk along between two runs of the action.
        if (_cachedTarget == null) _cachedTarget = new SceneObject("CachedTarget");
        _cachedTarget.Position = _targetPosition;
        if (_path != null) _path.SetDestination(_cachedTarget, IsNearEdge(Fighter) ? 1 : Pace);
    }

    /// <summary>Where it goes next in its sphere.</summary>
    protected virtual Vector3 DrawPosition()
    {
        var limit = new Vector3(maxDistanceFromCenter);
        return sphereCenter + Vector3.Clamp(Chance.Shared.InSphere(), -limit, limit) * sphereRadius / 2;
    }

    protected bool IsNearEdge(Fighter fighter) => Vectors.FlatDistance(fighter.Position, sphereCenter) > sphereRadius * 0.9f;

    protected override void Initialize()
    {
        base.Initialize();
        _path = Fighter.GetAbility<FighterPath>();
        if (_path == null) Log.Warning($"{Name} cannot wander: this action requires the path-finding ability.", this);
    }
}

public enum BoundsType { Square = 0, Sphere = 1 }

/// <summary>
/// Wanders in a scene that has a safe zone, which a listener keeps its sphere on. Who has nobody near goes to the nearest other, and that
/// one comes too. Players are others like all.
/// </summary>
public class CustomAIActionMoveRandomly3DInsideBounds : AIActionMoveRandomly3DInsideBounds
{
    // A little farther than a player sees.
    private const float CompanyRadius = 12;

    protected override Vector3 DrawPosition()
    {
        var nearest = FindNearest(Fighter);
        if (IsWorthVisiting(nearest)) return nearest!.Position;

        // Only the nearest comes, or everybody would end up in one crowd.
        var all = Fighter.All;
        for (var i = 0; i < all.Count; i++)
            if (!all[i].IsDead && IsWorthVisiting(all[i]) && FindNearest(all[i]) == Fighter) return all[i].Position;

        return base.DrawPosition();
    }

    private static Fighter? FindNearest(Fighter from)
    {
        Fighter? nearest = null;
        var least = float.MaxValue;
        var all = Fighter.All;
        for (var i = 0; i < all.Count; i++)
        {
            var other = all[i];
            var distance = Vectors.FlatDistance(other.Position, from.Position);
            if (other == from || other.IsDead || distance >= least) continue;

            nearest = other;
            least = distance;
        }

        return nearest;
    }

    private bool IsWorthVisiting(Fighter? other) =>
        other != null && !IsNearEdge(other) && Vectors.FlatDistance(other.Position, Fighter.Position) > CompanyRadius;
}
