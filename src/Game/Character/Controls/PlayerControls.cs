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

    private static readonly List<PlayerControls> s_controls = Statics.List<PlayerControls>();
    private static PlayerControls? s_controlFirst;

    private Vector3 _move;
    private Vector2 _freelook, _menuMove, _uiMove;
    private float _rotateCam;
    private bool _menuMoved, _uiMoved;
    private bool _isTyping;
    private Vector2 _letters;
    private bool _pressAction, _pressAttack, _pressJump, _pressEmotion, _pressCraft;
    private bool _pressAccept, _pressCancel, _pressPause, _pressUiSelect, _pressUiUse, _pressUiCancel;

    // Walking is read ahead of the physics steps, or every key would reach the avatar a frame late.
    static PlayerControls() => Loop.Steering.Add(static () =>
    {
        foreach (var control in s_controls)
            if (control.IsActiveAndEnabled && IsSteeredScene) control.SampleMove();
    });

    public static PlayerControls? Get() => s_controlFirst == null ? null : s_controlFirst;
    public static PlayerControls? GetFirst() => Get();
    public static List<PlayerControls> GetAll() => s_controls;

    /// <summary>To the right and ahead as the player sees it, at most 1 long.</summary>
    public Vector3 GetMove() => _move;

    public Vector2 GetFreelook() => _freelook;
    public float GetRotateCam() => _rotateCam;
    public bool IsMoving() => _move.Length() > 0.1f;

    public bool IsPressAction() => _pressAction;
    public bool IsPressAttack() => _pressAttack;
    public bool IsPressJump() => _pressJump;
    public bool IsPressEmotion() => _pressEmotion;
    public bool IsPressCraft() => _pressCraft && TheGameplay.Get().craftItemActionEnabled;

    /// <summary>A step through item panels: once for each press of an arrow.</summary>
    public Vector2 GetUIMove() => _uiMove;

    public bool IsPressUISelect() => _pressUiSelect;
    public bool IsPressUIUse() => _pressUiUse;
    public bool IsPressUICancel() => _pressUiCancel;
    public bool IsUIPressAny() => _uiMove.Length() > Tipped;
    public bool IsUIPressLeft() => _uiMove.X < -Tipped;
    public bool IsUIPressRight() => _uiMove.X > Tipped;
    public bool IsUIPressUp() => _uiMove.Y > Tipped;
    public bool IsUIPressDown() => _uiMove.Y < -Tipped;

    /// <summary>A step through menus: once for each press of an arrow or of W, A, S, D.</summary>
    public Vector2 GetMenuMove() => _menuMove;

    public bool IsPressMenuAccept() => _pressAccept;
    public bool IsPressMenuCancel() => _pressCancel;
    public bool IsPressPause() => _pressPause;
    public bool IsMenuPressLeft() => _menuMove.X < -Tipped;
    public bool IsMenuPressRight() => _menuMove.X > Tipped;
    public bool IsMenuPressUp() => _menuMove.Y > Tipped;
    public bool IsMenuPressDown() => _menuMove.Y < -Tipped;

    /// <summary>Answers in every scene, also where the other questions rest.</summary>
    public bool IsPressedByName(string name) => !Focus.IsTyping && Input.IsPressed(name);

    private static bool IsSteeredScene => TheGameplay.Get().isMetaverseScene || TheGameplay.Get().isMapEditorScene;

    protected override void OnCreate()
    {
        s_controls.Add(this);
        if (s_controlFirst == null || player_id < s_controlFirst.player_id) s_controlFirst = this;
        gamepad_controls = false;
    }

    // The rest is read after the interface, which keeps the keys that it has used.
    protected override void OnFrame()
    {
        if (!IsSteeredScene) return;

        var arrows = Held(Key.LeftArrow, Key.RightArrow, Key.UpArrow, Key.DownArrow,
            ["Press Left Arrow", "Press Right Arrow", "Press Up Arrow", "Press Down Arrow"]);
        SamplePresses();
        _freelook = gamepad_controls ? arrows : Vector2.Zero;
        _rotateCam = 0;
        _menuMove = OncePerPress(_letters + arrows, ref _menuMoved);
        _uiMove = OncePerPress(arrows, ref _uiMoved);
        if (IsGamepadAsked) AddGamepad();
        if (_freelook.Length() > 1) _freelook = _freelook.Normalized();
    }

    protected override void OnDestroy() => s_controls.Remove(this);

    /// <summary>The keys that confirm and cancel have been answered in this frame, and nothing else is to hear of them.</summary>
    public void SwallowPresses()
    {
        _pressAction = false;
        _pressEmotion = false;
        _pressAccept = false;
        _pressCancel = false;
        _pressPause = false;
        _pressUiSelect = false;
        _pressUiCancel = false;
        foreach (var key in (ReadOnlySpan<Key>)[ui_select, ui_cancel, menu_pause, emotion_key]) Input.Consume(key);
    }

    private void SampleMove()
    {
        // Noted now, so that the Return or Escape that ends the typing does nothing else.
        _isTyping = Focus.IsTyping;
        _letters = Held(Key.A, Key.D, Key.W, Key.S, ["Press A", "Press D", "Press W", "Press S"]);

        var asked = IsGamepadAsked ? _letters + Ask(gamepad_move) : _letters;
        _move = new Vector3(asked.X, 0, asked.Y) / MathF.Max(asked.Length(), 1);
    }

    // The lines of the trace are fixed, whatever keys are set.
    private void SamplePresses()
    {
        _pressAction = Pressed(action_key, "Press action_key: Space");
        _pressAttack = Pressed(attack_key, "Press attack_key: Left Shift");
        _pressJump = Pressed(jump_key, "Press jump_key: Left Control");
        _pressEmotion = Pressed(emotion_key, "Press emotion_key: Right Mouse");
        _pressCraft = Pressed(craft_key, "Press craft_key: C");
        _pressAccept = Pressed(menu_accept, "Press menu_accept: Return (Enter)");
        _pressCancel = Pressed(menu_cancel, "Press menu_cancel: Backspace");
        _pressPause = Pressed(menu_pause, "Press menu_pause: Escape");
        _pressUiSelect = Pressed(ui_select, "Press ui_select: Return (Enter)");
        _pressUiUse = Pressed(ui_use, "Press ui_use: Right Shift");
        _pressUiCancel = Pressed(ui_cancel, "Press ui_cancel: Backspace");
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
