namespace Quorrin.Art.Kit;

/// <summary>
/// Painted triangles. Space is left-handed (x right, y up, z forward) and triangles are clockwise seen from the front.
/// Methods change the mesh and return it, so that a shape reads from its making to its place.
/// </summary>
public sealed class Mesh
{
    public List<Vertex> Vertices { get; private set; } = [];

    /// <summary>Three places in <see cref="Vertices"/> for each triangle.</summary>
    public List<int> Corners { get; private set; } = [];

    public int Triangles => Corners.Count / 3;

    public static Mesh Of(params IEnumerable<Mesh> parts)
    {
        var mesh = new Mesh();
        foreach (var part in parts) mesh.Add(part);
        return mesh;
    }

    public Mesh Add(Mesh other)
    {
        var first = Vertices.Count;
        Vertices.AddRange(other.Vertices);
        foreach (var corner in other.Corners) Corners.Add(first + corner);
        return this;
    }

    public Mesh Copy() => new() { Vertices = [.. Vertices], Corners = [.. Corners] };

    /// <summary>Takes over the triangles of another mesh, which may no longer be used.</summary>
    public Mesh Become(Mesh other)
    {
        Vertices = other.Vertices;
        Corners = other.Corners;
        return this;
    }

    public int AddVertex(Vector3 position, Vector3 normal, float bevel = 0)
    {
        Vertices.Add(new Vertex(position, normal, bevel));
        return Vertices.Count - 1;
    }

    /// <summary>Adds a triangle that faces the way its normals point, whatever the order of its corners.</summary>
    public void AddTriangle(int a, int b, int c)
    {
        var face = Vector3.Cross(Vertices[b].Position - Vertices[a].Position, Vertices[c].Position - Vertices[a].Position);
        if (face.LengthSquared() < 1e-16f) return;

        var wanted = Vertices[a].Normal + Vertices[b].Normal + Vertices[c].Normal;
        Corners.AddRange(Vector3.Dot(face, wanted) < 0 ? [a, c, b] : [a, b, c]);
    }

    /// <summary>Adds four corners in a ring as two triangles, divided along the shorter way.</summary>
    public void AddQuad(int a, int b, int c, int d)
    {
        if (Distance(a, c) <= Distance(b, d))
        {
            AddTriangle(a, b, c);
            AddTriangle(a, c, d);
        }
        else
        {
            AddTriangle(a, b, d);
            AddTriangle(b, c, d);
        }
    }

    /// <summary>
    /// Adds a triangle in the order of its corners: clockwise seen from the front. It is left out when two of them are one
    /// point; a thin one stays, or it would leave a gap.
    /// </summary>
    internal void AddTriangleAsIs(int a, int b, int c)
    {
        const float SamePoint = 1e-12f;
        if (Distance(a, b) > SamePoint && Distance(b, c) > SamePoint && Distance(c, a) > SamePoint) Corners.AddRange([a, b, c]);
    }

    internal void AddQuadAsIs(int a, int b, int c, int d)
    {
        if (Distance(a, c) > Distance(b, d)) (a, b, c, d) = (b, c, d, a);
        AddTriangleAsIs(a, b, c);
        AddTriangleAsIs(a, c, d);
    }

    /// <summary>Cubic metres within a closed mesh; negative when it is inside out.</summary>
    public float Volume()
    {
        var sum = 0f;
        for (var i = 0; i < Triangles; i++)
        {
            var (a, b, c) = Points(i);
            sum += Vector3.Dot(a, Vector3.Cross(b, c));
        }

        return sum / 6;
    }

    private float Distance(int a, int b) => Vector3.DistanceSquared(Vertices[a].Position, Vertices[b].Position);

    public Mesh Each(Func<Vertex, Vertex> change)
    {
        for (var i = 0; i < Vertices.Count; i++) Vertices[i] = change(Vertices[i]);
        return this;
    }

    public Mesh Move(float x, float y, float z) => Move(new Vector3(x, y, z));

    public Mesh Move(Vector3 by) => Each(v =>
    {
        v.Position += by;
        return v;
    });

    /// <summary>Turns by degrees about z, then x, then y.</summary>
    public Mesh Turn(float x, float y, float z) => Transform(Matrix4x4.CreateFromQuaternion(Angles.FromEuler(x, y, z)));

    /// <summary>Turns like <see cref="Turn(float, float, float)"/>, but about a point.</summary>
    public Mesh TurnAbout(Vector3 point, float x, float y, float z) => Move(-point).Turn(x, y, z).Move(point);

    public Mesh Scale(float by) => Scale(by, by, by);

    public Mesh Scale(float x, float y, float z) => Transform(Matrix4x4.CreateScale(x, y, z));

    /// <summary>The same on the other side: left becomes right.</summary>
    public Mesh Mirror() => Scale(-1, 1, 1);

    /// <summary>Adds the mirror image, for things made as one half.</summary>
    public Mesh WithMirror() => Add(Copy().Mirror());

    public Mesh Transform(Matrix4x4 matrix)
    {
        if (!Matrix4x4.Invert(matrix, out var inverse))
            throw new ArgumentException("A mesh cannot be pressed flat; scale each way by more than 0.");

        var forNormals = Matrix4x4.Transpose(inverse);
        Each(v =>
        {
            v.Position = Vector3.Transform(v.Position, matrix);
            v.Normal = Vector3.TransformNormal(v.Normal, forNormals).Normalized();
            return v;
        });
        return matrix.GetDeterminant() < 0 ? TurnInsideOut() : this;
    }

    internal Mesh TurnInsideOut()
    {
        for (var i = 0; i < Corners.Count; i += 3) (Corners[i + 1], Corners[i + 2]) = (Corners[i + 2], Corners[i + 1]);
        return this;
    }

    /// <summary>Bends every point to another place; normals follow.</summary>
    public Mesh Bend(Func<Vector3, Vector3> place)
    {
        const float Step = 0.001f;
        return Each(v =>
        {
            var (side, up) = Directions.Across(v.Normal);
            var at = place(v.Position);
            v.Normal = Vector3.Cross((place(v.Position + side * Step) - at) / Step, (place(v.Position + up * Step) - at) / Step)
                .Normalized();
            v.Position = at;
            return v;
        });
    }

    public Bounds GetBounds()
    {
        var bounds = Bounds.Empty;
        foreach (var vertex in Vertices) bounds = bounds.With(vertex.Position);
        return bounds;
    }

    /// <summary>The three corners of a triangle.</summary>
    public (Vector3 A, Vector3 B, Vector3 C) Points(int triangle) => (
        Vertices[Corners[triangle * 3]].Position,
        Vertices[Corners[triangle * 3 + 1]].Position,
        Vertices[Corners[triangle * 3 + 2]].Position);

    public Vector3 MiddleOf(int triangle)
    {
        var (a, b, c) = Points(triangle);
        return (a + b + c) / 3;
    }

    public Vector3 FaceNormal(int triangle)
    {
        var cross = FaceCross(triangle);
        return cross.LengthSquared() > 0 ? Vector3.Normalize(cross) : Vector3.Zero;
    }

    public float FaceArea(int triangle) => FaceCross(triangle).Length() / 2;

    private Vector3 FaceCross(int triangle)
    {
        var (a, b, c) = Points(triangle);
        return Vector3.Cross(b - a, c - a);
    }
}
