namespace Quorrin.Art.Kit;

/// <summary>
/// A soft body described by distance: below 0 inside, above 0 outside. Bodies flow into each other where they are
/// joined, and <see cref="ToMesh"/> gives them a skin.
/// </summary>
public sealed class Field
{
    private readonly Func<Vector3, float> _distance;

    /// <summary>A box around the body, which may be larger than needed.</summary>
    public Bounds Bounds { get; }

    public Field(Bounds bounds, Func<Vector3, float> distance)
    {
        Bounds = bounds;
        _distance = distance;
    }

    public float At(Vector3 point) => _distance(point);

    /// <summary>The way out of the body, felt over a small reach; a larger one smooths over small dents.</summary>
    public Vector3 NormalAt(Vector3 point, float reach = 0.004f)
    {
        // Four corners of a tetrahedron tell a slope as well as six points along the axes.
        var a = new Vector3(1, -1, -1);
        var b = new Vector3(-1, -1, 1);
        var c = new Vector3(-1, 1, -1);
        var d = new Vector3(1, 1, 1);
        var slope = a * At(point + a * reach) + b * At(point + b * reach) + c * At(point + c * reach) + d * At(point + d * reach);
        return slope.LengthSquared() > 0 ? Vector3.Normalize(slope) : Vector3.UnitY;
    }

    public static Field Ball(Vector3 center, float radius) =>
        new(Bounds.Around(center, new Vector3(radius)), p => Vector3.Distance(p, center) - radius);

    public static Field Egg(Vector3 center, Vector3 halfSize) => new(Bounds.Around(center, halfSize), p =>
    {
        var q = (p - center) / halfSize;
        var slope = (q / halfSize).Length();
        var k = q.Length();
        return slope < 1e-6f ? -MathF.Min(halfSize.X, MathF.Min(halfSize.Y, halfSize.Z)) : k * (k - 1) / slope;
    });

    /// <summary>A box with round edges.</summary>
    public static Field Block(Vector3 center, Vector3 halfSize, float round) => new(Bounds.Around(center, halfSize), p =>
    {
        var q = Vector3.Abs(p - center) - halfSize + new Vector3(round);
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - round;
    });

    /// <summary>A round cone: an arm, a leg, a finger.</summary>
    public static Field Limb(Vector3 from, Vector3 to, float fromRadius, float toRadius)
    {
        var way = to - from;
        var lengthSquared = way.LengthSquared();
        var bounds = Bounds.Around(from, new Vector3(fromRadius)).With(Bounds.Around(to, new Vector3(toRadius)));
        return new Field(bounds, p =>
        {
            var t = Math.Clamp(Vector3.Dot(p - from, way) / lengthSquared, 0, 1);
            return Vector3.Distance(p, from + way * t) - (fromRadius + (toRadius - fromRadius) * t);
        });
    }

    /// <summary>A ring that lies flat.</summary>
    public static Field Ring(Vector3 center, float radius, float thickness) =>
        new(Bounds.Around(center, new Vector3(radius + thickness, thickness, radius + thickness)), p =>
        {
            var q = p - center;
            return new Vector2(new Vector2(q.X, q.Z).Length() - radius, q.Y).Length() - thickness;
        });

    /// <summary>Everything below a height; for cutting.</summary>
    public static Field Below(float height) => Behind(new Vector3(0, height, 0), Vector3.UnitY);

    /// <summary>Everything above a height; for cutting.</summary>
    public static Field Above(float height) => Behind(new Vector3(0, height, 0), -Vector3.UnitY);

    /// <summary>Everything behind a plane through a point; for cutting.</summary>
    public static Field Behind(Vector3 point, Vector3 normal)
    {
        normal = Vector3.Normalize(normal);
        var bounds = Bounds.Around(point, new Vector3(1000));
        if (normal == Vector3.UnitY) bounds = bounds with { Max = bounds.Max with { Y = point.Y } };
        if (normal == -Vector3.UnitY) bounds = bounds with { Min = bounds.Min with { Y = point.Y } };
        return new Field(bounds, p => Vector3.Dot(p - point, normal));
    }

    /// <summary>Bodies that flow together over so many metres.</summary>
    public static Field Join(float blend, params Field[] bodies)
    {
        var bounds = bodies.Aggregate(Bounds.Empty, (sum, body) => sum.With(body.Bounds)).Grown(blend / 4);
        return new Field(bounds, p =>
        {
            var distance = bodies[0].At(p);
            for (var i = 1; i < bodies.Length; i++) distance = Min(distance, bodies[i].At(p), blend);
            return distance;
        });
    }

    /// <summary>What this body and all the others have in common, with edges this round.</summary>
    public Field Within(float blend, params Field[] others)
    {
        var bounds = others.Aggregate(Bounds, (sum, other) =>
            new Bounds(Vector3.Max(sum.Min, other.Bounds.Min), Vector3.Min(sum.Max, other.Bounds.Max)));
        return new Field(bounds, p =>
        {
            var distance = -At(p);
            foreach (var other in others) distance = Min(distance, -other.At(p), blend);
            return -distance;
        });
    }

    /// <summary>This body without the others.</summary>
    public Field Without(float blend, params Field[] others) => new(Bounds, p =>
    {
        var distance = -At(p);
        foreach (var other in others) distance = Min(distance, other.At(p), blend);
        return -distance;
    });

    public Field Grown(float by) => new(Bounds.Grown(by), p => At(p) - by);

    public Field Moved(Vector3 by) => new(new Bounds(Bounds.Min + by, Bounds.Max + by), p => At(p - by));

    /// <summary>Turned about the origin by degrees about z, then x, then y.</summary>
    public Field Turned(float x, float y, float z)
    {
        var rotation = Angles.FromEuler(x, y, z);
        var back = Quaternion.Conjugate(rotation);
        return new Field(Bounds.Transformed(Matrix4x4.CreateFromQuaternion(rotation)), p => At(Vector3.Transform(p, back)));
    }

    /// <summary>The right half (positive x) on both sides.</summary>
    public Field OnBothSides()
    {
        var reach = MathF.Max(MathF.Abs(Bounds.Min.X), MathF.Abs(Bounds.Max.X));
        var bounds = new Bounds(Bounds.Min with { X = -reach }, Bounds.Max with { X = reach });
        return new Field(bounds, p => At(p with { X = MathF.Abs(p.X) }));
    }

    /// <summary>Gives the body a skin: found on a grid of cells, reduced to so many triangles, pulled back onto the surface.</summary>
    public Mesh ToMesh(float cell, int triangles) =>
        Detail.IsFar
            ? new FieldMesher(this, cell * 1.35f).Make((int)(triangles * Detail.Share))
            : new FieldMesher(this, cell).Make(triangles);

    /// <summary>The smaller of two numbers, rounded off where they are nearly equal.</summary>
    public static float Min(float a, float b, float blend)
    {
        if (blend <= 0) return MathF.Min(a, b);

        var near = MathF.Max(blend - MathF.Abs(a - b), 0) / blend;
        return MathF.Min(a, b) - near * near * blend * 0.25f;
    }
}
