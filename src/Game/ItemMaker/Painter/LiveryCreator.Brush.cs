using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

public partial class LiveryCreator
{
    private const float PointerReach = 200;

    // A quick hand or a slow machine moves the pointer far in one frame. Marks in between keep the line whole.
    private const float PixelsBetweenMarks = 7;
    private const int MaxMarksInAFrame = 24;

    private const float SmallestSize = 0.05f;

    // The cosine of 45 degrees between surface and eye. Steeper slopes hardly shear a mark any further.
    private const float MinFacing = 0.7f;

    public Sprite Decal = null!;
    public float scaleSensitivity = 0.5f;
    public float rotateSensitivity = 0.6f;
    public float sheerX = 1;
    public float sheerY = 1;

    public float sizeSlider = 1;

    /// <summary>Degrees.</summary>
    public float controlRot = 1;

    public void SetDecal(Sprite decal) => Decal = decal;

    public void SetsheerXY(float x, float y)
    {
        sheerX = x;
        sheerY = y;
    }

    /// <summary>Of both cursors. Below full alpha a mark deepens while the button stays down.</summary>
    public void SetBrushColor(Color color)
    {
        brushCursor.Color = color;
        mirrorBrush.Color = color;
    }

    /// <summary>For a colour that was not mixed in the brush's own picker, which goes on from it.</summary>
    public void ChooseBrushColor(Color color)
    {
        SetBrushColor(color);
        decalPaintPicker.Take(color);
    }

    // In proportion, so that a small brush is as easy to shape as a large one and none turns inside out.
    private void StretchBrush()
    {
        sheerY *= 1 + (Input.IsHeld(Key.W) ? Time.Delta : Input.IsHeld(Key.S) ? -Time.Delta : 0);
        sheerX *= 1 + (Input.IsHeld(Key.D) ? Time.Delta : Input.IsHeld(Key.A) ? -Time.Delta : 0);
    }

    private void Resize(BrushDrag drag) =>
        sizeSlider = MathF.Max(SmallestSize, drag.ValueAt(Input.PointerPosition, scaleSensitivity * 0.01f));

    private void Paint(BrushDrag drag)
    {
        var way = Input.IsPressed(Key.Mouse0) ? Vector2.Zero : Input.PointerMove;
        var marks = Math.Clamp((int)MathF.Ceiling(way.Length() / PixelsBetweenMarks), 1, MaxMarksInAFrame);
        for (var left = marks - 1; left >= 0; left--)
        {
            PlaceBrush(Input.PointerPosition - way * left / marks);
            if (brushCursor.Mark == null) continue;

            // After an undo or an import in its middle, a stroke goes on as another step.
            if (drag.Step != _step || drag.Step == 0) drag.Step = BeginStep();
            Press(brushCursor.Mark);
            Press(mirrorBrush.Mark);
        }
    }

    private void Press(Mark? mark)
    {
        if (mark != null) _texTest.Apply(_surface.Press(mark.Value, TakeCanvas(), isPreview: false, _staleAreas));
    }

    private void PlaceBrush(Vector2 pixel)
    {
        brushCursor.Mark = null;
        mirrorBrush.Mark = null;
        var ray = sceneCamera.RayThrough(pixel);
        if (isMouseOverUI || !Physics.Ray(ray, out var hit, PointerReach) || hit.TextureCoordinate is not { } spot) return;

        var mark = new Mark(Decal, brushCursor.Color, hit.Object.Transform.WorldMatrix * ToMark(ray, hit));
        brushCursor.Spot = spot;
        brushCursor.Mark = mark;
        if (isOnMirror) mirrorBrush.Mark = mark.Mirrored;
    }

    /// <summary>From the world to a mark that stands upright on the screen.</summary>
    private Matrix4x4 ToMark(Ray ray, in Hit hit)
    {
        var metresPerUnit = _surface.MetresPerUnit * hit.Object.Transform.WorldMatrix.X.AsVector3().Length();
        var half = Decal.Size * new Vector2(sheerX, sheerY) * (sizeSlider * metresPerUnit / 2);
        var depth = MathF.Max(half.X, half.Y);

        // Between surface and eye, a mark on a slope looks right from here, and from straight before the slope too.
        var toEye = -Vector3.Normalize(ray.Direction);
        var slope = NormalAround(ray, hit, depth * 0.7f);
        var normal = Vector3.Normalize(1.25f * slope + toEye);

        // On a slope to the side, what looks level and what looks upright are not square to each other. So a mark is sheared there: turned
        // as a whole, it would lean on the screen one way or the other.
        var right = OnPlane(OnSlope(sceneCamera.Transform.Right, slope, toEye), normal);
        var up = OnPlane(OnSlope(sceneCamera.Transform.Up, slope, toEye), normal);

        var (sin, cos) = MathF.SinCos(controlRot * Angles.ToRadians);
        var alongX = (right * cos + up * sin) * (bodyPaintPicker.hflip ? -half.X : half.X);
        var alongY = (up * cos - right * sin) * (bodyPaintPicker.vflip ? -half.Y : half.Y);
        Matrix4x4.Invert(FromRows(alongX, alongY, normal * depth, hit.Point), out var toMark);
        return toMark;
    }

    // A single lace or seam may face anywhere.
    private Vector3 NormalAround(Ray ray, in Hit hit, float radius)
    {
        const int rays = 8;
        var sum = hit.Normal;
        for (var i = 0; i < rays; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / rays);
            var aside = (sceneCamera.Transform.Right * cos + sceneCamera.Transform.Up * sin) * radius;
            if (Physics.Ray(ray.Origin + aside, ray.Direction, out var beside, PointerReach) && beside.TextureCoordinate != null
                && MathF.Abs(beside.Distance - hit.Distance) < 2 * radius) sum += beside.Normal;
        }

        return Vector3.Normalize(sum);
    }

    // The way along a slope that looks like this one on the screen.
    private static Vector3 OnSlope(Vector3 way, Vector3 slope, Vector3 toEye) =>
        way - toEye * (Vector3.Dot(way, slope) / MathF.Max(Vector3.Dot(toEye, slope), MinFacing));

    private static Vector3 OnPlane(Vector3 way, Vector3 normal) => Vector3.Normalize(way - normal * Vector3.Dot(way, normal));

    private static Matrix4x4 FromRows(Vector3 x, Vector3 y, Vector3 z, Vector3 origin) =>
        new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, origin.X, origin.Y, origin.Z, 1);
}
