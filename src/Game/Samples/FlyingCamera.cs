/*
 * Moves a camera around a spot on the ground. Each frame Turn changes the angles and the distance,
 * Fly moves the spot, and OnFrame then places the camera behind the spot along its own line of
 * sight. The order matters: Fly steers by the new yaw, and the position is worked out from the
 * rotation set just before.
 */
using System.Globalization;
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>
/// Circles a spot on the island. W A S D move the spot, Q and E or the right mouse button turn, the wheel comes closer, 1 to 4 jump to the
/// corners. "--view X,Z,DISTANCE,YAW,PITCH" says where it starts.
/// </summary>
public class FlyingCamera : Script
{
    public SceneObject spot = null!;
    public float distance = 30, yaw, pitch = 30;

    private static readonly (Key Key, Vector3 Place)[] s_corners =
        [(Key.Digit1, new(20, 0, 20)), (Key.Digit2, new(100, 0, 20)), (Key.Digit3, new(20, 0, 80)), (Key.Digit4, new(100, 0, 80))];

    /// <summary>
    /// The ground's height under the spot, smoothed, so that steps in the ground and jumps to a
    /// corner don't jerk the view up or down.
    /// </summary>
    private float _height;

    protected override void OnFirstFrame()
    {
        // A part that is no number counts as 0. Unless there are exactly five parts the defaults
        // stay, as they do without the argument, which gives a single 0.
        var numbers = (App.GetArgument("--view") ?? "").Split(',')
            .Select(text => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0);
        if (numbers.ToArray() is [var x, var z, var far, var turn, var tilt])
        {
            spot.Position = new(x, 0, z);
            distance = far;
            yaw = turn;
            pitch = tilt;
        }
    }

    protected override void OnFrame()
    {
        Turn();
        Fly();

        _height = Vectors.Lerp(_height, Island.OnGround(spot.Position).Y, 4 * Time.Delta);
        Rotation = Angles.FromEuler(pitch, yaw, 0);
        Position = spot.Position with { Y = _height + 1 } - Transform.Forward * distance;
        Get<Camera>()!.FocusDistance = distance;
    }

    private void Turn()
    {
        yaw += ((Input.IsHeld(Key.Q) ? 1 : 0) - (Input.IsHeld(Key.E) ? 1 : 0)) * 90 * Time.Delta;
        if (Input.IsHeld(Key.Mouse1))
        {
            yaw = yaw + Input.PointerMove.X * 0.2f;
            pitch = Math.Clamp(pitch - Input.PointerMove.Y * 0.2f, 5, 89);
        }
        // Each step of the wheel multiplies, so it feels alike near and far: 30 becomes 26.4, then
        // about 23.2.
        distance = Math.Clamp(distance * MathF.Pow(0.88f, Input.Wheel.Y), 4, 200);
    }

    private void Fly()
    {
        // Turned by yaw alone, so the spot stays level however steeply the camera looks down. The
        // speed grows with the distance: 18 a second at 30, 46 at 100.
        var way = Vector3.Transform(new Vector3(Axes.Get("Horizontal"), 0, Axes.Get("Vertical")), Angles.FromEuler(0, yaw, 0));
        spot.Position += way * (6 + distance * 0.4f) * Time.Delta;
        foreach (var (key, place) in s_corners)
            if (Input.IsPressed(key)) spot.Position = place;
    }
}
