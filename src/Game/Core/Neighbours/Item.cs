using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>An item that lies in the world.</summary>
public class Item : Craftable
{
    public ItemData? data;
    public int quantity = 1;

    public override IdData? GetData() => data;

    public static SceneObject? Create(ItemData data, Vector3 pos, int quantity) =>
        Spawn(PlayerData.LoadLast().AddDroppedItem(data.id, SceneNav.GetCurrentScene(), pos, quantity, data.durability).uid, null);

    /// <summary>Puts a saved one back. Null when it lies in another scene or its definition is gone.</summary>
    public static SceneObject? Spawn(string uid, SceneObject? parent, string nft_id = "")
    {
        if (PlayerData.LoadLast().GetDroppedItem(uid) is not { } saved || ItemData.Get(saved.item_id) is not { } data) return null;

        var restored = Restore(data.item_prefab, uid, saved.scene, saved.pos, Quaternion.Identity, parent);
        if (restored == null) return null;

        var item = restored.Get<Item>()!;
        (item.data, item.quantity) = (data, saved.quantity);
        return restored;
    }

    public static Item? GetByUID(string uid) => FindByUID<Item>(uid);

    /// <summary>It has gone bad: what it came in is left.</summary>
    public void SpoilItem()
    {
        if (data is { container_data: { } container }) Create(container, Position, quantity);

        PlayerData.LoadLast().RemoveDroppedItem(Object.Get<UniqueID>()!.unique_id);
        Object.Destroy();
    }
}
