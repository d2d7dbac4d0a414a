using System.Numerics;

namespace Quorrin.Engine;

public enum GamepadButton
{
    South, East, West, North, Back, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up,
    Down, Left, Right
}

/// <summary>The gamepad that was plugged in first. Without one all sticks rest and no button is down.</summary>
public static class Gamepad
{
    private const float DeadZone = 0.2f;

    private static readonly int s_count = Enum.GetValues<GamepadButton>().Length;
    private static readonly bool[] s_held = new bool[s_count];
    private static readonly bool[] s_heldBefore = new bool[s_count];

    static Gamepad() => Statics.OnReset(() =>
    {
        UseChanged.Clear();
        Sample(false, default, default, static _ => false);
    });

    public static bool IsConnected { get; private set; }

    /// <summary>The player has touched it since the last key, finger or move of the mouse.</summary>
    public static bool IsInUse { get; private set; }

    public static Signal UseChanged { get; } = new();

    /// <summary>Up and right are above 0; its length is at most 1.</summary>
    public static Vector2 LeftStick { get; private set; }

    /// <inheritdoc cref="LeftStick"/>
    public static Vector2 RightStick { get; private set; }

    public static bool IsPressed(GamepadButton button) => s_held[(int)button] && !s_heldBefore[(int)button];
    public static bool IsHeld(GamepadButton button) => s_held[(int)button];
    public static bool IsReleased(GamepadButton button) => !s_held[(int)button] && s_heldBefore[(int)button];

    /// <inheritdoc cref="Input.IsAnyReleased"/>
    public static bool IsAnyReleased
    {
        get
        {
            for (var button = 0; button < s_count; button++)
                if (IsReleased((GamepadButton)button)) return true;
            return false;
        }
    }

    /// <summary>The interface has used this press; for the rest of the frame the button is only held.</summary>
    internal static void Consume(GamepadButton button) => s_heldBefore[(int)button] = s_held[(int)button];

    internal static void Sample(bool isConnected, Vector2 left, Vector2 right, Func<GamepadButton, bool> isDown)
    {
        IsConnected = isConnected;
        LeftStick = Clean(left);
        RightStick = Clean(right);
        s_held.CopyTo(s_heldBefore, 0);
        for (var i = 0; i < s_count; i++) s_held[i] = isConnected && isDown((GamepadButton)i);

        var isTouched = LeftStick != Vector2.Zero || RightStick != Vector2.Zero || s_held.Contains(true);
        var isLaidAside = !isConnected || Input.PointerMove != Vector2.Zero || Input.Typed.Length > 0
            || Input.Touches.Length > 0;
        if (IsInUse ? isTouched || !isLaidAside : !isTouched) return;

        IsInUse = !IsInUse;
        UseChanged.Raise();
    }

    // A stick at rest is never quite at zero.
    private static Vector2 Clean(Vector2 stick)
    {
        var length = stick.Length();
        return length < DeadZone ? Vector2.Zero : stick / length * MathF.Min((length - DeadZone) / (1 - DeadZone), 1);
    }
}
