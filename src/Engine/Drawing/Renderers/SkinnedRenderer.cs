using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Shows a mesh that bones bend: people, animals and what they wear. Bones are ordinary transforms, so anything can hang on them.
/// The mesh is bent only while somebody sees it; its bounds follow the bones always.
/// </summary>
public sealed class SkinnedRenderer : Renderer
{
    private BentMesh? _bent;
    private Transform?[] _bones = [];

    /// <summary>A mesh with a skin. Setting it keeps the bones.</summary>
    public Mesh? Mesh
    {
        get;
        set
        {
            if (value != null && value.Skin == null) throw new ArgumentException($"Mesh '{value.Name}' has no skin; show it with a {nameof(MeshRenderer)}.");

            field = value;
            _bent = value == null ? null : new BentMesh(value, FillMatrices);
            Refresh();
        }
    }

    /// <summary>In the order of the skin's bone names. A missing one counts as the renderer's own transform.</summary>
    public IReadOnlyList<Transform?> Bones
    {
        get => _bones;
        set
        {
            if (IsActiveAndEnabled) Listen(false);
            _bones = [.. value];
            if (IsActiveAndEnabled) Listen(true);
            Refresh();
        }
    }

    public override Bounds Bounds
    {
        get
        {
            var box = Bounds.Empty;
            foreach (var bone in _bones) box = box.With((bone ?? Transform).Position);
            return box.IsEmpty ? new Bounds(Position, Position) : box.Grown(_bent?.Reach ?? 0);
        }
    }

    private protected override Mesh? Shape => _bent?.Near;

    /// <summary>Takes the bones of these names from below an object; of two with one name the later one.</summary>
    public void BindTo(Transform root)
    {
        if (Mesh?.Skin is not { } skin) return;

        var bones = new Transform?[skin.BoneNames.Length];
        FindBones(root.Object, skin.BoneNames, bones);
        Bones = bones;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Listen(true);
    }

    protected internal override void OnDisable()
    {
        Listen(false);
        base.OnDisable();
    }

    private protected override void Place(Piece piece)
    {
        _bent!.BonesMoved();
        var bounds = Bounds;
        piece.Place(Matrix4x4.CreateTranslation(Position), new Vector4(bounds.Center, bounds.Extents.Length()));
    }

    private static void FindBones(SceneObject at, string[] names, Transform?[] bones)
    {
        var index = Array.IndexOf(names, at.Name);
        if (index >= 0) bones[index] = at.Transform;
        for (var i = 0; i < at.ChildCount; i++) FindBones(at.GetChild(i), names, bones);
    }

    private void Listen(bool on)
    {
        foreach (var bone in _bones)
        {
            if (bone == null || bone == Transform) continue;

            if (on) bone.Listen(this);
            else bone.StopListening(this);
        }
    }

    // Points are bent around the renderer's place: close to zero, numbers are finest.
    private void FillMatrices(Span<Matrix4x4> matrices)
    {
        var bindPoses = Mesh!.Skin!.BindPoses;
        var place = Position;
        for (var i = 0; i < matrices.Length; i++)
        {
            var bone = i < _bones.Length ? _bones[i] ?? Transform : Transform;
            matrices[i] = bindPoses[i] * bone.WorldMatrix;
            matrices[i].Translation -= place;
        }
    }
}
