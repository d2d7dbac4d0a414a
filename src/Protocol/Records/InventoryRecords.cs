namespace KorvelEngine.Game;

public class ClientResponseInventoryDefinitions
{
    public List<ClientResponseInventoryDefinition>? definitions;
}

/// <summary>An item as the master server describes it; <see cref="assetId"/> leads to the game's own description.</summary>
public class ClientResponseInventoryDefinition
{
    public string? _id;
    public string? itemId;

    /// <summary>The id of the item in the game's content.</summary>
    public string? assetId;

    public string? description;
    public string? item_type;
    public int? durability;
    public decimal? speed;
    public decimal? price;
    public string? background_url;
    public string? color;
    public string? model_url;
    public int? quality;
    public string? uv_url;
    public string? icon_url;
    public List<string>? tokenIds;

    /// <summary>A number of <see cref="EquipSlot"/>; null for what cannot be worn.</summary>
    public int? equip_slot;

    public string? name;
}

public class ClientResponseInventoryItems
{
    public List<ClientResponseInventoryItem>? items;
}

/// <summary>An item that the player owns: worn, still wrapped as a gift, or in the bag.</summary>
public class ClientResponseInventoryItem
{
    public string? itemDefinitionId;
    public string? inventoryItemId;

    /// <summary>Empty until the item was minted.</summary>
    public string? nftItemId;

    public bool nftConvertible;
    public string? itemId;
    public bool equipped;
    public bool gift;

    /// <summary>Lower ones come first.</summary>
    public int slot;
}

public class ClientRequestInventoryUpdate
{
    public List<ClientRequestInventoryUpdateItem>? items;
}

public class ClientRequestInventoryUpdateItem
{
    public string? inventoryItemId;
    public bool equipped;
    public bool gift;

    /// <summary>What is worn names its <see cref="EquipSlot"/> here.</summary>
    public int slot;
}

/// <summary>An item as the region servers pass it on when somebody puts it on or takes it off.</summary>
public class MongoInventoryItem
{
    public string? _id;
    public DateTime createdAt;
    public DateTime updatedAt;
    public string? ownerAccountId;
    public string? ownerAddress;
    public string? itemDefinitionId;
    public string? nftItemId;
    public string? itemId;
    public bool equipped;
    public bool gift;
    public int slot;
}
