/*
 * Ties the shared outfit code to the equipment records kept under the character's player_id. Once
 * there is an account, OnFrame shows the opened records and opens them anew when they no longer
 * fit. Equipping and unequipping are reported to the scene's CustomNetcodeInventoryUpdater, if it
 * has one.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The outfit of a <see cref="CustomPlayerCharacter"/>. Its records are those of <see cref="CustomPlayerData"/>.</summary>
public class CustomPlayerCharacterInventory : Outfit
{
    private CustomPlayerCharacter _character = null!;
    private InventoryData? _worn;
    private string? _openedFor;
    private CustomPlayerData? _openedIn;

    public CustomInventoryData CustomInventoryData => CustomInventoryData.Get(InventoryType.Inventory, _character.player_id)!;
    public override InventoryData InventoryData => CustomInventoryData;
    /// <summary>
    /// Looked up by the current player_id at each call, so it follows a new id at once, while _worn
    /// follows only at the next OnFrame.
    /// </summary>
    public override InventoryData EquipData => CustomInventoryData.GetEquip(InventoryType.Equipment, _character.player_id);

    private static CustomNetcodeInventoryUpdater? inventoryUpdater =>
        NetcodeComponentManager.GetNetcodeComponent<CustomNetcodeInventoryUpdater>();

    protected override void OnCreate()
    {
        base.OnCreate();
        _character = Get<CustomPlayerCharacter>()!;
    }

    protected override void OnFrame()
    {
        if (!_character.HasAccount) return;

        // The id can change while the scene runs, first to the last account and then to the one
        // the master server names, and the data object can be replaced. Either would leave _worn
        // on the old records.
        if (_openedFor != _character.player_id || _openedIn != CustomPlayerData.Get()) Initialize();
        ShowWorn(_worn!);
    }

    public CustomPlayerCharacter GetCharacter() => _character;

    public void Initialize()
    {
        _worn = EquipData;
        _worn.size = EquipmentSize;
        _openedFor = _character.player_id;
        _openedIn = CustomPlayerData.Get();
    }

    public void CustomEquipItem(int islot) => EquipItem(islot);

    public void CustomEquipItem(CustomInventoryData inventory, int islot) => EquipItem(inventory, islot);

    protected override Template? TemplateOf(ItemData item) => WornTemplates.ForTwin(item);

    protected override void ReportEquip(InventoryData inventory, int islot, EquipSlot eslot)
    {
        var updater = inventoryUpdater;
        if (updater != null) updater.EquipItem(inventory, islot, eslot);
    }

    protected override void ReportUnequip(int islot, EquipSlot eslot)
    {
        var updater = inventoryUpdater;
        // This overload finds the equipment by the character's player_id, the same lookup that
        // EquipData makes.
        if (updater != null) updater.UnequipItem(_character, islot, eslot);
    }

    protected override string UidOfContainer(InventoryItemData used) => UniqueID.GenerateUniqueID(11, 17);
}
