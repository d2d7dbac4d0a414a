/*
 * Turns pairs of colliders whose boxes meet into solver contacts with normals of its own choosing.
 * Filter sorts out the pairs that can't matter, then sends two convex forms through Touch, and a
 * mesh that isn't dynamic through TouchMesh, triangle by triangle. Both ways bend nearly flat
 * normals to the flat side, and register their points on the arbiter that GetContact fetches,
 * which also carries the surface values and reports the pair to ContactPairs.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;

namespace Quorrin.Engine;

/// <summary>Finds out where two colliders touch and tells the solver.</summary>
internal sealed class ContactMaker(World world) : IBroadPhaseFilter
{
    // A round foot touches the edge of the next tile or triangle a little from the side, and would stumble over every one of them. From
    // this cosine on, the contact counts as one with the flat side.
    private const float AlmostFlat = 0.85f;

    private readonly List<int> _triangles = [];

    /// <summary>Whether the solver should look at a pair at all.</summary>
    public static bool CanCollide(IDynamicTreeProxy first, IDynamicTreeProxy second)
    {
        // Two colliders without a body both have null here, so they count as the same body and are
        // refused.
        var (a, b) = ((ColliderShape)first, (ColliderShape)second);
        return !ReferenceEquals(a.RigidBody, b.RigidBody) && !a.IsTrigger && !b.IsTrigger;
    }

    /// <summary>Called for each pair whose boxes meet. The answer is always no, since the contact is made here.</summary>
    public bool Filter(IDynamicTreeProxy first, IDynamicTreeProxy second)
    {
        var (a, b) = ((ColliderShape)first, (ColliderShape)second);
        // The order of the ids makes a pair come out the same whichever way round it is passed in.
        if (a.ShapeId > b.ShapeId) (a, b) = (b, a);
        if (!a.IsDynamic && !b.IsDynamic || IsAtRest(a) && IsAtRest(b)) return false;
        // The boxes in the tree are larger than the solids, so the true ones are compared before
        // the costly search.
        if (!PhysicsLayers.DoCollide(a.Layer, b.Layer) || !a.Bounds.Overlaps(b.Bounds)) return false;

        // One side is dynamic by now, so at most one takes the triangle way; a dynamic mesh takes
        // part with its convex form.
        if (a.Solid.Mesh != null && !a.IsDynamic) TouchMesh(b, a);
        else if (b.Solid.Mesh != null && !b.IsDynamic) TouchMesh(a, b);
        else Touch(a, b);
        return false;
    }

    /// <summary>
    /// Without a body, a collider counts as resting too, so a sleeping body on plain ground costs
    /// no search.
    /// </summary>
    private static bool IsAtRest(ColliderShape shape) => shape.RigidBody is not { IsActive: true };

    private void Touch(ColliderShape a, ColliderShape b)
    {
        var formA = a.Solid.ConvexShape;
        var formB = b.Solid.ConvexShape;
        var turnA = a.Rotation;
        var turnB = b.Rotation;
        var placeA = a.Position;
        var placeB = b.Position;
        if (!NarrowPhase.MprEpa(formA, formB, turnA, turnB, placeA, placeB, out var pointA, out var pointB, out var normal, out _)) return;

        if (formB.IsRound && formA.IsBox && !a.IsDynamic) normal = Straighten(normal, turnA);
        if (formA.IsRound && formB.IsBox && !b.IsDynamic) normal = Straighten(normal, turnB);
        var manifold = new CollisionManifold();
        manifold.BuildManifold(formA, formB, turnA, turnB, placeA, placeB, pointA, pointB, normal);
        var contact = GetContact(a, b);
        for (var i = 0; i < manifold.Count; i++) world.RegisterContact(contact, manifold.ManifoldA[i], manifold.ManifoldB[i], normal);
    }

    private static Vector3 Straighten(Vector3 normal, Quaternion turn)
    {
        // In the box's own space its sides lie along the axes. A normal of (0.28, -0.96, 0)
        // becomes (0, -1, 0), while (0.6, -0.8, 0) reaches 0.85 on no axis and stays, as a true
        // edge hit.
        var local = Vector3.Transform(normal, Quaternion.Conjugate(turn));
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(local[axis]) < AlmostFlat) continue;
            var side = Vector3.Zero;
            side[axis] = MathF.Sign(local[axis]);
            return Vector3.Transform(side, turn);
        }

        return normal;
    }

    private void TouchMesh(ColliderShape solid, ColliderShape mesh)
    {
        var turn = mesh.Rotation;
        var place = mesh.Position;
        var back = Quaternion.Inverse(turn);
        // The solid's box is taken in the space of the mesh, where the triangles are searched.
        var near = solid.Solid.GetBounds(Vector3.Transform(solid.Position - place, back), back * solid.Rotation);
        _triangles.Clear();
        mesh.Solid.FindTriangles(near, _triangles);
        foreach (var index in _triangles) TouchTriangle(solid, mesh, mesh.Solid.GetTriangle(index), turn, place);
    }

    private void TouchTriangle(ColliderShape solid, ColliderShape mesh, in TriangleShape triangle, Quaternion turn, Vector3 place)
    {
        if (!NarrowPhase.MprEpa(solid.Solid.ConvexShape, triangle, solid.Rotation, turn, solid.Position, place,
            out var point, out var meshPoint, out var normal, out _)) return;

        var front = Vector3.Transform(triangle.Normal, turn);
        // The normal runs from the solid to the mesh, so 1 is a hit straight on the front; below 0
        // the solid comes from behind and passes.
        var facing = -Vector3.Dot(front, normal);
        if (facing < 0f) return;
        if (facing > AlmostFlat) normal = -front;
        world.RegisterContact(GetContact(solid, mesh), point, meshPoint, normal);
    }

    private Arbiter GetContact(ColliderShape a, ColliderShape b)
    {
        var bodyA = a.RigidBody ?? PhysicsWorld.Ground;
        var bodyB = b.RigidBody ?? PhysicsWorld.Ground;
        // Bodies go in the same order as the points and the normal registered later.
        world.GetOrCreateArbiter(a.ShapeId, b.ShapeId, bodyA, bodyB, out var contact);
        contact.Handle.Data.Friction = MathF.Min(FrictionOf(a), FrictionOf(b));
        contact.Handle.Data.Restitution = MathF.Max(BouncinessOf(a), BouncinessOf(b));
        a.WasTouched = true;
        b.WasTouched = true;
        ContactPairs.NoteContact(a, b);
        return contact;
    }

    /// <summary>
    /// With 1 here and 0 for bounciness, a collider without a body leaves the result to the other
    /// side: friction 0.5 gives min(0.5, 1) = 0.5.
    /// </summary>
    private static float FrictionOf(ColliderShape shape) => shape.Body != null ? shape.Body.Friction : 1f;
    private static float BouncinessOf(ColliderShape shape) => shape.Body != null ? shape.Body.Bounciness : 0f;
}
