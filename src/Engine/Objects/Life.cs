namespace Quorrin.Engine;

/// <summary>Brings objects and components to life, switches them on and off and buries them, each hook in its order.</summary>
internal static class Life
{
    private static readonly List<SceneObject> s_held = [];
    private static readonly List<SceneThing> s_condemned = [];
    private static readonly List<Family> s_thinned = [];
    private static int s_composing;
    private static int s_newcomers;

    public static bool IsMakingPrototype { get; private set; }

    /// <summary>Builds a tree with all hooks held back; they run over the finished tree before this returns.</summary>
    public static void Compose(Action build)
    {
        s_composing++;
        try
        {
            build();
        }
        finally
        {
            if (--s_composing == 0) Release();
        }
    }

    /// <summary>Builds a tree that stands in no scene, gets no hooks and is never found.</summary>
    public static void ComposePrototype(Action build)
    {
        var before = IsMakingPrototype;
        var depth = s_composing;
        IsMakingPrototype = true;
        s_composing = depth + 1;
        try
        {
            build();
        }
        finally
        {
            IsMakingPrototype = before;
            s_composing = depth;
        }
    }

    public static void Welcome(SceneObject newcomer)
    {
        if (newcomer.IsPrototype) return;
        if (s_composing == 0)
        {
            newcomer.IsAwake = newcomer.IsActiveInHierarchy;
            return;
        }

        newcomer.IsHeld = true;
        s_held.Add(newcomer);
    }

    public static void Welcome(Component newcomer)
    {
        s_newcomers++;
        var place = newcomer.Object;
        if (!place.IsAwake || !place.IsActiveInHierarchy) return;

        Create(newcomer);
        Refresh(newcomer);
    }

    /// <summary>Everything from here down is active now: first creation hooks, then enable hooks, object by object.</summary>
    public static void Rise(SceneObject risen)
    {
        if (risen.IsHeld || !risen.IsActiveInHierarchy || risen.IsDestroyed) return;

        risen.IsAwake = true;
        for (var i = 0; i < risen.ComponentCount && risen.IsActiveInHierarchy; i++) Create(risen.Components[i]);
        for (var i = 0; i < risen.ComponentCount && risen.IsActiveInHierarchy; i++) Refresh(risen.Components[i]);
        for (var i = 0; i < risen.AllChildren.Count && risen.IsActiveInHierarchy; i++) Rise(risen.AllChildren[i]);
    }

    /// <summary>Everything from here down is inactive now.</summary>
    public static void Sink(SceneObject sunk)
    {
        for (var i = 0; i < sunk.ComponentCount; i++) Refresh(sunk.Components[i]);
        for (var i = 0; i < sunk.AllChildren.Count; i++) Sink(sunk.AllChildren[i]);
    }

    /// <summary>Switches a component on or off when its own switch or the activity above it asks for it.</summary>
    public static void Refresh(Component component)
    {
        var on = component.IsCreated && component.IsActiveAndEnabled;
        if (on == component.IsOn) return;

        component.IsOn = on;
        if (on)
        {
            HookLists.Join(component);
            Call(component, static c => c.OnEnable());
        }
        else
        {
            HookLists.Leave(component);
            Call(component, static c => c.OnDisable());
            Routine.StopThoseUntilDisabled(component);
        }
    }

    public static void Condemn(SceneThing thing)
    {
        if (thing.IsCondemned || thing.IsDestroyed) return;

        s_condemned.Add(thing);
        if (thing is not SceneObject tree)
        {
            thing.IsCondemned = true;
            return;
        }

        if (tree.MemberOf is not null) tree.MemberOf.NoteCondemned();
        MarkCondemned(tree);
        if (tree.PlainParent is { } parent)
            foreach (var component in parent.Components) component.OnChildrenChanged();
    }

    /// <summary>Destroys what was condemned in this frame, and what the destroy hooks condemn.</summary>
    public static void Bury()
    {
        for (var i = 0; i < s_condemned.Count; i++)
        {
            if (s_condemned[i] is SceneObject tree) Destroy(tree, sweepLater: true);
            else Destroy((Component)s_condemned[i]);
        }

        s_condemned.Clear();
        foreach (var family in s_thinned) family.DropDead();
        s_thinned.Clear();
    }

    public static void Destroy(Component component)
    {
        if (component.IsDestroyed) return;

        var place = component.Object;
        TurnOffForGood(component);
        End(component);
        place.Remove(component);
        component.MarkDestroyed();
    }

    public static void Destroy(SceneObject tree, bool sweepLater = false)
    {
        if (tree.IsDestroyed) return;

        if (!tree.IsCondemned && tree.MemberOf is not null) tree.MemberOf.NoteCondemned();
        MarkCondemned(tree);

        // A destroy hook may make something new in the tree, like a wall where a bridge was. That has to end as well.
        for (var known = s_newcomers - 1; known != s_newcomers;)
        {
            known = s_newcomers;
            ForEachComponent(tree, TurnOffForGood);
            ForEachComponent(tree, End);
        }

        MarkDestroyed(tree);

        if (tree.MemberOf is not { } family) return;
        if (!sweepLater) family.Remove(tree);
        else if (family.NoteDead()) s_thinned.Add(family);
    }

    /// <summary>Calls a hook; an error is logged with its source and ends nothing else.</summary>
    public static void Call(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception error)
        {
            Log.Exception(error, component);
        }
    }

    private static void Release()
    {
        var held = s_held.ToArray();
        s_held.Clear();
        foreach (var newcomer in held) newcomer.IsHeld = false;
        foreach (var newcomer in held)
            if (!newcomer.IsAwake && (newcomer.PlainParent is null || newcomer.PlainParent.IsAwake)) Rise(newcomer);
    }

    private static void Create(Component component)
    {
        if (component.IsCreated || component.IsDestroyed) return;

        component.IsCreated = true;
        if ((component.Class.Hooks & (Hooks.Contact | Hooks.Trigger)) != 0) PhysicsWorld.NoteListener(component.Object);
        Call(component, static c => c.OnCreate());
    }

    private static void TurnOffForGood(Component component)
    {
        if (!component.IsOn) return;

        component.IsOn = false;
        HookLists.Leave(component);
        Call(component, static c => c.OnDisable());
    }

    private static void End(Component component)
    {
        if (component.HasEnded) return;

        component.HasEnded = true;
        if (component.IsCreated) Call(component, static c => c.OnDestroy());
        component.End();
        if (component.ClassIndex >= 0) component.Class.Live.RemoveAt(component.ClassIndex);
    }

    private static void ForEachComponent(SceneObject tree, Action<Component> action)
    {
        for (var i = 0; i < tree.ComponentCount; i++) action(tree.Components[i]);
        for (var i = 0; i < tree.AllChildren.Count; i++) ForEachComponent(tree.AllChildren[i], action);
    }

    private static void MarkCondemned(SceneObject tree)
    {
        tree.IsCondemned = true;
        foreach (var component in tree.Components) component.IsCondemned = true;
        foreach (var child in tree.AllChildren) MarkCondemned(child);
    }

    private static void MarkDestroyed(SceneObject tree)
    {
        foreach (var component in tree.Components) component.MarkDestroyed();
        foreach (var child in tree.AllChildren) MarkDestroyed(child);
        Names.Remove(tree);
        Names.RemoveTag(tree);
        tree.MarkDestroyed();
    }
}
