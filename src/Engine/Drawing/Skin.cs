using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>How bones pull at the points of a mesh.</summary>
public sealed class Skin
{
    /// <summary>The bones' names; renderers find the transforms by them.</summary>
    public required string[] BoneNames { get; init; }

    /// <summary>For each bone, what takes a point of the mesh at rest into the bone's own space.</summary>
    public required Matrix4x4[] BindPoses { get; init; }

    /// <summary>Four bones a point, one byte each.</summary>
    public required uint[] Bones { get; init; }

    /// <summary>How much each of the four counts; they add up to 1.</summary>
    public required Vector4[] Weights { get; init; }
}
