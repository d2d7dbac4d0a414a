using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// What somebody wears, as it is seen. The own avatar follows its inventory; a copy of another player gets its outfit from the network.
/// </summary>
public abstract partial class Outfit : Script
{
    protected const int EquipmentSize = 99;

    /// <summary>A visual was made.</summary>
    public Signal<EquipItem> onEquip = new();

    /// <summary>A visual is about to be destroyed; its slot counts as free already.</summary>
    public Signal<EquipItem> onUnequip = new();

    /// <summary>
    /// An item was put on or taken off without a server notifying the other players: it was crafted here, for example, or wore out.
    /// </summary>
    public Signal onUnreportedChange = new();

    /// <summary>By item id; null for what is worn and has nothing to show.</summary>
    private readonly Dictionary<string, EquipItem?> _equippedItems = [];

    private readonly List<string> _wornIds = [];
    private EquipAttach[] _equipAttachments = [];
    private Wearer _wearer = null!;

    public abstract InventoryData InventoryData { get; }
    public abstract InventoryData EquipData { get; }
    public virtual InventoryData? BagData => null;

    /// <summary>The ids of everything that is shown as worn.</summary>
    public IReadOnlyCollection<string> ShownItems => _equippedItems.Keys;

    protected override void OnCreate()
    {
        _wearer = Get<Wearer>()!;
        _equipAttachments = [.. Object.GetAllBelow<EquipAttach>(inactiveToo: true)];
    }

    protected void ShowWorn(InventoryData worn)
    {
        _wornIds.Clear();
        foreach (var (_, entry) in worn.items) _wornIds.Add(entry.item_id);

        ShowExactly(_wornIds);
        _reported.Clear();
    }

    /// <summary>Shows these items and no others. New ones come first, so that what both hide does not flash up between them.</summary>
    public void ShowExactly(List<string> item_ids)
    {
        var isUnreported = false;
        foreach (var id in item_ids)
        {
            var isNew = !_equippedItems.ContainsKey(id);
            if (isNew) EquipAddedItem(id);

            // One that was reported and is still there was exchanged for another of its kind, and others only got the removal.
            isUnreported |= isNew != _reported.Contains(id);
        }

        foreach (var id in _equippedItems.Keys)
        {
            if (item_ids.Contains(id)) continue;

            UnequipRemovedItem(id);
            isUnreported |= !_reported.Contains(id);
        }

        if (isUnreported) onUnreportedChange.Raise();
    }

    public void EquipAddedItem(string item_id)
    {
        if (!_equippedItems.TryAdd(item_id, null)) return;
        if (ItemData.Get(item_id) is not { } data || TemplateOf(data) is not { } template) return;

        var made = MakeVisual(template);
        if (made == null) return;

        var visual = made.Get<EquipItem>();
        if (visual == null) throw new InvalidOperationException($"Template '{template.Name}' cannot be worn; give its root an EquipItem.");

        visual.data = data;
        visual.target = GetEquipAttachment(data.equip_slot, data.equip_side);
        if (visual.child_left != null) visual.target_left = GetEquipAttachment(data.equip_slot, EquipSide.Left);
        if (visual.child_right != null) visual.target_right = GetEquipAttachment(data.equip_slot, EquipSide.Right);
        _equippedItems[item_id] = visual;
        onEquip.Raise(visual);
        _wearer.Cover(data, -1);
    }

    protected virtual Template? TemplateOf(ItemData item) => WornTemplates.For(item);

    protected virtual SceneObject? MakeVisual(Template template) => template.Make(Position);

    public void UnequipRemovedItem(string item_id)
    {
        if (!_equippedItems.Remove(item_id, out var visual) || ReferenceEquals(visual, null)) return;

        _wearer.Cover(visual.data!, +1);
        if (visual == null) return;

        onUnequip.Raise(visual);
        visual.Object.DestroyNow();
    }

    // Pets walk beside the avatar, so they do not go with it by themselves.
    protected override void OnDestroy()
    {
        foreach (var visual in _equippedItems.Values)
            if (visual != null) visual.Object.Destroy();
    }

    /// <summary>The first point of a slot that serves this side; <see cref="EquipSide.Default"/> goes with any.</summary>
    public EquipAttach? GetEquipAttachment(EquipSlot slot, EquipSide side) => slot == EquipSlot.None ? null
        : Array.Find(_equipAttachments, point =>
            point.slot == slot && (point.side == side || side == EquipSide.Default || point.side == EquipSide.Default));

    /// <summary>Whether something can be seen there.</summary>
    public bool IsSlotEquipped(EquipSlot slot) => GetEquippedItemMesh(slot) != null;

    public EquipItem? GetEquippedWeaponMesh() => FindVisual(static data => data.IsWeapon());

    public EquipItem? GetEquippedItemMesh(EquipSlot slot) => FindVisual(data => data.equip_slot == slot);

    private EquipItem? FindVisual(Predicate<ItemData> fits)
    {
        foreach (var visual in _equippedItems.Values)
            if (visual != null && fits(visual.data!)) return visual;

        return null;
    }
}
