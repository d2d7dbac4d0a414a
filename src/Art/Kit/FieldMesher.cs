namespace Quorrin.Art.Kit;

/// <summary>Makes the skin of a field: one point in each grid cell that the surface passes, joined to its neighbours.</summary>
internal sealed class FieldMesher
{
    private const int Block = 4;

    private readonly Field _field;
    private readonly float _cell;
    private readonly Vector3 _origin;
    private readonly int _width, _height, _depth;
    private readonly float[] _values;

    public FieldMesher(Field field, float cell)
    {
        _field = field;
        _cell = cell;
        var bounds = field.Bounds.Grown(cell * 2);
        if (bounds.Size.Length() > 100) throw new ArgumentException("The body has no end; cut it with a field that has one.");

        _origin = bounds.Min;
        // Whole blocks, plus the last row of corners.
        _width = Steps(bounds.Size.X);
        _height = Steps(bounds.Size.Y);
        _depth = Steps(bounds.Size.Z);
        _values = new float[_width * _height * _depth];
    }

    private int Steps(float length) => ((int)MathF.Ceiling(length / _cell) / Block + 1) * Block + 1;

    public Mesh Make(int triangles)
    {
        Measure();
        var mesh = Skin();
        if (mesh.Triangles == 0) throw new ArgumentException("The body is empty, or smaller than a grid cell.");
        if (mesh.Triangles <= triangles) return mesh;

        Simplifier.Reduce(mesh, triangles);
        PullOntoSurface(mesh);
        return mesh;
    }

    private int Index(int x, int y, int z) => x + _width * (y + _height * z);

    private Vector3 Point(float x, float y, float z) => _origin + new Vector3(x, y, z) * _cell;

    /// <summary>Fills in the distances. Blocks far from the surface take one measure for all, which saves most of the work.</summary>
    private void Measure() => Parallel.For(0, (_depth - 1) / Block, slab =>
    {
        const float Half = Block / 2f;
        // Distances of stretched bodies are not exact, so a block has to lie clearly off the surface.
        var clear = Half * MathF.Sqrt(3) * _cell * 1.7f;
        var z = slab * Block;
        for (var y = 0; y < _height - 1; y += Block)
            for (var x = 0; x < _width - 1; x += Block)
            {
                var middle = _field.At(Point(x + Half, y + Half, z + Half));
                MeasureBlock(x, y, z, MathF.Abs(middle) > clear ? middle : null);
            }
    });

    private void MeasureBlock(int x0, int y0, int z0, float? same)
    {
        // The last row of a block belongs to the next one, except at the end of the grid.
        var x1 = End(x0, _width);
        var y1 = End(y0, _height);
        var z1 = End(z0, _depth);
        for (var z = z0; z < z1; z++)
            for (var y = y0; y < y1; y++)
                for (var x = x0; x < x1; x++) _values[Index(x, y, z)] = same ?? _field.At(Point(x, y, z));

        static int End(int start, int size) => start + Block == size - 1 ? size : start + Block;
    }

    private Mesh Skin()
    {
        var mesh = new Mesh();
        var places = PlacePoints(mesh);
        PullOntoSurface(mesh);

        for (var z = 1; z < _depth - 1; z++)
            for (var y = 1; y < _height - 1; y++)
                for (var x = 1; x < _width - 1; x++)
                {
                    var inside = _values[Index(x, y, z)] < 0;
                    if (inside != _values[Index(x + 1, y, z)] < 0)
                        Quad(inside, Index(x, y - 1, z - 1), Index(x, y, z - 1), Index(x, y, z), Index(x, y - 1, z));
                    if (inside != _values[Index(x, y + 1, z)] < 0)
                        Quad(!inside, Index(x - 1, y, z - 1), Index(x, y, z - 1), Index(x, y, z), Index(x - 1, y, z));
                    if (inside != _values[Index(x, y, z + 1)] < 0)
                        Quad(inside, Index(x - 1, y - 1, z), Index(x, y - 1, z), Index(x, y, z), Index(x - 1, y, z));
                }

        return mesh;

        // Normals cannot tell what is outside where two sides of a thin body lie in one cell.
        void Quad(bool isForward, int a, int b, int c, int d)
        {
            if (!isForward) (b, d) = (d, b);
            mesh.AddQuadAsIs(places[a], places[b], places[c], places[d]);
        }
    }

    /// <summary>Puts one point into each cell with corners on both sides, in the middle of where its edges pass the surface.</summary>
    private int[] PlacePoints(Mesh mesh)
    {
        var places = new int[_values.Length];
        Span<float> corners = stackalloc float[8];
        for (var z = 0; z < _depth - 1; z++)
            for (var y = 0; y < _height - 1; y++)
                for (var x = 0; x < _width - 1; x++)
                {
                    var inside = 0;
                    for (var i = 0; i < 8; i++)
                    {
                        corners[i] = _values[Index(x + (i & 1), y + (i >> 1 & 1), z + (i >> 2))];
                        if (corners[i] < 0) inside++;
                    }

                    if (inside is 0 or 8) continue;

                    var at = new Vector3(x, y, z) + MiddleOfCrossings(corners);
                    places[Index(x, y, z)] = mesh.AddVertex(Point(at.X, at.Y, at.Z), Vector3.UnitY);
                }

        return places;
    }

    private static Vector3 MiddleOfCrossings(ReadOnlySpan<float> corners)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var i = 0; i < 8; i++)
            for (var bit = 1; bit < 8; bit <<= 1)
            {
                var j = i | bit;
                if (j == i || corners[i] < 0 == corners[j] < 0) continue;

                sum += Vector3.Lerp(Corner(i), Corner(j), corners[i] / (corners[i] - corners[j]));
                count++;
            }

        return sum / count;

        static Vector3 Corner(int i) => new(i & 1, i >> 1 & 1, i >> 2);
    }

    private void PullOntoSurface(Mesh mesh)
    {
        var reach = _cell * 0.25f;
        var most = _cell * 0.5f;
        var vertices = mesh.Vertices.ToArray();
        Parallel.For(0, vertices.Length, i =>
        {
            ref var vertex = ref vertices[i];
            for (var step = 0; step < 3; step++)
            {
                var distance = Math.Clamp(_field.At(vertex.Position), -most, most);
                vertex.Position -= _field.NormalAt(vertex.Position, reach) * distance * 0.9f;
            }

            vertex.Normal = _field.NormalAt(vertex.Position, reach);
        });
        for (var i = 0; i < vertices.Length; i++) mesh.Vertices[i] = vertices[i];
    }
}
