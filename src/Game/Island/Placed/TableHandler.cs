using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>On a table: its slots and the small things in them, which are stored and loaded with it.</summary>
public class TableHandler : Script
{
    /// <summary>The layer of the slots' colliders.</summary>
    public const int SlotLayer = Layers.Item;

    public SceneObject[] itemContainer = [];

    /// <summary>By slot; null where it is free.</summary>
    public MapObjectControl?[] desktopItems = [];

    public MapObjectControl Table => Get<MapObjectControl>()!;

    protected override void OnFirstFrame()
    {
        ControlManager.current.onStateChange += StateChange;
        StateChange();
    }

    /// <summary>Slots catch the pointer only while there is something to put into them.</summary>
    public void StateChange()
    {
        foreach (var slot in itemContainer)
            if (slot.Get<BoxCollider>().IsAlive(out var box)) box.Enabled = ControlManager.current.Tool is { Kind: State.DesktopItem };
    }

    /// <summary>An entry for each slot. That of a free one has the index -1.</summary>
    public List<TableDesktopItem> ListUpdate() =>
    [
        .. desktopItems.Select(item => new TableDesktopItem
        {
            itemType = nameof(State.DesktopItem),
            subState = item != null ? item.SubState : -1,
            rotation = item != null ? item.Turn : 0,
        }),
    ];

    public bool Shows(List<TableDesktopItem>? items) => ListUpdate().Index().All(slot => items?.ElementAtOrDefault(slot.Index) is { } stored
        ? stored.subState == slot.Item.subState && stored.rotation == slot.Item.rotation
        : slot.Item.subState < 0);

    /// <summary>Puts back what was stored. Entries that name nothing of the catalogue leave their slots free.</summary>
    public void Lay(MakeGrid grid, List<TableDesktopItem>? items)
    {
        foreach (var (slot, item) in (items ?? []).Take(itemContainer.Length).Index())
            if (item != null && nameof(State.DesktopItem).Equals(item.itemType, StringComparison.OrdinalIgnoreCase))
                Put(grid, slot, item.subState, item.rotation);
    }

    /// <summary>Null when the slot is taken or the catalogue has no such entry.</summary>
    public MapObjectControl? Put(MakeGrid grid, int slot, int subState, int rotation)
    {
        if (desktopItems[slot] != null || grid.catalogues.DesktopItem.ElementAtOrDefault(subState) is not { } entry) return null;

        var saved = new SavedObject("", MapPlace.Of(State.DesktopItem, Vector3.Zero), rotation, subState);
        var item = MapObjectControl.MakeLoose(entry.prefab, grid, saved, itemContainer[slot]);
        desktopItems[slot] = item;
        item.Transform.Euler = new(0, rotation * 45, 0);
        return item;
    }

    public void DeleteChildren()
    {
        foreach (var item in desktopItems)
            if (item != null) Take(item);
    }

    public void Take(MapObjectControl item)
    {
        desktopItems[Array.IndexOf(desktopItems, item)] = null;
        item.Object.Destroy();
    }
}
