using Corvane.Addon;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Asks the master server who is signed in and what they wear, and dresses the scene's <see cref="CustomPlayerCharacter"/>.
/// </summary>
public class CustomTheGame : Script
{
    private static CustomTheGame? s_instance;

    /// <summary>Null until the master server has answered.</summary>
    public ClientResponseAccount? Account { get; private set; }

    /// <summary>The player's clothes have come, or will not come.</summary>
    public bool HasAskedForClothes { get; private set; }

    // Online, the first one that was made may be somebody else's copy.
    private static CustomPlayerCharacter? Player
    {
        get
        {
            var owned = CustomPlayerCharacter.GetFirst();
            if (owned != null) return owned;

            var first = CustomPlayerCharacter.GetFirstLocal();
            return first == null || first.Object.Has<CustomPlayerCharacterNetwork>() ? null : first;
        }
    }

    public static CustomTheGame? Get() => s_instance == null ? null : s_instance;

    public static CustomTheGame? Find()
    {
        if (s_instance == null) s_instance = Quorrin.Engine.Find.First<CustomTheGame>();
        return s_instance;
    }

    protected override void OnCreate()
    {
        s_instance = this;
        CustomPlayerData.NewCustomPlayerData();
        ItemData.Set(GameContent.Get().Items);
        if (NetworkHostHelper.IsServer) return;

        StartRoutine(WearLastClothes);
        StartRoutine(LoadAccount);
    }

    public void SyncInventory() => StartRoutine(LoadInventory);

    /// <summary>An item without a known definition or a slot is left out.</summary>
    public void ReloadInventory(ClientResponseInventoryItems? items, Exception? e)
    {
        var player = Player;
        if (e != null || items?.items == null || player == null) return;

        var equipment = CustomInventoryData.GetEquip(InventoryType.Equipment, player.player_id);
        equipment.items.Clear();
        foreach (var item in items.items.Where(item => item.equipped).OrderBy(item => item.slot))
        {
            if (SingletonMasterClient.GetDefinition(item) is not { assetId: { } id, equip_slot: > 0 } definition) continue;

            var slot = (EquipSlot)definition.equip_slot.Value;
            equipment.EquipItem(slot, id, definition.durability ?? 1, item.inventoryItemId ?? "", item.nftItemId ?? "");
        }
    }

    // The master server may be slow or away.
    private async Task WearLastClothes()
    {
        if (PlayerData.LastAccount is not { } id) return;

        await Wait.Until(static () => Player != null);
        var worn = CustomInventoryData.GetEquip(InventoryType.Equipment, id);
        foreach (var (slot, item) in PlayerData.LoadLast().GetEquipInventory(InventoryType.Equipment, id).items)
            worn.EquipItem((EquipSlot)slot, item.item_id, item.durability, item.uid, item.nftitem_id);
        Player!.player_id = id;
    }

    private async Task LoadAccount()
    {
        Account = (await SingletonMasterClient.Account()).Result;
        if (Account?.id is { Length: > 0 } id)
        {
            await Wait.Until(() => Player != null);
            Player!.player_id = id;
            await LoadInventory();
        }
        HasAskedForClothes = true;
    }

    private async Task LoadInventory()
    {
        if ((await SingletonMasterClient.InventoryDefinitions()).Exception != null) return;

        var (items, error) = await SingletonMasterClient.InventoryItems();
        ReloadInventory(items, error);
    }
}
