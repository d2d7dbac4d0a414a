using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>A mesh at rest and the pose that skins it: in the shaders, or here when somebody sees it.</summary>
internal sealed class Skinning(Mesh rest, SkinnedPose pose)
{
    // As many as Shaders/point.glsl has room for.
    private const int MostBonesInShaders = 48;

    private int _skinnedAt = -1;

    public Mesh Rest => rest;
    public ReadOnlySpan<Matrix4x4> Matrices => pose.Matrices;

    public bool IsForShaders(GraphicsDevice device) => device.SkinsOnGpu && pose.BoneCount <= MostBonesInShaders;

    /// <summary>Gives a mesh the points and normals of the present pose.</summary>
    public void ApplySkinning(Mesh skinned)
    {
        if (_skinnedAt == pose.Moves) return;
        if (skinned.Points == rest.Points)
        {
            skinned.Points = new Vector3[rest.Points.Length];
            skinned.Normals = new Vector3[rest.Points.Length];
        }

        _skinnedAt = pose.Moves;
        if (rest.Runs is not { } runs) ApplySkinning(skinned, 0, rest.Points.Length);
        else
            foreach (var run in runs) ApplySkinning(skinned, run.FirstPoint, run.PointCount);
        skinned.ApplyShape();
    }

    private void ApplySkinning(Mesh skinned, int first, int count)
    {
        var matrices = pose.Matrices;
        var bones = rest.Skin!.Bones;
        var weights = rest.Skin.Weights;
        for (var i = first; i < first + count; i++)
        {
            var matrix = Blend(matrices, bones[i], weights[i]);
            skinned.Points[i] = Vector3.Transform(rest.Points[i], matrix);
            skinned.Normals[i] = Vector3.TransformNormal(rest.Normals[i], matrix);
        }
    }

    private static Matrix4x4 Blend(ReadOnlySpan<Matrix4x4> matrices, uint bones, Vector4 weights)
    {
        ref readonly var first = ref matrices[(byte)bones];
        if (weights.X > 0.999f) return first;

        var matrix = first * weights.X + matrices[(byte)(bones >> 8)] * weights.Y;
        if (weights.Z > 0) matrix += matrices[(byte)(bones >> 16)] * weights.Z;
        if (weights.W > 0) matrix += matrices[(byte)(bones >> 24)] * weights.W;
        return matrix;
    }
}
