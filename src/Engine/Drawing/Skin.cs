using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>How bones pull at the points of a mesh.</summary>
public sealed class Skin
{
    private float _reach = -1f;

    /// <summary>The bones' names; renderers find the transforms by them.</summary>
    public required string[] BoneNames { get; init; }

    /// <summary>For each bone, what takes a point of the mesh at rest into the bone's own space.</summary>
    public required Matrix4x4[] BindPoses { get; init; }

    /// <summary>Four bones a point, one byte each.</summary>
    public required uint[] Bones { get; init; }

    /// <summary>How much each of the four counts; they add up to 1.</summary>
    public required Vector4[] Weights { get; init; }

    /// <summary>The longest way from a bone to a point of the mesh that hangs on it.</summary>
    internal float FindBoneReach(Mesh mesh)
    {
        if (_reach >= 0) return _reach;

        var most = 0f;
        for (var i = 0; i < mesh.Points.Length; i++)
            most = MathF.Max(most, Vector3.Transform(mesh.Points[i], BindPoses[Bones[i] & 255]).LengthSquared());
        return _reach = MathF.Sqrt(most);
    }
}
