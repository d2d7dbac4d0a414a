using System.Diagnostics;
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Leads a walk round what stands in its way. A near goal is reached in one search. For others it plans a route across the island, and
/// searches leg after leg while the avatar walks.
/// </summary>
internal sealed class AvatarNavigator
{
    // Much farther away, chunks are asleep and their colliders off.
    private const float FarthestNear = 18f;

    // After so many spots, planning a route across the island is faster.
    private const int MaxNearSpots = 600;

    private const double MillisecondsAFrame = 1;

    private readonly AvatarPathfinder _pathfinder = new();
    private readonly IslandRoute _route = new();
    private Vector3 _from, _to, _legEnd;
    private float _reach;
    private bool _isPlanning, _isOnRoute, _isLegNew, _isStraight;
    private long _lastFrame;

    /// <summary>What the last search has found. Empty when no way is known.</summary>
    public List<Vector3> Corners { get; } = [];

    /// <summary>Where the walk ends: at the goal, or as near to it as one can get.</summary>
    public Vector3 End { get; private set; }

    /// <summary>The corners lead only to the end of a leg.</summary>
    public bool HasNextLeg => _isOnRoute && _route.HasNextLeg;

    private static bool HasIsland => MakeGrid.current.IsAlive(out var grid) && grid.IsBuilt;

    /// <summary>Begins a search; <see cref="Continue"/> does the work.</summary>
    /// <param name="reach">So near to the goal is near enough.</param>
    public void Begin(Vector3 from, Vector3 to, float reach)
    {
        _from = from;
        _to = to;
        _reach = reach;
        _isPlanning = false;
        _isOnRoute = false;
        _isStraight = false;
        _isLegNew = false;
        End = to;
        _lastFrame = Time.FrameCount;
        if (HasIsland && (Vectors.FlatDistance(from, to) > FarthestNear || !Footing.IsReadyAt(to))) Plan();
        else _pathfinder.Begin(from, to, reach, HasIsland ? MaxNearSpots : AvatarPathfinder.MaxSpots);
    }

    /// <summary>Begins to search the next part of the route.</summary>
    /// <param name="from">Where the last one ends.</param>
    public void BeginLeg(Vector3 from)
    {
        _from = from;
        _legEnd = _route.TakeLeg(from, out _isStraight);
        _isLegNew = true;
    }

    /// <summary>Searches for a millisecond, and only once in a frame. True when it is over.</summary>
    public bool Continue()
    {
        if (_lastFrame == Time.FrameCount || (_isLegNew && !Footing.IsReadyAt(_legEnd))) return false;

        _lastFrame = Time.FrameCount;
        var began = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(began).TotalMilliseconds < MillisecondsAFrame)
            if (ContinueSearch()) return true;
        return false;
    }

    /// <summary>The first search takes much longer than all others, so this one is made before the player can walk.</summary>
    public void WarmUp(Vector3 place)
    {
        var goal = place + Vector3.UnitX * 2;
        _pathfinder.Begin(place, goal, 0);
        while (!_pathfinder.Continue()) { }
        if (!HasIsland) return;

        _route.Begin(place, goal, 0);
        while (!_route.Continue()) { }
    }

    private float LegReach => HasNextLeg || !_route.IsWhole ? 0 : _reach;

    private bool ContinueSearch()
    {
        if (_isPlanning)
        {
            _isPlanning = !_route.Continue();
            _isOnRoute = !_isPlanning;
            if (_isOnRoute) BeginLeg(_from);
            return false;
        }

        if (_isLegNew)
        {
            CheckLeg();
            return false;
        }

        if (!_isStraight && !_pathfinder.Continue()) return false;

        Corners.Clear();
        if (_isStraight) Corners.Add(_legEnd);
        else Corners.AddRange(_pathfinder.Corners);
        if (Corners.Count > 0 && !HasNextLeg) End = Corners[^1];
        if (Corners.Count > 0) return true;

        if (!_isOnRoute && HasIsland) Plan();
        else _isPlanning = _isOnRoute && _route.BeginRoundLeg(_from);
        if (_isOnRoute && !_isPlanning) Corners.Add(_legEnd);
        return !_isPlanning;
    }

    private void CheckLeg()
    {
        _isLegNew = false;
        if (!HasNextLeg)
        {
            if (!_route.IsWhole) _legEnd = AvatarPathfinder.Approach(_legEnd, _to);
            End = _legEnd;
        }

        _isStraight |= AvatarPathfinder.IsStraightFree(_from, _legEnd, LegReach);
        if (!_isStraight) _pathfinder.Begin(_from, _legEnd, LegReach);
    }

    private void Plan()
    {
        _isPlanning = true;
        _route.Begin(_from, _to, _reach);
    }
}
