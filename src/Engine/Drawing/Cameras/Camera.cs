using System.Numerics;
using Quorrin.Maths;
using Silk.NET.OpenGL;

namespace Quorrin.Engine.Drawing;

/// <summary>Looks along its object's z axis and draws what it sees, on the window or into a target.</summary>
public sealed class Camera : Component
{
    private const float SensorHeight = 24f;

    // Screens are composed for this shape. A narrower window shows more above and below instead of less at the sides.
    private const float LeastAspect = 16 / 9f;

    private Matrix4x4? _projection;

    /// <summary>From the bottom to the top of the picture, in degrees.</summary>
    public float FieldOfView { get; set; } = 60f;

    public float Near { get; set; } = 0.25f;
    public float Far { get; set; } = 400f;

    /// <summary>Things keep their size at any distance; <see cref="HalfHeight"/> tells how much fits into the picture.</summary>
    public bool IsOrthographic { get; set; }

    /// <summary>Metres from the middle to the top of the picture, without perspective.</summary>
    public float HalfHeight { get; set; } = 5f;

    /// <summary>How far the lens is pushed sideways and up, as a part of the picture. Upright lines stay upright.</summary>
    public Vector2 LensShift { get; set; }

    /// <summary>The main one among the active cameras is <see cref="Cameras.Main"/>.</summary>
    public bool IsMain { get; set; }

    /// <summary>Cameras draw from lower to higher numbers. On the window only the highest one shows.</summary>
    public int Order { get; set; }

    /// <summary>What it sees: one bit for each of the <see cref="Layers"/>.</summary>
    public int LayerMask { get; set; } = -1;

    public bool HasShadows { get; set; } = true;

    /// <summary>Draws colours and textures exactly as they are, on a background: for flat canvases, not for the world.</summary>
    public bool IsPlain { get; set; }

    public Color Background { get; set; } = Color.Clear;

    /// <summary>
    /// For pictures that are to look the same at every level that the player may choose. Null follows <see cref="Cameras.Quality"/>.
    /// </summary>
    public Quality? OwnQuality { get; set; }

    /// <summary>Leaves out the sky, so that its picture can be laid over others.</summary>
    public bool HasClearGround { get; set; }

    /// <summary>What it draws into; null for the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>Metres to what the picture is about; 0 takes where the middle of the picture meets the ground.</summary>
    public float FocusDistance { get; set; }

    /// <summary>Distant things blur: metres where it begins, metres until it is full, and how much that is.</summary>
    public Vector3 FarBlur { get; set; } = new(26f, 14f, 0.3f);

    /// <summary>For a portrait in the middle of the world: small things between the lens and this point are left out.</summary>
    public Vector3? ClearWayTo { get; set; }

    /// <summary>2 keeps near models and small things twice as far out, for a picture that looks at little from afar.</summary>
    public float Detail { get; set; } = 1f;

    public int PixelWidth => Target != null ? Target.Width : Window.Width;
    public int PixelHeight => Target != null ? Target.Height : Window.Height;

    /// <summary>Focal length in millimetres for a picture 24 mm high.</summary>
    public float FocalLength
    {
        get => SensorHeight / 2 / MathF.Tan(FieldOfView * Angles.ToRadians / 2);
        set => FieldOfView = 2 * MathF.Atan(SensorHeight / 2 / value) * Angles.ToDegrees;
    }

    /// <summary>The lens as 16 numbers, depth going from -1 to 1. One that was set stays, whatever else changes.</summary>
    public Matrix4x4 Projection
    {
        get => _projection ?? ProjectionFor(PixelWidth / (float)PixelHeight, isOnScreen: Target == null);
        set => _projection = value;
    }

    /// <summary>A world point in the picture: (0, 0) bottom left, (1, 1) top right, z in metres, negative behind the camera.</summary>
    public Vector3 ToViewport(Vector3 world)
    {
        var seen = Vector4.Transform(new Vector4(world, 1), View * Projection);
        var scale = MathF.Abs(seen.W) < 1e-6f ? 0 : 0.5f / seen.W;
        return new Vector3(seen.X * scale + 0.5f, seen.Y * scale + 0.5f, Vector3.Dot(world - Position, Transform.Forward));
    }

    /// <summary>The same in pixels from the bottom left.</summary>
    public Vector3 ToScreen(Vector3 world) => ToViewport(world) * new Vector3(PixelWidth, PixelHeight, 1);

    /// <summary>The world point at a pixel, so many metres deep.</summary>
    public Vector3 ToWorld(Vector3 pixelAndDepth)
    {
        var ray = RayThrough(new Vector2(pixelAndDepth.X, pixelAndDepth.Y));
        var forward = Transform.Forward;
        var ahead = pixelAndDepth.Z - Vector3.Dot(ray.Origin - Position, forward);
        return ray.Origin + ray.Direction * (ahead / Vector3.Dot(ray.Direction, forward));
    }

    /// <summary>From the near end of the view through a pixel, counted from the bottom left.</summary>
    public Ray RayThrough(Vector2 pixel)
    {
        Matrix4x4.Invert(View * Projection, out var toWorld);
        var at = new Vector2(pixel.X / PixelWidth * 2 - 1, pixel.Y / PixelHeight * 2 - 1);
        var near = Vector4.Transform(new Vector4(at, -1, 1), toWorld);
        var far = Vector4.Transform(new Vector4(at, 1, 1), toWorld);
        var origin = new Vector3(near.X, near.Y, near.Z) / near.W;
        return new Ray(origin, (new Vector3(far.X, far.Y, far.Z) / far.W - origin).Normalized());
    }

    /// <summary>Draws once, now, into a target of any size. The camera itself stays as it is.</summary>
    /// <param name="asOnScreen">Shows as much as a window of that shape would, for pictures of what the player sees.</param>
    public void Render(RenderTarget target, int? layerMask = null, bool asOnScreen = false)
    {
        if (GraphicsDevice.Current is not { } device) return;

        Renderer.PlaceMoved();
        Cameras.Draw(device, this, ViewFor(target.Width / (float)target.Height, layerMask ?? LayerMask, asOnScreen), target);
    }

    /// <summary>
    /// Has the graphics driver compile all shaders that pictures of this camera may need by some light, see <see cref="ShaderWarmUp"/>.
    /// </summary>
    /// <param name="special">Materials with more than a colour, a texture and a usual way of blending.</param>
    public void WarmUp(int width, int height, in Daylight light, params Material[] special)
    {
        if (GraphicsDevice.Current is not { } device) return;

        var view = ViewFor(width / (float)height, LayerMask, isOnScreen: Target == null);
        device.WarmUp.Add(ShaderTrial.All(device, Cameras.QualityOf(this), view, width, height, light, special));
    }

    /// <summary>
    /// For a plain camera: draws only a rectangle of whole pixels, counted from the bottom left. The rest stays as it is.
    /// </summary>
    public void RenderArea(RenderTarget target, Rect area, int layerMask)
    {
        if (area.IsEmpty || GraphicsDevice.Current is not { } device) return;

        device.GL.Enable(EnableCap.ScissorTest);
        device.GL.Scissor((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
        Render(target, layerMask);
        device.GL.Disable(EnableCap.ScissorTest);
    }

    protected internal override void OnEnable() => Cameras.Add(this);

    protected internal override void OnDisable() => Cameras.Remove(this);

    internal Viewpoint ViewFor(float aspect, int layerMask, bool isOnScreen) => new()
    {
        Eye = Position,
        Turn = Rotation,
        Projection = _projection ?? ProjectionFor(aspect, isOnScreen),
        FocusDistance = FocusDistance > 0 ? FocusDistance : DistanceToGround(),
        FarBlur = FarBlur,
        LayerMask = layerMask,
        HasClearGround = HasClearGround,
        ClearWayTo = ClearWayTo,
    };

    private Matrix4x4 View => new Viewpoint { Eye = Position, Turn = Rotation }.View;

    private Matrix4x4 ProjectionFor(float aspect, bool isOnScreen)
    {
        var growth = isOnScreen ? MathF.Max(1, LeastAspect / aspect) : 1;
        if (IsOrthographic) return Viewpoint.Orthographic(HalfHeight * growth, aspect, Near, Far);

        var lens = Viewpoint.Perspective(FieldOfView, aspect, Near, Far);
        lens.M11 /= growth;
        lens.M22 /= growth;
        lens.M31 = -2 * LensShift.X;
        lens.M32 = -2 * LensShift.Y / growth;
        return lens;
    }

    private float DistanceToGround()
    {
        var forward = Transform.Forward;
        return forward.Y < -0.01f ? Math.Clamp(Position.Y / -forward.Y, 4f, 60f) : 11f;
    }
}
