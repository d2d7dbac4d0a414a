using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>What the solver and the queries see of a collider: a solid on a body, or by itself in the world.</summary>
internal sealed class ColliderShape(Collider collider) : RigidBodyShape
{
    public readonly Collider Collider = collider;
    public Solid Solid;
    public int Layer;
    public bool IsTrigger;
    public bool IsInTree;

    /// <summary>Something leaned on it, and hangs in the air when it goes.</summary>
    public bool WasTouched;

    /// <summary>On a body, where that body's centre of mass is.</summary>
    public Vector3 Pivot;

    /// <summary>It moved or changed since the last step.</summary>
    public bool IsRestless;

    /// <summary>The last step after which it looked for others around it.</summary>
    public long LookedAt;

    /// <summary>The contact and trigger hooks of the components on its object and its body's object.</summary>
    public Hooks Listeners;

    /// <summary>How many others it is together with, of those that matter to somebody.</summary>
    public int ContactPairCount;

    public Body? Body => RigidBody is { } body ? (Body)body.Tag! : null;

    /// <summary>The object of its body, or of the collider itself without one.</summary>
    public SceneObject BodyObject => Body != null ? Body.Object : Collider.Object;

    public bool IsDynamic => RigidBody is { MotionType: MotionType.Dynamic };

    public Quaternion Rotation => RigidBody is { } body ? (Quaternion)body.Orientation * Solid.Rotation : Solid.Rotation;

    public Vector3 Position => RigidBody is { } body
        ? body.Position + Vector3.Transform(Solid.Position - Pivot, body.Orientation)
        : Solid.Position;

    /// <summary>The true box around it; the one in the tree is larger.</summary>
    public Bounds Bounds => Solid.GetBounds(Position, Rotation);

    public void FindListeners()
    {
        Listeners = HooksOf(Collider.Object);
        if (Body != null) Listeners |= HooksOf(Body.Object);
    }

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var place = (Vector3)position + Vector3.Transform(Solid.Position - Pivot, orientation);
        var bounds = Solid.GetBounds(place, (Quaternion)orientation * Solid.Rotation);
        box = new JBoundingBox(bounds.Min, bounds.Max);
    }

    public override void SupportMap(in JVector direction, out JVector result) => Solid.ConvexShape.SupportMap(direction, out result);
    public override void GetCenter(out JVector point) => Solid.ConvexShape.GetCenter(out point);

    private static Hooks HooksOf(SceneObject listener)
    {
        var hooks = Hooks.None;
        foreach (var component in listener.Components) hooks |= component.Class.Hooks;
        return hooks;
    }
}
