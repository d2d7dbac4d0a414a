using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A chest. What is in it is an inventory of the saved game, under the chest's id.</summary>
public class Storage : Script
{
    public int storage_size = 10;

    /// <summary>Items and throws of the dice that fill it at the first visit.</summary>
    public List<SData> starting_items = [];

    private static readonly List<Storage> s_storageList = Statics.List<Storage>();

    private string Uid => Get<UniqueID>()!.unique_id;

    /// <summary>The id of the chest that the player looks into, or empty. Whoever shows its contents sets it.</summary>
    public static string OpenUid { get; set; } = "";

    public static List<Storage> GetAll() => s_storageList;
    public static Storage? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_storageList, pos, range);

    /// <summary>Lays what a chest or pot holds on the ground around a place. Pieces of the account go back to the player instead.</summary>
    public static void Spill(string uid, Vector3 place)
    {
        if (!InventoryData.Exists(uid)) return;

        var inside = InventoryData.Get(InventoryType.Storage, uid)!;
        var player = PlayerCharacter.GetFirst();
        foreach (var (_, entry) in inside.items)
        {
            if (entry.quantity <= 0 || entry.GetItem() is not { } item) continue;

            var mayLie = item.item_prefab != "" && !entry.IsKnownToServer();
            if (mayLie) Item.Create(item, Item.PickSpotAround(place), entry.quantity, entry.durability, entry.uid).HopFrom(place);
            else if (player != null) player.InventoryData.items[player.InventoryData.GetSpareSlot()] = entry;
        }

        inside.items = [];
    }

    protected override void OnCreate() => s_storageList.Add(this);

    protected override void OnFirstFrame()
    {
        if (Uid == "" || InventoryData.Exists(Uid)) return;

        var inside = InventoryData.Get(InventoryType.Storage, Uid)!;
        foreach (var (item, quantity) in LootData.Roll(starting_items))
            if (!item.isNFT) inside.AddItem(item.id, quantity, item.durability, UniqueID.GenerateUniqueID());
    }

    protected override void OnDestroy() => s_storageList.Remove(this);

    public void OpenStorage(PlayerCharacter player)
    {
        if (Uid == "") Log.Error("You must generate the UID to use the storage feature.");
        else EventBus.Raise(new StorageOpened(player, Uid, storage_size));
    }
}
