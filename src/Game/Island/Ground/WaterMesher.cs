/*
 * Builds flat, upward-facing meshes: one grid for the whole sea, and for ponds one mesh per level
 * with a separate quad for each water cell. Rows run along x and columns along z, with cells
 * centred on whole numbers. Both kinds pass their corners to the same helper in the same turning
 * order, which keeps every triangle facing up.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Makes the surfaces of the sea and of ponds.</summary>
internal static class WaterMesher
{
    private const float Horizon = 260;
    private const float NearStep = 3;
    private const float FarStep = 40;

    // From the middle of a cell, ponds reach a little under their rim.
    private const float UnderRim = 0.62f;

    /// <summary>Dense around the island, where one sees it wave, and wide towards the horizon.</summary>
    public static Mesh MakeSea(int rows, int columns)
    {
        var xs = StepsAcross(rows);
        var zs = StepsAcross(columns);
        var mesh = new MeshWriter();
        foreach (var x in xs)
            foreach (var z in zs) mesh.Add(new(x, Coast.SeaLevel, z), Vector3.UnitY, uint.MaxValue);
        // Vertices were added z by z within each x, so point (i, j) has index i * zs.Count + j;
        // swapping the loops above would break this.
        for (var i = 0; i + 1 < xs.Count; i++)
            for (var j = 0; j + 1 < zs.Count; j++)
                AddSquare(mesh, i * zs.Count + j, i * zs.Count + j + 1, (i + 1) * zs.Count + j + 1, (i + 1) * zs.Count + j);
        return mesh.ToMesh("sea");
    }

    public static float GetPondHeight(int level) => level * 1.5f - 0.18f;

    public static Mesh MakePonds(GroundMap map, int level)
    {
        var mesh = new MeshWriter();
        for (var row = 0; row < map.Rows; row++)
            for (var column = 0; column < map.Columns; column++)
                if (IsPond(row, column)) AddCell(row, column);
        return mesh.ToMesh($"ponds {level}");

        bool IsPond(int row, int column) => map[row, column].IsWater && map[row, column].Height == level;
        // Quads of one level meet halfway at 0.5. Towards lower ground the water stops short of
        // the cell's edge, at 0.45. At the map's border this reads cells outside it.
        float Reach(int row, int column) => IsPond(row, column) ? 0.5f : map[row, column].Height < level ? 0.45f : UnderRim;
        void AddCell(int row, int column)
        {
            var (left, right) = (row - Reach(row - 1, column), row + Reach(row + 1, column));
            var back = column - Reach(row, column - 1);
            var front = column + Reach(row, column + 1);
            int Add(float x, float z) => mesh.Add(new(x, GetPondHeight(level), z), Vector3.UnitY, uint.MaxValue);
            AddSquare(mesh, Add(left, back), Add(left, front), Add(right, front), Add(right, back));
        }
    }

    private static List<float> StepsAcross(int cells)
    {
        var steps = new List<float>();
        for (var at = -Horizon; at < -Coast.Margin; at += FarStep) steps.Add(at);
        // The strict bound above keeps -Margin from appearing twice, which would make squares of
        // no width.
        for (float at = -Coast.Margin; at <= cells + Coast.Margin; at += NearStep) steps.Add(at);
        for (var at = cells + Coast.Margin + FarStep; at < cells + Horizon; at += FarStep) steps.Add(at);
        return steps;
    }

    private static void AddSquare(MeshWriter mesh, int a, int b, int c, int d)
    {
        mesh.AddTriangle(a, b, c);
        mesh.AddTriangle(a, c, d);
    }
}
