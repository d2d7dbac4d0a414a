using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

public partial class Canvas
{
    private Vector2 _pixels;
    private (Vector3 Position, Quaternion Rotation, Vector3 Scale)? _ownPose;

    /// <summary>
    /// The one that a canvas <see cref="CanvasKind.BeforeCamera"/> stands before, and that sees one in the world.
    /// Null takes the main camera.
    /// </summary>
    public Camera? Camera { get; set; }

    /// <summary>Metres from the camera.</summary>
    public float Distance { get; set; } = 10;

    /// <summary>The point of this canvas, from its pivot and y up, under a screen pixel.</summary>
    public Vector2 ToCanvasPoint(Vector2 pixel) => ToLocalPoint(pixel);

    /// <summary>The point of this canvas where the camera sees a point of the world.</summary>
    public Vector2 ToCanvasPoint(Vector3 world)
    {
        if (!Eye.IsAlive(out var eye)) return Vector2.Zero;

        var pixel = eye.ToScreen(world);
        return ToLocalPoint(new Vector2(pixel.X, pixel.Y));
    }

    /// <summary>
    /// From a pixel, counted from the bottom left, to the surface that this canvas is painted on; NaN where the camera does not see
    /// it.
    /// </summary>
    internal Vector2 ToSurface(Vector2 pixel)
    {
        var point = new Vector2(pixel.X, Window.Height - pixel.Y);
        if (IsOnScreenSurface) return point;
        if (!TryProject(out var toScreen) || !toScreen.TryInvert(out var toSurface)) return new Vector2(float.NaN);

        var found = toSurface.MapPoint(point.X, point.Y);
        return new Vector2(found.X, found.Y);
    }

    /// <summary>A rectangle of the surface on the screen in pixels, y from the bottom.</summary>
    internal Rect ToScreen(Rect onSurface)
    {
        if (!IsOnScreenSurface)
        {
            if (!TryProject(out var toScreen)) return default;

            var seen = toScreen.MapRect(onSurface.ToSkia());
            onSurface = new Rect(seen.Left, seen.Top, seen.Width, seen.Height);
        }

        return onSurface with { Y = Window.Height - onSurface.Bottom };
    }

    /// <summary>From a canvas in the world to the screen, y down. False when it is not wholly before the camera.</summary>
    internal bool TryProject(out SKMatrix toScreen)
    {
        toScreen = default;
        if (!Eye.IsAlive(out var eye)) return false;

        var view = new Viewpoint { Eye = eye.Position, Turn = eye.Rotation }.View;
        var toLocal = new Matrix4x4(1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, Area.X, Area.Bottom, 0, 1);
        var seen = toLocal * Transform.WorldMatrix * view * eye.Projection;
        var halfWidth = Window.Width / 2f;
        var halfHeight = Window.Height / 2f;
        toScreen = new SKMatrix(
            (seen.M11 + seen.M14) * halfWidth, (seen.M21 + seen.M24) * halfWidth, (seen.M41 + seen.M44) * halfWidth,
            (seen.M14 - seen.M12) * halfHeight, (seen.M24 - seen.M22) * halfHeight, (seen.M44 - seen.M42) * halfHeight,
            seen.M14, seen.M24, seen.M44);
        return IsBefore(eye, toScreen);
    }

    /// <summary>How far a canvas in the world is from the eye; the nearest lies on top.</summary>
    internal float DistanceToEye => Eye.IsAlive(out var eye) ? Vector3.DistanceSquared(eye.Position, Transform.Position) : 0;

    private Camera? Eye => Camera != null ? Camera : Cameras.Main;

    private bool IsBefore(Camera eye, SKMatrix toScreen)
    {
        float Depth(float x, float y) => toScreen.Persp0 * x + toScreen.Persp1 * y + toScreen.Persp2;
        var nearest = MathF.Min(MathF.Min(Depth(0, 0), Depth(Size.X, 0)), MathF.Min(Depth(0, Size.Y), Depth(Size.X, Size.Y)));
        return eye.IsOrthographic ? nearest > 0 : nearest > eye.Near;
    }

    private void Place()
    {
        if (!IsOnScreenSurface) return;

        _ownPose ??= (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        if (_pixels != Window.Size) FitScreen();
        if (Kind == CanvasKind.BeforeCamera && Eye.IsAlive(out var eye)) PlaceInFrontOf(eye);
    }

    private void FitScreen()
    {
        _pixels = Window.Size;
        var scale = MathF.Min(_pixels.X / ReferenceSize.X, _pixels.Y / ReferenceSize.Y);

        // Letters have a smallest size on the screen, so texts measure differently at another scale.
        if (scale != Scale)
            foreach (var widget in Object.GetAllBelow<Widget>(inactiveToo: true)) widget.ForgetLayout();

        Scale = scale;
        Size = _pixels / Scale;
        IsListed = false;
        if (Kind != CanvasKind.OverScreen) return;

        Transform.SetPose(new Vector3(_pixels / 2, 0), Quaternion.Identity);
        Transform.LocalScale = new Vector3(Scale);
    }

    // One made in a living scene covers the screen until it is told to stand in the world.
    private void RestoreOwnPose()
    {
        if (_ownPose is not { } pose) return;

        Transform.SetLocalPose(pose.Position, pose.Rotation);
        Transform.LocalScale = pose.Scale;
    }

    private void PlaceInFrontOf(Camera eye)
    {
        var center = eye.ToWorld(new Vector3(_pixels / 2, Distance));
        var top = eye.ToWorld(new Vector3(_pixels.X / 2, _pixels.Y, Distance));
        var scale = new Vector3(Vector3.Distance(center, top) * 2 / Size.Y);
        if (Transform.LocalScale != scale) Transform.LocalScale = scale;
        if (Transform.LocalPosition != center || Transform.LocalRotation != eye.Rotation) Transform.SetPose(center, eye.Rotation);
    }
}
