using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// What one player asks for with keyboard and gamepad in this frame. It only answers; avatar, camera and screens act on it.
/// </summary>
[HookOrder(-100)]
public partial class PlayerControls : Script
{
    /// <summary>The lowest number is the first control, which everybody reads.</summary>
    public int player_id;

    public Key action_key = Key.LeftControl;
    public Key attack_key = Key.LeftShift;
    public Key jump_key = Key.Space;
    public Key emotion_key = Key.Mouse1;
    public Key craft_key = Key.C;
    public Key ui_select = Key.Return;
    public Key ui_use = Key.RightShift;
    public Key ui_cancel = Key.Backspace;
    public Key menu_accept = Key.Return;
    public Key menu_cancel = Key.Backspace;
    public Key menu_pause = Key.Escape;

    private const float Tipped = 0.5f;

    private static readonly List<PlayerControls> controls = Statics.List<PlayerControls>();
    private static PlayerControls? control_first;

    private Vector3 move;
    private Vector2 freelook, menu_move, ui_move;
    private float rotate_cam;
    private bool menu_moved, ui_moved;
    private bool _isTyping;
    private Vector2 _letters;
    private bool press_action, press_attack, press_jump, press_emotion, press_craft;
    private bool press_accept, press_cancel, press_pause, press_ui_select, press_ui_use, press_ui_cancel;

    // Walking is read ahead of the physics steps, or every key would reach the avatar a frame late.
    static PlayerControls() => Loop.Steering.Add(static () =>
    {
        foreach (var control in controls)
            if (control.IsActiveAndEnabled && IsSteeredScene) control.SampleMove();
    });

    public static PlayerControls? Get() => control_first == null ? null : control_first;
    public static PlayerControls? GetFirst() => Get();
    public static List<PlayerControls> GetAll() => controls;

    /// <summary>To the right and ahead as the player sees it, at most 1 long.</summary>
    public Vector3 GetMove() => move;

    public Vector2 GetFreelook() => freelook;
    public float GetRotateCam() => rotate_cam;
    public bool IsMoving() => move.Length() > 0.1f;

    public bool IsPressAction() => press_action;
    public bool IsPressAttack() => press_attack;
    public bool IsPressJump() => press_jump;
    public bool IsPressEmotion() => press_emotion;
    public bool IsPressCraft() => press_craft && TheGameplay.Get().craftItemActionEnabled;

    /// <summary>A step through item panels: once for each press of an arrow.</summary>
    public Vector2 GetUIMove() => ui_move;

    public bool IsPressUISelect() => press_ui_select;
    public bool IsPressUIUse() => press_ui_use;
    public bool IsPressUICancel() => press_ui_cancel;
    public bool IsUIPressAny() => ui_move.Length() > Tipped;
    public bool IsUIPressLeft() => ui_move.X < -Tipped;
    public bool IsUIPressRight() => ui_move.X > Tipped;
    public bool IsUIPressUp() => ui_move.Y > Tipped;
    public bool IsUIPressDown() => ui_move.Y < -Tipped;

    /// <summary>A step through menus: once for each press of an arrow or of W, A, S, D.</summary>
    public Vector2 GetMenuMove() => menu_move;

    public bool IsPressMenuAccept() => press_accept;
    public bool IsPressMenuCancel() => press_cancel;
    public bool IsPressPause() => press_pause;
    public bool IsMenuPressLeft() => menu_move.X < -Tipped;
    public bool IsMenuPressRight() => menu_move.X > Tipped;
    public bool IsMenuPressUp() => menu_move.Y > Tipped;
    public bool IsMenuPressDown() => menu_move.Y < -Tipped;

    /// <summary>Answers in every scene, also where the other questions rest.</summary>
    public bool IsPressedByName(string name) => !Focus.IsTyping && Input.IsPressed(name);

    private static bool IsSteeredScene => TheGameplay.Get().isMetaverseScene || TheGameplay.Get().isMapEditorScene;

    protected override void OnCreate()
    {
        controls.Add(this);
        if (control_first == null || player_id < control_first.player_id) control_first = this;
        gamepad_controls = false;
    }

    // The rest is read after the interface, which keeps the keys that it has used.
    protected override void OnFrame()
    {
        if (!IsSteeredScene) return;

        var arrows = Held(Key.LeftArrow, Key.RightArrow, Key.UpArrow, Key.DownArrow,
            ["Press Left Arrow", "Press Right Arrow", "Press Up Arrow", "Press Down Arrow"]);
        SamplePresses();
        freelook = gamepad_controls ? arrows : Vector2.Zero;
        rotate_cam = 0;
        menu_move = OncePerPress(_letters + arrows, ref menu_moved);
        ui_move = OncePerPress(arrows, ref ui_moved);
        if (IsGamepadAsked) AddGamepad();
        if (freelook.Length() > 1) freelook = freelook.Normalized();
    }

    protected override void OnDestroy() => controls.Remove(this);

    /// <summary>The keys that confirm and cancel have been answered in this frame, and nothing else is to hear of them.</summary>
    public void SwallowPresses()
    {
        press_action = false;
        press_emotion = false;
        press_accept = false;
        press_cancel = false;
        press_pause = false;
        press_ui_select = false;
        press_ui_cancel = false;
        foreach (var key in (ReadOnlySpan<Key>)[ui_select, ui_cancel, menu_pause, emotion_key]) Input.Consume(key);
    }

    private void SampleMove()
    {
        // Noted now, so that the Return or Escape that ends the typing does nothing else.
        _isTyping = Focus.IsTyping;
        _letters = Held(Key.A, Key.D, Key.W, Key.S, ["Press A", "Press D", "Press W", "Press S"]);

        var asked = IsGamepadAsked ? _letters + Ask(gamepad_move) : _letters;
        move = new Vector3(asked.X, 0, asked.Y) / MathF.Max(asked.Length(), 1);
    }

    // The lines of the trace are fixed, whatever keys are set.
    private void SamplePresses()
    {
        press_action = Pressed(action_key, "Press action_key: Space");
        press_attack = Pressed(attack_key, "Press attack_key: Left Shift");
        press_jump = Pressed(jump_key, "Press jump_key: Left Control");
        press_emotion = Pressed(emotion_key, "Press emotion_key: Right Mouse");
        press_craft = Pressed(craft_key, "Press craft_key: C");
        press_accept = Pressed(menu_accept, "Press menu_accept: Return (Enter)");
        press_cancel = Pressed(menu_cancel, "Press menu_cancel: Backspace");
        press_pause = Pressed(menu_pause, "Press menu_pause: Escape");
        press_ui_select = Pressed(ui_select, "Press ui_select: Return (Enter)");
        press_ui_use = Pressed(ui_use, "Press ui_use: Right Shift");
        press_ui_cancel = Pressed(ui_cancel, "Press ui_cancel: Backspace");
    }

    private Vector2 Held(Key left, Key right, Key up, Key down, ReadOnlySpan<string> traces) =>
        new(-Held(left, traces[0]) + Held(right, traces[1]), Held(up, traces[2]) - Held(down, traces[3]));

    private int Held(Key key, string trace) => Counts(Input.IsHeld(key), trace) ? 1 : 0;
    private bool Pressed(Key key, string trace) => Counts(Input.IsPressed(key), trace);

    // What is typed into a field steers nothing, and stays out of the trace.
    private bool Counts(bool isDown, string trace)
    {
        if (!isDown || _isTyping) return false;

        TheLogger.Log(trace);
        return true;
    }

    private static Vector2 OncePerPress(Vector2 held, ref bool hasMoved)
    {
        var isNew = !hasMoved;
        hasMoved = held.Length() > Tipped;
        return isNew ? held : Vector2.Zero;
    }
}
