using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>The condition of a transition.</summary>
public abstract class AIDecision : AIPart
{
    /// <summary>A state that uses it is the current one.</summary>
    public bool IsInProgress { get; private set; }

    public abstract bool Decide();

    public override void OnEnterState() => IsInProgress = true;
    public override void OnExitState() => IsInProgress = false;
}

/// <summary>True when something is in sight within a radius; the nearest becomes the brain's target.</summary>
public class AIDecisionNearestTarget : AIDecision
{
    public float Radius = 8;
    public int TargetLayerMask = 1 << Layers.Fighter;
    public int ObstacleMask = Arena.ObstacleMask;

    /// <summary>Seconds between two looks; in between the last answer holds.</summary>
    public float CheckInterval = 0.3f;

    /// <summary>Narrows down what counts as a target.</summary>
    public Func<SceneObject, bool>? Filter;

    private static readonly List<Collider> s_near = Statics.SceneList<Collider>();

    private SceneObject? _found;
    private double _nextCheckAt;

    public override bool Decide() => DetectTarget();

    public override void OnEnterState()
    {
        base.OnEnterState();
        _found = null;
    }

    protected virtual bool DetectTarget()
    {
        if (Time.Now >= _nextCheckAt)
        {
            // Uneven, so that the fighters do not all look in the same frame.
            _nextCheckAt = Time.Now + CheckInterval * Chance.Shared.Range(1f, 1.3f);
            _found = FindNearest();
        }

        if (_found == null) return false;

        Brain.Target = _found;
        return true;
    }

    protected virtual bool Accepts(SceneObject candidate) => candidate != Fighter.Object && (Filter == null || Filter(candidate));

    private SceneObject? FindNearest()
    {
        SceneObject? nearest = null;
        var least = float.MaxValue;
        Physics.OverlapSphere(Fighter.Position, Radius, s_near, TargetLayerMask);
        foreach (var collider in s_near)
        {
            var distance = Vectors.FlatDistance(collider.Position, Fighter.Position);
            if (distance >= least || !Accepts(collider.Object) || !Arena.IsInSight(Fighter.Position, collider.Position, ObstacleMask))
                continue;

            nearest = collider.Object;
            least = distance;
        }

        return nearest;
    }
}

/// <summary>True after a time in the state, which is drawn anew at every entry.</summary>
public class AIDecisionTimeIsUp : AIDecision
{
    public float MinSeconds = 1;
    public float MaxSeconds = 1;

    private float _seconds;

    public override bool Decide() => Brain.TimeInState >= _seconds;

    public override void OnEnterState()
    {
        base.OnEnterState();
        _seconds = Chance.Shared.Range(MinSeconds, MaxSeconds);
    }
}

public class AIDecisionTargetWithin : AIDecision
{
    public float Distance = 10;

    public override bool Decide() => Brain.Target != null && ToTarget.Length() <= Distance;
}

/// <summary>True while the target is there, switched on and not dead.</summary>
public class AIDecisionTargetLives : AIDecision
{
    public override bool Decide()
    {
        if (Brain.Target == null || !Brain.Target.IsActive) return false;

        var health = Brain.Target.Get<Health>();
        return health == null || !health.IsDead;
    }
}

/// <summary>A condition that the template provides.</summary>
public class AIDecisionWhen : AIDecision
{
    public Func<bool> Condition = static () => false;

    public override bool Decide() => Condition();
}
