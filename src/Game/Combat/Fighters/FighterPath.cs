using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Walks a fighter to a destination around obstacles. It searches when the goal has moved, and at most twice a second.</summary>
public class FighterPath : FighterAbility
{
    public float StoppingDistance = 0.3f;

    private const float SecondsBetweenSearches = 0.5f;
    private const float GoalTolerance = 1f;
    private const float CornerDistance = 0.35f;
    private const float BodyRadius = 0.4f;
    private const float StuckSeconds = 0.6f;

    // A far goal is approached in legs, which keeps every search short.
    private const float LongestLeg = 22f;

    // One search a frame for all fighters together, so that they never add up to a hitch.
    private static long s_lastSearchFrame = -1;

    private readonly List<Vector3> _corners = [];
    private FighterMovement _movement = null!;
    private Vector3 _searchedGoal;
    private Vector3 _lastPlace;
    private double _searchedAt = double.NegativeInfinity;
    private double _movedAt;
    private double _sidestepUntil;
    private float _side = 1;
    private float _pace = 1;
    private int _next;

    public SceneObject? Destination { get; private set; }

    public override void ProcessAbility()
    {
        if (Destination == null) return;

        var goal = Destination.Position;
        if (Vectors.FlatDistance(Position, goal) <= StoppingDistance)
        {
            _movement.Stop();
            _movedAt = Time.Now;
            return;
        }

        WatchProgress();
        while (_next < _corners.Count && Vectors.FlatDistance(Position, _corners[_next]) < CornerDistance) _next++;
        if (_next >= _corners.Count || Vectors.FlatDistance(goal, _searchedGoal) > GoalTolerance) TrySearch(goal);

        var way = ((_next < _corners.Count ? _corners[_next] : goal) - Position).Flat().Normalized();
        _movement.WalkAlong(Time.Now < _sidestepUntil ? new Vector3(way.Z, 0, -way.X) * _side : way * _pace);
    }

    public override void ResetAbility() => Stop();

    /// <param name="pace">The share of the full speed.</param>
    public void SetDestination(SceneObject destination, float pace = 1)
    {
        _pace = pace;
        if (Destination == destination) return;

        Destination = destination;
        _corners.Clear();
        _movedAt = Time.Now;
    }

    public void Stop()
    {
        Destination = null;
        _movement.Stop();
    }

    protected override void Initialize() => _movement = Fighter.GetAbility<FighterMovement>()!;

    // Paths ignore other fighters, and knockbacks push a fighter off them. One that makes no progress steps aside and searches again.
    private void WatchProgress()
    {
        if (Vectors.FlatDistance(Position, _lastPlace) > 0.4f || !IsNormal)
        {
            _lastPlace = Position;
            _movedAt = Time.Now;
        }

        if (Time.Now - _movedAt < StuckSeconds) return;

        _movedAt = Time.Now;
        _sidestepUntil = Time.Now + 0.3;
        _side = Chance.Shared.Hits(0.5f) ? 1 : -1;
        _corners.Clear();
    }

    private void TrySearch(Vector3 goal)
    {
        if (Time.Now - _searchedAt < SecondsBetweenSearches || s_lastSearchFrame == Time.FrameCount) return;

        _searchedAt = Time.Now;
        _searchedGoal = goal;
        _corners.Clear();
        _next = 0;

        var leg = Vectors.MoveToward(Position.Flat(), goal.Flat(), LongestLeg);
        if (IsClear(leg))
        {
            _corners.Add(leg);
            return;
        }

        s_lastSearchFrame = Time.FrameCount;
        if (Navigation.FindNearest(leg, 1f, out var free) || Navigation.FindNearest(leg, 5f, out free)) leg = free;
        else leg = goal;
        Navigation.FindPath(Position, leg, _corners);
        _next = 1;
    }

    // The ray finds the wall that the fighter leans on, which the sweep passes over.
    private bool IsClear(Vector3 to)
    {
        var way = (to - Position).Flat();
        return Arena.IsInSight(Position, to)
            && !Physics.SweepSphere(Position + Vector3.UnitY * Fighter.HipHeight, BodyRadius, way, out _, way.Length(), Arena.ObstacleMask);
    }
}
