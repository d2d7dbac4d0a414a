using System.Globalization;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lets journeys play with a gamepad.</summary>
public static class GamepadQuestions
{
    private static VirtualGamepad? s_pad;

    /// <summary>
    /// "tap South", "down South", "up South", "stick 0.5 -1" or, for the right stick, "look 1 0". The first order plugs it in.
    /// </summary>
    [Question("pad")]
    private static bool Feed(string order)
    {
        s_pad ??= new VirtualGamepad();
        var words = order.Split(' ');
        if (words is [var stick, var x, var y])
        {
            var to = new Vector2(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture));
            if (stick == "look") s_pad.TipRightStick(to);
            else s_pad.TipLeftStick(to);
        }
        else if (words is [var move, var button]) Move(s_pad, Enum.Parse<GamepadButton>(button), move);
        return Gamepad.IsConnected;
    }

    /// <summary>The name of the widget with the focus, or what a button without a name says; empty for none.</summary>
    [Question("focus")]
    private static string Focused(string _) => !Focus.Current.IsAlive(out var widget) ? ""
        : widget is Button button && button.Name == nameof(Button) ? button.Text : widget.Name;

    private static void Move(VirtualGamepad pad, GamepadButton button, string move)
    {
        pad.Set(button, move != "up");
        if (move == "tap") _ = ReleaseWhenSeen(pad, button);
    }

    private static async Task ReleaseWhenSeen(VirtualGamepad pad, GamepadButton button)
    {
        await Wait.Until(() => Gamepad.IsHeld(button));
        pad.Set(button, false);
    }
}
