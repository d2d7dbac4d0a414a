using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Shows a skinned mesh: people, animals and what they wear. Bones are ordinary transforms, so anything can hang on them.
/// The mesh is skinned only while somebody sees it; its bounds follow the bones always.
/// </summary>
public sealed class SkinnedRenderer : Renderer
{
    private BoneFollower? _follower, _touched;
    private Figure? _figure;
    private Transform?[] _bones = [];

    /// <summary>A mesh with a skin. Setting it keeps the bones.</summary>
    public Mesh? Mesh
    {
        get;
        set
        {
            if (value != null && value.Skin == null)
                throw new ArgumentException($"Mesh '{value.Name}' has no skin; show it with a {nameof(MeshRenderer)}.");

            Change(ref field, value);
        }
    }

    /// <summary>In the order of the skin's bone names. A missing one counts as the renderer's own transform.</summary>
    public IReadOnlyList<Transform?> Bones
    {
        get => _bones;
        set => SetBones(null, [.. value]);
    }

    public override Bounds Bounds
    {
        get
        {
            var box = Bounds.Empty;
            foreach (var bone in _bones) box = box.With((bone ?? Transform).Position);
            return box.IsEmpty ? new Bounds(Position, Position) : box.Grown(Mesh?.Skin?.FindBoneReach(Mesh) ?? 0);
        }
    }

    /// <summary>
    /// What holds it and all its bones, when they were found by name; everything that follows the same one can be drawn together.
    /// </summary>
    internal SceneObject? Root { get; private set; }

    private protected override Mesh? Shape => _follower?.Mesh;
    private protected override Mesh? ShapeAtRest => Mesh;

    /// <summary>Takes the bones of these names from below an object; of two with one name the later one.</summary>
    public void BindTo(Transform root)
    {
        if (Mesh?.Skin is not { } skin) return;

        var bones = new Transform?[skin.BoneNames.Length];
        FindBones(root.Object, skin.BoneNames, bones);
        SetBones(Array.Exists(bones, static bone => bone == null) ? null : HolderOf(root.Object), bones);
    }

    internal void ShowAgain() => Refresh();

    private protected override void Show()
    {
        if (Mesh == null) return;

        _figure = Figure.Join(this);
        if (_figure != null) return;

        _follower = MakeFollower();
        base.Show();
        _follower.Follow(this);
    }

    private protected override void Hide()
    {
        _figure?.Leave(this);
        _figure = null;
        _follower?.Release(this);
        base.Hide();
        _follower = null;
        _touched = null;
    }

    /// <summary>
    /// Tints everything that is drawn as one figure with this part. Cheap enough for every frame, unlike the part's own tint.
    /// </summary>
    public void TintFigure(Color tint)
    {
        if (Root != null) Figure.SetTint(Root, tint);
    }

    private protected override void ShowTint()
    {
        base.ShowTint();
        _figure?.Repaint();
    }

    // In its present pose, and always by its far model: a few hundred triangles are quickly looked through.
    private protected override float? FindDistance(Mesh mesh, Vector3 from, Vector3 to, float reach, float margin)
    {
        var way = to - from;
        if (float.IsPositiveInfinity(new Line(from, way, new Vector3(margin)).Enter(Bounds))) return null;

        _touched ??= MakeFollower();
        var posed = _touched.FindPosed();
        return CastHit.FindFront(posed.Points, posed.Indices, from - Position, way, reach, margin);
    }

    private protected override void Place(Piece piece) => _follower!.Place(piece);

    /// <summary>The nearest object that has both the skeleton and this renderer below it.</summary>
    private SceneObject? HolderOf(SceneObject skeleton)
    {
        for (var holder = skeleton; holder != null; holder = holder.Parent)
            for (var at = Object; at != null; at = at.Parent)
                if (at == holder) return holder;
        return null;
    }

    private void SetBones(SceneObject? root, Transform?[] bones)
    {
        if (Root == root && _bones.AsSpan().SequenceEqual(bones)) return;

        if (Root == root) _figure?.Repaint();
        Root = root;
        _bones = bones;
        Refresh();
    }

    private BoneFollower MakeFollower() =>
        new(Mesh!, Transform, [.. Enumerable.Range(0, Mesh!.Skin!.BoneNames.Length).Select(BoneAt)]);

    private Transform BoneAt(int index) => index < _bones.Length ? _bones[index] ?? Transform : Transform;

    private static void FindBones(SceneObject at, string[] names, Transform?[] bones)
    {
        var index = Array.IndexOf(names, at.Name);
        if (index >= 0) bones[index] = at.Transform;
        for (var i = 0; i < at.ChildCount; i++) FindBones(at.GetChild(i), names, bones);
    }
}
