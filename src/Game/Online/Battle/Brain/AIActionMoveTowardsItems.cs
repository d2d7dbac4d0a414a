using System.Numerics;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Goes for the loot that is the brain's target: by a path when an obstacle lies ahead, else straight.</summary>
public class AIActionMoveTowardsItems : AIAction
{
    /// <summary>Every run of the action schedules the way out after this many seconds, if it should stop at all.</summary>
    public float timeLimit;
    public bool shouldStopAfterTimeLimit;
    public string nextStateName = "";

    public AIActionPathToTarget pathfinder = null!;
    public AIActionWalkToTarget moveTowards = null!;
    public AIActionMoveRandomly3DInsideBounds moveRand = null!;
    public int ObstacleLayerMask;
    public bool isPathfinder = true;

    public override void PerformAction()
    {
        var eye = Fighter.Position + Vector3.UnitY * Fighter.HipHeight;
        isPathfinder = Physics.Ray(eye, Fighter.Forward, out _, mask: ObstacleLayerMask);
        if (isPathfinder)
        {
            pathfinder.PerformAction();
        }
        else
        {
            pathfinder.OnExitState();
            moveTowards.PerformAction();
        }

        if (shouldStopAfterTimeLimit) Brain.TransitionAfter(timeLimit, nextStateName);
    }

    public override void OnExitState() => pathfinder.OnExitState();

    protected override void Initialize() => ObstacleLayerMask = moveRand.ObstacleLayerMask;
}
