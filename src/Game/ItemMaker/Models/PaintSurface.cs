using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>
/// A model's surface and where it lies on the texture. A mark comes onto it as from a projector: neighbours on the texture are strangers on
/// the model, and the other way round, so each texel is asked where it is on the model.
/// </summary>
public sealed class PaintSurface
{
    private const int Side = LiveryCreator.CanvasSide;

    // Half the gap that the workshop leaves between two pieces of the layout, in texels. Filtering reads beyond their edges.
    private const int Margin = 4;

    // A mark folds round an edge, but not onto the other side of a brim. The deeper below its middle, the more has a surface to face it: a
    // large mark ends at the side of a shirt. This is the cosine at the middle's height, and what each half of the mark's side adds to it.
    private const float MinFacing = -0.9f;
    private const float FacingPerDepth = 1.5f;

    // Filtering mixes neighbours. In texels.
    private const float Bleed = 1.5f;

    // Of a texel.
    private static readonly Vector2 s_middle = new(0.5f);

    private readonly Face[] _faces;

    // The number of the face, from 1 on; 0 where no surface lies.
    private readonly ushort[] _faceAt = new ushort[Side * Side];

    // By the same numbers: faces that a mark does not get to. They take its colour along their edges, or these would show as white lines.
    private readonly bool[] _isLeftOut;

    private readonly MarkRelief _relief = new();
    private readonly List<Patch> _patches = [];

    /// <summary>How long a unit of the texture is on surfaces that lie flat in the layout, which has one scale.</summary>
    public float MetresPerUnit { get; }

    public PaintSurface(IReadOnlyList<Mesh> meshes)
    {
        var faces = from mesh in meshes from corners in mesh.Indices.Chunk(3) select new Face(mesh, corners);
        _faces = [.. faces.Where(static face => face.HasArea)];
        _isLeftOut = new bool[_faces.Length + 1];
        MetresPerUnit = _faces.Select(static face => face.MinMetresPerTexel * Side).Order().ElementAtOrDefault(_faces.Length / 2);

        // Ring by ring, so that the nearest face takes what lies beside the surface.
        foreach (var margin in new[] { 0, 1, 2, Margin })
            for (var i = 0; i < _faces.Length; i++)
                Claim(i, margin);
    }

    /// <summary>Presses a mark onto all that it touches. Gives the area that was changed, in whole texels.</summary>
    /// <param name="canvas">Of the painter's size.</param>
    /// <param name="isPreview">The canvas is clear there and gets the mark alone.</param>
    /// <param name="areas">The same area in parts that do not overlap.</param>
    public Rect Press(in Mark mark, Picture canvas, bool isPreview, List<Rect> areas)
    {
        FindPatches(mark.FromModel);
        _relief.Spread();

        var all = default(Rect);
        foreach (var patch in _patches)
        {
            Press(patch, mark, canvas, isPreview);
            AddArea(areas, patch.Area);
            all = all.With(patch.Area);
        }

        return all;
    }

    /// <summary>Joins it with those that it overlaps.</summary>
    public static void AddArea(List<Rect> areas, Rect area)
    {
        for (var i = areas.Count - 1; i >= 0; i--)
        {
            if (!areas[i].Overlaps(area)) continue;

            area = area.With(areas[i]);
            areas.RemoveAt(i);
            i = areas.Count;
        }

        areas.Add(area);
    }

    private void Claim(int index, int margin)
    {
        var face = _faces[index];
        for (var y = (int)face.Area.Y; y < face.Area.Bottom; y++)
            for (var x = (int)face.Area.X; x < face.Area.Right; x++)
            {
                ref var taken = ref _faceAt[y * Side + x];
                if (taken == 0 && face.IsNear(new Vector2(x + 0.5f, y + 0.5f), margin)) taken = (ushort)(index + 1);
            }
    }

    private void FindPatches(in Matrix4x4 fromModel)
    {
        _patches.Clear();
        _relief.Clear();
        var outwards = Vector3.Normalize(new Vector3(fromModel.M13, fromModel.M23, fromModel.M33));
        for (var i = 0; i < _faces.Length; i++)
        {
            var face = _faces[i];
            var corner = WithFacing(Vector3.Transform(face.Corner, fromModel), Vector3.Dot(face.NormalA, outwards) - MinFacing);
            var sideB = WithFacing(Vector3.TransformNormal(face.SideB, fromModel), Vector3.Dot(face.NormalB - face.NormalA, outwards));
            var sideC = WithFacing(Vector3.TransformNormal(face.SideC, fromModel), Vector3.Dot(face.NormalC - face.NormalA, outwards));
            var low = corner + Vector4.Min(Vector4.Zero, Vector4.Min(sideB, sideC));
            var high = corner + Vector4.Max(Vector4.Zero, Vector4.Max(sideB, sideC));
            _isLeftOut[i + 1] = high.W < 0;
            if (high.W < 0 || low.X >= 1 || low.Y >= 1 || high.X <= -1 || high.Y <= -1) continue;

            _relief.Add(corner.AsVector3(), sideB.AsVector3(), sideC.AsVector3());
            var part = face.FromTexels;
            var patch = new Patch(
                (ushort)(i + 1), face.Area, corner + sideB * part.M31 + sideC * part.M32,
                sideB * part.M11 + sideC * part.M12, sideB * part.M21 + sideC * part.M22);
            patch = patch with { Area = face.Area.Within(patch.MarkArea) };
            if (!patch.Area.IsEmpty) _patches.Add(patch);
        }
    }

    private static Vector4 WithFacing(Vector3 place, float facing) => new(place, facing + place.Z * FacingPerDepth);

    private void Press(in Patch patch, in Mark mark, Picture canvas, bool isPreview)
    {
        var source = mark.Sprite.Texture.Picture!;
        var half = new Vector2(source.Width, source.Height) / 2;
        var tint = mark.Color.ToVector4();
        var face = _faces[patch.Face - 1];
        var left = (int)patch.Area.X;
        for (var y = (int)patch.Area.Y; y < patch.Area.Bottom; y++)
        {
            var faces = _faceAt.AsSpan(y * Side + left, (int)patch.Area.Width);
            var row = canvas.Pixels.Slice(y * Side + left, faces.Length);
            var at = patch.Start + patch.Right * (left + 0.5f) + patch.Up * (y + 0.5f);
            for (var x = 0; x < row.Length; x++, at += patch.Right)
            {
                if (faces[x] != patch.Face && !(_isLeftOut[faces[x]] && face.IsNear(new Vector2(left + x, y) + s_middle, Bleed))) continue;
                if (at.W < 0 || MathF.Abs(at.X) >= 1 || MathF.Abs(at.Y) >= 1 || !_relief.Holds(at.AsVector3())) continue;

                var paint = Stamp.Sample(source, (new Vector2(at.X, at.Y) + Vector2.One) * half) * tint;
                if (isPreview) row[x] = Stamp.Pack(paint);
                else Stamp.Blend(ref row[x], paint);
            }
        }
    }

    /// <summary>What a mark may cover of a face.</summary>
    /// <param name="Area">In whole texels.</param>
    /// <param name="Start">The place of texel 0, 0 in the mark. W is below 0 where the surface turns away.</param>
    /// <param name="Right">From one texel to the next.</param>
    private readonly record struct Patch(ushort Face, Rect Area, Vector4 Start, Vector4 Right, Vector4 Up)
    {
        /// <summary>The whole texels around the mark, if its face went on for ever.</summary>
        public Rect MarkArea
        {
            get
            {
                if (!Matrix3x2.Invert(new Matrix3x2(Right.X, Right.Y, Up.X, Up.Y, Start.X, Start.Y), out var toTexels))
                    return new Rect(0, 0, Side, Side);

                var reach = Vector2.Abs(toTexels.X) + Vector2.Abs(toTexels.Y);
                return Rect.Between(Floor(toTexels.Translation - reach), Floor(toTexels.Translation + reach) + Vector2.One);
            }
        }
    }

    private static Vector2 Floor(Vector2 texels) => new(MathF.Floor(texels.X), MathF.Floor(texels.Y));

    /// <summary>A triangle, on the model and on the texture.</summary>
    private sealed class Face
    {
        public readonly Vector3 Corner, SideB, SideC;

        /// <summary>Of the three corners. Those of a round surface run on from face to face.</summary>
        public readonly Vector3 NormalA, NormalB, NormalC;

        /// <summary>To barycentric coordinates: the shares of the two sides.</summary>
        public readonly Matrix3x2 FromTexels;

        /// <summary>The whole texels around it and its margin.</summary>
        public readonly Rect Area;

        public readonly bool HasArea;
        public readonly float MinMetresPerTexel;

        // How fast the three barycentric coordinates change on the texture.
        private readonly Vector3 _perTexel;

        public Face(Mesh mesh, int[] corners)
        {
            Corner = mesh.Points[corners[0]];
            SideB = mesh.Points[corners[1]] - Corner;
            SideC = mesh.Points[corners[2]] - Corner;
            var a = mesh.TextureSpots[corners[0]] * Side;
            var b = mesh.TextureSpots[corners[1]] * Side;
            var c = mesh.TextureSpots[corners[2]] * Side;
            Area = Rect.Between(Floor(Vector2.Min(a, Vector2.Min(b, c))), Floor(Vector2.Max(a, Vector2.Max(b, c))) + Vector2.One)
                .Grown(Margin).Within(new Rect(0, 0, Side, Side));

            NormalA = mesh.Normals[corners[0]];
            NormalB = mesh.Normals[corners[1]];
            NormalC = mesh.Normals[corners[2]];
            HasArea = Matrix3x2.Invert(new Matrix3x2(b.X - a.X, b.Y - a.Y, c.X - a.X, c.Y - a.Y, a.X, a.Y), out FromTexels)
                && Vector3.Cross(SideB, SideC).LengthSquared() > 0;

            var perTexelB = new Vector2(FromTexels.M11, FromTexels.M21);
            var perTexelC = new Vector2(FromTexels.M12, FromTexels.M22);
            _perTexel = new Vector3(perTexelB.Length(), perTexelC.Length(), (perTexelB + perTexelC).Length());

            // The smaller eigenvalue of the surface's metric.
            var right = SideB * FromTexels.M11 + SideC * FromTexels.M12;
            var up = SideB * FromTexels.M21 + SideC * FromTexels.M22;
            var mean = (right.LengthSquared() + up.LengthSquared()) / 2;
            var spread = new Vector2((right.LengthSquared() - up.LengthSquared()) / 2, Vector3.Dot(right, up)).Length();
            MinMetresPerTexel = MathF.Sqrt(MathF.Max(0, mean - spread));
        }

        /// <summary>No edge is farther from that spot than so many texels.</summary>
        public bool IsNear(Vector2 spot, float margin)
        {
            var share = Vector2.Transform(spot, FromTexels);
            return share.X >= -margin * _perTexel.X && share.Y >= -margin * _perTexel.Y
                && 1 - share.X - share.Y >= -margin * _perTexel.Z;
        }
    }
}
