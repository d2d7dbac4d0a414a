using System.Numerics;
using Corvane.Netcode.Util;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// While it is enabled, the follow camera beside it orbits, zooms and slides at the player's will, and the avatar stands still.
/// </summary>
public class CameraTakePhoto : Script
{
    /// <summary>Metres a second at which the point that it looks at slides.</summary>
    public float cameraMovingSpeed = 2.5f;

    public float cameraZoomSpeed = 8f;
    public float distance = 2f;
    public float xSpeed = 20f;
    public float ySpeed = 20f;

    /// <summary>Degrees of pitch.</summary>
    public float yMinLimit = -90f;

    public float yMaxLimit = 90f;

    /// <summary>Degrees of yaw, counted from the yaw at which the mode was entered.</summary>
    public float xMinLimit = -30f;

    public float xMaxLimit = 30f;
    public float distanceMin = 4f;
    public float distanceMax = 10f;

    /// <summary>The share of its speed that the orbit loses in a second.</summary>
    public float smoothTime = 2f;

    /// <summary>The point of the target that it looks at, above its feet.</summary>
    public float lookHeight;

    private const float LongestSlide = 3f;
    private const float StickDegrees = 110f;
    private const float ShoulderSpeed = 5f;

    private Camera _camera = null!;
    private TheCamera _theCameraComponent = null!;
    private PlayerCharacter? _held;
    private float _yawAtEntry;
    private float _rotationYAxis;
    private float _rotationXAxis;
    private float _velocityX;
    private float _velocityY;
    private Vector3 _offsetCamera;

    public void EnableTakePhotoFunction() => Enabled = true;

    // Not in the disable hook: that also runs while the scene ends, and must not wake the follow camera then.
    public void DisableTakePhotoFunction()
    {
        Enabled = false;
        _theCameraComponent.Enabled = true;
    }

    protected override void OnCreate()
    {
        _camera = Get<Camera>()!;
        _theCameraComponent = Get<TheCamera>()!;
    }

    protected override void OnEnable()
    {
        _theCameraComponent.Enabled = false;
        _held = PlayerCharacter.GetFirst();
        if (_held == null) return;

        _held.DisableControls(this);
        _held.DisableMovement();
        ResetCameraTransform(_held);
    }

    protected override void OnFrame()
    {
        var target = _theCameraComponent.follow_target;
        if (target == null) return;

        MoveCameraAroundPlayerWithZoom();
        MoveCameraHorizontalAndVertical();
        var rotation = Angles.FromEuler(_rotationXAxis, _yawAtEntry + _rotationYAxis, 0);
        var lookAt = target.Position + _offsetCamera + Vector3.UnitY * lookHeight;
        Transform.SetPose(lookAt - Vector3.Transform(Vector3.UnitZ * distance, rotation), rotation);
    }

    protected override void OnDisable()
    {
        if (_held == null) return;

        _held.EnableControls(this);
        _held.EnableMovement();
    }

    /// <summary>The view at the end of this frame, without the interface. The camera's own target and mask are never touched.</summary>
    public async Task<Picture> TakePhoto(Vector2Int resolution)
    {
        await Wait.EndOfFrame(UntilDestroyed);
        using var target = new RenderTarget(resolution.X, resolution.Y, "Photo");
        _camera.Render(target, _camera.LayerMask & ~(1 << Layers.UI));
        return target.ReadPixels();
    }

    private void ResetCameraTransform(PlayerCharacter player)
    {
        _yawAtEntry = Transform.Euler.Y;
        _rotationYAxis = 0;
        _rotationXAxis = Angles.Difference(0, Transform.Euler.X);
        _offsetCamera = Vector3.Zero;
        distance = Vector3.Distance(Position, player.Position);
    }

    private void MoveCameraAroundPlayerWithZoom()
    {
        // A finger that comes down makes the pointer jump, and that is no drag.
        var isDragged = TheGame.IsMobile() && Input.IsHeld(Key.Mouse0) && !Input.IsPressed(Key.Mouse0) && Pointer.WorldTouches.Length < 2;
        if (isDragged || Input.IsHeld(Key.Mouse1))
        {
            _velocityX += xSpeed * Axes.Get("Mouse X") * distance * 0.02f;
            _velocityY += ySpeed * Axes.Get("Mouse Y") * 0.02f;
        }

        var stick = Gamepad.RightStick * StickDegrees * Time.Delta;
        _rotationYAxis = Math.Clamp(_rotationYAxis + _velocityX + stick.X, xMinLimit, xMaxLimit);
        _rotationXAxis = Math.Clamp(_rotationXAxis - _velocityY - stick.Y, yMinLimit, yMaxLimit);

        var kept = 1 - Math.Clamp(Time.Delta * smoothTime, 0, 1);
        _velocityX *= kept;
        _velocityY *= kept;
        Zoom();
    }

    private void Zoom()
    {
        var shoulders = (Gamepad.IsHeld(GamepadButton.RightShoulder) ? 1 : 0) - (Gamepad.IsHeld(GamepadButton.LeftShoulder) ? 1 : 0);
        var nearer = Axes.Get("Mouse ScrollWheel") * cameraZoomSpeed + shoulders * ShoulderSpeed * Time.Delta;
        if (PlayerControlsMouse.Get().IsAlive(out var fingers)) nearer += fingers.GetTouchZoom() * cameraZoomSpeed;
        distance = Math.Clamp(distance - nearer, distanceMin, distanceMax);
    }

    private void MoveCameraHorizontalAndVertical()
    {
        var step = cameraMovingSpeed * Time.Delta;
        var flat = (_offsetCamera + Transform.Right * Axes.GetRaw("Horizontal") * step).Flat();
        if (flat.Length() > LongestSlide) flat = flat.Normalized() * LongestSlide;
        _offsetCamera = flat with { Y = Math.Clamp(_offsetCamera.Y + Axes.GetRaw("Vertical") * step, 0.25f, 10) };
    }
}
