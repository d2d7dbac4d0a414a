using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>When the mouse turns the camera: while the right button is held, from one right click to the next, always or never.</summary>
public enum FreelookMode { Hold = 0, Toggle = 10, Always = 20, Never = 30 }

// Looking around with the mouse or the right stick.
public partial class TheCamera
{
    public FreelookMode freelook_mode;

    /// <summary>Degrees a second for each unit of the mouse's axes.</summary>
    public float freelook_speed_x = 150f;
    public float freelook_speed_y = 150f;

    private const float LeastUpright = 0.2f;

    private bool _isLocked;

    public bool IsLocked() => _isLocked;
    public bool IsFreeRotation() => freelook_mode != FreelookMode.Never && (_isLocked || IsOnGamepad);

    private static bool IsOnGamepad => PlayerControls.Get() != null && PlayerControls.Get()!.IsGamePad();
    private static bool IsBehindPanel => TheUI.Get() != null && TheUI.Get()!.IsBlockingPanelOpened();

    /// <summary>Locked, the cursor is hidden and the mouse turns the camera.</summary>
    public void SetLockMode(bool locked)
    {
        if (locked == _isLocked) return;

        Cursor.IsLocked = locked;
        _isLocked = locked;
        Cursor.IsVisible = !locked;
    }

    public void ToggleLock()
    {
        if (freelook_mode == FreelookMode.Toggle) SetLockMode(!_isLocked);
    }

    private void FollowLockMode(PlayerControlsMouse mouse)
    {
        SetLockMode(freelook_mode switch
        {
            FreelookMode.Hold => mouse.IsMouseHoldRight(),
            FreelookMode.Toggle => _isLocked && !IsBehindPanel,
            _ => freelook_mode == FreelookMode.Always,
        });
        if (IsOnGamepad) Cursor.IsVisible = !_isLocked && mouse.IsUsingMouse();
    }

    // The view tips twice as fast as the camera rises, so that one can look at the sky without sinking into the ground.
    private void LookFreely(PlayerControlsMouse? mouse)
    {
        var look = _isLocked && mouse != null ? mouse.GetMouseDelta() : Vector2.Zero;
        if (IsOnGamepad) look += PlayerControls.Get()!.GetFreelook();

        var right = Vector3.Transform(Vector3.UnitX, _targetRotation);
        var pitch = -freelook_speed_y * look.Y * Time.Delta * Angles.ToRadians;
        var tipped = Quaternion.CreateFromAxisAngle(right, pitch) * _targetRotation;
        if (Vector3.Transform(Vector3.UnitY, tipped).Y >= LeastUpright)
        {
            _rotatedOffset = Vector3.Transform(_rotatedOffset, Quaternion.CreateFromAxisAngle(right, pitch / 2));
            _targetRotation = Quaternion.Normalize(tipped);
        }

        Turn(freelook_speed_x * look.X * Time.Delta);
    }
}
