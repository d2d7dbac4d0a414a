using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

public partial class LiveryCreator
{
    private const float PointerReach = 200;
    private const float MirrorReach = 1000;

    // A quick hand or a slow machine moves the pointer far in one frame. Marks in between keep the line whole.
    private const float PixelsBetweenMarks = 7;
    private const int MaxMarksInAFrame = 24;

    private const float SmallestSize = 0.05f;

    public Sprite Decal = null!;
    public float scaleSensitivity = 0.5f;
    public float rotateSensitivity = 0.6f;
    public float sheerX = 1;
    public float sheerY = 1;

    public float sizeSlider = 1;

    /// <summary>Degrees.</summary>
    public float controlRot = 1;

    /// <summary>Where the pointer's ray meets the model.</summary>
    private Vector3 _hitCollider;

    private readonly List<IslandPatch> _patches = [];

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

    private void ShapeCursors()
    {
        var scale = new Vector3(bodyPaintPicker.hflip ? -sheerX : sheerX, bodyPaintPicker.vflip ? -sheerY : sheerY, 1) * sizeSlider;
        brushCursor.Shape(Decal, scale, Angles.FromEuler(0, 0, controlRot), isSeen: !sampleColor.isSampleColor);
        mirrorBrush.Shape(Decal, scale, Angles.FromEuler(0, 180, controlRot), isSeen: !sampleColor.isSampleColor);
    }

    private void Paint(BrushDrag drag)
    {
        var way = Input.IsPressed(Key.Mouse0) ? Vector2.Zero : Input.PointerMove;
        var marks = Math.Clamp((int)MathF.Ceiling(way.Length() / PixelsBetweenMarks), 1, MaxMarksInAFrame);
        for (var left = marks - 1; left >= 0; left--)
        {
            PlaceCursors(Input.PointerPosition - way * left / marks);
            if (!brushCursor.IsOnModel) continue;

            // After an undo or an import in its middle, a stroke goes on as another step.
            if (drag.Step != _step || drag.Step == 0) drag.Step = BeginStep();
            Bake(brushCursor);
            Bake(mirrorBrush);
        }
    }

    private void Bake(BrushCursor cursor)
    {
        if (cursor.Area.IsEmpty) return;

        Press(cursor.Area, cursor.Place, cursor.Color);
        Model.Shape.Islands.FindAcrossSeams(cursor.Spot, cursor.Radius, _patches);
        foreach (var (island, fromSource) in _patches)
        {
            var place = cursor.Place * fromSource;
            Press(cursor.Covers(place, island), place, cursor.Color);
        }
    }

    private void Press(Rect area, Matrix3x2 place, Color color)
    {
        if (area.IsEmpty) return;

        Stamp.Press(TakeCanvas(), area, Decal, place * CanvasSide, color);
        _texTest.Apply(area);
        MarkStale(area);
    }

    private void PlaceCursors(Vector2 pixel)
    {
        var ray = sceneCamera.RayThrough(pixel);
        brushCursor.IsOnModel = !isMouseOverUI && TryPlace(brushCursor, ray, PointerReach, out _hitCollider);
        mirrorBrush.IsOnModel = isOnMirror && brushCursor.IsOnModel;

        // In the flat view a ray does not come from the camera's own place.
        if (mirrorBrush.IsOnModel) PlaceMirror(ray.Origin);
    }

    // When the mirrored ray misses, its cursor stays where it was.
    private void PlaceMirror(Vector3 eye)
    {
        mirrorPoint.Position = Mirrored(eye);
        mirrorTouchPoint.Position = Mirrored(_hitCollider);
        mirrorPoint.LookAt(mirrorTouchPoint.Position);
        TryPlace(mirrorBrush, new Ray(mirrorPoint.Position, mirrorPoint.Forward), MirrorReach, out _);
    }

    private Vector3 Mirrored(Vector3 point) => point with { X = locatonCreate.Position.X - point.X };

    private bool TryPlace(BrushCursor cursor, Ray ray, float reach, out Vector3 point)
    {
        point = default;
        if (!Physics.Ray(ray, out var hit, reach) || hit.TextureCoordinate is not { } pixelUV) return false;

        point = hit.Point;
        cursor.MoveTo(pixelUV, Model.Shape.Islands.Around(pixelUV), Model.Shape.Islands.FitAt(pixelUV));
        return true;
    }
}
