/*
 * Keeps the camera on an orbit around target. Each late frame reads the mouse and number keys into
 * velocities or a snap, applies them to the two angles, lets photo mode or the one-time reset set
 * the goals, and then eases distance towards smoothdist and places the camera. OnFirstFrame stores
 * the starting angles, to which ResetView returns. Without a target nothing is read or moved.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>
/// Orbits a target: the right button turns, 1 to 3 jump to fixed views, and in photo mode wheel and keys zoom and the middle button pans.
/// </summary>
public class CameraTargetManager : Script
{
    private const float SnapSeconds = 0.5f;

    /// <summary>Metres a second while - or = is held.</summary>
    private const float KeyZoomSpeed = 2;

    public Transform? target;
    /// <summary>
    /// A starting point, which eases towards smoothdist. Turntable sets 3.8 here and 3.3 as
    /// normalDistance, so the camera glides in by half a metre at the start.
    /// </summary>
    public float distance = 5;
    public float height = 5;
    public float pan;
    public float xSpeed = 120;
    public float ySpeed = 120;
    public float yMinLimit = -20;
    public float yMaxLimit = 80;
    public float distanceMin = 0.5f;
    public float distanceMax = 15;
    public float smoothTime = 2;

    /// <summary>The camera goes no lower.</summary>
    public float groundHitPos = -4.2f;

    // What it goes back to outside photo mode.
    public float normalDistance = 3;
    public float normalHeight = 1;
    /// <summary>
    /// ResetView copies this over ySpeed, so a lasting value has to be set here; at 0 the mouse
    /// does not tilt the view.
    /// </summary>
    public float normalYSpeed;
    public Vector2 normalLensShift = new(0.34f, 0);

    public float photoYSpeed = 2;

    public float smoothdist;
    public float rotationYAxis, rotationXAxis;

    /// <summary>Degrees in a sixtieth of a second.</summary>
    public float velocityX, velocityY;

    /// <summary>False while the camera moves to that view.</summary>
    public bool snap1 = true, snap2 = true, snap3 = true;

    private CameraPhoto? _cameraPhoto;
    private float _anglesY, _anglesX;
    /// <summary>
    /// Each marks a setup as done until the other mode clears it. So a change of mode sets the view
    /// once, and the player's later moves are kept.
    /// </summary>
    private bool _isReset, _isResetTakePhoto;

    /// <summary>
    /// Corrects by a single turn before it clamps: 370 becomes 10, and -400 becomes -40, which a
    /// min of -20 then raises to -20.
    /// </summary>
    public static float ClampAngle(float angle, float min, float max) =>
        Math.Clamp(angle < -360 ? angle + 360 : angle > 360 ? angle - 360 : angle, min, max);

    protected override void OnFirstFrame()
    {
        _anglesY = Angles.Difference(0, Transform.Euler.Y);
        _anglesX = Angles.Difference(0, Transform.Euler.X);
        rotationYAxis = _anglesY;
        rotationXAxis = _anglesX;
        smoothdist = distance;
        _cameraPhoto = Find.First<CameraPhoto>();
    }

    protected override void OnLateFrame()
    {
        if (target == null) return;

        if (!Focus.IsInWindow) ReadTurning();
        Turn();
        distance = Math.Clamp(distance, 1, 4);
        if (_cameraPhoto != null && _cameraPhoto.isPhoto) MoveForPhoto();
        else if (!_isReset) ResetView();

        distance = Ease(distance, smoothdist);
        var toRotation = Angles.FromEuler(rotationXAxis, rotationYAxis, 0);
        // The offset turns with the camera, so pan and height shift it along its own axes and the
        // target leaves the middle of the picture. The floor below changes the position alone, not
        // the rotation.
        var position = Vector3.Transform(new Vector3(pan, height, -distance), toRotation) + target.Position;
        Transform.SetPose(position with { Y = MathF.Max(position.Y, groundHitPos) }, toRotation);

        velocityX = Ease(velocityX, 0);
        velocityY = Ease(velocityY, 0);
    }

    /// <summary>1 is the front, 2 the side, 3 the top.</summary>
    public void Snap(int view)
    {
        // After three turns of the model the way to the view is still less than one.
        rotationYAxis = Angles.Difference(0, rotationYAxis);
        SetSnap(view, false);
        // With a smoothTime of 10 at 60 frames a second, each frame covers a sixth of the way, so
        // after 30 frames about 0.4 percent is left.
        Delay(SnapSeconds, () => SetSnap(view, true));
    }

    private void SetSnap(int view, bool isOver)
    {
        if (view == 1) snap1 = isOver;
        if (view == 2) snap2 = isOver;
        if (view == 3) snap3 = isOver;
    }

    private void ReadTurning()
    {
        if (Input.IsHeld(Key.Mouse1) && !Input.IsPressed(Key.Mouse1) && !Input.IsHeld(Key.LeftShift))
        {
            velocityX += xSpeed * Axes.Get("Mouse X") * 0.02f;
            velocityY += ySpeed * Axes.Get("Mouse Y") * 0.02f;
        }

        if (Input.IsPressed(Key.Digit1) || Input.IsPressed(Key.Keypad1)) Snap(1);
        else if (Input.IsPressed(Key.Digit2) || Input.IsPressed(Key.Keypad2)) Snap(2);
        else if (Input.IsPressed(Key.Digit3) || Input.IsPressed(Key.Keypad3)) Snap(3);
    }

    private void Turn()
    {
        if (snap1 && snap2 && snap3)
        {
            // A slow machine turns as far for a move of the mouse as a fast one.
            var frames = MathF.Min(Time.Delta, 1 / smoothTime) * 60;
            // The velocity loses the share Delta * smoothTime each frame, so the steps add up to
            // velocity * 60 / smoothTime at any frame rate: 0.6 at a smoothTime of 10 gives 3.6
            // degrees. The cap on frames matches the one in Ease.
            rotationYAxis += velocityX * frames;
            rotationXAxis -= velocityY * frames;
        }
        else
        {
            // View 1 aims at 0 and 0, view 2 at 90 and 0, view 3 at 90 and 90, where the clamp
            // below stops the tilt at yMaxLimit. If two snaps overlap, the lower number decides.
            rotationYAxis = Ease(rotationYAxis, snap1 ? 90 : 0);
            rotationXAxis = Ease(rotationXAxis, snap1 && snap2 ? 90 : 0);
        }

        rotationXAxis = ClampAngle(rotationXAxis, yMinLimit, yMaxLimit);
    }

    private void MoveForPhoto()
    {
        if (!_isResetTakePhoto)
        {
            _isResetTakePhoto = true;
            pan = 0;
            smoothdist = 2.5f;
            Get<Camera>()!.LensShift = Vector2.Zero;
        }

        _isReset = false;
        ySpeed = photoYSpeed;
        smoothdist = Math.Clamp(smoothdist - ReadZoom(), distanceMin, distanceMax);
        if (!Input.IsHeld(Key.Mouse2)) return;

        height -= xSpeed * Axes.Get("Mouse Y") * 0.005f;
        pan -= xSpeed * Axes.Get("Mouse X") * 0.005f;
    }

    private static float ReadZoom()
    {
        var wheel = Pointer.IsOverInterface ? 0 : 2 * Axes.Get("Mouse ScrollWheel");
        var keys = Focus.IsInWindow ? 0 : (Input.IsHeld(Key.Equals) ? 1 : 0) - (Input.IsHeld(Key.Minus) ? 1 : 0);
        return wheel + keys * KeyZoomSpeed * Time.Delta;
    }

    private void ResetView()
    {
        _isReset = true;
        _isResetTakePhoto = false;
        ySpeed = normalYSpeed;
        smoothdist = normalDistance;
        height = normalHeight;
        pan = 0;
        rotationYAxis = _anglesY;
        rotationXAxis = _anglesX;
        Get<Camera>()!.LensShift = normalLensShift;
    }

    private float Ease(float from, float to) => from + (to - from) * Math.Clamp(Time.Delta * smoothTime, 0, 1);
}
