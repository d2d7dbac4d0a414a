/*
 * Builds a box around the origin from a smaller inner box, pushing its corners out by the bevel
 * along each normal. Make adds faces, edges and corners to one shared mesh; they use the same
 * inner corners and angles, so their borders meet. Call Make once per maker, as a second call
 * would add the box again.
 */
namespace Quorrin.Art.Kit;

/// <summary>Puts a bevelled box together: six faces, twelve edges, eight corners.</summary>
internal sealed class BoxMaker
{
    private readonly Mesh _mesh = new();
    private readonly Vector3 _inner;
    private readonly float _bevel;
    private readonly int _steps;
    private readonly float _edge;

    public BoxMaker(Vector3 size, float bevel, int steps)
    {
        var thinnest = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        // Keeps the inner box from vanishing: a thinnest side of 1 stops the bevel at 0.499 and
        // leaves a half size of 0.001.
        _bevel = MathF.Min(bevel, thinnest * 0.499f);
        _inner = size / 2 - new Vector3(_bevel);
        _steps = steps;
        _edge = steps == 1 ? 1 : 0;   // cushions are not carved, so they have no light edges
    }

    public Mesh Make()
    {
        for (var axis = 0; axis < 3; axis++)
        {
            AddFace(axis, 1);
            AddFace(axis, -1);
        }

        if (_bevel <= 0) return _mesh;

        for (var axis = 0; axis < 3; axis++)
            foreach (var (p, q) in Signs()) AddEdge(axis, p, q);
        foreach (var (x, y) in Signs())
        {
            AddCorner(new Vector3(x, y, 1));
            AddCorner(new Vector3(x, y, -1));
        }

        return _mesh;
    }

    /// <summary>
    /// Goes round the square, so that the four corners make a quad that does not cross itself.
    /// </summary>
    private static (int, int)[] Signs() => [(-1, -1), (1, -1), (1, 1), (-1, 1)];

    private static Vector3 Axis(int axis) => (axis % 3) switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ };

    private void AddFace(int axis, int side)
    {
        var normal = Axis(axis) * side;
        var corners = Signs().Select(s =>
            _mesh.AddVertex((Axis(axis + 1) * s.Item1 + Axis(axis + 2) * s.Item2 + normal) * _inner + normal * _bevel, normal)).ToArray();
        _mesh.AddQuad(corners[0], corners[1], corners[2], corners[3]);
    }

    private void AddEdge(int axis, int p, int q)
    {
        var along = Axis(axis);
        var a = Axis(axis + 1) * p;
        var b = Axis(axis + 2) * q;
        var last = (-1, -1);
        for (var i = 0; i <= _steps; i++)
        {
            // Turns from a at 0 degrees to b at 90, so the outer rows lie on the borders of two
            // faces. Steps must be at least 1.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 / _steps);
            var normal = a * cos + b * sin;
            var row = (
                _mesh.AddVertex((a + b - along) * _inner + normal * _bevel, normal, _edge),
                _mesh.AddVertex((a + b + along) * _inner + normal * _bevel, normal, _edge));
            if (i > 0) _mesh.AddQuad(last.Item1, last.Item2, row.Item2, row.Item1);
            last = row;
        }
    }

    private void AddCorner(Vector3 signs)
    {
        for (var i = 0; i < _steps; i++)
            for (var j = 0; j < _steps - i; j++)
            {
                _mesh.AddTriangle(Point(i, j), Point(i + 1, j), Point(i, j + 1));
                if (j < _steps - i - 1) _mesh.AddTriangle(Point(i + 1, j), Point(i + 1, j + 1), Point(i, j + 1));
            }

        int Point(int i, int j)
        {
            var quarter = MathF.PI / 2 / _steps;
            // Where one count is 0, the other two sines match the sine and cosine in AddEdge: with
            // 2 steps, Point(1, 1) lies at 45 degrees, like an edge's middle row.
            var normal = new Vector3(MathF.Sin(i * quarter), MathF.Sin(j * quarter), MathF.Sin((_steps - i - j) * quarter));
            normal = normal.Normalized() * signs;
            return _mesh.AddVertex(signs * _inner + normal * _bevel, normal, _edge);
        }
    }
}
