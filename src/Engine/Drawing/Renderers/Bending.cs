/*
 * Pairs a mesh at rest with a pose and offers two ways to bend it: IsForShaders tells whether the
 * matrices can go to the shaders, and Bend works the points out here. Bend does its work once for
 * each value of pose.Moves.
 */
using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>A mesh at rest and the pose that bends it: in the shaders, or here when somebody sees it.</summary>
internal sealed class Bending(Mesh rest, BentMesh pose)
{
    // As many as Shaders/point.glsl has room for.
    private const int MostBonesInShaders = 48;

    /// <summary>
    /// The stamp belongs to this object and not to the mesh it fills, so Bend expects the same mesh
    /// each time.
    /// </summary>
    private int _bentAt = -1;

    public Mesh Rest => rest;
    public ReadOnlySpan<Matrix4x4> Matrices => pose.Matrices;

    public bool IsForShaders(GraphicsDevice device) => device.BendsInShaders && pose.BoneCount <= MostBonesInShaders;

    /// <summary>Gives a mesh the points and normals of the present pose.</summary>
    public void Bend(Mesh bent)
    {
        if (_bentAt == pose.Moves) return;
        // A mesh that still shares the points at rest gets arrays of its own, or bending would
        // overwrite the rest shape.
        if (bent.Points == rest.Points)
        {
            bent.Points = new Vector3[rest.Points.Length];
            bent.Normals = new Vector3[rest.Points.Length];
        }

        _bentAt = pose.Moves;
        if (rest.Runs is not { } runs) Bend(bent, 0, rest.Points.Length);
        else
            foreach (var run in runs) Bend(bent, run.FirstPoint, run.PointCount);
        bent.ApplyShape();
    }

    private void Bend(Mesh bent, int first, int count)
    {
        var matrices = pose.Matrices;
        var bones = rest.Skin!.Bones;
        var weights = rest.Skin.Weights;
        for (var i = first; i < first + count; i++)
        {
            var matrix = Blend(matrices, bones[i], weights[i]);
            bent.Points[i] = Vector3.Transform(rest.Points[i], matrix);
            bent.Normals[i] = Vector3.TransformNormal(rest.Normals[i], matrix);
        }
    }

    /// <summary>
    /// Each byte of bones is a bone number, lowest first: 0x0503 with weights 0.75 and 0.25 mixes
    /// matrix 3 and matrix 5. Weights must add up to 1, or points shrink towards zero.
    /// </summary>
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
