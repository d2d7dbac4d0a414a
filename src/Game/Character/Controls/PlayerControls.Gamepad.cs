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
    public static bool IsAnyGamePad() => s_controls.Exists(static control => control.gamepad_controls);

    private bool IsGamepadAsked => gamepad_linked && gamepad_controls;

    private void AddGamepad()
    {
        var pad = Ask(gamepad_dpad);
        _freelook += Ask(gamepad_freelook);
        _rotateCam += Ask(gamepad_camera).X;
        _uiMove += pad;
        _menuMove += Ask(gamepad_menu) + pad;

        Ask(gamepad_action, ref _pressAction);
        Ask(gamepad_attack, ref _pressAttack);
        Ask(gamepad_jump, ref _pressJump);
        Ask(gamepad_craft, ref _pressCraft);
        Ask(gamepad_accept, ref _pressAccept);
        Ask(gamepad_cancel, ref _pressCancel);
        Ask(gamepad_pause, ref _pressPause);
        Ask(gamepad_accept, ref _pressUiSelect);
        Ask(gamepad_use, ref _pressUiUse);
        Ask(gamepad_cancel, ref _pressUiCancel);
        gamepad_update?.Invoke();
    }

    private static Vector2 Ask(MoveAction? stick) => stick?.Invoke() ?? Vector2.Zero;
    private static void Ask(PressAction? button, ref bool isPressed) => isPressed = isPressed || button?.Invoke() == true;
}
