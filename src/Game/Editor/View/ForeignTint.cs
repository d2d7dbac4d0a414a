using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Dims the cells that are not the player's, and draws a line where they end.</summary>
public sealed class ForeignTint : Script
{
    private const float Lift = 0.075f, Line = 0.06f;

    public MakeGrid mg = null!;

    private MeshRenderer _veil = null!, _border = null!;
    private bool _isFinal;

    protected override void OnCreate()
    {
        _veil = FlatMesh.AddRenderer(Object, mg.GetStencilMat(0));
        _border = FlatMesh.AddRenderer(Object, mg.GetStencilMat(1));
        mg.ground.Drawn += Rebuild;
        ControlManager.current.onResetEvent += Clear;

        // Whoever walks around sees the place as it will look.
        ControlManager.current.onSwitchMode.Add(this, isPlayerMode =>
        {
            _veil.Enabled = !isPlayerMode;
            _border.Enabled = !isPlayerMode;
        });
    }

    private void Clear()
    {
        _veil.Mesh = null;
        _border.Mesh = null;
        _isFinal = true;
    }

    /// <summary>Who owns a cell is known when it has come, and stays so for the visit.</summary>
    private void Rebuild()
    {
        if (_isFinal) return;

        _isFinal = mg.IsFullyLoaded();
        var border = new FlatMesh();
        foreach (var cell in mg.cubeArray)
            if (!cell.isForeign && mg.HasArrived(cell.Row, cell.Column) && cell.state != State.Water) AddBorder(border, cell);
        _veil.Mesh = FlatMesh.Over(mg, HeightOf).ToMesh("foreign ground");
        _border.Mesh = border.ToMesh("foreign border");
    }

    // Over beach and water too it lies at the level of the lawn, so that it has no gaps at the banks.
    private static float? HeightOf(CubeInfoHolder cell) => cell.isForeign ? cell.SurfaceHeight + Lift : null;

    private static void AddBorder(FlatMesh border, CubeInfoHolder cell)
    {
        for (var side = 0; side < 4; side++)
        {
            if (!cell.GetCubeInfo(side).IsAlive(out var other) || !other.isForeign) continue;

            var (x, z) = ((cell.Row + other.Row) / 2f, (cell.Column + other.Column) / 2f);
            var (alongX, alongZ) = side % 2 == 0 ? (Line, 0.3f) : (0.3f, Line);
            border.Add(x - alongX, z - alongZ, x + alongX, z + alongZ, cell.SurfaceHeight + Lift + 0.01f);
        }
    }
}
