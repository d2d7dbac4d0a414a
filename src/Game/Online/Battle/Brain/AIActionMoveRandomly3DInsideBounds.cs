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

        var limit = new Vector3(maxDistanceFromCenter);
        _targetPosition = (sphereCenter + Vector3.Clamp(Chance.Shared.InSphere(), -limit, limit) * sphereRadius / 2).Flat();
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
        var isNearEdge = Vectors.FlatDistance(Fighter.Position, sphereCenter) > sphereRadius * 0.9f;
        if (_path != null) _path.SetDestination(_cachedTarget, isNearEdge ? 1 : Pace);
    }

    protected override void Initialize()
    {
        base.Initialize();
        _path = Fighter.GetAbility<FighterPath>();
        if (_path == null) Log.Warning($"{Name} cannot wander: this action requires the path-finding ability.", this);
    }
}

public enum BoundsType { Square = 0, Sphere = 1 }

/// <summary>Wanders in a scene that has a safe zone, which a listener keeps its sphere on.</summary>
public class CustomAIActionMoveRandomly3DInsideBounds : AIActionMoveRandomly3DInsideBounds;
