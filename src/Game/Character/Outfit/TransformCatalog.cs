using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The bones of a skeleton by name; of two with one name the later one.</summary>
public class TransformCatalog : Dictionary<string, Transform>
{
    private readonly List<BoneEntity> _bones = [];

    public TransformCatalog(Transform? root = null)
    {
        if (root == null) return;

        Catalog(root);
        foreach (var bone in _bones) bone.SetRoot(root.Object.Name);
    }

    /// <summary>Every bone, each before those that hang on it.</summary>
    public IReadOnlyList<BoneEntity> bones => _bones;

    private void Catalog(Transform bone)
    {
        this[bone.Object.Name] = bone;
        _bones.Add(new BoneEntity(bone));
        for (var i = 0; i < bone.Object.ChildCount; i++) Catalog(bone.Object.GetChild(i).Transform);
    }
}

/// <summary>One bone of a catalog, as it was when that was made.</summary>
public sealed class BoneEntity(Transform transform)
{
    public string name { get; } = transform.Object.Name;
    public Transform Transform => transform;

    /// <summary>Null for the root.</summary>
    public Transform? Parent { get; private set; } = transform.Parent;

    /// <summary>The skeleton begins at the bone of this name, whatever that hangs on.</summary>
    public void SetRoot(string rootName)
    {
        if (name == rootName) Parent = null;
    }
}
