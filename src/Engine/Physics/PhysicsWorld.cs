using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Keeps the solver's world as the scene is: takes over what scripts changed, steps it, and gives the results back.</summary>
internal static class PhysicsWorld
{
    private static readonly Queue<Collider> s_changed = [];
    private static readonly Queue<Body> s_moved = [];
    private static readonly List<Body> s_bodies = [];
    private static readonly List<Arbiter> s_broken = [];
    private static World s_world = Make();

    static PhysicsWorld()
    {
        Loop.BeforeSteps.Add(ShowOwnPoses);
        Loop.PhysicsStep.Add(Step);
        Loop.AfterSteps.Add(ShowDrawnPoses);
        Statics.OnSceneEnd(ForgetScene);
        Statics.OnReset(Reset);
    }

    public static World World => s_world;
    public static DynamicTree Tree => s_world.DynamicTree;

    /// <summary>Colliders without a body lean on this one.</summary>
    public static RigidBody Ground { get; private set; } = MakeGround(s_world);

    public static void NoteChange(Collider collider)
    {
        if (collider.HasChanged) return;
        collider.HasChanged = true;
        s_changed.Enqueue(collider);
    }

    public static void NoteMove(Body body)
    {
        if (body.HasMoved) return;
        body.HasMoved = true;
        s_moved.Enqueue(body);
    }

    /// <summary>Somebody new wants to hear of contacts, perhaps of some that have lasted for a while.</summary>
    public static void NoteListener(SceneObject listener)
    {
        foreach (var component in listener.Components)
        {
            if (component is Body { IsOn: true } body) body.NoteListener();
            if (component is not Collider { Shape.IsInTree: true } collider) continue;
            collider.Shape.FindListeners();
            ContactPairs.NoteRestless(collider.Shape);
        }
    }

    /// <summary>What rests on something it no longer touches shall notice.</summary>
    public static void ForgetContacts()
    {
        foreach (var body in s_bodies) body.ForgetContacts();
    }

    public static void Add(Body body) => s_bodies.Add(body);
    public static void Remove(Body body) => s_bodies.Remove(body);

    /// <summary>Takes over everything that scripts changed since the last time. Comes before every query and every step.</summary>
    public static void Update()
    {
        while (s_moved.TryDequeue(out var body)) body.TakePose();
        while (s_changed.TryDequeue(out var collider)) Place(collider);
    }

    /// <summary>The box around everything solid that stands still by itself.</summary>
    public static Bounds GetStillBounds()
    {
        Update();
        var bounds = Bounds.Empty;
        foreach (var proxy in Tree.Proxies)
            if (proxy is ColliderShape { RigidBody: null, IsTrigger: false } shape) bounds = bounds.With(shape.Bounds);
        return bounds;
    }

    public static void Remove(ColliderShape shape)
    {
        if (!shape.IsInTree) return;

        shape.IsInTree = false;
        if (shape.WasTouched) Release(shape);
        if (shape.Body != null) shape.Body.Detach(shape);
        else Tree.RemoveProxy(shape);
        if (shape.ContactPairCount > 0) ContactPairs.EndAll(shape);
    }

    private static void Place(Collider collider)
    {
        collider.HasChanged = false;
        if (!collider.IsOn) return;

        var shape = collider.Shape;
        var body = collider.Body;
        if (!collider.TryGetSolid(body, out var solid))
        {
            Remove(shape);
            return;
        }

        var stays = shape.IsInTree && ReferenceEquals(shape.Body, body)
            && shape.IsTrigger == collider.IsTrigger && shape.Layer == collider.Object.Layer;
        if (stays && solid.IsLike(shape.Solid)) return;

        if (!stays) Remove(shape);
        shape.Solid = solid;
        shape.Layer = collider.Object.Layer;
        shape.IsTrigger = collider.IsTrigger;
        if (stays) Refresh(shape);
        else Insert(shape, body);
        shape.FindListeners();
        ContactPairs.NoteRestless(shape);
    }

    private static void Insert(ColliderShape shape, Body? body)
    {
        shape.IsInTree = true;
        if (body != null)
        {
            body.Attach(shape);
            return;
        }

        shape.UpdateWorldBoundingBox(0f);
        Tree.AddProxy(shape, active: false);
    }

    private static void Refresh(ColliderShape shape)
    {
        if (shape.Body != null) shape.Body.Refresh();
        else if (shape.WasTouched) Release(shape);
        Tree.Update(shape);
    }

    // Whoever leans on the shape would hang in the air without waking up.
    private static void Release(ColliderShape shape)
    {
        shape.WasTouched = false;
        foreach (var contact in Ground.Contacts)
            if (contact.Handle.Data.Key.Key1 == shape.ShapeId || contact.Handle.Data.Key.Key2 == shape.ShapeId) s_broken.Add(contact);

        foreach (var contact in s_broken)
        {
            (ReferenceEquals(contact.Body1, Ground) ? contact.Body2 : contact.Body1).SetActivationState(true);
            s_world.Remove(contact);
        }

        s_broken.Clear();
    }

    private static void Step()
    {
        Update();
        foreach (var body in s_bodies) body.BeginStep();
        if (s_bodies.Count > 0) s_world.Step(Time.Step, multiThread: false);
        foreach (var body in s_bodies) body.EndStep();
        Update();   // bodies that hang on others have been carried along
        ContactPairs.Update();
    }

    private static void ShowOwnPoses()
    {
        Update();
        foreach (var body in s_bodies) body.ShowOwnPose();
    }

    private static void ShowDrawnPoses()
    {
        Update();
        foreach (var body in s_bodies) body.ShowDrawnPose(Loop.StepFraction);
    }

    // The solver lets go of a shape that has moved only in later steps, one in each, and a scene without bodies makes none.
    private static void ForgetScene()
    {
        Update();
        if (s_bodies.Count == 0 && Tree.Proxies.Count == 0) Renew();
    }

    private static void Reset()
    {
        s_changed.Clear();
        s_moved.Clear();
        s_bodies.Clear();
        Renew();
    }

    private static void Renew()
    {
        s_world.Dispose();
        s_world = Make();
        Ground = MakeGround(s_world);
    }

    private static World Make()
    {
        var world = new World { Gravity = new Vector3(0f, -9.81f, 0f) };
        world.DynamicTree.Filter = ContactMaker.CanCollide;
        world.BroadPhaseFilter = new ContactMaker(world);
        return world;
    }

    private static RigidBody MakeGround(World world)
    {
        var ground = world.CreateRigidBody();
        ground.MotionType = MotionType.Static;
        return ground;
    }
}
