using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Where on the island people get about: the largest part of it that hangs together. They walk, swim, hop over fences and climb stairs, but
/// a terrace is too high for them. What a player has built does not count.
/// </summary>
internal sealed class Mainland
{
    // The highest fence is lower, and whoever jumps gets over it.
    private const float JumpHeight = 1.1f;

    private const int Blocked = -1, Unknown = 0;

    private readonly WalkMap _map = new() { HighestStep = JumpHeight, HasBuiltThings = false };
    private readonly Queue<int> _open = [];
    private int[] _regions = [];
    private int _mainland;

    /// <summary>Somebody who walks about on the island can get to this cell.</summary>
    public bool Contains(Vector3 place) => _regions[_map.CellAt(place)] == _mainland;

    /// <summary>Reads the island as it is now, in the time that its frames have left.</summary>
    public async Task Read(MakeGrid grid)
    {
        _map.Begin(grid);
        while (!_map.Continue())
            while (grid.Budget.IsSpent) await Wait.NextFrame();

        FindRegions();
    }

    private void FindRegions()
    {
        if (_regions.Length != _map.Count) _regions = new int[_map.Count];
        for (var cell = 0; cell < _regions.Length; cell++) _regions[cell] = _map.IsBlocked(cell) ? Blocked : Unknown;

        var largest = 0;
        for (var cell = 0; cell < _regions.Length; cell++)
        {
            if (_regions[cell] != Unknown) continue;

            var size = Fill(cell, region: cell + 1);
            if (size <= largest) continue;

            largest = size;
            _mainland = cell + 1;
        }
    }

    private int Fill(int from, int region)
    {
        var size = 0;
        Enter(from);
        while (_open.TryDequeue(out var cell))
        {
            size++;
            for (var side = 0; side < WalkMap.Sides.Length; side++) Enter(_map.Step(cell, side));
        }
        return size;

        void Enter(int cell)
        {
            if (cell < 0 || _regions[cell] != Unknown) return;

            _regions[cell] = region;
            _open.Enqueue(cell);
        }
    }
}
