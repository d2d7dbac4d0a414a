using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Keeps a skinned mesh on its bones. The points are worked out only when the mesh is drawn.</summary>
internal sealed class BoneFollower
{
    private readonly Transform _place;
    private readonly Transform[] _bones;
    private readonly Matrix4x4[] _bindPoses;
    private readonly SkinnedPose _skinned;
    private readonly float _reach;

    /// <summary>After skinning.</summary>
    public Mesh Mesh => _skinned.Near;

    /// <param name="mesh">The mesh at rest.</param>
    /// <param name="place">Points are kept around it: close to zero, numbers are finest.</param>
    /// <param name="bones">In the order of the skin.</param>
    public BoneFollower(Mesh mesh, Transform place, Transform[] bones)
    {
        _place = place;
        _bones = bones;
        _bindPoses = mesh.Skin!.BindPoses;
        _reach = mesh.Skin.FindBoneReach(mesh);
        _skinned = new SkinnedPose(mesh, FillMatrices);
    }

    public void Follow(ITransformListener listener)
    {
        foreach (var bone in _bones)
            if (bone != _place) bone.Listen(listener);
    }

    public void Release(ITransformListener listener)
    {
        foreach (var bone in _bones)
            if (bone != _place) bone.StopListening(listener);
    }

    public void Place(Piece piece)
    {
        _skinned.BonesMoved();
        var box = Bounds.Empty;
        foreach (var bone in _bones) box = box.With(bone.Position);
        piece.Place(Matrix4x4.CreateTranslation(_place.Position), new Vector4(box.Center, box.Extents.Length() + _reach));
    }

    /// <summary>The far model with its points in the present pose, around the place of the mesh.</summary>
    public Mesh FindPosed()
    {
        var mesh = _skinned.Near.FarMesh ?? _skinned.Near;
        _skinned.BonesMoved();
        mesh.Skinning!.ApplySkinning(mesh);
        return mesh;
    }

    private void FillMatrices(Span<Matrix4x4> matrices)
    {
        var place = _place.Position;
        for (var i = 0; i < matrices.Length; i++)
        {
            matrices[i] = _bindPoses[i] * _bones[i].WorldMatrix;
            matrices[i].Translation -= place;
        }
    }
}
