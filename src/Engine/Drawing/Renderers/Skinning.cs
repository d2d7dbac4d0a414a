/*
 * Skins a mesh on the processor by blending bone matrices into new points and normals, for poses
 * that the shaders do not skin. ApplySkinning compares the pose's count of moves with the one it
 * last worked at, so repeated calls for an unchanged pose cost nothing. The result goes into the
 * mesh passed in, while the points and normals at rest are only read and serve as the start for
 * each new pose.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quorrin.Engine.Drawing;

/// <summary>A mesh at rest and the pose that skins it: in the shaders, or here when somebody sees it.</summary>
internal sealed class Skinning(Mesh rest, SkinnedPose pose)
{
    // As many as Shaders/point.glsl has room for.
    private const int MostBonesInShaders = 48;

    /// <summary>
    /// The pose counts from 0, so -1 makes the first call skin even if no bone has moved yet.
    /// </summary>
    private int _skinnedAt = -1;

    public Mesh Rest => rest;
    public ReadOnlySpan<Matrix4x4> Matrices => pose.Matrices;

    public bool IsForShaders(GraphicsDevice device) => device.SkinsOnGpu && pose.BoneCount <= MostBonesInShaders;

    /// <summary>Gives a mesh the points and normals of the present pose.</summary>
    public void ApplySkinning(Mesh skinned)
    {
        if (_skinnedAt == pose.Moves) return;
        // This compares references: while the array is still the shared one, writing to it would
        // bend the mesh at rest.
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

    // The matrices' rows are blended in registers: whole matrices would be copied several times for each point.
    private void ApplySkinning(Mesh skinned, int first, int count)
    {
        var rows = MemoryMarshal.Cast<Matrix4x4, Vector4>(pose.Matrices);
        var bones = rest.Skin!.Bones.AsSpan(first, count);
        var weights = rest.Skin.Weights.AsSpan(first, count);
        var points = rest.Points.AsSpan(first, count);
        var normals = rest.Normals.AsSpan(first, count);
        var skinnedPoints = skinned.Points.AsSpan(first, count);
        var skinnedNormals = skinned.Normals.AsSpan(first, count);
        for (var i = 0; i < bones.Length; i++)
        {
            var weight = weights[i];
            // The lowest byte is the first bone and each matrix has four rows: 0x0503 gives bone 3
            // at row 12, then bone 5 at row 20.
            var bone = rows.Slice((byte)bones[i] * 4, 4);
            var x = bone[0];
            var y = bone[1];
            var z = bone[2];
            var place = bone[3];
            // Above 0.999 the first bone counts as the whole, which saves the scaling and
            // blending.
            if (weight.X <= 0.999f)
            {
                x *= weight.X;
                y *= weight.X;
                z *= weight.X;
                place *= weight.X;
                Add(rows, bones[i] >> 8, weight.Y, ref x, ref y, ref z, ref place);
                if (weight.Z > 0) Add(rows, bones[i] >> 16, weight.Z, ref x, ref y, ref z, ref place);
                if (weight.W > 0) Add(rows, bones[i] >> 24, weight.W, ref x, ref y, ref z, ref place);
            }

            var point = points[i];
            var normal = normals[i];
            skinnedPoints[i] = (x * point.X + y * point.Y + z * point.Z + place).AsVector3();
            // A normal is a direction, so the bone's place is left out.
            skinnedNormals[i] = (x * normal.X + y * normal.Y + z * normal.Z).AsVector3();
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Add(
        ReadOnlySpan<Vector4> rows, uint number, float weight, ref Vector4 x, ref Vector4 y, ref Vector4 z, ref Vector4 place)
    {
        var bone = rows.Slice((byte)number * 4, 4);
        x += bone[0] * weight;
        y += bone[1] * weight;
        z += bone[2] * weight;
        place += bone[3] * weight;
    }
}
