using System.Numerics;

namespace Quorrin.Engine;

/// <summary>Two colliders that are together, from the step in which that begins to the one in which it ends.</summary>
internal sealed class ContactPair
{
    private static readonly Action<Component, Contact> s_contactBegin = static (c, contact) => c.OnContactBegin(contact);
    private static readonly Action<Component, Contact> s_contactStay = static (c, contact) => c.OnContactStay(contact);
    private static readonly Action<Component, Contact> s_contactEnd = static (c, contact) => c.OnContactEnd(contact);
    private static readonly Action<Component, Contact> s_triggerBegin = static (c, contact) => c.OnTriggerBegin(contact.Other);
    private static readonly Action<Component, Contact> s_triggerStay = static (c, contact) => c.OnTriggerStay(contact.Other);
    private static readonly Action<Component, Contact> s_triggerEnd = static (c, contact) => c.OnTriggerEnd(contact.Other);

    private SceneObject _bodyOfA = null!, _bodyOfB = null!;
    private Vector3 _velocity;

    public ColliderShape A { get; private set; } = null!;
    public ColliderShape B { get; private set; } = null!;
    public bool HasBegun { get; private set; }
    public bool IsOver { get; private set; }

    /// <summary>The last step in which they were together.</summary>
    public long SeenAt { get; set; }

    private bool IsTrigger => A.IsTrigger || B.IsTrigger;

    /// <summary>The solver finds out by itself whether such a pair touches.</summary>
    public static bool IsForSolver(ColliderShape a, ColliderShape b) => !a.IsTrigger && !b.IsTrigger && (a.IsDynamic || b.IsDynamic);

    /// <summary>Whether any component on either side would hear of the pair.</summary>
    public static bool HasListeners(ColliderShape a, ColliderShape b) =>
        ((a.Listeners | b.Listeners) & (a.IsTrigger || b.IsTrigger ? Hooks.Trigger : Hooks.Contact)) != 0;

    public void Start(ColliderShape a, ColliderShape b, Vector3 velocity)
    {
        A = a;
        B = b;
        _velocity = velocity;
        HasBegun = false;
        IsOver = false;
        _bodyOfA = a.BodyObject;
        _bodyOfB = b.BodyObject;
        a.ContactPairCount++;
        b.ContactPairCount++;
    }

    /// <summary>Somebody looked for the pair in this step, so that not having found it means something.</summary>
    public bool WasLookedFor(long step) => IsForSolver(A, B)
        ? A.IsDynamic && A.LookedAt == step || B.IsDynamic && B.LookedAt == step
        : A.LookedAt == step || B.LookedAt == step;

    public void Begin()
    {
        HasBegun = true;
        NotifyBoth(IsTrigger ? s_triggerBegin : s_contactBegin, _velocity);
    }

    public void Stay() => NotifyBoth(IsTrigger ? s_triggerStay : s_contactStay, Vector3.Zero);

    public void End()
    {
        IsOver = true;
        A.ContactPairCount--;
        B.ContactPairCount--;
        if (HasBegun && !Scenes.IsUnloading) NotifyBoth(IsTrigger ? s_triggerEnd : s_contactEnd, Vector3.Zero);
    }

    /// <summary>While it waits to be used again, it must not keep a scene in memory.</summary>
    public ContactPair Emptied()
    {
        A = null!;
        B = null!;
        _bodyOfA = null!;
        _bodyOfB = null!;
        return this;
    }

    private void NotifyBoth(Action<Component, Contact> hook, Vector3 velocity)
    {
        var (a, b) = (A.Collider, B.Collider);
        Notify(a.Object, _bodyOfA, new Contact(b, velocity), hook);
        Notify(b.Object, _bodyOfB, new Contact(a, -velocity), hook);
    }

    private static void Notify(SceneObject own, SceneObject body, Contact contact, Action<Component, Contact> hook)
    {
        Notify(own, contact, hook);
        if (!ReferenceEquals(body, own)) Notify(body, contact, hook);
    }

    private static void Notify(SceneObject listener, Contact contact, Action<Component, Contact> hook)
    {
        for (var i = 0; i < listener.ComponentCount; i++)
        {
            var component = listener.Components[i];
            if ((component.Class.Hooks & (Hooks.Contact | Hooks.Trigger)) == 0) continue;
            try
            {
                hook(component, contact);
            }
            catch (Exception error)
            {
                Log.Exception(error, component);
            }
        }
    }
}
