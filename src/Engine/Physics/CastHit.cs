using System.Numerics;
using Jitter2.Collision;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Where a ray or a moving shape met a collider.</summary>
internal struct CastHit
{
    // Boxes and triangles side by side leave no gap for a ray to slip through.
    public const float Seam = 0.00001f;

    public float Distance;
    public Vector3 Point;
    public Vector3 Normal;
    public Vector2? TextureCoordinate;

    /// <summary>Rays that start inside a solid, or come from behind a triangle, pass through. The direction has length 1.</summary>
    public static bool Find(ColliderShape shape, Vector3 origin, Vector3 direction, float end, out CastHit castHit)
    {
        var position = shape.Position;
        var rotation = shape.Rotation;
        var back = Quaternion.Conjugate(rotation);
        var line = new Line(Vector3.Transform(origin - position, back), Vector3.Transform(direction, back));

        castHit = default;
        ref readonly var solid = ref shape.Solid;
        var found = solid.Mesh != null ? FindTriangle(solid, line, end, ref castHit)
            : solid.ConvexShape.IsBox ? FindBox(solid.ConvexShape.Core, line, ref castHit)
            : FindRound(solid.ConvexShape, line, ref castHit);
        if (!found || castHit.Distance > end) return false;

        castHit.Normal = Vector3.Transform(castHit.Normal, rotation);
        castHit.Point = origin + direction * castHit.Distance;
        return true;
    }

    public readonly Hit ToHit(ColliderShape shape) => new()
    {
        Point = Point,
        Normal = Normal,
        Distance = Distance,
        Collider = shape.Collider,
        TextureCoordinate = TextureCoordinate,
    };

    private static bool FindBox(Vector3 half, in Line line, ref CastHit castHit)
    {
        line.Cross(-half - new Vector3(Seam), half + new Vector3(Seam), out var near, out var far);
        var enter = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
        if (enter < 0f || enter > MathF.Min(far.X, MathF.Min(far.Y, far.Z))) return false;

        var axis = enter == near.X ? 0 : enter == near.Y ? 1 : 2;
        var side = line.Direction[axis] > 0f ? -1f : 1f;
        castHit.Distance = MathF.Max(0f, (side * half[axis] - line.Origin[axis]) / line.Direction[axis]);
        castHit.Normal[axis] = side;
        return true;
    }

    private static bool FindRound(in ConvexShape form, in Line line, ref CastHit castHit)
    {
        // Far away, the search is too coarse for a small solid; it starts near the solid's box.
        var start = line.Enter(form.GetBounds(Vector3.Zero, Quaternion.Identity).Grown(0.1f));
        if (float.IsPositiveInfinity(start)) return false;

        var origin = line.Origin + line.Direction * start;
        if (!NarrowPhase.RayCast(form, origin, line.Direction, out var way, out var normal) || way <= 0f) return false;

        castHit.Distance = start + way;
        castHit.Normal = form.Radius == 0f ? normal : form.GetRoundNormal(origin + line.Direction * way);
        return true;
    }

    /// <summary>Whether the way between two points of a mesh's own space leads into it.</summary>
    public static bool Enters(CollisionMesh mesh, Vector3 from, Vector3 to) => FindFront(mesh, from, to - from, end: 1f) != null;

    /// <summary>Where a line of a mesh's own space first meets a front side, in lengths of the line; null for a miss.</summary>
    /// <param name="margin">So far beside an edge it meets it as well.</param>
    public static float? FindFront(CollisionMesh mesh, Vector3 from, Vector3 way, float end, float margin = 0)
    {
        var visitor = new TriangleVisitor(mesh.Points, mesh.Corners, new Line(from, way, new Vector3(margin)), end, margin);
        mesh.Tree.Visit(visitor.Line, ref visitor);
        return visitor.Triangle >= 0 ? visitor.End : null;
    }

    /// <summary>The same for triangles that are different in each frame, and so in no order.</summary>
    public static float? FindFront(Vector3[] points, int[] corners, Vector3 from, Vector3 way, float end, float margin)
    {
        var visitor = new TriangleVisitor(points, corners, new Line(from, way), end, margin);
        for (var triangle = 0; triangle < corners.Length / 3; triangle++) visitor.Visit(triangle);
        return visitor.Triangle >= 0 ? visitor.End : null;
    }

    private static bool FindTriangle(in Solid solid, in Line line, float end, ref CastHit castHit)
    {
        var mesh = solid.Mesh!;
        var visitor = new TriangleVisitor(
            mesh.Points, mesh.Corners, new Line(line.Origin / solid.Scale, line.Direction / solid.Scale), end, margin: 0);
        mesh.Tree.Visit(visitor.Line, ref visitor);
        if (visitor.Triangle < 0) return false;

        castHit.Distance = visitor.End;
        castHit.Normal = (visitor.Normal / solid.Scale).Normalized();
        castHit.TextureCoordinate = mesh.GetTextureCoordinate(visitor.Triangle, visitor.TowardsB, visitor.TowardsC);
        return true;
    }

    private struct TriangleVisitor(Vector3[] points, int[] corners, Line line, float end, float margin) : ITriangleVisitor
    {
        public readonly Line Line = line;
        public int Triangle = -1;
        public float TowardsB, TowardsC;
        public Vector3 Normal;

        public float End { get; private set; } = end;

        public void Visit(int triangle)
        {
            var a = points[corners[3 * triangle]];
            var b = points[corners[3 * triangle + 1]];
            var c = points[corners[3 * triangle + 2]];
            if (margin > 0 && (Passes(a, b) || Passes(b, c) || Passes(c, a))) Triangle = triangle;

            var normal = Vector3.Cross(b - a, c - a);
            var slope = -Vector3.Dot(Line.Direction, normal);
            if (slope <= 0f) return;

            var from = Line.Origin - a;
            var distance = Vector3.Dot(from, normal) / slope;
            if (!(distance >= 0f) || distance > End) return;

            var across = Vector3.Cross(from, Line.Direction);
            var towardsB = Vector3.Dot(c - a, across) / slope;
            var towardsC = -Vector3.Dot(b - a, across) / slope;
            if (towardsB < -Seam || towardsC < -Seam || towardsB + towardsC > 1f + Seam) return;

            Triangle = triangle;
            End = distance;
            Normal = normal;
            TowardsB = towardsB;
            TowardsC = towardsC;
        }

        // Where the line comes nearest to an edge, and whether that is within the margin.
        private bool Passes(Vector3 a, Vector3 b)
        {
            var way = Line.Direction;
            var edge = b - a;
            var from = Line.Origin - a;
            var across = Vector3.Dot(way, edge);
            var length = Vector3.Dot(way, way);
            var slant = length * Vector3.Dot(edge, edge) - across * across;
            var share = slant > 0 ? (length * Vector3.Dot(edge, from) - across * Vector3.Dot(way, from)) / slant : 0;
            share = Math.Clamp(share, 0, 1);

            var distance = (across * share - Vector3.Dot(way, from)) / length;
            var aside = from + way * distance - edge * share;
            if (!(distance >= 0 && distance < End) || aside.LengthSquared() > margin * margin) return false;

            End = distance;
            return true;
        }
    }
}
