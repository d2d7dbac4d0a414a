using System.Numerics;

namespace KorvelEngine;

/// <summary>Where a stick or pad points.</summary>
public delegate Vector2 MoveAction();

/// <summary>Whether a button went down in this frame.</summary>
public delegate bool PressAction();

// Where a gamepad plugs in: whoever serves the device fills these hooks and sets both flags.
public partial class PlayerControls
{
    public bool gamepad_controls;
    public bool gamepad_linked;

    public MoveAction? gamepad_move, gamepad_freelook, gamepad_menu, gamepad_dpad, gamepad_camera;
    public PressAction? gamepad_pause, gamepad_action, gamepad_attack, gamepad_jump, gamepad_craft, gamepad_use,
        gamepad_accept, gamepad_cancel;

    /// <summary>Once a frame, after the hooks were asked.</summary>
    public Action? gamepad_update;

    public bool IsGamePad() => gamepad_controls;
    public static bool IsAnyGamePad() => controls.Exists(static control => control.gamepad_controls);

    private bool IsGamepadAsked => gamepad_linked && gamepad_controls;

    private void AddGamepad()
    {
        var pad = Ask(gamepad_dpad);
        freelook += Ask(gamepad_freelook);
        rotate_cam += Ask(gamepad_camera).X;
        ui_move += pad;
        menu_move += Ask(gamepad_menu) + pad;

        Ask(gamepad_action, ref press_action);
        Ask(gamepad_attack, ref press_attack);
        Ask(gamepad_jump, ref press_jump);
        Ask(gamepad_craft, ref press_craft);
        Ask(gamepad_accept, ref press_accept);
        Ask(gamepad_cancel, ref press_cancel);
        Ask(gamepad_pause, ref press_pause);
        Ask(gamepad_accept, ref press_ui_select);
        Ask(gamepad_use, ref press_ui_use);
        Ask(gamepad_cancel, ref press_ui_cancel);
        gamepad_update?.Invoke();
    }

    private static Vector2 Ask(MoveAction? stick) => stick?.Invoke() ?? Vector2.Zero;
    private static void Ask(PressAction? button, ref bool isPressed) => isPressed = isPressed || button?.Invoke() == true;
}
