/*
 * Tests a convex form at a given pose against one collider, either for overlap in place or for the
 * first contact along a straight way. A convex collider goes straight to NarrowPhase. For a mesh,
 * the form's box is brought into the mesh's space to search its triangle tree, and only triangles
 * found there go to NarrowPhase. In a sweep, SweptTriangles keeps the nearest contact so far.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>A shape that is held against colliders, or pushed towards them, to see what it meets.</summary>
internal readonly struct Probe(ConvexShape form, Vector3 position, Quaternion rotation)
{
    /// <summary>
    /// Shared by all probes and refilled by each mesh test in Overlaps, so two such tests must not
    /// run at once.
    /// </summary>
    private static readonly List<int> s_triangles = [];

    /// <summary>Whether two colliders overlap; touching is not enough. Of two plain meshes, one counts as convex.</summary>
    public static bool Overlap(ColliderShape a, ColliderShape b)
    {
        // If just one of the two has a mesh, it ends up in b, whose triangles are tested; a counts
        // only by its convex shape.
        if (a.Solid.Mesh != null) (a, b) = (b, a);
        return new Probe(a.Solid.ConvexShape.Shrunk(), a.Position, a.Rotation).Overlaps(b);
    }

    public Bounds Bounds => form.GetBounds(position, rotation);

    public bool Overlaps(ColliderShape shape)
    {
        var place = shape.Position;
        var turn = shape.Rotation;
        if (!shape.Solid.GetBounds(place, turn).Overlaps(Bounds)) return false;
        if (shape.Solid.Mesh == null) return NarrowPhase.Overlap(form, shape.Solid.ConvexShape, rotation, turn, position, place);

        s_triangles.Clear();
        shape.Solid.FindTriangles(GetBoundsFrom(place, turn), s_triangles);
        foreach (var index in s_triangles)
            if (NarrowPhase.Overlap(form, shape.Solid.GetTriangle(index), rotation, turn, position, place)) return true;
        return false;
    }

    /// <summary>Where it meets a collider on its way; one that it overlaps from the start is passed over. The way has length 1.</summary>
    public bool Sweep(ColliderShape shape, Vector3 way, float end, out CastHit castHit)
    {
        var place = shape.Position;
        var turn = shape.Rotation;
        // castHit is filled in even for a contact beyond end, so it holds only when the result is
        // true.
        if (shape.Solid.Mesh == null) return Sweep(shape.Solid.ConvexShape, place, turn, way, out castHit) && castHit.Distance <= end;

        var visitor = new SweptTriangles(this, shape.Solid, place, turn, way, end);
        shape.Solid.Mesh.Tree.Visit(GetLine(shape.Solid, place, turn, way), ref visitor);
        castHit = visitor.CastHit;
        return visitor.HasMet;
    }

    private bool Sweep<T>(in T other, Vector3 place, Quaternion turn, Vector3 way, out CastHit castHit) where T : ISupportMappable
    {
        castHit = default;
        if (!NarrowPhase.Sweep(form, other, rotation, turn, position, place, way, JVector.Zero,
            out _, out var point, out var normal, out var distance)) return false;

        castHit.Distance = distance;
        castHit.Normal = -(Vector3)normal;
        castHit.Point = point;
        return distance > 0f;
    }

    // The triangles are looked for in the space of the mesh itself.
    private Line GetLine(in Solid solid, Vector3 place, Quaternion turn, Vector3 way)
    {
        var bounds = GetBoundsFrom(place, turn);
        var direction = Vector3.Transform(way, Quaternion.Conjugate(turn));
        // The direction is not brought back to length 1, so distances stay those of the world: at
        // scale 2, a wall 10 away lies 5 away here, and 5 / 0.5 is 10 again. Mirroring makes a
        // scale negative, hence Abs for the extents.
        return new Line(bounds.Center / solid.Scale, direction / solid.Scale, bounds.Extents / Vector3.Abs(solid.Scale));
    }

    private Bounds GetBoundsFrom(Vector3 place, Quaternion turn)
    {
        var back = Quaternion.Conjugate(turn);
        return form.GetBounds(Vector3.Transform(position - place, back), back * rotation);
    }

    private struct SweptTriangles(Probe probe, Solid solid, Vector3 place, Quaternion turn, Vector3 way, float end) : ITriangleVisitor
    {
        public CastHit CastHit;
        public bool HasMet;

        public float End { get; private set; } = end;

        public void Visit(int index)
        {
            var triangle = solid.GetTriangle(index);
            // Passes over triangles facing along the way or edge-on to it: for way (0, 0, 1),
            // normal (0, 0, -1) gives -1 and is tested.
            if (Vector3.Dot(Vector3.Transform(triangle.Normal, turn), way) >= 0f) return;
            if (probe.Sweep(triangle, place, turn, way, out var castHit) && castHit.Distance <= End)
            {
                CastHit = castHit;
                // The tree skips boxes entered at or beyond End, so each hit narrows the remaining
                // search.
                End = castHit.Distance;
                HasMet = true;
            }
        }
    }
}
