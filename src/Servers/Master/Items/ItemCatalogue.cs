using KorvelEngine;

namespace Quorrin.Servers.Master;

/// <summary>Every item that an account can own, made from the item definitions of the game's content.</summary>
internal sealed class ItemCatalogue
{
    private readonly Dictionary<string, ClientResponseInventoryDefinition> _byDefinition;

    private ItemCatalogue(List<ItemEntry> entries)
    {
        All = entries.ConvertAll(Define);
        Craftable = [.. entries.Where(entry => entry.craftable).Select(entry => entry.id)];
        Pets = [.. entries.Where(entry => entry.equip_slot == EquipSlot.Pet).Select(entry => entry.id)];
        _byDefinition = All.ToDictionary(item => item._id!);
    }

    public List<ClientResponseInventoryDefinition> All { get; }

    /// <summary>The ids of the items that players can make themselves.</summary>
    public IReadOnlyList<string> Craftable { get; }

    /// <summary>The ids of the pets, in the order in which games number their spawners.</summary>
    public IReadOnlyList<string> Pets { get; }

    public static ItemCatalogue Read(string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "items");
        if (!Directory.Exists(folder)) throw new StartRefusedException($"There is no {folder}. Name the game's content with --content.");

        var files = Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal);
        return new([.. files.SelectMany(file => ContentFile.Read<List<ItemEntry>>(file)!)]);
    }

    /// <summary>The definition with this id, or null.</summary>
    public ClientResponseInventoryDefinition? Find(string definition) => _byDefinition.GetValueOrDefault(definition);

    /// <summary>The definition of the game's item with this id, or null.</summary>
    public ClientResponseInventoryDefinition? FindItem(string item) => Find(DefinitionIdOf(item));

    private static string DefinitionIdOf(string item) => Ids.Of("item " + item);

    private static ClientResponseInventoryDefinition Define(ItemEntry item) => new()
    {
        _id = DefinitionIdOf(item.id),
        itemId = item.id,
        assetId = item.id,
        tokenIds = [],
        name = item.title,
        description = item.desc,
        item_type = item.type,
        durability = item.durability == 0 ? null : (int)item.durability,
        equip_slot = item.equip_slot == EquipSlot.None ? null : (int)item.equip_slot,
    };

    private sealed record ItemEntry(
        string id, string? title, string? desc, string? type, EquipSlot equip_slot, float durability, bool craftable);
}
