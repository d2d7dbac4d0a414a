using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A chest. What is in it is an inventory of the saved game, under the chest's id.</summary>
public class Storage : Script
{
    public int storage_size = 10;

    /// <summary>Items and throws of the dice that fill it at the first visit.</summary>
    public List<SData> starting_items = [];

    private static readonly List<Storage> storage_list = Statics.List<Storage>();

    private string Uid => Get<UniqueID>()!.unique_id;

    /// <summary>The id of the chest that the player looks into, or empty. Whoever shows its contents sets it.</summary>
    public static string OpenUid { get; set; } = "";

    public static List<Storage> GetAll() => storage_list;
    public static Storage? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(storage_list, pos, range);

    protected override void OnCreate() => storage_list.Add(this);

    protected override void OnFirstFrame()
    {
        if (Uid == "" || InventoryData.Exists(Uid)) return;

        var inside = InventoryData.Get(InventoryType.Storage, Uid)!;
        foreach (var (item, quantity) in LootData.Roll(starting_items))
            if (!item.isNFT) inside.AddItem(item.id, quantity, item.durability, UniqueID.GenerateUniqueID());
    }

    protected override void OnDestroy() => storage_list.Remove(this);

    public void OpenStorage(PlayerCharacter player)
    {
        if (Uid == "") Log.Error("You must generate the UID to use the storage feature.");
        else EventBus.Raise(new StorageOpened(player, Uid, storage_size));
    }
}
