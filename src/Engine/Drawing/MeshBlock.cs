using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Some triangles of a large mesh that follow each other, and the box around them.</summary>
internal readonly record struct MeshBlock(MeshPart Triangles, Bounds Box)
{
    private const int Triangle = 3;
    private const int Size = 256 * Triangle;

    /// <summary>All blocks of a mesh, or none when leaving some out would gain nothing.</summary>
    public static MeshBlock[] Cut(Mesh mesh)
    {
        if (mesh.PartCount > 1 || mesh.Skinning != null || mesh.Indices.Length < 2 * Size) return [];

        var all = mesh.GetPart(0);
        var blocks = new MeshBlock[(all.Count + Size - 1) / Size];
        for (var i = 0; i < blocks.Length; i++)
        {
            var triangles = new MeshPart(all.Start + i * Size, Math.Min(Size, all.Count - i * Size));
            var box = Bounds.Empty;
            foreach (var point in mesh.Indices.AsSpan(triangles.Start, triangles.Count)) box = box.With(mesh.Points[point]);
            blocks[i] = new MeshBlock(triangles, box);
        }
        return blocks;
    }
}
