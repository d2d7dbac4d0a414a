using System.Numerics;

namespace Quorrin.Engine;

/// <summary>A thing in a scene: a name, a place, children, and components that make it do something.</summary>
public sealed partial class SceneObject : SceneThing
{
    private static readonly Component[] s_none = [];

    private Component[] _components = s_none;
    private int _componentCount;
    private string _name;
    private string _tag = "";
    private bool _active = true;

    internal SiblingList Children = SiblingList.None;
    internal SiblingList? MemberOf;
    internal LinkedListNode<SceneObject>? NameNode, TagNode;
    internal bool IsHeld, IsAwake;
    internal readonly bool IsPrototype;

    /// <summary>Makes an empty object in the active scene, or below a parent, at the parent's own place.</summary>
    public SceneObject(string name, SceneObject? parent = null)
    {
        MainThread.Demand("make a scene object");
        _name = name;
        Transform = new Transform(this);
        IsPrototype = Lifecycle.IsMakingPrototype;
        if (!IsPrototype) Names.Add(this);
        if (parent != null)
        {
            PlainParent = parent;
            parent.OwnChildren().Add(this);
            Transform.Changed();
        }
        else if (!IsPrototype)
        {
            Scenes.ActiveRoots.Add(this);
        }

        IsActiveInHierarchy = !IsPrototype && (parent == null || parent.IsActiveInHierarchy);
        Lifecycle.Register(this);
    }

    /// <summary>Builds several objects with all hooks held back; they run over the finished trees before this returns.</summary>
    public static void Compose(Action build) => Lifecycle.Compose(build);

    public Transform Transform { get; }

    /// <summary>Compared, saved and sent as it is; copies of a template keep it.</summary>
    public string Name
    {
        get
        {
            DemandAlive();
            return _name;
        }
        set
        {
            if (_name == value) return;
            if (!IsPrototype) Names.Remove(this);
            _name = value;
            if (!IsPrototype) Names.Add(this);
        }
    }

    internal string PlainName => _name;

    public string Tag
    {
        get => _tag;
        set
        {
            if (_tag == value) return;
            if (!IsPrototype) Names.RemoveTag(this);
            _tag = value;
            if (!IsPrototype) Names.AddTag(this);
        }
    }

    /// <summary>One of <see cref="Layers"/>; for all colliders and renderers of this object.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            for (var i = 0; i < _componentCount; i++) _components[i].OnLayerChanged();
        }
    }

    /// <summary>The template it was copied from.</summary>
    public Template? Template { get; internal set; }

    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }
    public Quaternion Rotation { get => Transform.Rotation; set => Transform.Rotation = value; }

    /// <summary>Its own switch; see <see cref="IsActiveInHierarchy"/> for whether it counts.</summary>
    public bool IsActive => _active;

    /// <summary>Active together with everything above it.</summary>
    public bool IsActiveInHierarchy { get; private set; }

    /// <summary>Hooks, drawing, queries, contacts and pointer events of everything below start or stop within the call.</summary>
    public void SetActive(bool active)
    {
        MainThread.Demand("switch a scene object on or off");
        DemandAlive();
        if (_active == active) return;

        _active = active;
        UpdateActivity();
    }

    public void Destroy() => Lifecycle.QueueDestroy(this);

    /// <summary>Destroys after seconds of game time.</summary>
    public void Destroy(float seconds) => MainThread.Run(() => Lifecycle.QueueDestroy(this), seconds);

    /// <summary>Destroys within the call, for the few who cannot wait for the end of the frame.</summary>
    public void DestroyNow() => Lifecycle.Destroy(this);

    public override string ToString() => $"'{_name}'";

    internal void UpdateActivity()
    {
        if (!SetHierarchyFlags()) return;

        if (IsActiveInHierarchy) Lifecycle.Activate(this);
        else Lifecycle.Deactivate(this);
    }

    private bool SetHierarchyFlags()
    {
        var active = _active && !IsPrototype && (PlainParent is null || PlainParent.IsActiveInHierarchy);
        if (active == IsActiveInHierarchy) return false;

        IsActiveInHierarchy = active;
        for (var i = 0; i < Children.Members.Count; i++) Children.Members[i].SetHierarchyFlags();
        return true;
    }
}
