using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The brush as a sprite on the flat canvas, which is one unit wide around its parent.</summary>
public class BrushCursor : Script
{
    private const float Side = LiveryCreator.CanvasSide;

    // Above the cursor's own turn and scale, so that it squeezes what they have made.
    private Transform _fit = null!;
    private Quaternion _rotation = Quaternion.Identity;
    private Quaternion _unturned = Quaternion.Identity;

    private SpriteRenderer _renderer = null!;
    private Rect _island;
    private bool _isSeen;
    private (Rect Area, Matrix3x2 Place, Color Color, Sprite? Sprite) _drawn;

    public Color Color
    {
        get => _renderer.Tint;
        set => _renderer.Tint = value;
    }

    public bool IsOnModel
    {
        get;
        set
        {
            field = value;
            ShowOrHide();
        }
    }

    /// <summary>Its texture coordinate.</summary>
    public Vector2 Spot { get; private set; }

    /// <summary>From the sprite's own units to texture coordinates.</summary>
    public Matrix3x2 Place
    {
        get
        {
            ref readonly var world = ref Transform.WorldMatrix;
            return new Matrix3x2(world.M11, world.M12, world.M21, world.M22, Spot.X, Spot.Y);
        }
    }

    /// <summary>From its middle to a corner, in texture coordinates of a flat place.</summary>
    public float Radius => (_renderer.Size * new Vector2(Transform.LocalScale.X, Transform.LocalScale.Y)).Length() / 2;

    /// <summary>The whole texels that it covers within its island; empty while it is hidden.</summary>
    public Rect Area => IsOnModel && _isSeen ? Covers(Place, _island) : default;

    /// <summary>Where the canvas texture shows it.</summary>
    public Rect DrawnArea => _drawn.Area;

    /// <summary>It does not look as it was drawn.</summary>
    public bool HasChanged => Look != _drawn;

    private (Rect, Matrix3x2, Color, Sprite?) Look => Area is { IsEmpty: false } area ? (area, Place, Color, _renderer.Sprite) : default;

    public static BrushCursor AddTo(SceneObject canvas, string name)
    {
        var fit = new SceneObject($"{name} fit", canvas);
        var cursor = new SceneObject(name, fit) { Layer = Layers.PaintingCursor }.Add<BrushCursor>();
        cursor._fit = fit.Transform;
        cursor._renderer = cursor.Object.Add<SpriteRenderer>();
        return cursor;
    }

    public void Shape(Sprite sprite, Vector3 scale, Quaternion rotation, bool isSeen)
    {
        _isSeen = isSeen;
        ShowOrHide();
        _renderer.Sprite = sprite;
        _rotation = rotation;
        Transform.LocalScale = scale;
        Transform.LocalRotation = _unturned * _rotation;
    }

    /// <param name="spot">In texture coordinates, as is the next.</param>
    /// <param name="island">It is not seen outside.</param>
    /// <param name="fit">For the surface at that spot.</param>
    public void MoveTo(Vector2 spot, Rect island, MarkFit fit)
    {
        Spot = spot;
        _island = island;
        _unturned = Angles.FromEuler(0, 0, -fit.Angle);
        _fit.LocalPosition = new Vector3(spot - new Vector2(0.5f), 0);
        _fit.LocalRotation = Angles.FromEuler(0, 0, fit.Angle);
        _fit.LocalScale = new Vector3(fit.Scale, 1);
        Transform.LocalRotation = _unturned * _rotation;
    }

    /// <summary>Gives the area that has to be drawn for it.</summary>
    public Rect MarkDrawn()
    {
        _drawn = Look;
        return _drawn.Area;
    }

    /// <summary>The whole texels of an island that its sprite would cover at a place.</summary>
    public Rect Covers(Matrix3x2 place, Rect island)
    {
        var size = _renderer.Size;
        var reach = (Vector2.Abs(place.X) * size.X + Vector2.Abs(place.Y) * size.Y) / 2 + new Vector2(1 / Side);
        var covered = Rect.Between(place.Translation - reach, place.Translation + reach).Within(island);
        return covered is { Width: > 0, Height: > 0 }
            ? Rect.Between(WholeTexel(covered.X, covered.Y), WholeTexel(covered.Right, covered.Bottom))
            : default;
    }

    // The canvas camera draws every cursor that reaches into the area of the other one.
    private void ShowOrHide() => _renderer.Enabled = IsOnModel && _isSeen;

    private static Vector2 WholeTexel(float u, float v) =>
        Vector2.Round(Vector2.Clamp(new Vector2(u, v), Vector2.Zero, Vector2.One) * Side);
}
