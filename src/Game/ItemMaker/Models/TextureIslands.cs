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

    // A mark does not go round a corner of more than 60 degrees, where it would smear, nor onto the other side of a brim.
    private const float MinFacing = 0.5f;

    // On an even steeper sliver a mark would shrink to a line for its neighbours.
    private const float NarrowestFit = 0.3f;

    private readonly Rect[] _islands;
    private readonly Face[] _faces;
    private readonly (int Face, float Distance)[] _nearest;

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
        _nearest = new (int, float)[_islands.Length];
        _faces =
        [
            .. from mesh in meshes
               from corners in mesh.Indices.Chunk(3)
               let face = new Face(mesh, corners, islandOf[RootOf(parents, mesh.TextureSpots[corners[0]])])
               where face.HasArea
               select face,
        ];
        _metresPerUnit = _faces.Select(static face => face.MinMetresPerUnit).Order().ElementAtOrDefault(_faces.Length / 2);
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

    /// <summary>The other islands that a round mark reaches on the model. All in texture coordinates.</summary>
    public void FindAcrossSeams(Vector2 spot, float radius, List<IslandPatch> into)
    {
        into.Clear();
        if (FaceAt(spot) is not { } source) return;

        var center = source.ToModel(spot);
        FindNearestFaces(center, source.Normal, radius * _metresPerUnit);

        var own = Around(spot);
        for (var i = 0; i < _islands.Length; i++)
            if (_nearest[i].Face >= 0 && !own.Contains(_islands[i].Center))
                into.Add(new IslandPatch(_islands[i], source.MapTo(_faces[_nearest[i].Face])));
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

    private void FindNearestFaces(Vector3 center, Vector3 normal, float reach)
    {
        for (var i = 0; i < _nearest.Length; i++) _nearest[i] = (-1, reach);
        for (var i = 0; i < _faces.Length; i++)
        {
            var face = _faces[i];
            if (Vector3.Dot(face.Normal, normal) < MinFacing) continue;

            var distance = face.DistanceTo(center);
            if (distance < _nearest[face.Island].Distance) _nearest[face.Island] = (i, distance);
        }
    }

    /// <summary>A triangle, on the model and on the texture.</summary>
    private sealed class Face
    {
        private readonly Vector3 _corner, _sideB, _sideC;

        // Between barycentric and texture coordinates.
        private readonly Matrix3x2 _toTexture, _fromTexture;

        public int Island { get; }
        public Vector3 Normal { get; }
        public bool HasArea { get; }
        public float MinMetresPerUnit { get; }

        // The direction on the texture, in degrees, in which a unit is longest on the model, and how long it is.
        private readonly float _slope, _maxMetresPerUnit;

        public Face(Mesh mesh, int[] corners, int island)
        {
            Island = island;
            _corner = mesh.Points[corners[0]];
            _sideB = mesh.Points[corners[1]] - _corner;
            _sideC = mesh.Points[corners[2]] - _corner;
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

        /// <summary>To a point of it that is near enough to the nearest one.</summary>
        public float DistanceTo(Vector3 point)
        {
            var part = Vector2.Max(PartOf(point), Vector2.Zero);
            return Vector3.Distance(point, At(part / MathF.Max(1, part.X + part.Y)));
        }

        /// <summary>From its texture coordinates to those of another face, as seen along its normal.</summary>
        public Matrix3x2 MapTo(Face other)
        {
            var seen = FromTriangle(PartOf(other._corner), PartOf(other._corner + other._sideB), PartOf(other._corner + other._sideC));
            Matrix3x2.Invert(seen, out var toOther);
            return _fromTexture * toOther * other._toTexture;
        }

        private static Matrix3x2 FromTriangle(Vector2 a, Vector2 b, Vector2 c) =>
            new(b.X - a.X, b.Y - a.Y, c.X - a.X, c.Y - a.Y, a.X, a.Y);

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
