/*
 * Fills table slots through the frame loop of ObjectPlacer: FindRefusal looks up the table above
 * the cursor's slot, and PlaceObjects then puts the item at the slot's index in itemContainer,
 * which is also its index in desktopItems.
 */
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Puts small things into the free slots of tables, while the button is held. They are stored with their table.</summary>
public class DesktopItemPlacer : ObjectPlacer
{
    private const float SlotSize = 0.4f;

    protected override bool KeepsObjects => false;
    protected override bool ShowsRefusals => false;

    private TableHandler? Table => cursor.Slot != null ? cursor.Slot.GetAbove<TableHandler>() : null;

    public override void PlaceObjects()
    {
        // The click itself goes through PlacementCheck, which tells the refusal and plays a sound;
        // later frames of the drag pass over refused slots in silence.
        if (cursor.IsClicked ? !PlacementCheck() : !cursor.IsDragging || Refusal != null) return;

        var table = Table!;
        table.Put(mg, Array.IndexOf(table.itemContainer, cursor.Slot), subState, rotation);
        if (isInteriorTool) EditorHub.Get().MarkRoomChanged();
        else mg.Changes.RecordTable(table.Table, table.ListUpdate());
        RecordPlacement();
        GameSounds.Play("drop");
    }

    protected override void UpdateSelected() => selected.SetSize(SlotSize, SlotSize);

    protected override void Aim() => Transform.SetPose(cursor.Position, Angles.FromEuler(0, rotation * 45, 0));

    protected override string? FindRefusal()
    {
        // IsAlive comes first, so the slot's index is looked up only on a live table.
        if (!Table.IsAlive(out var table) || table.desktopItems[Array.IndexOf(table.itemContainer, cursor.Slot)] != null)
            return "Put it on a free place of a table.";

        return table.Table.IsOwn ? null : cursor.ExplainNotOwn(table.Table);
    }
}
