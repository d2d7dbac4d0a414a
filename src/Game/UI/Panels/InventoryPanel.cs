using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>The player's main inventory: all of it in the backpack's window, or the first ten slots in the bar over the world.</summary>
public class InventoryPanel : OwnItemsPanel
{
    public const float WindowTop = 190;

    /// <summary>It leaves room for a worn bag between the window and the item bar.</summary>
    public const float WindowHeight = 612;

    private const int WindowColumns = 7;
    private const int Shortcuts = InventoryData.BarSlots;

    /// <summary>The glass bar of the first ten slots, each under its key.</summary>
    public static InventoryPanel AddBar(Widget parent, Spot spot = Spot.Bottom, float x = 0, float y = 32) => Compose(() =>
    {
        var bar = parent.AddRow(8).Named("Item bar").At(spot, x, y);
        bar.Look = Look.Glass;
        bar.Corner = 28;
        bar.Padding = new Sides(14, TheGame.IsMobile() ? 14 : 8, 14, 14);
        bar.IsTarget = true;
        bar.Accent = Accent.Goods;
        var panel = bar.Object.Add<InventoryPanel>();
        panel.slots = [.. Enumerable.Range(0, Shortcuts).Select(index => AddBarSlot(bar, index))];
        panel.unfocus_when_out = true;
        panel.slots[0].left = panel.slots[^1];
        panel.slots[^1].right = panel.slots[0];
        bar.AddKeyCap("↓").At(9, 6).ForGamepad();
        return panel;
    });

    /// <summary>All slots in a grid that scrolls; it fills what it is put into.</summary>
    public static InventoryPanel AddGrid(Widget parent, int columns = 9, int slots = 100) => Compose(() =>
    {
        var grid = SlotGrid.AddScrolling(parent, "Inventory", columns, out var root);
        var panel = root.Object.Add<InventoryPanel>();
        panel.slots = SlotGrid.AddSlots(grid, slots);
        return panel;
    });

    /// <summary>The backpack at the right of the stage, beside a chest or a pot.</summary>
    public static void AddWindow(Widget stage, Action close)
    {
        var window = stage.AddWindow("Backpack", Icons.Backpack, SlotGrid.WidthOf(WindowColumns) + 16, WindowHeight, close)
            .Named("Own things").At(1144, WindowTop);
        window.TakesKeys = false;
        window.Padding = window.Padding with { Right = 20, Bottom = 24 };
        AddGrid(window.AddWidget<Widget>("Room").Growing(), WindowColumns);
        window.AddNote(TheGame.IsMobile() ? "Drag things across" : "Drag things across, or lift and drop them with Space")
            .After(12).ForKeys();
        window.AddNote("Lift a thing with X, and drop it with X").After(12).ForGamepad();
    }

    protected override InventoryData InventoryOf(PlayerCharacter player) => player.InventoryData;

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var slot in slots.Take(Shortcuts)) slot.onPressKey.Add(OnPressShortcut);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Input.Typed.IsEmpty) return;

        for (var index = 0; index < Shortcuts && index < slots.Length; index++)
            if (Input.IsPressed(Key.Digit0 + (index + 1) % 10) && HandlesNumberKeys() && slots[index].IsVisible())
                slots[index].onPressKey.Raise(slots[index]);
    }

    private static UISlot AddBarSlot(Row bar, int index)
    {
        var column = bar.AddColumn(2);
        var key = column.AddNote($"{(index + 1) % 10}", TextStyle.StrongNote).Tall(24).Aligned(Align.Center);
        key.Color = Color.White;
        key.Object.SetActive(!TheGame.IsMobile());

        // Return belongs to the chat here, so the bar never keeps the keys.
        var slot = ItemSlot.AddTo<ItemSlot>(column, 76, $"Slot {index}");
        slot.View.IsOnGlass = true;
        slot.View.IsInBar = true;
        slot.View.IsReachable = false;
        return slot;
    }

    private void OnPressShortcut(UISlot slot)
    {
        CancelSelectionAll();
        Keys.Show(slot.GetRect());
        if (!slot.GetRect().CanFocus) Keys.Clear();
        PressSlot(slot.index);
    }

    // Of bar and window only the one in front handles the number keys.
    private bool HandlesNumberKeys() =>
        !Keys.IsTyping && !(TheUI.Get().IsAlive(out var ui) && ui.IsFullPanelOpened()) && !ReadPanel.IsAnyVisible()
        && GetAll().FindLast(static panel => panel is InventoryPanel { IsActiveAndEnabled: true } && panel.IsVisible()) == this;
}
