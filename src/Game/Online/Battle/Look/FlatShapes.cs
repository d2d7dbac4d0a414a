using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Rings and arcs that lie flat and keep their colour in any light.</summary>
internal static class FlatShapes
{
    /// <summary>White and see-through; renderers tint it.</summary>
    public static readonly Material Glaze = MakeGlaze();

    public static Mesh Ring(float inner, float outer, int steps = 32) =>
        Strip(steps, share => (Towards(share * 360) * inner, Towards(share * 360) * outer));

    /// <summary>A sickle around +z with an outer radius of 1, thickest near its leading end at the left.</summary>
    public static Mesh Crescent(float degrees) => Strip(20, share =>
    {
        var way = Towards((share - 0.5f) * degrees);
        return (way * (1 - 0.4f * MathF.Sin(MathF.PI * MathF.Pow(share, 0.6f))), way);
    });

    /// <summary>A needle from the origin to z = 1.</summary>
    public static Mesh Streak() => Strip(8, share =>
    {
        var aside = Vector3.UnitX * 0.07f * MathF.Sin(MathF.PI * share * share);
        return (Vector3.UnitZ * share + aside, Vector3.UnitZ * share - aside);
    });

    public static Vector3 Towards(float degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector3(sin, 0, cos);
    }

    /// <summary>Points alternate between the inner and the outer edge.</summary>
    private static Mesh Strip(int steps, Func<float, (Vector3 Inner, Vector3 Outer)> edges)
    {
        var points = new Vector3[2 * steps + 2];
        var indices = new List<int>();
        for (var step = 0; step <= steps; step++)
        {
            var inner = 2 * step;
            (points[inner], points[inner + 1]) = edges(step / (float)steps);
            if (step < steps) indices.AddRange([inner, inner + 1, inner + 3, inner, inner + 3, inner + 2]);
        }

        return new Mesh { Points = points, Indices = [.. indices], Normals = Array.ConvertAll(points, _ => Vector3.UnitY) };
    }

    public static Material MakeGlaze()
    {
        var glaze = new Material("Glaze", MaterialKind.Picture) { Color = Color.White };
        glaze.SetBlendMode(BlendMode.Fade);
        return glaze;
    }

    public static MeshRenderer AddTo(SceneObject holder, Mesh mesh, Color tint) => holder.Add<MeshRenderer>(renderer =>
    {
        renderer.Mesh = mesh;
        renderer.Material = Glaze;
        renderer.Tint = tint;
        renderer.CastsShadows = false;
    });
}
