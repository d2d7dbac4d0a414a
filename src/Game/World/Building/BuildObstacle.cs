using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>On what nobody bumps into, though nothing is built on it: pebbles, a garden lantern, driftwood.</summary>
public class BuildObstacle : Script
{
    private static readonly List<BuildObstacle> s_all = Statics.List<BuildObstacle>();

    public static List<BuildObstacle> GetAll() => s_all;

    protected override void OnCreate() => s_all.Add(this);
    protected override void OnDestroy() => s_all.Remove(this);
}
