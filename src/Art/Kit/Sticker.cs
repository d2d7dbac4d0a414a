namespace Quorrin.Art.Kit;

/// <summary>
/// Lays thin painted plates onto a body: eyes, mouths, spots, buttons. Shapes are drawn on a flat sheet in front of the
/// body and pressed straight back onto the skin. On the front of a face x and y of the sheet are those of the body.
/// </summary>
public sealed class Sticker
{
    private readonly Field _body;
    private readonly Vector3 _origin;
    private readonly Vector3 _right;
    private readonly Vector3 _up;
    private readonly Vector3 _inwards;

    /// <summary>A sheet at a place outside the body that faces a way (z is forward, so a face has its sheet at +z).</summary>
    public Sticker(Field body, Vector3 origin, Vector3 facing)
    {
        _body = body;
        _origin = origin;
        _inwards = -facing.Normalized();
        _right = Vector3.Cross(Vector3.UnitY, facing).Normalized();
        _up = Vector3.Cross(facing, _right).Normalized();
    }

    /// <summary>The front of a head or body, drawn with the x and y of the body itself.</summary>
    public static Sticker Front(Field body) => new(body, new Vector3(0, 0, body.Bounds.Max.Z + 0.02f), Vector3.UnitZ);

    /// <summary>Where a point of the sheet touches the body, lifted off the skin.</summary>
    public (Vector3 Point, Vector3 Normal) Press(Vector2 at, float lift)
    {
        var point = _origin + _right * at.X + _up * at.Y;
        for (var i = 0; i < 40; i++) point += _inwards * _body.At(point) * 0.9f;

        var normal = _body.NormalAt(point, 0.012f);
        return (point + normal * lift, normal);
    }

    public Mesh Plate(Vector2[] outline, float lift, Color color, Finish finish = default)
    {
        var mesh = new Mesh();
        var middle = Add(mesh, outline.Aggregate(Vector2.Zero, (sum, p) => sum + p) / outline.Length, lift);
        var rim = outline.Select(p => Add(mesh, p, lift)).ToArray();
        for (var i = 0; i < rim.Length; i++) mesh.AddTriangle(middle, rim[i], rim[(i + 1) % rim.Length]);
        return mesh.Paint(color).Coat(finish);
    }

    public Mesh Dot(float x, float y, float halfWidth, float halfHeight, float lift, Color color, Finish finish = default) =>
        Plate(Outline.Ellipse(14, halfWidth, halfHeight, x, y), lift, color, finish);

    /// <summary>A brush stroke through points, thinner at its ends.</summary>
    public Mesh Stroke(float halfWidth, float lift, Color color, params (float X, float Y)[] points)
    {
        var mesh = new Mesh();
        var way = Curve.Through(5, [.. points.Select(p => (new Vector3(p.X, p.Y, 0), 0f))]);
        var last = (-1, -1);
        for (var i = 0; i < way.Length; i++)
        {
            var along = (way[Math.Min(way.Length - 1, i + 1)].Point - way[Math.Max(0, i - 1)].Point).Normalized();
            var fromMiddle = MathF.Abs(2f * i / (way.Length - 1) - 1);
            var across = new Vector2(-along.Y, along.X) * halfWidth * MathF.Sqrt(MathF.Max(0.12f, 1 - MathF.Pow(fromMiddle, 4)));
            var middle = new Vector2(way[i].Point.X, way[i].Point.Y);

            var row = (Add(mesh, middle + across, lift), Add(mesh, middle - across, lift));
            if (i > 0) mesh.AddQuad(last.Item1, row.Item1, row.Item2, last.Item2);
            last = row;
        }

        return mesh.Paint(color);
    }

    private int Add(Mesh mesh, Vector2 at, float lift)
    {
        var (point, normal) = Press(at, lift);
        return mesh.AddVertex(point, normal);
    }
}
