using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Bakes the ways when the island's grid says that all obstacles stand.</summary>
public class NavigationBaker : Script
{
    /// <summary>What is baked.</summary>
    public Bounds surface = Bounds.Empty;

    private const int Solid = Layers.Ground | 1 << Layers.Default | 1 << Layers.Wall | 1 << Layers.WaterObstacle;

    protected override void OnFirstFrame() => ControlManager.current.onNavMeshBakeEvent.Add(this, BakeSurface);

    public void BakeSurface() => Navigation.Bake(surface, Solid);

    /// <summary>With room to go round whatever stands between them.</summary>
    public void Cover(IEnumerable<Waypoint> waypoints)
    {
        var margin = new Vector3(4, 3, 4);
        foreach (var point in waypoints) surface = surface.With(point.Position - margin).With(point.Position + margin);
    }
}
