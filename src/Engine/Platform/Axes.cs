namespace Quorrin.Engine;

/// <summary>
/// Input as numbers: "Horizontal" and "Vertical" from W A S D, the arrows and the left stick, "Mouse X", "Mouse Y" and "Mouse ScrollWheel".
/// </summary>
public static class Axes
{
    // A smoothed axis goes from rest to its end in a third of a second.
    private const float SmoothSpeed = 3f;
    private const float AmountAPixel = 0.1f;
    private const float AmountANotch = 0.1f;

    private static float s_horizontal;
    private static float s_vertical;

    /// <summary>Smoothed where a key drives it. An unknown name is an error.</summary>
    public static float Get(string name) => name switch
    {
        "Horizontal" => s_horizontal,
        "Vertical" => s_vertical,
        _ => GetRaw(name),
    };

    /// <summary>As it is in this frame; keys give -1, 0 or 1.</summary>
    public static float GetRaw(string name) => name switch
    {
        "Horizontal" => Difference(Key.D, Key.RightArrow, Key.A, Key.LeftArrow, Gamepad.LeftStick.X),
        "Vertical" => Difference(Key.W, Key.UpArrow, Key.S, Key.DownArrow, Gamepad.LeftStick.Y),
        "Mouse X" => Input.PointerMove.X * AmountAPixel,
        "Mouse Y" => Input.PointerMove.Y * AmountAPixel,
        "Mouse ScrollWheel" => Input.Wheel.Y * AmountANotch,
        _ => throw new ArgumentException($"There is no axis '{name}'.", nameof(name)),
    };

    internal static void Update()
    {
        s_horizontal = Smooth(s_horizontal, GetRaw("Horizontal"));
        s_vertical = Smooth(s_vertical, GetRaw("Vertical"));
    }

    internal static void Reset()
    {
        s_horizontal = 0;
        s_vertical = 0;
    }

    private static float Smooth(float from, float to)
    {
        // Turning round begins at rest, or one would slide on for a moment.
        if (from * to < 0) from = 0;
        var step = SmoothSpeed * Time.UnscaledDelta;
        return MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;
    }

    private static float Difference(Key up, Key upToo, Key down, Key downToo, float stick)
    {
        var keys = (Input.IsHeld(up) || Input.IsHeld(upToo) ? 1 : 0) - (Input.IsHeld(down) || Input.IsHeld(downToo) ? 1 : 0);
        return keys != 0 ? keys : stick;
    }
}
