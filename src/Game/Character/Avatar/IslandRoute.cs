using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// A rough way across the island from cell to cell, or to the reachable cell that is nearest to the goal. It is walked leg by leg, and
/// <see cref="AvatarPathfinder"/> finds the steps of each.
/// </summary>
internal sealed class IslandRoute
{
    // The cost of a cell of water. Swimming is slow and tires, so a detour over a bridge is better.
    private const float WaterLength = 20f;

    private const int CellsAStep = 50;
    private const int FarthestView = 40;

    private const float StartReach = 2f;

    // Its end must be awake when the leg begins.
    private const float LongestLeg = 12f;

    private readonly WalkMap _map = new();
    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<int> _way = [];

    // Cells that are blocked by something that the map does not know.
    private readonly List<int> _blocked = [];

    private Spot[] _spots = [];
    private Vector3 _from, _to;
    private float _reach, _shortest;
    private int _start, _goal, _best, _at, _legBegin;
    private bool _isRead;

    /// <summary>It leads to the goal itself.</summary>
    public bool IsWhole { get; private set; }

    public bool HasNextLeg => _at < _way.Count;

    /// <summary>Begins a search; <see cref="Continue"/> does the work.</summary>
    /// <param name="reach">So near to the goal is near enough.</param>
    public void Begin(Vector3 from, Vector3 to, float reach)
    {
        _from = from;
        _to = to;
        _reach = reach;
        _blocked.Clear();
        Read();
    }

    /// <summary>Searches anew from the last leg, which cannot be walked, without its cells that have no room for the avatar.</summary>
    /// <returns>False when there are none.</returns>
    public bool BeginRoundLeg(Vector3 from)
    {
        var known = _blocked.Count;
        for (var at = _legBegin; at < Math.Min(_at + 1, _way.Count); at++)
            if (IsBlocked(_way[at])) _blocked.Add(_way[at]);
        if (_blocked.Count == known) return false;

        _from = from;
        Read();
        return true;
    }

    /// <summary>Reads or searches a little. True when it is over.</summary>
    public bool Continue()
    {
        if (!_isRead)
        {
            _isRead = _map.Continue();
            if (_isRead) Start();
            return false;
        }

        for (var visits = 0; visits < CellsAStep; visits++)
        {
            if (IsWhole || !_open.TryDequeue(out var cell, out _))
            {
                TraceBack();
                return true;
            }

            Visit(cell);
        }

        return false;
    }

    /// <summary>Where to walk next, as far as one can go straight.</summary>
    /// <param name="swims">There is no ground to feel for.</param>
    public Vector3 TakeLeg(Vector3 from, out bool swims)
    {
        var next = _at;
        _legBegin = next;
        swims = _map.IsWater(_way[next]) || (next > 0 && _map.IsWater(_way[next - 1]));
        if (_map.IsStairs(_way[next]))
        {
            while (next < _way.Count - 1 && _map.IsStairs(_way[next])) next++;
        }
        else
        {
            next = Math.Min(_at + FarthestView, _way.Count - 1);
            while (next > _at && !_map.IsOpen(from, _map.PlaceOf(_way[next]), like: _way[_at])) next--;
        }

        var end = next == _way.Count - 1 && IsWhole ? _to : _map.PlaceOf(_way[next]);
        var length = Vectors.FlatDistance(from, end);
        var isWhole = swims || length <= LongestLeg;
        _at = isWhole ? next + 1 : next;
        return isWhole ? end : Vector3.Lerp(from, end with { Y = from.Y }, LongestLeg / length);
    }

    private bool IsBlocked(int cell)
    {
        var place = _map.PlaceOf(cell);
        return !_map.IsWater(cell) && !_map.IsStairs(cell) && Footing.IsReadyAt(place) && !AvatarPathfinder.HasRoomAt(place);
    }

    private void Read()
    {
        _isRead = false;
        _way.Clear();
        _map.Begin(MakeGrid.current!);
    }

    private void Start()
    {
        foreach (var cell in _blocked) _map.Close(cell);
        if (_spots.Length != _map.Count) _spots = new Spot[_map.Count];
        Array.Fill(_spots, new Spot { Length = float.PositiveInfinity });
        _open.Clear();
        _start = FindStart();
        _goal = _map.CellAt(_to);
        _best = _start;
        _shortest = float.PositiveInfinity;
        IsWhole = false;
        VisitCell(_start, _start, 0);
    }

    // Pressed against a fence or a house one stands in a cell that is blocked, and that leads to its other side as well.
    private int FindStart()
    {
        var own = _map.CellAt(_from);
        if (!_map.IsBlocked(own)) return own;

        var best = own;
        var shortest = float.PositiveInfinity;
        foreach (var cell in _map.FindAround(_from - new Vector3(StartReach), _from + new Vector3(StartReach)))
        {
            var place = _map.PlaceOf(cell);
            var length = Vectors.FlatDistance(_from, place);
            if (length >= shortest || _map.IsBlocked(cell) || !AvatarPathfinder.IsStraightFree(_from, place, 0)) continue;

            best = cell;
            shortest = length;
        }

        return best;
    }

    private void Visit(int cell)
    {
        if (_spots[cell].IsVisited) return;

        _spots[cell].IsVisited = true;
        var left = Vector3.Distance(_map.PlaceOf(cell), _map.PlaceOf(_goal));
        if (left < _shortest)
        {
            _best = cell;
            _shortest = left;
        }

        IsWhole = cell == _goal || left < _reach;
        for (var side = 0; side < 4; side++)
        {
            var next = _map.Step(cell, side);
            if (next < 0) continue;

            VisitCell(next, cell, 1);

            // Across a corner, both ways round it must be free.
            var beside = _map.Step(cell, (side + 1) % 4);
            var across = beside < 0 ? -1 : _map.Step(beside, side);
            if (across >= 0 && _map.Step(next, (side + 1) % 4) == across) VisitCell(across, cell, 1.41421356f);
        }
    }

    private void VisitCell(int cell, int from, float step)
    {
        var length = from == cell ? 0 : _spots[from].Length + (_map.IsWater(cell) ? step * WaterLength : step);
        if (_spots[cell].Length <= length) return;

        _spots[cell].Length = length;
        _spots[cell].From = from;
        _open.Enqueue(cell, length + Vectors.FlatDistance(_map.PlaceOf(cell), _map.PlaceOf(_goal)));
    }

    private void TraceBack()
    {
        for (var cell = _best; cell != _start; cell = _spots[cell].From) _way.Add(cell);
        _way.Add(_start);
        _way.Reverse();
        _at = Math.Min(1, _way.Count - 1);
    }

    private struct Spot
    {
        public float Length;
        public int From;
        public bool IsVisited;
    }
}
