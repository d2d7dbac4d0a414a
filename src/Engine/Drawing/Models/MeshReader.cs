/*
 * Builds a mesh from the geometry of a glTF node and converts it to the game's left-handed space.
 * Points, normals and bind poses are mirrored in x, triangles are turned over to match, and
 * texture coordinates are counted from the other edge. These steps belong together: leaving one
 * out would show surfaces inside out, or bend skinned parts wrongly.
 */
using System.Numerics;
using SharpGLTF.Schema2;

namespace Quorrin.Engine.Drawing;

/// <summary>Turns the surfaces of a model file into meshes.</summary>
internal static class MeshReader
{
    public static Mesh Read(Node node)
    {
        // Only the first primitive is read, so a part has one surface and one material.
        var surface = node.Mesh.Primitives[0];
        var mesh = new Mesh
        {
            Name = node.Name,
            Points = Mirrored(surface, "POSITION"),
            Normals = Mirrored(surface, "NORMAL"),
            TextureSpots = FromBottom(surface.GetVertexAccessor("TEXCOORD_0")),
            Colors = Bytes(surface.GetVertexAccessor("COLOR_0")),
            Surfaces = Bytes(surface.GetVertexAccessor("COLOR_1")),
            Indices = TurnedOver(surface.GetIndexAccessor()),
        };
        if (node.Skin != null) mesh.Skin = SkinOf(surface, node.Skin);
        return mesh;
    }

    private static Vector3[] Mirrored(MeshPrimitive surface, string name)
    {
        // An attribute that the file lacks gives an empty array, which Mesh takes as "none".
        if (surface.GetVertexAccessor(name) is not { } accessor) return [];

        var points = accessor.AsVector3Array().ToArray();
        for (var i = 0; i < points.Length; i++) points[i].X = -points[i].X;
        return points;
    }

    private static Vector2[] FromBottom(Accessor? accessor)
    {
        if (accessor == null) return [];

        var spots = accessor.AsVector2Array().ToArray();
        for (var i = 0; i < spots.Length; i++) spots[i].Y = 1 - spots[i].Y;
        return spots;
    }

    private static int[] TurnedOver(Accessor accessor)
    {
        var indices = Array.ConvertAll(accessor.AsIndicesArray().ToArray(), index => (int)index);
        // Mirroring reverses the way corners run, so two of them change places: 0, 1, 2 becomes 0,
        // 2, 1.
        for (var i = 0; i + 2 < indices.Length; i += 3) (indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
        return indices;
    }

    private static uint[] Bytes(Accessor? accessor)
    {
        if (accessor == null) return [];

        return Array.ConvertAll(accessor.AsVector4Array().ToArray(), v => Pack(v * 255f));
    }

    /// <summary>
    /// Bones holds joint numbers, packed without scaling, so BoneNames and BindPoses must both keep
    /// the order of the joints.
    /// </summary>
    private static Skin SkinOf(MeshPrimitive surface, SharpGLTF.Schema2.Skin skin) => new()
    {
        BoneNames = [.. skin.Joints.Select(joint => joint.Name)],
        BindPoses = [.. skin.InverseBindMatrices.Select(Mirrored)],
        Bones = Array.ConvertAll(surface.GetVertexAccessor("JOINTS_0").AsVector4Array().ToArray(), Pack),
        Weights = surface.GetVertexAccessor("WEIGHTS_0").AsVector4Array().ToArray(),
    };

    /// <summary>
    /// X lands in the lowest byte and W in the highest. Each value must lie within 0 to 255,
    /// because nothing is masked and a larger one would spill into its neighbour.
    /// </summary>
    private static uint Pack(Vector4 v) =>
        (uint)MathF.Round(v.X) | (uint)MathF.Round(v.Y) << 8 | (uint)MathF.Round(v.Z) << 16 | (uint)MathF.Round(v.W) << 24;

    // Mirroring x on both sides of a matrix changes the sign of whatever mixes x with something else.
    private static Matrix4x4 Mirrored(Matrix4x4 m)
    {
        // M11 is flipped twice and keeps its sign, while a shift of 2 in M41 becomes -2.
        var flip = Matrix4x4.CreateScale(-1, 1, 1);
        return flip * m * flip;
    }
}
