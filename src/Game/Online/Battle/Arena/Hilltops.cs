using System.Numerics;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Multiplayer;

/// <summary>The upper sides of raised ground as a mesh of their own, for what has to show on them.</summary>
internal static class Hilltops
{
    // Felt cushions on the lawn are 2 cm high.
    private const float Gap = 0.03f;

    // The rim of the lawn hangs down over the cliff. What stands on the ground is above its level.
    private const float RimHeight = 0.23f;
    private const float Tolerance = 0.005f;

    /// <summary>Null without raised ground.</summary>
    public static Mesh? Copy(Mesh ground)
    {
        var points = new List<Vector3>();
        for (var i = 0; i < ground.Indices.Length; i += 3)
        {
            var corners = ground.Indices.AsSpan(i, 3);
            if (!IsOnTop(ground.Points[corners[0]]) || !IsOnTop(ground.Points[corners[1]]) || !IsOnTop(ground.Points[corners[2]])) continue;

            foreach (var corner in corners) points.Add(ground.Points[corner] + ground.Normals[corner] * Gap);
        }

        return points.Count == 0 ? null : new Mesh
        {
            Points = [.. points],
            Indices = [.. Enumerable.Range(0, points.Count)],
            Normals = [.. Enumerable.Repeat(Vector3.UnitY, points.Count)],
        };
    }

    private static bool IsOnTop(Vector3 point)
    {
        var level = MathF.Round(point.Y / ArenaPlan.LevelHeight) * ArenaPlan.LevelHeight;
        return level > 0 && point.Y > level - RimHeight && point.Y < level + Tolerance;
    }
}
