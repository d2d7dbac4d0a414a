using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Plugs the gamepad into the controls beside it: the left stick walks, the right one turns the avatar, A uses and Start pauses.
/// </summary>
public class GamepadLink : Script
{
    private PlayerControls _controls = null!;

    // In a window the sticks move the focus instead.
    private static Vector2 InTheWorld(Vector2 stick) => stick == Vector2.Zero || Focus.IsInWindow ? Vector2.Zero : stick;

    protected override void OnFirstFrame()
    {
        _controls = Get<PlayerControls>()!;
        _controls.gamepad_move = static () => InTheWorld(Gamepad.LeftStick);
        _controls.gamepad_freelook = static () => InTheWorld(Gamepad.RightStick);
        _controls.gamepad_action = static () => Gamepad.IsPressed(GamepadButton.South);
        _controls.gamepad_pause = static () => Gamepad.IsPressed(GamepadButton.Start);
        _controls.gamepad_linked = true;
        _controls.gamepad_controls = Gamepad.IsInUse;
        Gamepad.UseChanged.Add(this, FollowUse);
    }

    // The camera hides the cursor of those who play with a gamepad.
    protected override void OnDestroy() => Cursor.IsVisible = true;

    private void FollowUse()
    {
        _controls.gamepad_controls = Gamepad.IsInUse;
        if (!Gamepad.IsInUse && !Cursor.IsLocked) Cursor.IsVisible = true;
    }
}
