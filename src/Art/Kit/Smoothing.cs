namespace Quorrin.Art.Kit;

/// <summary>Normals and fineness of meshes.</summary>
public static class Smoothing
{
    /// <summary>
    /// Works out normals from the triangles. Faces that meet at less than an angle share theirs; sharper edges stay edges.
    /// </summary>
    public static Mesh Smooth(this Mesh mesh, float degrees = 40)
    {
        var least = MathF.Cos(degrees * Angles.ToRadians);
        var faces = Enumerable.Range(0, mesh.Triangles).Select(mesh.FaceNormal).ToArray();
        var around = FacesAround(mesh);

        var result = new Mesh();
        var known = new Dictionary<(int, int, int, int), int>();
        for (var i = 0; i < mesh.Corners.Count; i++)
        {
            var vertex = mesh.Vertices[mesh.Corners[i]];
            var sum = Vector3.Zero;
            foreach (var (face, weight) in around[Rounded(vertex.Position, 1e-4f)])
                if (Vector3.Dot(faces[face], faces[i / 3]) > least) sum += faces[face] * weight;
            vertex.Normal = sum.Normalized();

            var (x, y, z) = Rounded(vertex.Normal, 0.002f);
            if (!known.TryGetValue((mesh.Corners[i], x, y, z), out var place))
            {
                place = result.Vertices.Count;
                known[(mesh.Corners[i], x, y, z)] = place;
                result.Vertices.Add(vertex);
            }

            result.Corners.Add(place);
        }

        return mesh.Become(result);
    }

    /// <summary>For each point the triangles that meet there, each with its angle as weight.</summary>
    private static Dictionary<(int, int, int), List<(int Face, float Weight)>> FacesAround(Mesh mesh)
    {
        var around = new Dictionary<(int, int, int), List<(int, float)>>();
        for (var i = 0; i < mesh.Triangles; i++)
        {
            var (a, b, c) = mesh.Points(i);
            Note(a, b, c, i);
            Note(b, c, a, i);
            Note(c, a, b, i);
        }

        return around;

        void Note(Vector3 at, Vector3 next, Vector3 last, int face)
        {
            var angle = MathF.Acos(Math.Clamp(Vector3.Dot((next - at).Normalized(), (last - at).Normalized()), -1, 1));
            var key = Rounded(at, 1e-4f);
            if (!around.TryGetValue(key, out var list))
            {
                list = [];
                around[key] = list;
            }

            list.Add((face, angle));
        }
    }

    /// <summary>The same three numbers for points that are nearly one.</summary>
    internal static (int X, int Y, int Z) Rounded(Vector3 point, float step) =>
        ((int)MathF.Round(point.X / step), (int)MathF.Round(point.Y / step), (int)MathF.Round(point.Z / step));

    /// <summary>
    /// Leaves so many triangles, where they are needed most. Colour borders and hard edges stay, so paint first. Bones
    /// come after, since neighbours that bend differently would tear.
    /// </summary>
    public static Mesh Reduce(this Mesh mesh, int triangles)
    {
        Simplifier.Reduce(mesh, Detail.IsFar ? (int)(triangles * Detail.Share) : triangles);
        return mesh;
    }

    /// <summary>Divides triangles until no edge is longer than this, for surfaces that are bent or painted in soft runs.</summary>
    public static Mesh Refine(this Mesh mesh, float longest)
    {
        for (var round = 0; round < 8; round++)
            if (!DivideLongEdges(mesh, longest)) break;
        return mesh;
    }

    private static bool DivideLongEdges(Mesh mesh, float longest)
    {
        var corners = new List<int>();
        var middles = new Dictionary<(int, int), int>();
        var any = false;
        for (var i = 0; i < mesh.Corners.Count; i += 3)
        {
            var a = mesh.Corners[i];
            var b = mesh.Corners[i + 1];
            var c = mesh.Corners[i + 2];
            // The longest edge comes first. Both of its triangles divide it at the same point, which leaves no gap.
            while (Length(a, b) < MathF.Max(Length(b, c), Length(c, a))) (a, b, c) = (b, c, a);

            var ab = Middle(a, b);
            var bc = Middle(b, c);
            var ca = Middle(c, a);
            if (ab < 0) corners.AddRange([a, b, c]);
            else if (bc >= 0 && ca >= 0) corners.AddRange([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
            else if (bc >= 0) corners.AddRange([a, ab, c, ab, bc, c, ab, b, bc]);
            else if (ca >= 0) corners.AddRange([a, ab, ca, ab, b, ca, b, c, ca]);
            else corners.AddRange([a, ab, c, ab, b, c]);
        }

        mesh.Corners.Clear();
        mesh.Corners.AddRange(corners);
        return any;

        float Length(int a, int b) => Vector3.Distance(mesh.Vertices[a].Position, mesh.Vertices[b].Position);

        int Middle(int a, int b)
        {
            if (Length(a, b) <= longest) return -1;

            any = true;
            var edge = a < b ? (a, b) : (b, a);
            if (middles.TryGetValue(edge, out var middle)) return middle;

            mesh.Vertices.Add(Vertex.Between(mesh.Vertices[a], mesh.Vertices[b], 0.5f));
            return middles[edge] = mesh.Vertices.Count - 1;
        }
    }
}
