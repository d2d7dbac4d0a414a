using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// A solid that bodies bump into and queries find. Under an object with a <see cref="Engine.Body"/> it moves with that body, else it stands
/// where its object stands. Switched off, it isn't there.
/// </summary>
public abstract class Collider : Component, ITransformListener
{
    internal readonly ColliderShape Shape;
    internal bool HasChanged;

    private protected Collider() => Shape = new ColliderShape(this);

    public Vector3 Center { get; set => Set(ref field, value); }

    /// <summary>Lets everything through and reports who is inside.</summary>
    public bool IsTrigger { get; set => Set(ref field, value); }

    /// <summary>The body that it moves with, on its own object or above, or null.</summary>
    public Body? Body
    {
        get
        {
            for (var at = Object; at != null; at = at.Parent)
            {
                var body = at.Get<Body>();
                if (body != null && body.IsOn) return body;
            }

            return null;
        }
    }

    /// <summary>The object of that body, or its own without one.</summary>
    public SceneObject BodyObject
    {
        get
        {
            var body = Body;
            return body != null ? body.Object : Object;
        }
    }

    /// <summary>The box along the world's axes around it.</summary>
    public Bounds Bounds
    {
        get
        {
            PhysicsWorld.Update();
            if (Shape.IsInTree) return Shape.Bounds;
            return TryGetSolid(null, out var solid) ? solid.Bounds : Maths.Bounds.Around(Position, Vector3.Zero);
        }
    }

    private protected virtual bool IsEmpty => false;
    private protected virtual CollisionMesh? Triangles => null;

    void ITransformListener.TransformChanged() => Changed();

    protected internal override void OnEnable()
    {
        Transform.Listen(this);
        Changed();
    }

    protected internal override void OnDisable()
    {
        Transform.StopListening(this);
        PhysicsWorld.Remove(Shape);
    }

    internal override void OnLayerChanged() => Changed();

    /// <summary>What it is made of, seen from its body's object or else from the world. False when there is nothing to bump into.</summary>
    internal bool TryGetSolid(Body? body, out Solid solid)
    {
        solid = default;
        if (IsEmpty) return false;

        var scale = NeverFlat(Transform.WorldScale);
        var (position, rotation) = body == null ? (Transform.ToWorldPoint(Center), Transform.Rotation) : SeenFrom(body.Object);
        solid = new Solid(GetForm(scale), Triangles, scale, position, rotation);
        if (solid.IsSomewhere) return true;

        Log.Error($"{this} has no place in space: {position}, scale {scale}. It is left out until it moves.", this);
        return false;
    }

    internal void Changed()
    {
        if (IsOn) PhysicsWorld.NoteChange(this);
    }

    private protected abstract ConvexShape GetForm(Vector3 scale);

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        Changed();
    }

    // Goes up step by step: the way through the world would blur the place a little more with every move of the body.
    private (Vector3, Quaternion) SeenFrom(SceneObject above)
    {
        var position = Center;
        var rotation = Quaternion.Identity;
        for (var at = Object; !ReferenceEquals(at, above); at = at.Parent!)
        {
            var step = at.Transform;
            position = step.LocalPosition + Vector3.Transform(position * step.LocalScale, step.LocalRotation);
            rotation = step.LocalRotation * rotation;
        }

        return (position * above.Transform.WorldScale, rotation);
    }

    private static Vector3 NeverFlat(Vector3 scale)
    {
        static float Part(float size) => MathF.Abs(size) < ConvexShape.Thinnest ? ConvexShape.Thinnest : size;
        return new Vector3(Part(scale.X), Part(scale.Y), Part(scale.Z));
    }
}
