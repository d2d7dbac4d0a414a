using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Flees from the target, and stops short of an obstacle.</summary>
public class AIActionMoveAwayFromTarget3DWithAvoidance : AIActionWalkAway
{
    public int ObstacleLayerMask = Arena.ObstacleMask;
    public float ObstaclesDetectionDistance = 1;

    /// <summary>In seconds.</summary>
    public float ObstaclesCheckFrequency = 0.1f;

    private double _lastObstacleDetectionTimestamp;

    /// <summary>It has met an obstacle since its state began.</summary>
    public bool IsCornered { get; private set; }

    public override void OnEnterState() => IsCornered = false;

    public override void PerformAction()
    {
        base.PerformAction();
        if (Brain.Target == null || !CheckForObstacles()) return;

        IsCornered = true;
        Movement.Stop();
    }

    public bool CheckForObstacles()
    {
        if (Time.Now - _lastObstacleDetectionTimestamp < ObstaclesCheckFrequency) return false;

        _lastObstacleDetectionTimestamp = Time.Now;
        return Movement.IsHeadingInto(ObstacleLayerMask, ObstaclesDetectionDistance);
    }
}
