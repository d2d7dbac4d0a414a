/*
 * Splits a mesh in two by the sign of a region function, measured once at each vertex. Whole
 * triangles are copied to the side they lie on, and mixed ones are divided where their edges pass
 * the border. Each side is a mesh with its own vertex numbers, so a vertex of the source may have
 * a place in both. Only corners decide, so a region that lies wholly within a triangle leaves it
 * undivided.
 */
namespace Quorrin.Art.Kit;

/// <summary>Divides meshes along the border of a region.</summary>
public static class Cutting
{
    /// <summary>Takes out the part where the region is below 0 and returns it. The rest stays.</summary>
    public static Mesh Cut(this Mesh mesh, Func<Vector3, float> region)
    {
        // The knife does all its work in its constructor, so the source has been read to the end
        // before Become changes it.
        var cut = new Knife(mesh, region);
        mesh.Become(cut.Outside);
        return cut.Inside;
    }

    /// <summary>One cut: sorts triangles to either side and divides those on the border.</summary>
    private sealed class Knife
    {
        private readonly Mesh _mesh;
        private readonly Func<Vector3, float> _region;
        private readonly float[] _values;
        /// <summary>
        /// New index of each source vertex on this side, or -1 until a triangle there first needs
        /// it; vertices that no triangle uses are left out.
        /// </summary>
        private readonly int[] _placeInside;
        private readonly int[] _placeOutside;
        /// <summary>
        /// Keyed by the inside vertex, then the outside one, so that triangles sharing an edge also
        /// share its new corner.
        /// </summary>
        private readonly Dictionary<(int, int), (int Inside, int Outside)> _crossings = [];

        public Mesh Inside { get; } = new();
        public Mesh Outside { get; } = new();

        public Knife(Mesh mesh, Func<Vector3, float> region)
        {
            _mesh = mesh;
            _region = region;
            _values = [.. mesh.Vertices.Select(v => NotZero(region(v.Position)))];
            _placeInside = Enumerable.Repeat(-1, _values.Length).ToArray();
            _placeOutside = [.. _placeInside];

            for (var i = 0; i < mesh.Corners.Count; i += 3) Sort(mesh.Corners[i], mesh.Corners[i + 1], mesh.Corners[i + 2]);
        }

        // A corner exactly on the border would make triangles without a surface.
        private static float NotZero(float value) => MathF.Abs(value) < 1e-6f ? 1e-6f : value;

        private bool IsIn(int vertex) => _values[vertex] < 0;

        private void Sort(int a, int b, int c)
        {
            var count = (IsIn(a) ? 1 : 0) + (IsIn(b) ? 1 : 0) + (IsIn(c) ? 1 : 0);
            if (count == 3) Inside.Corners.AddRange([In(a), In(b), In(c)]);
            else if (count == 0) Outside.Corners.AddRange([Out(a), Out(b), Out(c)]);
            else Divide(a, b, c, aloneIsIn: count == 1);
        }

        /// <summary>
        /// Turns the corners in a circle, which keeps the winding, until the one without a partner
        /// on its side comes first. With only b inside, (a, b, c) becomes (b, c, a). That corner
        /// keeps one triangle; the other side's four-cornered rest becomes two. Needs corners on
        /// both sides, or the loop would not end.
        /// </summary>
        private void Divide(int alone, int b, int c, bool aloneIsIn)
        {
            while (IsIn(alone) != aloneIsIn) (alone, b, c) = (b, c, alone);

            var toB = Cross(alone, b);
            var toC = Cross(alone, c);
            if (aloneIsIn)
            {
                Inside.Corners.AddRange([In(alone), toB.Inside, toC.Inside]);
                Outside.Corners.AddRange([toB.Outside, Out(b), Out(c), toB.Outside, Out(c), toC.Outside]);
            }
            else
            {
                Outside.Corners.AddRange([Out(alone), toB.Outside, toC.Outside]);
                Inside.Corners.AddRange([toB.Inside, In(b), In(c), toB.Inside, In(c), toC.Inside]);
            }
        }

        private int In(int vertex) => Place(vertex, _placeInside, Inside);
        private int Out(int vertex) => Place(vertex, _placeOutside, Outside);

        private int Place(int vertex, int[] places, Mesh side)
        {
            if (places[vertex] >= 0) return places[vertex];

            side.Vertices.Add(_mesh.Vertices[vertex]);
            return places[vertex] = side.Vertices.Count - 1;
        }

        /// <summary>Where an edge passes the border, found by halving; both sides get a corner there.</summary>
        private (int Inside, int Outside) Cross(int a, int b)
        {
            // Starts from the inside end whichever way the triangle runs, which gives one key per
            // edge and lets low stay inside and high outside.
            if (!IsIn(a)) (a, b) = (b, a);
            if (_crossings.TryGetValue((a, b), out var found)) return found;

            var (from, to) = (_mesh.Vertices[a], _mesh.Vertices[b]);
            float low = 0, high = 1;
            // Fourteen halvings leave 1/16384 of the edge, and its middle is at most half of that
            // from a crossing.
            for (var i = 0; i < 14; i++)
            {
                var middle = (low + high) / 2;
                if (_region(Vector3.Lerp(from.Position, to.Position, middle)) < 0) low = middle;
                else high = middle;
            }

            var corner = Vertex.Between(from, to, (low + high) / 2);
            Inside.Vertices.Add(corner);
            Outside.Vertices.Add(corner);
            return _crossings[(a, b)] = (Inside.Vertices.Count - 1, Outside.Vertices.Count - 1);
        }
    }
}
