using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Plugs the gamepad into the controls beside it. The left stick walks and the right one turns the camera; A uses, B jumps, Y crafts, RB
/// attacks and Start pauses; the pad turns the camera by a quarter and leads into the item bar. A window takes A, B, X, pad
/// and stick for itself.
/// </summary>
public class GamepadLink : Script
{
    private PlayerControls _controls = null!;

    // In a window the sticks move the focus instead.
    private static Vector2 InTheWorld(Vector2 stick) => stick == Vector2.Zero || Focus.IsInWindow ? Vector2.Zero : stick;

    private static Vector2 Pad => InTheWorld(new Vector2(
        Pressed(GamepadButton.Right) - Pressed(GamepadButton.Left), Pressed(GamepadButton.Up) - Pressed(GamepadButton.Down)));

    private static bool IsInItems =>
        Focus.Current.IsAlive(out var focused) && focused.Get<ItemSlot>().IsAlive(out var slot) && slot.GetInventory() != null;

    private static bool IsBuilding => PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsBuildMode();

    protected override void OnFirstFrame()
    {
        _controls = Get<PlayerControls>()!;
        _controls.gamepad_move = static () => InTheWorld(Gamepad.LeftStick);
        _controls.gamepad_freelook = static () => InTheWorld(Gamepad.RightStick);
        _controls.gamepad_action = static () => Gamepad.IsPressed(GamepadButton.South);
        _controls.gamepad_dpad = static () => Pad;
        _controls.gamepad_camera = static () => Pad;
        _controls.gamepad_accept = static () => Gamepad.IsPressed(GamepadButton.South);
        _controls.gamepad_cancel = static () => Gamepad.IsPressed(GamepadButton.East);
        _controls.gamepad_jump = static () => Gamepad.IsPressed(GamepadButton.East) && !IsBuilding;
        _controls.gamepad_attack = static () => Gamepad.IsPressed(GamepadButton.RightShoulder);
        _controls.gamepad_craft = static () => Gamepad.IsPressed(GamepadButton.North) && !IsInItems;
        _controls.gamepad_use = static () => Gamepad.IsPressed(GamepadButton.North) && IsInItems;
        _controls.gamepad_pause = static () => Gamepad.IsPressed(GamepadButton.Start);
        _controls.gamepad_linked = true;
        _controls.gamepad_controls = Gamepad.IsInUse;
        Gamepad.UseChanged.Add(this, FollowUse);
    }

    // The camera hides the cursor of those who play with a gamepad.
    protected override void OnDestroy() => Cursor.IsVisible = true;

    private static int Pressed(GamepadButton button) => Gamepad.IsPressed(button) ? 1 : 0;

    private void FollowUse()
    {
        _controls.gamepad_controls = Gamepad.IsInUse;
        if (!Gamepad.IsInUse && !Cursor.IsLocked) Cursor.IsVisible = true;
    }
}
