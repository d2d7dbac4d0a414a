using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

// Water above the lowest level lies in a basin or falls over one side; anywhere else it runs off.
public partial class CubeInfoHolder
{
    private const int RunsOff = -1;

    // The cells around one, clockwise from the left.
    private static readonly (int X, int Z)[] s_around = [(-1, 0), (-1, 1), (0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1)];
    private static readonly int[] s_sidesToTry = [0, 3, 2, 1];

    public void SetWaterfallState(int i)
    {
        waterfallstate = i;
        if (i == 0) RemoveWaterfall();
    }

    /// <summary>
    /// 0 when water lies still here, -1 when it may not stay, else the side that it falls to: 1 left, 2 up, 3 right, 4 down.
    /// </summary>
    public int CheckWaterfallPlacement()
    {
        if (height == 0) return 0;

        // 1 holds the water, 0 is lower, -1 is missing. Cells hold together when their product is 1.
        Span<int> around = stackalloc int[s_around.Length];
        for (var i = 0; i < around.Length; i++)
        {
            var other = mg.GetCell(Row + s_around[i].X, Column + s_around[i].Z);
            around[i] = other == null ? -1 : other.height >= height ? 1 : 0;
        }

        foreach (var side in s_sidesToTry)
            if (around[side * 2] == 0 && Hold(around, first: side * 2 + 2, count: 5)) return IsBelowFall(side) ? RunsOff : side + 1;
        return Hold(around, first: 0, count: 8) ? 0 : RunsOff;
    }

    /// <summary>After this cell's height has changed: looks at its own water and that around it again.</summary>
    public void WaterfallHeightHelper()
    {
        var wasWater = state == State.Water;
        if (wasWater)
        {
            SetWaterfallState(0);
            if (CheckWaterfallPlacement() == RunsOff) state = State.Ground;
        }

        for (var side = 0; side < 4; side++)
        {
            var neighbour = GetCubeInfo(side);
            if (neighbour == null || neighbour.state == State.Ground) continue;

            neighbour.CalculateMesh(true);
            neighbour.WaterfallHelperCheckLegal();
        }
        if (wasWater) CalculateMesh(true);
    }

    /// <summary>Drains the neighbours whose water has lost its hold, and looks on from there.</summary>
    public void WaterfallHelperCheckLegal()
    {
        for (var side = 0; side < 4; side++)
        {
            var neighbour = GetCubeInfo(side);
            if (neighbour == null || neighbour.state != State.Water) continue;

            var fall = neighbour.CheckWaterfallPlacement();
            if (fall <= 0) neighbour.SetWaterfallState(0);
            if (fall == RunsOff) neighbour.state = State.Ground;
            neighbour.CalculateMesh(false);
            if (fall == RunsOff) CheckAroundNeighbours();
        }
    }

    private void CheckAroundNeighbours()
    {
        for (var side = 0; side < 4; side++)
        {
            var neighbour = GetCubeInfo(side);
            if (neighbour != null) neighbour.WaterfallHelperCheckLegal();
        }
    }

    private bool ApplyWaterfallRule()
    {
        // Cells that have not come yet are flat, and a pond beside them would run off for good.
        if (height > 0 && !mg.HasCellsAround(Row, Column)) return true;

        var fall = CheckWaterfallPlacement();
        SetWaterfallState(0);
        if (fall > 0) AddWaterfall(fall);
        if (fall != RunsOff) return true;

        state = State.Ground;
        mg.CellChanged.Raise(this);
        return false;
    }

    private void AddWaterfall(int side)
    {
        waterfallstate = side;
        waterfallrotation = Angles.FromEuler(-90, 90 * (side - 1), 0);
        waterfall = new SceneObject("waterfall", Object) { Rotation = waterfallrotation };
    }

    private void RemoveWaterfall()
    {
        if (waterfall != null) waterfall.Destroy();
        waterfall = null;
    }

    /// <summary>A waterfall cannot go on from another one on its own level.</summary>
    private bool IsBelowFall(int side)
    {
        var upstream = ReturnCubeInfo(side + 2);
        return upstream != null && upstream.waterfallstate != 0 && upstream.height <= height;
    }

    private static bool Hold(ReadOnlySpan<int> around, int first, int count)
    {
        var product = 1;
        for (var i = first; i < first + count; i++) product *= around[i % around.Length];
        return product == 1;
    }
}
