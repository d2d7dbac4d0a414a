using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The bones of a skeleton by name; of two with one name the later one.</summary>
public class TransformCatalog : Dictionary<string, Transform>
{
    private readonly List<BoneEntity> _bones = [];

    public TransformCatalog(Transform? root = null)
    {
        if (root != null) Catalog(root, null);
    }

    /// <summary>Every bone, each before those that hang on it.</summary>
    public IReadOnlyList<BoneEntity> bones => _bones;

    private void Catalog(Transform bone, Transform? parent)
    {
        this[bone.Object.Name] = bone;
        _bones.Add(new BoneEntity(bone.Object.Name, bone, parent));
        for (var i = 0; i < bone.Object.ChildCount; i++) Catalog(bone.Object.GetChild(i).Transform, bone);
    }
}

/// <summary>One bone of a catalog. The root has no parent.</summary>
public sealed record BoneEntity(string name, Transform Transform, Transform? Parent);
