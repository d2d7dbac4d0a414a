using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Colours the dry beds of an imported map blue, so that they can be told from its beaches.</summary>
public sealed class PendingWater : Script
{
    private const float Lift = 0.04f;

    public MakeGrid mg = null!;

    private MeshRenderer _sheet = null!;

    protected override void OnCreate()
    {
        _sheet = FlatMesh.AddRenderer(Object, mg.GetFakeWaterMat()!);
        mg.ground.Drawn += Rebuild;
    }

    private void Rebuild() => _sheet.Mesh = mg.HasPendingWater() ? FlatMesh.Over(mg, HeightOf).ToMesh("pending water") : null;

    private float? HeightOf(CubeInfoHolder cell) => cell.isDryBed ? cell.SurfaceHeight + Lift : null;
}
