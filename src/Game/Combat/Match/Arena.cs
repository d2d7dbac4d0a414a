using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>What the rules need to know of the place: where fighters enter and what stands in their way.</summary>
public class Arena : SceneSingleton<Arena>
{
    public const int ObstacleMask = 1 << Layers.Default;

    public Transform[] EntryPoints = [];

    /// <summary>Paths are baked for this box when the arena is created.</summary>
    public Bounds WalkableArea = Bounds.Empty;

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var layer in (int[])[Layers.Default, Layers.Floor, Layers.Projectile, Layers.Loot])
        {
            Physics.SetLayersCollide(Layers.Projectile, layer, false);
            Physics.SetLayersCollide(Layers.Loot, layer, false);
        }

        Navigation.Bake(WalkableArea, ObstacleMask | 1 << Layers.Floor);
    }

    /// <summary>Whether no obstacle stands between two places on the ground, seen at hip height.</summary>
    public static bool IsInSight(Vector3 from, Vector3 to, int obstacles = ObstacleMask)
    {
        var way = (to - from).Flat();
        return !Physics.Ray(from + Vector3.UnitY * Fighter.HipHeight, way, out _, way.Length(), obstacles);
    }
}
