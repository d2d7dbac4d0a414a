namespace Quorrin.Engine;

public sealed partial class SceneObject
{
    /// <summary>Components besides the transform.</summary>
    public int ComponentCount => _componentCount;

    /// <summary>All components in the order of attaching.</summary>
    public ReadOnlySpan<Component> Components => _components.AsSpan(0, _componentCount);

    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Attach(component);
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Attach(component);
        return component;
    }

    /// <summary>Adds a component and lets the caller set it up before its creation hook runs.</summary>
    public T Add<T>(Action<T> setUp) where T : Component, new()
    {
        var component = new T { Object = this };
        setUp(component);
        Attach(component);
        return component;
    }

    /// <summary>The first component of a class, base class or interface on this object, or null.</summary>
    public T? Get<T>() where T : class
    {
        DemandAlive();
        for (var i = 0; i < _componentCount; i++)
            if (_components[i] is T found) return found;
        return null;
    }

    public bool Has<T>() where T : class => Get<T>() is not null;

    public List<T> GetAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var component in Components)
            if (component is T match) found.Add(match);
        return found;
    }

    /// <summary>The first on this object and below, depth first. Inactive children are skipped unless asked for.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (Get<T>() is { } own) return own;

        var members = Children.Members;
        for (var i = 0; i < members.Count; i++)
        {
            if (members[i].IsPendingDestroy || !(inactiveToo || members[i]._active)) continue;
            if (members[i].GetBelow<T>(inactiveToo) is { } found) return found;
        }

        return null;
    }

    /// <summary>All on this object and below: its own in the order of attaching, then each child's subtree by sibling index.</summary>
    public List<T> GetAllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        GetAllBelow(found, inactiveToo);
        return found;
    }

    /// <inheritdoc cref="GetAllBelow{T}(bool)"/>
    public void GetAllBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        foreach (var component in Components)
            if (component is T match) into.Add(match);

        foreach (var child in Children.Members)
            if (!child.IsPendingDestroy && (inactiveToo || child._active)) child.GetAllBelow(into, inactiveToo);
    }

    /// <summary>The first on this object and above, nearest first.</summary>
    public T? GetAbove<T>(bool inactiveToo = false) where T : class
    {
        for (var at = this; at is not null; at = at.PlainParent)
            if ((at == this || inactiveToo || at._active) && at.Get<T>() is { } found) return found;
        return null;
    }

    internal void Remove(Component component)
    {
        var index = Array.IndexOf(_components, component, 0, _componentCount);
        if (index < 0) return;

        _componentCount--;
        Array.Copy(_components, index + 1, _components, index, _componentCount - index);
        _components[_componentCount] = null!;
    }

    private void Attach(Component component)
    {
        MainThread.Demand("add a component");
        DemandAlive();
        component.Object = this;
        if (_componentCount == _components.Length) Array.Resize(ref _components, Math.Max(4, _componentCount * 2));
        _components[_componentCount++] = component;
        if (!IsPrototype) component.Class.Live.Add(component);
        Lifecycle.Register(component);
    }
}
