/*
 * Renders a mesh in software, in two passes over one list of triangles. The constructor sets up a
 * camera matrix for the eye and another for the sun. Develop first fills the shadow map from the
 * sun, then adds the floor to the scene, then fills the picture map from the eye. Each sample then
 * looks up its triangle, finds the exact point on it, shades it with StudioLight and fades it into
 * haze. Develop changes the mesh it was given, so one Photo is meant for one picture.
 */
using SkiaSharp;

namespace Quorrin.Art.Preview;

/// <summary>Takes a picture of a mesh on a cream floor.</summary>
internal sealed class Photo
{
    private const int Samples = 2;          // each way, for smooth edges
    private const int ShadowSize = 2048;

    private readonly Mesh _scene;
    private readonly Vector3 _eye;
    private readonly float _hazeFrom;
    private readonly Matrix4x4 _toScreen;
    private readonly Matrix4x4 _toSun;
    private readonly DepthMap _picture;
    private readonly DepthMap _shadows = new(ShadowSize, ShadowSize);

    public Photo(Mesh scene, int width, int height, Vector3 eye, Vector3 lookAt, float degrees)
    {
        _scene = scene;
        _eye = eye;
        // Haze begins a little behind the subject and never nearer than 12: a subject 20 away
        // gives 23.
        _hazeFrom = MathF.Max(12, Vector3.Distance(eye, lookAt) * 1.15f);
        _picture = new DepthMap(width * Samples, height * Samples);
        // Vectors are rows here, so the matrices apply from left to right: view, lens, then
        // pixels. The viewport comes before the division by W, which still works because its shift
        // is multiplied by W too.
        _toScreen = Matrix4x4.CreateLookAtLeftHanded(eye, lookAt, Vector3.UnitY)
            * Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(degrees * Angles.ToRadians, width / (float)height, 0.1f, 200)
            * Viewport(_picture);

        // Measured before the floor exists, so the shadow map spends its pixels on the models
        // alone. The sun's camera stands two reaches from the centre and sees four deep, which
        // puts the centre at depth 0.5.
        var bounds = scene.GetBounds();
        var reach = bounds.Extents.Length();
        _toSun = Matrix4x4.CreateLookAtLeftHanded(bounds.Center + StudioLight.Sun * reach * 2, bounds.Center, Vector3.UnitY)
            * Matrix4x4.CreateOrthographicLeftHanded(reach * 2, reach * 2, 0, reach * 4) * Viewport(_shadows);
    }

    /// <summary>
    /// Maps -1..1 to pixels and flips Y, as rows count downwards: in a map 1800 high, y = 1 becomes
    /// row 0 and y = -1 becomes 1800.
    /// </summary>
    private static Matrix4x4 Viewport(DepthMap map) =>
        Matrix4x4.CreateScale(map.Width / 2f, -map.Height / 2f, 1) * Matrix4x4.CreateTranslation(map.Width / 2f, map.Height / 2f, 0);

    public SKBitmap Develop()
    {
        // Must run before AddFloor, so that the floor receives shadows but casts none. Both sides
        // are drawn, so a sheet turned away from the sun still casts one.
        _shadows.Draw(Project(_toSun), onlyFronts: false);
        AddFloor();
        _picture.Draw(Project(_toScreen), onlyFronts: true);

        var bitmap = new SKBitmap(_picture.Width / Samples, _picture.Height / Samples, SKColorType.Rgba8888, SKAlphaType.Opaque);
        var pixels = new SKColor[bitmap.Width * bitmap.Height];
        // Rows can run in parallel because each writes only its own pixels and the maps are just
        // read by now.
        Parallel.For(0, bitmap.Height, y =>
        {
            for (var x = 0; x < bitmap.Width; x++) pixels[y * bitmap.Width + x] = PixelAt(x, y);
        });
        bitmap.Pixels = pixels;
        return bitmap;
    }

    private void AddFloor()
    {
        const float Size = 40;
        // Models that reach down to -0.5 get a floor there; a lowest point of -0.05 or 0.3 leaves
        // it at 0.
        var height = _scene.GetBounds().Min.Y;
        if (height > -0.12f) height = 0;   // feet of plants reach a little below the ground
        var floor = new Mesh();
        var corners = new[] { (-Size, -Size), (Size, -Size), (Size, Size), (-Size, Size) }
            .Select(p => floor.AddVertex(new Vector3(p.Item1, height, p.Item2), Vector3.UnitY)).ToArray();
        floor.AddQuad(corners[0], corners[1], corners[2], corners[3]);
        // Triangles that reach behind the eye are not drawn, so they are small.
        _scene.Add(floor.Paint(Color.Parse("EFE0C8")).Refine(1.5f));
    }

    private Vector3[] Project(Matrix4x4 matrix)
    {
        var points = _scene.Vertices.Select(v =>
        {
            // A point behind the eye becomes NaN, which makes the area of its triangle NaN, and
            // DepthMap then skips the whole triangle.
            var p = Vector4.Transform(v.Position, matrix);
            return p.W > 0 ? new Vector3(p.X, p.Y, p.Z) / p.W : new Vector3(float.NaN);
        }).ToArray();
        // Three points per triangle in the order of Corners, so a triangle's number in the map
        // times three leads back to its corners.
        return [.. _scene.Corners.Select(corner => points[corner])];
    }

    private SKColor PixelAt(int x, int y)
    {
        var sum = Vector4.Zero;
        for (var j = 0; j < Samples; j++)
            for (var i = 0; i < Samples; i++) sum += StudioLight.Develop(LightAt(x * Samples + i, y * Samples + j)).ToVector4();
        // Samples are averaged after developing, so a very bright one can't outweigh its
        // neighbours at an edge.
        sum *= 255f / (Samples * Samples);
        return new SKColor((byte)sum.X, (byte)sum.Y, (byte)sum.Z);
    }

    private Vector3 LightAt(int x, int y)
    {
        var triangle = _picture.TriangleAt(x, y);
        if (triangle < 0) return StudioLight.Background;

        var point = VertexAt(triangle, RayThrough(x + 0.5f, y + 0.5f));
        var toEye = (_eye - point.Position).Normalized();
        var light = StudioLight.Shade(point, toEye, SunAt(point.Position, point.Normal));
        // Ten units past the start of the haze, 1 - exp(-0.6) hides about 45% of the surface.
        var haze = 1 - MathF.Exp(-MathF.Max(0, Vector3.Distance(_eye, point.Position) - _hazeFrom) * 0.06f);
        return Vector3.Lerp(light, StudioLight.Background, haze);
    }

    private Vector3 RayThrough(float x, float y)
    {
        Matrix4x4.Invert(_toScreen, out var back);
        // Depth 1 is the far plane; any depth would do, since only the direction from the eye is
        // kept.
        var far = Vector4.Transform(new Vector4(x, y, 1, 1), back);
        return (new Vector3(far.X, far.Y, far.Z) / far.W - _eye).Normalized();
    }

    /// <summary>Blends the corners of a triangle where a ray from the eye passes its plane.</summary>
    private Vertex VertexAt(int triangle, Vector3 ray)
    {
        var a = Corner(0);
        var b = Corner(1);
        var c = Corner(2);
        var ab = b.Position - a.Position;
        var ac = c.Position - a.Position;
        var across = Vector3.Cross(ray, ac);
        var size = Vector3.Dot(ab, across);
        // v and w are the shares of b and c, and a gets the rest. The clamps keep rounding from
        // leaving the triangle. With v = 0.2 and w = 0.6, b and c are blended at 0.75 and a with
        // that at 0.8, which gives 0.2, 0.2 and 0.6.
        var v = Math.Clamp(Vector3.Dot(_eye - a.Position, across) / size, 0, 1);
        var w = Math.Clamp(Vector3.Dot(ray, Vector3.Cross(_eye - a.Position, ab)) / size, 0, 1 - v);
        return Vertex.Between(a, Vertex.Between(b, c, v + w > 0 ? w / (v + w) : 0), v + w);

        Vertex Corner(int i) => _scene.Vertices[_scene.Corners[triangle * 3 + i]];
    }

    /// <summary>How much of the sun reaches a point, with a soft rim.</summary>
    private float SunAt(Vector3 point, Vector3 normal)
    {
        const int Taps = 16;
        // Lifted off the surface along its normal, so that the surface doesn't shade itself.
        var at = Vector3.Transform(point + normal * 0.012f, _toSun);
        // The length of this column is the number of map pixels per unit, so the rim is equally
        // wide in the scene whatever its size.
        var pixel = 0.022f * new Vector3(_toSun.M11, _toSun.M21, _toSun.M31).Length();
        var lit = 0f;
        for (var i = 0; i < Taps; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle);
            // The root spreads the taps evenly over the disc instead of crowding them in the
            // middle.
            var radius = MathF.Sqrt((i + 0.5f) / Taps) * pixel;
            var (x, y) = ((int)(at.X + cos * radius), (int)(at.Y + sin * radius));
            // Outside the map nothing stands in the way, and empty pixels hold infinity, so both
            // count as lit. Twelve lit taps of 16 give 0.75.
            if (x < 0 || y < 0 || x >= ShadowSize || y >= ShadowSize || _shadows.DepthAt(x, y) > at.Z - 0.0008f) lit++;
        }

        return lit / Taps;
    }
}
