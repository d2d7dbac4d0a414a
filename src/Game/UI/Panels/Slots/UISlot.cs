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

    private const float LongPressSeconds = 0.5f;
    private const string GeneralSlot = nameof(GeneralSlot);

    private static readonly List<UISlot> s_slotList = Statics.List<UISlot>();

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

    /// <summary>The shown slot nearest to a point of the canvas, or null. One named "GeneralSlot" counts only right on the point.</summary>
    public static UISlot? GetNearestActive(Vector2 anchor_pos, float range)
    {
        UISlot? nearest = null;
        foreach (var slot in s_slotList)
        {
            if (!slot.IsActiveAndEnabled || !slot.GetRect().Canvas.IsAlive(out var canvas)) continue;

            var distance = Vector2.Distance(canvas.ToCanvasPoint(slot.GetRect().ScreenArea.Center), anchor_pos);
            if (distance >= (slot.Name == GeneralSlot ? 1 : range)) continue;

            nearest = slot;
            range = distance;
        }

        return nearest;
    }

    protected override void OnCreate()
    {
        s_slotList.Add(this);
        if (GetRect() is Button button) button.Clicked.Add(ClickSlot);
        if (GetRect() is MenuRow row) row.Clicked.Add(ClickSlot);
    }

    protected override void OnDisable()
    {
        EndHolding();
        SetSelected(false);
    }

    protected override void OnDestroy() => s_slotList.Remove(this);

    /// <summary>Buttons handle the pointer themselves.</summary>
    public virtual bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Up && GetRect() is not (Button or MenuRow);

    public virtual void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Up) EndHolding();
        if (happened.Act == PointerAct.Down) OnDown(happened);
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

    /// <summary>Takes the mark of the selection away; the slot stays selected.</summary>
    public virtual void HideHighlight() { }

    public void ClickSlot() => Raise($"Player clicks slot {Name}", onClick);
    public void ClickRightSlot() => Raise($"Player right clicks slot {Name}", onClickRight);
    public void KeyPressAccept() => Raise("Player presses accept key", onPressAccept);
    public void KeyPressCancel() => Raise("Player presses cancel key", onPressCancel);
    public void KeyPressUse() => Raise("Player presses use key", onPressUse);

    private void OnDown(PointerEvent press)
    {
        BeginHolding();
        if (press.Button == PointerButton.Left) (press.IsSecondHalf ? onClickDouble : onClick).Raise(this);
        if (press.Button == PointerButton.Right) onClickRight.Raise(this);
    }

    private void BeginHolding()
    {
        EndHolding();
        _holding = Delay(LongPressSeconds, () => onClickLong.Raise(this));
    }

    /// <summary>The press that is under way becomes no long one.</summary>
    protected void EndHolding()
    {
        _holding?.Stop();
        _holding = null;
    }

    private void Raise(string trace, Signal<UISlot> signal)
    {
        TheLogger.Log(trace);
        signal.Raise(this);
    }
}
