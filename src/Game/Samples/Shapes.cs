using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>Simple bodies for scenes that have no models yet.</summary>
public static class Shapes
{
    // Along an edge: how far the surface has turned, and on which side of the middle. The step in the middle makes the flat part.
    private static readonly (float Turn, float Side)[] s_steps = [(-1, -1), (-0.6f, -1), (-0.27f, -1), (0, -1), (0, 1), (0.27f, 1),
        (0.6f, 1), (1, 1)];

    /// <summary>A box around its middle. Rounded by half its width, a tall one is a capsule.</summary>
    public static Mesh Box(Vector3 size, float rounding)
    {
        List<Vector3> points = [], normals = [];
        List<int> indices = [];
        foreach (var face in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            var right = new Vector3(face.Y, face.Z, face.X);
            var up = Vector3.Cross(face, right);
            foreach (var (x, xSide) in s_steps)
            {
                foreach (var (y, ySide) in s_steps)
                {
                    normals.Add((face + right * x + up * y).Normalized());
                    points.Add(normals[^1] * rounding + (face + right * xSide + up * ySide) * (size / 2 - new Vector3(rounding)));
                }
            }

            AddTriangles(indices, points.Count - s_steps.Length * s_steps.Length);
        }

        return new Mesh { Points = [.. points], Normals = [.. normals], Indices = [.. indices] };
    }

    private static void AddTriangles(List<int> indices, int first)
    {
        var row = s_steps.Length;
        for (var i = first; i < first + row * (row - 1); i++)
            if ((i - first) % row != row - 1) indices.AddRange([i, i + row, i + row + 1, i, i + row + 1, i + 1]);
    }
}
