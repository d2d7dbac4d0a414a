/*
 * Builds flat meshes out of level rectangles and makes the renderers that show them. Add collects
 * rectangles in one MeshWriter, Over calls it once for each run of grid cells, and ToMesh turns
 * what was collected into a mesh. AddRenderer sets no mesh, so the caller has to assign one.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Level rectangles that are laid over the ground, unlit and see-through. A renderer's tint gives them their colour.</summary>
internal sealed class FlatMesh
{
    /// <summary>
    /// Shared by the renderers that get no material of their own, so a colour set here would show
    /// on them together.
    /// </summary>
    private static readonly Material s_material = MakeMaterial("Editor marks", Color.White);

    private readonly MeshWriter _mesh = new();

    public static MeshRenderer AddRenderer(SceneObject on, Color color) => on.Add<MeshRenderer>(renderer =>
    {
        renderer.Material = s_material;
        renderer.CastsShadows = false;
        renderer.Tint = color;
    });

    public static MeshRenderer AddRenderer(SceneObject on, Material material)
    {
        var renderer = AddRenderer(on, Color.White);
        renderer.Material = material;
        return renderer;
    }

    public static Material MakeMaterial(string name, Color color)
    {
        var material = new Material(name, MaterialKind.Picture);
        material.SetBlendMode(BlendMode.Fade);
        material.Color = color;
        return material;
    }

    /// <summary>Covers the cells that have a height, with one rectangle for each run of them.</summary>
    public static FlatMesh Over(MakeGrid grid, Func<CubeInfoHolder, float?> heightOf)
    {
        var cover = new FlatMesh();
        for (var row = 0; row < grid.rows; row++)
        {
            for (var first = 0; first < grid.columns; first++)
            {
                if (heightOf(grid.cubeArray[row, first]) is not { } height) continue;

                // Null never equals a height, so a bare cell ends the run, as a different height
                // does. If columns 2 to 4 of row 5 are alike, the rectangle spans x 4.5 to 5.5 and
                // z 1.5 to 4.5.
                var last = first;
                while (last + 1 < grid.columns && heightOf(grid.cubeArray[row, last + 1]) == height) last++;
                cover.Add(row - 0.5f, first - 0.5f, row + 0.5f, last + 0.5f, height);
                // Skips the cells just covered, which would otherwise be covered again and look
                // denser.
                first = last;
            }
        }
        return cover;
    }

    public FlatMesh Add(float left, float back, float right, float front, float height = 0)
    {
        // Both triangles count on from this index, so the four corners must follow each other in
        // this order.
        var first = _mesh.Add(new(left, height, back), Vector3.UnitY, uint.MaxValue);
        _mesh.Add(new(left, height, front), Vector3.UnitY, uint.MaxValue);
        _mesh.Add(new(right, height, front), Vector3.UnitY, uint.MaxValue);
        _mesh.Add(new(right, height, back), Vector3.UnitY, uint.MaxValue);
        _mesh.AddTriangle(first, first + 1, first + 2);
        _mesh.AddTriangle(first, first + 2, first + 3);
        return this;
    }

    /// <summary>Null without any rectangle.</summary>
    public Mesh? ToMesh(string name) => _mesh.Count == 0 ? null : _mesh.ToMesh(name);
}
