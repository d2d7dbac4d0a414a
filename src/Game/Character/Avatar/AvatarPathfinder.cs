using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Finds a way round houses, fences and water. It probes the ground and the free space only where it searches, since people build all the
/// time and a baked mesh would soon be wrong. The search is an A* from the goal to the walker, so a goal that is shut in is given up
/// early.
/// </summary>
internal sealed class AvatarPathfinder
{
    public const int MaxSpots = 3000;

    private const float Spacing = 0.5f;
    private const int Side = 100;

    // Above 1, A* visits far fewer spots, and the path is hardly longer.
    private const float HeuristicWeight = 1.5f;

    private const int SpotsAStep = 10;

    // Wide enough that nothing thin fits between two neighbouring spots, and narrow enough for the middle of a gap of one metre.
    private const float SpotRadius = 0.36f;
    private const float LineRadius = 0.25f;
    private const float LineSpacing = 0.25f;

    private const float HighestRise = 0.6f;
    private const float HighestKerb = 0.15f;
    private const float SteepestNormal = 0.7f;
    private const float GoalMargin = 1.2f;

    private const int Obstacles =
        Layers.Ground | 1 << Layers.Default | 1 << Layers.Wall | 1 << Layers.WaterObstacle | 1 << Layers.Creature;
    private const int Ground = Layers.Ground | 1 << Layers.Default | 1 << Layers.Water;

    private static readonly (int X, int Z)[] s_ways = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];
    private static readonly List<Collider> s_near = Statics.SceneList<Collider>();

    private readonly Spot[] _spots = new Spot[Side * Side];
    private readonly PriorityQueue<int, float> _open = new();
    private Vector3 _origin, _from, _to;
    private float _reach;
    private int _search, _start, _visited, _maxSpots;

    /// <summary>The corners of the way that was found. At its end is the goal, or the free place beside it.</summary>
    public List<Vector3> Corners { get; } = [];

    /// <summary>Whether one can walk straight until the goal is within reach.</summary>
    public static bool IsStraightFree(Vector3 from, Vector3 to, float reach)
    {
        var length = Vectors.FlatDistance(from, to);
        var steps = (int)MathF.Ceiling((length - reach) / LineSpacing);
        var last = default(GroundPoint);
        for (var step = 1; step <= steps; step++)
        {
            var point = Vector3.Lerp(from, to, MathF.Min(step * LineSpacing / length, 1f));
            point.Y = step == 1 ? from.Y : last.Point.Y;
            if (!TryStand(point, LineRadius, out var foothold) || (step > 1 && !IsLevel(last, foothold))) return false;
            last = foothold;
        }

        return true;
    }

    public static bool HasRoomAt(Vector3 place) => TryStand(place, LineRadius, out _);

    /// <summary>As far as one can go straight from a place towards a goal that is out of reach.</summary>
    public static Vector3 Approach(Vector3 place, Vector3 goal)
    {
        var step = (goal - place).Flat().Normalized() * LineSpacing;
        for (var steps = (int)(Vectors.FlatDistance(place, goal) / LineSpacing); steps > 0; steps--)
        {
            if (!TryStand(place + step, SpotRadius, out var foothold)) break;
            place = foothold.Point;
        }

        return place;
    }

    /// <summary>Begins a search; <see cref="Continue"/> does the work.</summary>
    /// <param name="reach">So near to the goal is near enough.</param>
    /// <param name="maxSpots">After so many spots it gives up.</param>
    public void Begin(Vector3 from, Vector3 to, float reach, int maxSpots = MaxSpots)
    {
        _search++;
        _visited = 0;
        _open.Clear();
        Corners.Clear();
        _from = from;
        _to = to;
        _reach = reach;
        _maxSpots = maxSpots;
        var middle = (from + to) / 2 / Spacing;
        _origin = new Vector3(MathF.Round(middle.X) - Side / 2, 0, MathF.Round(middle.Z) - Side / 2) * Spacing;

        _start = FindNearest(from, isStart: true);
        if (_start < 0) _start = FindNearest(from);
        if (_start < 0) return;

        if (reach > 0) AddGoalSpots(to, reach);
        if (_open.Count == 0 && FindNearest(to) is >= 0 and var goal) VisitSpot(goal, goal, 0);
    }

    /// <summary>Searches a little. True when it is over; without corners, there is no way.</summary>
    public bool Continue()
    {
        var pause = _visited + SpotsAStep;
        while (_open.TryDequeue(out var spot, out _) && _visited < _maxSpots)
        {
            if (spot == _start)
            {
                SmoothPath();
                return true;
            }

            Visit(spot);
            if (_visited == pause) return false;
        }

        return true;
    }

    private void Visit(int spot)
    {
        if (_spots[spot].IsVisited) return;

        _visited++;
        _spots[spot].IsVisited = true;
        var freeSides = 0;
        for (var way = 0; way < s_ways.Length; way++)
        {
            // Across a corner, both ways round it must be free.
            var (x, z) = s_ways[way];
            var sides = (x > 0 ? 1 : 2) | (z > 0 ? 4 : 8);
            if (way >= 4 && (freeSides & sides) != sides) continue;

            var next = Step(spot, x, z);
            if (next < 0) continue;

            freeSides |= 1 << way;
            VisitSpot(next, spot, _spots[spot].Length + (way < 4 ? 1f : 1.41421356f));
        }
    }

    private int Step(int spot, int x, int z)
    {
        x += spot / Side;
        z += spot % Side;
        if (x is < 0 or >= Side || z is < 0 or >= Side) return -1;

        var next = x * Side + z;
        return CanStand(next, _spots[spot].Foothold.Point.Y) && IsLevel(_spots[spot].Foothold, _spots[next].Foothold) ? next : -1;
    }

    private void VisitSpot(int spot, int next, float length)
    {
        if (_spots[spot].Length <= length) return;

        _spots[spot].Length = length;
        _spots[spot].Next = next;
        var x = Math.Abs(spot / Side - _start / Side);
        var z = Math.Abs(spot % Side - _start % Side);
        _open.Enqueue(spot, length + HeuristicWeight * (Math.Max(x, z) + 0.41421356f * Math.Min(x, z)));
    }

    private void AddGoalSpots(Vector3 goal, float reach)
    {
        var cells = (int)(reach / Spacing);
        var (middleX, middleZ) = CellOf(goal);
        for (var x = middleX - cells; x <= middleX + cells; x++)
        {
            for (var z = middleZ - cells; z <= middleZ + cells; z++)
            {
                if (x is < 0 or >= Side || z is < 0 or >= Side) continue;

                var spot = x * Side + z;
                if (CanStand(spot, goal.Y) && Vector3.Distance(_spots[spot].Foothold.Point, goal) < reach) VisitSpot(spot, spot, 0);
            }
        }
    }

    // The nearest spot to somebody who is pressed against a fence may lie beyond it.
    private int FindNearest(Vector3 point, bool isStart = false)
    {
        const int cells = (int)(GoalMargin / Spacing);
        var best = -1;
        var shortest = GoalMargin;
        var (middleX, middleZ) = CellOf(point);
        for (var x = Math.Max(middleX - cells, 0); x <= Math.Min(middleX + cells, Side - 1); x++)
        {
            for (var z = Math.Max(middleZ - cells, 0); z <= Math.Min(middleZ + cells, Side - 1); z++)
            {
                var spot = x * Side + z;
                var distance = Vectors.FlatDistance(PlaceOf(spot, 0), point);
                if (distance >= shortest || !CanStand(spot, point.Y)) continue;
                if (isStart && !IsStraightFree(point, PlaceOf(spot, point.Y), 0)) continue;

                best = spot;
                shortest = distance;
            }
        }

        return best;
    }

    // What is blocked as seen from the foot of a terrace can be free from above.
    private bool CanStand(int spot, float height)
    {
        ref var known = ref _spots[spot];
        if (known.Search == _search && (known.IsFree || MathF.Abs(known.FeltFrom - height) < HighestKerb)) return known.IsFree;

        known = new Spot { Search = _search, FeltFrom = height, Length = float.PositiveInfinity };
        known.IsFree = TryStand(PlaceOf(spot, height), SpotRadius, out known.Foothold);
        return known.IsFree;
    }

    private (int X, int Z) CellOf(Vector3 point) =>
        ((int)MathF.Round((point.X - _origin.X) / Spacing), (int)MathF.Round((point.Z - _origin.Z) / Spacing));

    private Vector3 PlaceOf(int spot, float height) => _origin + new Vector3(spot / Side * Spacing, height, spot % Side * Spacing);

    // Keeps only those corners of the path that no straight line can skip.
    private void SmoothPath()
    {
        var anchor = _from;
        var last = _spots[_start].Foothold.Point;
        for (var spot = _start; _spots[spot].Next != spot; spot = _spots[spot].Next)
        {
            var next = _spots[spot].Next;
            if (_spots[next].Next - next == next - spot) continue;

            var turn = _spots[next].Foothold.Point;
            if (!IsStraightFree(anchor, turn, 0))
            {
                Corners.Add(last);
                anchor = last;
            }

            last = turn;
        }

        if (!IsStraightFree(anchor, _to, _reach)) Corners.Add(last);
        if (_reach > 0 || Corners.Count == 0 || HasRoom(_to, LineRadius, Obstacles & ~(1 << Layers.WaterObstacle))) Corners.Add(_to);
    }

    private static bool TryStand(Vector3 point, float radius, out GroundPoint foothold)
    {
        var isFound = Physics.Ray(point + Vector3.UnitY * HighestRise, -Vector3.UnitY, out var hit, 2 * HighestRise, Ground);
        foothold = new GroundPoint(hit.Point, hit.Normal);
        if (!isFound || hit.Layer == Layers.Water || hit.Normal.Y < SteepestNormal) return false;

        return HasRoom(hit.Point, radius, Obstacles);
    }

    private static bool HasRoom(Vector3 feet, float radius, int obstacles)
    {
        Physics.OverlapSphere(feet + Vector3.UnitY * AvatarSize.Waist, radius, s_near, obstacles);
        return s_near.TrueForAll(static collider => collider.IsTrigger || IsPushedAside(collider));
    }

    // Walking into a tame animal pushes it aside.
    private static bool IsPushedAside(Collider collider) =>
        collider.Object.Layer == Layers.Creature && collider.Body.IsAlive(out var body) && body.Mass < 1;

    // Without a step, the ground rises by as much as the slope at either end gives, or by a value in between.
    private static bool IsLevel(in GroundPoint a, in GroundPoint b)
    {
        var way = b.Point - a.Point;
        var first = a.GetRise(way);
        var second = b.GetRise(way);
        return way.Y > MathF.Min(first, second) - HighestKerb && way.Y < MathF.Max(first, second) + HighestKerb;
    }

    private readonly record struct GroundPoint(Vector3 Point, Vector3 Normal)
    {
        public float GetRise(Vector3 way) => -(Normal.X * way.X + Normal.Z * way.Z) / Normal.Y;
    }

    private struct Spot
    {
        public int Search;
        public float FeltFrom;
        public bool IsFree;
        public bool IsVisited;
        public GroundPoint Foothold;
        public float Length;
        public int Next;
    }
}
