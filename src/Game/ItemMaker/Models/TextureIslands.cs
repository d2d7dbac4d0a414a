using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>
/// The connected pieces in which a surface lies on its texture. Neighbours on the texture are strangers on the model, and the other way
/// round: a mark has to stop at the edge of its island, and go on in the islands across the seam.
/// </summary>
public sealed class TextureIslands
{
    // Half the gap that the workshop leaves between two islands.
    private const float Margin = 0.002f;

    // A mark folds round the edge of a box, but not onto the other side of a brim.
    private const float MinFacing = -0.2f;

    // On an even steeper sliver a mark would shrink to a line for its neighbours.
    private const float NarrowestFit = 0.3f;

    // Metres.
    private const float FrameSide = 0.1f;

    private readonly Rect[] _islands;
    private readonly Face[] _faces;
    private readonly Seam[] _seams;

    // What the mark of the moment reaches, by island.
    private readonly Reached[] _reached;

    // On surfaces that lie flat in the layout, which has one scale.
    private readonly float _metresPerUnit;

    public TextureIslands(IReadOnlyList<Mesh> meshes)
    {
        var parents = new Dictionary<Vector2, Vector2>();
        foreach (var mesh in meshes)
            for (var i = 0; i < mesh.Indices.Length; i++)
                parents[RootOf(parents, mesh.TextureSpots[mesh.Indices[i]])] = RootOf(parents, mesh.TextureSpots[mesh.Indices[i - i % 3]]);

        var groups = parents.Keys.ToList().GroupBy(spot => RootOf(parents, spot)).ToList();
        var islandOf = groups.Index().ToDictionary(group => group.Item.Key, group => group.Index);
        _islands = [.. groups.Select(spots => Rect.Between(spots.Aggregate(Vector2.Min), spots.Aggregate(Vector2.Max)).Grown(Margin))];
        _reached = new Reached[_islands.Length];
        _faces =
        [
            .. from mesh in meshes
               from corners in mesh.Indices.Chunk(3)
               let face = new Face(mesh, corners, islandOf[RootOf(parents, mesh.TextureSpots[corners[0]])])
               where face.HasArea
               select face,
        ];
        _metresPerUnit = _faces.Select(static face => face.MinMetresPerUnit).Order().ElementAtOrDefault(_faces.Length / 2);
        _seams = [.. FindEdges().Concat(FindCuts()).SelectMany(meeting => meeting.BothWays())];
    }

    /// <summary>The island at a texture coordinate; empty where no surface lies.</summary>
    public Rect Around(Vector2 spot)
    {
        var around = default(Rect);
        foreach (var island in _islands)
            if (island.Contains(spot)) around = around.With(island);
        return around;
    }

    /// <summary>What keeps a mark from being stretched there: the layout looks at slopes from above and leaves little room.</summary>
    public MarkFit FitAt(Vector2 spot) => FaceAt(spot) is { } face ? face.Fit(_metresPerUnit) : MarkFit.None;

    /// <summary>The other islands that a round mark reaches over the surface. All in texture coordinates.</summary>
    public void FindAcrossSeams(Vector2 spot, float radius, List<IslandPatch> into)
    {
        into.Clear();
        if (FaceAt(spot) is not { } source) return;

        Array.Fill(_reached, Reached.Not);
        _reached[source.Island] = new Reached(0, 0, Matrix3x2.Identity);
        var center = source.ToModel(spot);
        for (var seams = 1; TryCross(seams, center, source.Normal, radius * _metresPerUnit); seams++) { }

        var own = Around(spot);
        for (var i = 0; i < _islands.Length; i++)
            if (_reached[i] != Reached.Not && !own.Contains(_islands[i].Center))
                into.Add(new IslandPatch(_islands[i], _reached[i].FromSource));
    }

    // Union-find with path halving.
    private static Vector2 RootOf(Dictionary<Vector2, Vector2> parents, Vector2 spot)
    {
        parents.TryAdd(spot, spot);
        while (parents[spot] != spot)
        {
            parents[spot] = parents[parents[spot]];
            spot = parents[spot];
        }

        return spot;
    }

    private Face? FaceAt(Vector2 spot)
    {
        foreach (var face in _faces)
            if (face.Contains(spot)) return face;
        return null;
    }

    /// <summary>Where faces of two islands share an edge of the model.</summary>
    private List<Meeting> FindEdges()
    {
        var found = new List<Meeting>();
        var edges = new Dictionary<(Vector3, Vector3), Face>();
        foreach (var face in _faces)
            for (var side = 0; side < 3; side++)
            {
                var (from, to) = face.Edge(side);
                edges[(Rounded(from), Rounded(to))] = face;

                // Neighbours go along their edge in opposite directions.
                if (edges.TryGetValue((Rounded(to), Rounded(from)), out var other) && other.Island != face.Island)
                    found.Add(new Meeting(face, other, from, to, face.Middle - from, other.Middle - from));
            }

        return found;

        static Vector3 Rounded(Vector3 point) => Vector3.Round(point * 1e4f);
    }

    /// <summary>Where one part of the model stands in another, as a pocket in its bag. They share no corners.</summary>
    private List<Meeting> FindCuts()
    {
        var found = new List<Meeting>();
        Face[] sorted = [.. _faces.OrderBy(face => face.Bounds.Min.X)];
        for (var i = 0; i < sorted.Length; i++)
            for (var j = i + 1; j < sorted.Length && sorted[j].Bounds.Min.X <= sorted[i].Bounds.Max.X; j++)
            {
                var (a, b) = (sorted[i], sorted[j]);

                // Of each face, one sees what lies outside of the other.
                if (a.Island != b.Island && a.TryCut(b, out var from, out var to))
                    found.Add(new Meeting(a, b, from, to, b.Normal, a.Normal));
            }

        return found;
    }

    /// <summary>Reaches the islands that are so many seams away, each over the nearest of its seams. False when there are none.</summary>
    private bool TryCross(int seams, Vector3 center, Vector3 normal, float reach)
    {
        var isFound = false;
        foreach (ref readonly var seam in _seams.AsSpan())
        {
            ref readonly var before = ref _reached[seam.From];
            ref var next = ref _reached[seam.To];
            if (before.Seams != seams - 1 || next.Seams < seams || Vector3.Dot(seam.Facing, normal) < MinFacing) continue;

            var distance = seam.DistanceTo(center);
            if (distance >= MathF.Min(reach, next.Distance)) continue;

            next = new Reached(seams, distance, before.FromSource * seam.Across);
            isFound = true;
        }

        return isFound;
    }

    /// <summary>How a mark gets to an island.</summary>
    /// <param name="Seams">That it crosses.</param>
    /// <param name="FromSource">Takes texture coordinates of the mark's own island to this one.</param>
    private readonly record struct Reached(int Seams, float Distance, Matrix3x2 FromSource)
    {
        public static readonly Reached Not = new(int.MaxValue, float.PositiveInfinity, default);
    }

    /// <summary>A line in which two faces meet.</summary>
    /// <param name="SeenOfA">On which side of the line that face is seen; so for the other one.</param>
    private readonly record struct Meeting(Face A, Face B, Vector3 From, Vector3 To, Vector3 SeenOfA, Vector3 SeenOfB)
    {
        public Seam[] BothWays()
        {
            var intoA = A.Across(To - From, SeenOfA);
            var intoB = B.Across(To - From, SeenOfB);
            return [new Seam(A, B, From, To, -intoA, intoB), new Seam(B, A, From, To, -intoB, intoA)];
        }
    }

    /// <summary>A line at which a mark goes on in another island.</summary>
    private readonly struct Seam
    {
        private readonly Vector3 _start, _line;

        public readonly int From, To;

        /// <summary>The normal behind it.</summary>
        public readonly Vector3 Facing;

        /// <summary>Between the islands' texture coordinates, as if the surface were unfolded there.</summary>
        public readonly Matrix3x2 Across;

        public Seam(Face before, Face behind, Vector3 start, Vector3 end, Vector3 leaving, Vector3 entering)
        {
            _start = start;
            _line = end - start;
            From = before.Island;
            To = behind.Island;
            Facing = behind.Normal;

            // Of the same length for every line, as the shortest are no more than rounding errors.
            var along = Vector3.Normalize(_line) * FrameSide;
            var source = FromTriangle(before.ToTexture(start), before.ToTexture(start + along), before.ToTexture(start + leaving));
            var target = FromTriangle(behind.ToTexture(start), behind.ToTexture(start + along), behind.ToTexture(start + entering));
            Matrix3x2.Invert(source, out var fromSource);
            Across = fromSource * target;
        }

        public float DistanceTo(Vector3 point)
        {
            var part = Math.Clamp(Vector3.Dot(point - _start, _line) / _line.LengthSquared(), 0, 1);
            return Vector3.Distance(point, _start + _line * part);
        }
    }

    private static Matrix3x2 FromTriangle(Vector2 a, Vector2 b, Vector2 c) =>
        new(b.X - a.X, b.Y - a.Y, c.X - a.X, c.Y - a.Y, a.X, a.Y);

    /// <summary>A triangle, on the model and on the texture.</summary>
    private sealed class Face
    {
        private const float Touching = 1e-5f;

        private readonly Vector3 _corner, _sideB, _sideC;

        // Between barycentric and texture coordinates.
        private readonly Matrix3x2 _toTexture, _fromTexture;

        public int Island { get; }
        public Vector3 Normal { get; }
        public Bounds Bounds { get; }
        public bool HasArea { get; }
        public Vector3 Middle => _corner + (_sideB + _sideC) / 3;
        public float MinMetresPerUnit { get; }

        // The direction on the texture, in degrees, in which a unit is longest on the model, and how long it is.
        private readonly float _slope, _maxMetresPerUnit;

        public Face(Mesh mesh, int[] corners, int island)
        {
            Island = island;
            _corner = mesh.Points[corners[0]];
            _sideB = mesh.Points[corners[1]] - _corner;
            _sideC = mesh.Points[corners[2]] - _corner;
            Bounds = Bounds.Of([_corner, _corner + _sideB, _corner + _sideC]);
            _toTexture = FromTriangle(mesh.TextureSpots[corners[0]], mesh.TextureSpots[corners[1]], mesh.TextureSpots[corners[2]]);

            var cross = Vector3.Cross(_sideB, _sideC);
            Normal = cross / cross.Length();
            HasArea = Matrix3x2.Invert(_toTexture, out _fromTexture) && cross.Length() > 1e-7f;
            if (!HasArea) return;

            // The eigenvalues and first eigenvector of the surface's metric.
            var alongU = _sideB * _fromTexture.M11 + _sideC * _fromTexture.M12;
            var alongV = _sideB * _fromTexture.M21 + _sideC * _fromTexture.M22;
            var mean = (alongU.LengthSquared() + alongV.LengthSquared()) / 2;
            var difference = (alongU.LengthSquared() - alongV.LengthSquared()) / 2;
            var shear = Vector3.Dot(alongU, alongV);
            var spread = new Vector2(difference, shear).Length();
            _slope = MathF.Atan2(shear, difference) / 2 * Angles.ToDegrees;
            _maxMetresPerUnit = MathF.Sqrt(mean + spread);
            MinMetresPerUnit = MathF.Sqrt(MathF.Max(0, mean - spread));
        }

        public MarkFit Fit(float metresPerUnit) => new(_slope, new Vector2(
            Math.Clamp(metresPerUnit / _maxMetresPerUnit, NarrowestFit, 1),
            Math.Clamp(metresPerUnit / MinMetresPerUnit, NarrowestFit, 1)));

        public bool Contains(Vector2 spot) =>
            Vector2.Transform(spot, _fromTexture) is { X: >= -0.001f, Y: >= -0.001f } part && part.X + part.Y <= 1.001f;

        public Vector3 ToModel(Vector2 spot) => At(Vector2.Transform(spot, _fromTexture));

        public Vector2 ToTexture(Vector3 point) => Vector2.Transform(PartOf(point), _toTexture);

        /// <summary>One of its three edges, in the direction of its winding.</summary>
        public (Vector3 From, Vector3 To) Edge(int side) => side switch
        {
            0 => (_corner, _corner + _sideB),
            1 => (_corner + _sideB, _corner + _sideC),
            _ => (_corner + _sideC, _corner),
        };

        /// <summary>Within its plane and square to a line.</summary>
        public Vector3 Across(Vector3 line, Vector3 towards)
        {
            var square = Vector3.Normalize(Vector3.Cross(Normal, line)) * FrameSide;
            return Vector3.Dot(square, towards) < 0 ? -square : square;
        }

        /// <summary>The line in which two faces cut each other. False for neighbours, which only touch.</summary>
        public bool TryCut(Face other, out Vector3 from, out Vector3 to)
        {
            from = default;
            to = default;
            if (!Bounds.Overlaps(other.Bounds)) return false;
            if (!other.TryCutPlane(this, out var a, out var b) || !TryCutPlane(other, out var c, out var d)) return false;

            // All four lie on the line in which the planes cut each other.
            var way = Vector3.Normalize(b - a);
            var (low, high) = Sorted(Vector3.Dot(c - a, way), Vector3.Dot(d - a, way));
            low = MathF.Max(low, 0);
            high = MathF.Min(high, Vector3.Distance(a, b));
            from = a + way * low;
            to = a + way * high;
            return high - low > Touching;
        }

        /// <summary>Where its edges go through the plane of another face.</summary>
        private bool TryCutPlane(Face other, out Vector3 first, out Vector3 second)
        {
            first = default;
            second = default;
            var found = 0;
            for (var side = 0; side < 3; side++)
            {
                var (from, to) = Edge(side);
                var above = Vector3.Dot(from - other._corner, other.Normal);
                var below = Vector3.Dot(to - other._corner, other.Normal);
                if (MathF.Min(above, below) > -Touching || MathF.Max(above, below) < Touching) continue;

                second = first;
                first = Vector3.Lerp(from, to, above / (above - below));
                found++;
            }

            return found == 2 && Vector3.Distance(first, second) > Touching;
        }

        private static (float Low, float High) Sorted(float a, float b) => a < b ? (a, b) : (b, a);

        private Vector3 At(Vector2 part) => _corner + _sideB * part.X + _sideC * part.Y;

        /// <summary>Barycentric coordinates of a point's projection into its plane.</summary>
        private Vector2 PartOf(Vector3 point)
        {
            var acrossC = Vector3.Cross(_sideC, Normal);
            var acrossB = Vector3.Cross(Normal, _sideB);
            var way = point - _corner;
            return new Vector2(Vector3.Dot(way, acrossC), Vector3.Dot(way, acrossB)) / Vector3.Dot(_sideB, acrossC);
        }
    }
}

/// <summary>An island that a mark reaches across a seam.</summary>
/// <param name="Island">In texture coordinates.</param>
/// <param name="FromSource">Takes texture coordinates of the mark's own island to this one.</param>
public readonly record struct IslandPatch(Rect Island, Matrix3x2 FromSource);

/// <summary>How a mark is squeezed on the texture to look right on the model.</summary>
/// <param name="Angle">Degrees from the texture's u axis to the first direction; the second is square to it.</param>
/// <param name="Scale">In those two directions.</param>
public readonly record struct MarkFit(float Angle, Vector2 Scale)
{
    public static readonly MarkFit None = new(0, Vector2.One);
}
