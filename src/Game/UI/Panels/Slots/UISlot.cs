using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// One place in a <see cref="UISlotPanel"/>. It turns presses and keys into events, and does nothing while there are none.
/// </summary>
public class UISlot : Script, IPointerListener, IKeyListener
{
    /// <summary>Its number in its panel.</summary>
    public int index = -1;

    /// <summary>Where the gamepad goes from here, instead of to what lies next on the screen.</summary>
    public UISlot? top, down, left, right;

    public Signal<UISlot> onClick { get; } = new();
    public Signal<UISlot> onClickRight { get; } = new();
    public Signal<UISlot> onClickLong { get; } = new();
    public Signal<UISlot> onClickDouble { get; } = new();

    /// <summary>Its number key: "1" for the first slot, "0" for the tenth.</summary>
    public Signal<UISlot> onPressKey { get; } = new();

    public Signal<UISlot> onPressAccept { get; } = new();
    public Signal<UISlot> onPressCancel { get; } = new();
    public Signal<UISlot> onPressUse { get; } = new();

    private const float DoubleClickSeconds = 0.3f;
    private const float LongPressSeconds = 0.5f;

    private double _clickedAt = double.NegativeInfinity;
    private Routine? _holding;
    private UISlotPanel? _parent;
    private Widget? _rect;
    private bool _selected;

    /// <summary>Keys or gamepad are at it.</summary>
    public bool key_hover => GetRect().HasFocus && Focus.ShowsRing;

    public Widget GetRect() => _rect != null ? _rect : _rect = Get<Widget>()!;
    public UISlotPanel? GetParent() => _parent != null ? _parent : _parent = GetAbove<UISlotPanel>(inactiveToo: true);
    public UISlot? LinkToward(Vector2 dir) => KeyControlsUI.Toward(dir, left, right, top, down);

    public bool IsSelected() => _selected;
    public bool IsVisible() => Object.IsActive && (!GetParent().IsAlive(out var panel) || panel.IsVisible());

    protected override void OnCreate()
    {
        if (GetRect() is Button button) button.Clicked.Add(ClickSlot);
        if (GetRect() is MenuRow row) row.Clicked.Add(ClickSlot);
    }

    protected override void OnDisable()
    {
        EndHolding();
        SetSelected(false);
    }

    /// <summary>Buttons hear the pointer themselves.</summary>
    public virtual bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Up && GetRect() is not (Button or MenuRow);

    public virtual void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Up) EndHolding();
        if (happened.Act != PointerAct.Down) return;

        BeginHolding();
        if (happened.Button == PointerButton.Left) PressLeft();
        if (happened.Button == PointerButton.Right) onClickRight.Raise(this);
    }

    public virtual bool OnKey(Key key)
    {
        if (key is Key.Return or Key.KeypadEnter) KeyPressAccept();
        else if (key is Key.Backspace or Key.Escape && GetParent().IsAlive(out var panel) && panel.CanCancel()) KeyPressCancel();
        else return false;
        return true;
    }

    public void SelectSlot() => SetSelected(true);
    public void UnselectSlot() => SetSelected(false);
    public virtual void SetSelected(bool selected) => _selected = selected;
    public void Hide() => Object.SetActive(false);

    public void ClickSlot() => Tell($"Player clicks slot {Name}", onClick);
    public void ClickRightSlot() => Tell($"Player right clicks slot {Name}", onClickRight);
    public void KeyPressAccept() => Tell("Player presses accept key", onPressAccept);
    public void KeyPressCancel() => Tell("Player presses cancel key", onPressCancel);
    public void KeyPressUse() => Tell("Player presses use key", onPressUse);

    /// <summary>The press that is under way becomes neither a long one nor the first half of a double click.</summary>
    protected void ForgetPress()
    {
        EndHolding();
        _clickedAt = double.NegativeInfinity;
    }

    private void PressLeft()
    {
        var isDouble = Time.UnscaledNow - _clickedAt < DoubleClickSeconds;
        _clickedAt = isDouble ? double.NegativeInfinity : Time.UnscaledNow;
        (isDouble ? onClickDouble : onClick).Raise(this);
    }

    private void BeginHolding()
    {
        EndHolding();
        _holding = Delay(LongPressSeconds, () => onClickLong.Raise(this));
    }

    private void EndHolding()
    {
        _holding?.Stop();
        _holding = null;
    }

    private void Tell(string trace, Signal<UISlot> signal)
    {
        TheLogger.Log(trace);
        signal.Raise(this);
    }
}
