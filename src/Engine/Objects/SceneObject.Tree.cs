namespace Quorrin.Engine;

public sealed partial class SceneObject
{
    internal SceneObject? PlainParent;

    internal List<SceneObject> AllChildren => Children.Members;

    /// <summary>Null for a root.</summary>
    public SceneObject? Parent => PlainParent;

    public SceneObject Root
    {
        get
        {
            var root = this;
            while (root.PlainParent is { } above) root = above;
            return root;
        }
    }

    /// <summary>Without children that are about to be destroyed.</summary>
    public int ChildCount => Children.LivingCount;

    public SceneObject GetChild(int index) => Children.Living(index);

    /// <summary>Its place among its siblings; a smaller number is drawn and searched earlier.</summary>
    public int SiblingIndex
    {
        get => MemberOf is null ? 0 : MemberOf.LivingIndexOf(this);
        set
        {
            if (MemberOf is not null) MemberOf.Move(this, value);
            SiblingsChanged();
        }
    }

    /// <summary>Puts it and everything below it on a layer.</summary>
    public void SetLayerOfAll(int layer)
    {
        Layer = layer;
        for (var i = 0; i < ChildCount; i++) GetChild(i).SetLayerOfAll(layer);
    }

    public void MoveToLast() => SiblingIndex = int.MaxValue;

    /// <summary>Hangs the object on another one, or on none. Its place in the world stays, or else the one in its parent.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPose = true)
    {
        MainThread.Demand("give a scene object another parent");
        DemandAlive();
        if (ReferenceEquals(parent, PlainParent)) return;
        for (var above = parent; above is not null; above = above.PlainParent)
            if (ReferenceEquals(above, this)) throw new InvalidOperationException($"{this} can't hang on {parent}, which hangs on it.");

        var position = Transform.Position;
        var rotation = Transform.Rotation;
        var scale = Transform.WorldScale;
        if (MemberOf is not null) MemberOf.Remove(this);
        PlainParent = parent;
        (parent is null ? Scenes.ActiveRoots : parent.OwnChildren()).Add(this);
        Transform.Changed();
        if (keepWorldPose) KeepPose(position, rotation, scale);
        UpdateActivity();
        SiblingsChanged();
    }

    /// <summary>The object at a path of names below this one, like "Hue/Knob/Image", active or not; null when there is none.</summary>
    public SceneObject? FindChild(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            SceneObject? next = null;
            foreach (var child in at.AllChildren)
            {
                if (child.IsPendingDestroy || !path.AsSpan(part).SequenceEqual(child._name)) continue;
                next = child;
                break;
            }

            if (next is null) return null;
            at = next;
        }

        return at;
    }

    internal SiblingList OwnChildren() => ReferenceEquals(Children, SiblingList.None) ? Children = new SiblingList() : Children;

    private void KeepPose(System.Numerics.Vector3 position, System.Numerics.Quaternion rotation, System.Numerics.Vector3 scale)
    {
        Transform.SetPose(position, rotation);
        var above = PlainParent is null ? System.Numerics.Vector3.One : PlainParent.Transform.WorldScale;
        static float Part(float size, float above) => above == 0f ? size : size / above;
        Transform.LocalScale = new(Part(scale.X, above.X), Part(scale.Y, above.Y), Part(scale.Z, above.Z));
    }

    private void SiblingsChanged()
    {
        for (var i = 0; i < _componentCount; i++) _components[i].OnParentChanged();
        if (PlainParent is not { } parent) return;
        for (var i = 0; i < parent._componentCount; i++) parent._components[i].OnChildrenChanged();
    }
}
