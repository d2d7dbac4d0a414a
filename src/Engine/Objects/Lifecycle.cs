namespace Quorrin.Engine;

/// <summary>Creates, enables, disables and destroys objects and components, each hook in its order.</summary>
internal static class Lifecycle
{
    private static readonly List<SceneObject> s_held = [];
    private static readonly List<SceneThing> s_pendingDestroy = [];
    private static readonly List<SiblingList> s_thinned = [];
    private static int s_composing;
    private static int s_added;

    public static bool IsMakingPrototype { get; private set; }

    /// <summary>Builds a tree with all hooks held back; they run over the finished tree before this returns.</summary>
    public static void Compose(Action build)
    {
        MainThread.Demand("make a scene object");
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

    public static void Register(SceneObject added)
    {
        if (added.IsPrototype) return;
        if (s_composing == 0)
        {
            added.IsAwake = added.IsActiveInHierarchy;
            return;
        }

        added.IsHeld = true;
        s_held.Add(added);
    }

    public static void Register(Component added)
    {
        s_added++;
        var place = added.Object;
        if (!place.IsAwake || !place.IsActiveInHierarchy) return;

        Create(added);
        Refresh(added);
    }

    /// <summary>Everything from here down is active now: first creation hooks, then enable hooks, object by object.</summary>
    public static void Activate(SceneObject activated)
    {
        if (activated.IsHeld || !activated.IsActiveInHierarchy || activated.IsDestroyed) return;

        activated.IsAwake = true;
        for (var i = 0; i < activated.ComponentCount && activated.IsActiveInHierarchy; i++) Create(activated.Components[i]);
        for (var i = 0; i < activated.ComponentCount && activated.IsActiveInHierarchy; i++) Refresh(activated.Components[i]);
        for (var i = 0; i < activated.AllChildren.Count && activated.IsActiveInHierarchy; i++) Activate(activated.AllChildren[i]);
    }

    /// <summary>Everything from here down is inactive now.</summary>
    public static void Deactivate(SceneObject deactivated)
    {
        for (var i = 0; i < deactivated.ComponentCount; i++) Refresh(deactivated.Components[i]);
        for (var i = 0; i < deactivated.AllChildren.Count; i++) Deactivate(deactivated.AllChildren[i]);
    }

    /// <summary>Switches a component on or off when its own switch or the activity above it asks for it.</summary>
    public static void Refresh(Component component)
    {
        var on = component.IsCreated && !component.IsOffForGood && component.IsActiveAndEnabled;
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
        }
    }

    public static void QueueDestroy(SceneThing thing)
    {
        MainThread.Demand("destroy scene objects and components");
        if (thing.IsPendingDestroy || thing.IsDestroyed) return;

        s_pendingDestroy.Add(thing);
        if (thing is not SceneObject tree)
        {
            thing.IsPendingDestroy = true;
            return;
        }

        if (tree.MemberOf is not null) tree.MemberOf.NotePendingDestroy();
        MarkPendingDestroy(tree);
        if (tree.PlainParent is { } parent)
            foreach (var component in parent.Components) component.OnChildrenChanged();
    }

    /// <summary>Destroys what was queued in this frame, and what the destroy hooks queue.</summary>
    public static void DestroyPending()
    {
        for (var i = 0; i < s_pendingDestroy.Count; i++)
        {
            if (s_pendingDestroy[i] is SceneObject tree) Destroy(tree, sweepLater: true);
            else Destroy((Component)s_pendingDestroy[i]);
        }

        s_pendingDestroy.Clear();
        foreach (var siblings in s_thinned) siblings.DropDead();
        s_thinned.Clear();
    }

    public static void Destroy(Component component)
    {
        MainThread.Demand("destroy scene objects and components");
        if (component.IsDestroyed) return;

        var place = component.Object;
        TurnOffForGood(component);
        End(component);
        place.Remove(component);
        component.MarkDestroyed();
    }

    public static void Destroy(SceneObject tree, bool sweepLater = false)
    {
        MainThread.Demand("destroy scene objects and components");
        if (tree.IsDestroyed) return;

        if (!tree.IsPendingDestroy && tree.MemberOf is not null) tree.MemberOf.NotePendingDestroy();
        MarkPendingDestroy(tree);

        // A destroy hook may make something new in the tree, like a wall where a bridge was. That has to end as well.
        for (var known = s_added - 1; known != s_added;)
        {
            known = s_added;
            ForEachComponent(tree, TurnOffForGood);
            ForEachComponent(tree, End);
        }

        MarkDestroyed(tree);

        if (tree.MemberOf is not { } siblings) return;
        if (!sweepLater) siblings.Remove(tree);
        else if (siblings.NoteDead()) s_thinned.Add(siblings);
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
        foreach (var added in held) added.IsHeld = false;
        foreach (var added in held)
            if (!added.IsAwake && (added.PlainParent is null || added.PlainParent.IsAwake)) Activate(added);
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
        // A destroy hook beside it may still enable it, and the frame hooks would call it forever.
        component.IsOffForGood = true;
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

    private static void MarkPendingDestroy(SceneObject tree)
    {
        tree.IsPendingDestroy = true;
        foreach (var component in tree.Components) component.IsPendingDestroy = true;
        foreach (var child in tree.AllChildren) MarkPendingDestroy(child);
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
