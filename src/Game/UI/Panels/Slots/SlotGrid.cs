using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The grid of item slots that all windows of goods share.</summary>
public static class SlotGrid
{
    public const float SlotSize = 84;
    public const float GapAcross = 10;
    public const float GapDown = 14;

    /// <summary>Room around the slots for their lips and rings, which the scroll view would cut off.</summary>
    public const float Margin = 12;

    /// <summary>Of a window around so many columns.</summary>
    public static float WidthOf(int columns) => 72 + columns * (SlotSize + GapAcross) - GapAcross;

    public static Grid Add(Widget parent, int columns) => parent.AddGrid(columns, SlotSize, GapAcross, GapDown);

    /// <param name="root">Fills the parent, and holds the scroll view with the grid.</param>
    public static Grid AddScrolling(Widget parent, string name, int columns, out Widget root)
    {
        root = parent.AddWidget<Widget>(name).Fill();
        var view = root.AddWidget<ScrollView>("Slots").Fill(new Sides(-Margin, -Margin, 0, 0));
        view.BarRoom = 20;
        view.Step = SlotSize + GapDown;
        var grid = Add(view.Content, columns);
        grid.Padding = Margin;
        return grid;
    }

    public static UISlot[] AddSlots(Grid grid, int count, string name = "Slot") =>
        [.. Enumerable.Range(0, count).Select(index => AddSlot(grid, index, name))];

    public static ItemSlot AddSlot(Grid grid, int index, string name = "Slot") =>
        ItemSlot.AddTo<ItemSlot>(grid, SlotSize, $"{name} {index}");
}
