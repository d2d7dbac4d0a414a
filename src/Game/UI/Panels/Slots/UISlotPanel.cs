using Quorrin.Engine;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>A panel of slots. It gathers their events, and looks at what they show ten times a second while it is open.</summary>
public class UISlotPanel : UIPanel
{
    /// <summary>Seconds between two calls of <see cref="RefreshPanel"/>.</summary>
    public float refresh_rate = 0.1f;

    /// <summary>Those that it was composed with; each gets its place here as its index.</summary>
    public UISlot[] slots = [];

    /// <summary>Those that were made later.</summary>
    public List<UISlot> slotList = [];

    /// <summary>The slot that <see cref="Focus"/> gives the keys to.</summary>
    public int selection_index;

    /// <summary>The gamepad leaves it by moving over its edge.</summary>
    public bool unfocus_when_out;

    public Signal<UISlot> onClickSlot { get; } = new();
    public Signal<UISlot> onRightClickSlot { get; } = new();
    public Signal<UISlot> onLongClickSlot { get; } = new();
    public Signal<UISlot> onDoubleClickSlot { get; } = new();
    public Signal<UISlot> onPressAccept { get; } = new();
    public Signal<UISlot> onPressCancel { get; } = new();
    public Signal<UISlot> onPressUse { get; } = new();

    private static readonly List<UISlotPanel> s_slotPanels = Statics.List<UISlotPanel>();

    private float _sinceRefresh;

    public static List<UISlotPanel> GetAll() => s_slotPanels;
    public static UISlotPanel? GetFocusedPanel() => s_slotPanels.Find(static panel => panel.focused);

    /// <summary>One of its slots has the keys.</summary>
    public bool focused => Keys.Current != null && Keys.Current.Get<UISlot>().IsAlive(out var slot) && slot.GetParent() == this;

    public UISlot? GetSlot(int index)
    {
        foreach (var slot in slots)
            if (slot.index == index) return slot;
        foreach (var slot in slotList)
            if (slot.index == index) return slot;
        return null;
    }

    public UISlot? GetSelectSlot() => GetSlot(selection_index);
    public bool IsSelectedValid() => GetSelectSlot().IsAlive(out var slot) && slot.IsVisible();
    public bool IsSelectedInvisible() => GetSelectSlot().IsAlive(out var slot) && !slot.IsVisible();
    public int CountActiveSlots() => slots.Concat(slotList).Count(static slot => slot.Object.IsActive);

    /// <summary>Whether the cancel key has something to do here. If not, it goes on to the window around.</summary>
    public virtual bool CanCancel() => true;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_slotPanels.Add(this);
        for (var i = 0; i < slots.Length; i++) InitializeItemSlot(slots[i], i);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _sinceRefresh += Time.UnscaledDelta;
        if (!visible || _sinceRefresh <= refresh_rate) return;

        _sinceRefresh = 0;
        RefreshPanel();
    }

    protected override void OnDestroy() => s_slotPanels.Remove(this);

    public virtual void RefreshPanel() { }

    public void Focus()
    {
        if (GetSelectSlot() == null && slots.Concat(slotList).FirstOrDefault().IsAlive(out var first)) selection_index = first.index;
        if (GetSelectSlot().IsAlive(out var slot)) Keys.Show(slot.GetRect());
    }

    public static void UnfocusAll()
    {
        if (GetFocusedPanel() != null) Keys.Clear();
    }

    /// <summary>As if the accept key were pressed on that slot.</summary>
    public void PressSlot(int index)
    {
        if (GetSlot(index).IsAlive(out var slot)) LogAndRaise("Player press", slot, onPressAccept);
    }

    protected void InitializeItemSlot(UISlot slot, int i)
    {
        slot.index = i;
        slot.onClick.Add(this, OnClickSlot);
        slot.onClickRight.Add(this, OnClickSlotRight);
        slot.onClickLong.Add(this, OnClickSlotLong);
        slot.onClickDouble.Add(this, OnClickSlotDouble);
        slot.onPressAccept.Add(this, OnPressAccept);
        slot.onPressCancel.Add(this, OnPressCancel);
        slot.onPressUse.Add(this, OnPressUse);
    }

    private void OnClickSlot(UISlot slot) => LogAndRaise("Player clicks on", slot, onClickSlot);
    private void OnClickSlotRight(UISlot slot) => LogAndRaise("Player right clicks", slot, onRightClickSlot);
    private void OnClickSlotLong(UISlot slot) => LogAndRaise("Player long clicks on", slot, onLongClickSlot);
    private void OnClickSlotDouble(UISlot slot) => LogAndRaise("Player double clicks on", slot, onDoubleClickSlot);
    private void OnPressAccept(UISlot slot) => LogAndRaise("Player press accept on", slot, onPressAccept);
    private void OnPressCancel(UISlot slot) => LogAndRaise("Player press cancel on", slot, onPressCancel);
    private void OnPressUse(UISlot slot) => LogAndRaise("Player press use on", slot, onPressUse);

    private void LogAndRaise(string action, UISlot slot, Signal<UISlot> signal)
    {
        TheLogger.Log($"{action} slot {slot.index} of {Name}");
        signal.Raise(slot);
    }
}
