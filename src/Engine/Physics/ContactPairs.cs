using System.Numerics;

namespace Quorrin.Engine;

/// <summary>
/// Knows which colliders are together and tells their components. Only what moved or changed in a step looks around, so that thousands of
/// resting things cost nothing.
/// </summary>
internal static class ContactPairs
{
    private static readonly Dictionary<(ulong, ulong), ContactPair> s_byPair = [];
    private static readonly List<ContactPair> s_all = [];
    private static readonly List<ContactPair> s_spare = [];
    private static readonly List<ColliderShape> s_restless = [];
    private static readonly List<ColliderShape> s_near = [];
    private static long s_step = 1;

    static ContactPairs()
    {
        Statics.OnReset(Reset);
        Statics.OnSceneEnd(ForgetEnded);
    }

    /// <summary>It looks around after the next step.</summary>
    public static void NoteRestless(ColliderShape shape)
    {
        if (shape.IsRestless) return;
        shape.IsRestless = true;
        s_restless.Add(shape);
    }

    /// <summary>The solver found two solids together.</summary>
    public static void NoteContact(ColliderShape a, ColliderShape b)
    {
        if (s_byPair.TryGetValue(Pair(a, b), out var known)) known.SeenAt = s_step;
        else if (ContactPair.HasListeners(a, b)) Start(a, b);
    }

    /// <summary>Comes after the solver; tells who met, who is still together and who parted.</summary>
    public static void Update()
    {
        for (var i = 0; i < s_restless.Count; i++)
        {
            var shape = s_restless[i];
            shape.IsRestless = false;
            if (shape.IsInTree) LookAround(shape);
        }

        s_restless.Clear();
        s_near.Clear();
        var step = s_step++;
        RaiseEvents(step);
    }

    /// <summary>The collider goes, and can still be read.</summary>
    public static void EndAll(ColliderShape shape)
    {
        for (var i = 0; i < s_all.Count && shape.ContactPairCount > 0; i++)
        {
            var pair = s_all[i];
            if (ReferenceEquals(pair.A, shape) || ReferenceEquals(pair.B, shape)) End(pair);
        }
    }

    private static void LookAround(ColliderShape shape)
    {
        shape.LookedAt = s_step;
        s_near.Clear();
        ShapeTree.Find(shape.Bounds, s_near);
        foreach (var other in s_near)
        {
            if (ContactPair.IsForSolver(shape, other)) WakeIfPushed(other, shape);
            else if (ContactPair.HasListeners(shape, other)) Look(shape, other);
        }
    }

    private static void WakeIfPushed(ColliderShape shape, ColliderShape by)
    {
        if (!by.IsDynamic && shape.RigidBody is { IsActive: false } sleeper) sleeper.SetActivationState(true);
    }

    private static void Look(ColliderShape shape, ColliderShape other)
    {
        var isKnown = s_byPair.TryGetValue(Pair(shape, other), out var known);
        if (isKnown && known!.SeenAt == s_step) return;
        if (IsSameObject(shape, other) || !PhysicsLayers.DoCollide(shape.Layer, other.Layer) || !Probe.Overlap(shape, other)) return;

        if (isKnown) known!.SeenAt = s_step;
        else Start(shape, other);
    }

    // Colliders of one body, and those that hang on each other without any body, never meet.
    private static bool IsSameObject(ColliderShape a, ColliderShape b)
    {
        if (a.RigidBody != null || b.RigidBody != null) return ReferenceEquals(a.RigidBody, b.RigidBody);
        return IsBelow(a.Collider.Object, b.Collider.Object) || IsBelow(b.Collider.Object, a.Collider.Object);
    }

    private static bool IsBelow(SceneObject low, SceneObject high)
    {
        for (var at = low; at != null; at = at.PlainParent)
            if (ReferenceEquals(at, high)) return true;
        return false;
    }

    private static void Start(ColliderShape a, ColliderShape b)
    {
        if (a.ShapeId > b.ShapeId) (a, b) = (b, a);
        var pair = s_spare.Count > 0 ? s_spare[^1] : new ContactPair();
        if (s_spare.Count > 0) s_spare.RemoveAt(s_spare.Count - 1);

        pair.Start(a, b, VelocityOf(b) - VelocityOf(a));
        pair.SeenAt = s_step;
        s_byPair.Add(Pair(a, b), pair);
        s_all.Add(pair);
    }

    // Hooks switch things off and destroy them, which ends other pairs meanwhile; the list is tidied up when all have been told.
    private static void RaiseEvents(long step)
    {
        var count = s_all.Count;
        for (var i = 0; i < count; i++)
        {
            var pair = s_all[i];
            if (pair.IsOver) continue;
            if (pair.SeenAt != step && pair.WasLookedFor(step)) End(pair);
            else if (pair.HasBegun) pair.Stay();
            else pair.Begin();
        }

        ForgetEnded();
    }

    private static void ForgetEnded()
    {
        foreach (var pair in s_all)
            if (pair.IsOver) s_spare.Add(pair.Emptied());
        s_all.RemoveAll(static pair => pair.IsOver);
    }

    private static void End(ContactPair pair)
    {
        if (pair.IsOver) return;

        s_byPair.Remove(Pair(pair.A, pair.B));
        pair.End();
    }

    private static Vector3 VelocityOf(ColliderShape shape) => shape.Body != null ? shape.Body.Velocity : Vector3.Zero;

    private static (ulong, ulong) Pair(ColliderShape a, ColliderShape b) =>
        a.ShapeId < b.ShapeId ? (a.ShapeId, b.ShapeId) : (b.ShapeId, a.ShapeId);

    private static void Reset()
    {
        s_byPair.Clear();
        s_all.Clear();
        s_restless.Clear();
    }
}
