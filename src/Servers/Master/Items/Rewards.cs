namespace Quorrin.Servers.Master;

/// <summary>Which items players get for what: as newcomers, from machines, for whole weeks, in the event shop. Read from rewards.json.</summary>
internal sealed class Rewards
{
    private readonly RewardFile _file;
    private readonly ItemCatalogue _items;

    private Rewards(RewardFile file, ItemCatalogue items)
    {
        _file = file;
        _items = items;
        string?[] named = [.. file.worn, .. file.carried, .. file.gifts, file.convertible, .. file.machine_prizes, .. file.weekly_prizes, .. file.shop.Select(offer => offer.item)];
        foreach (var item in named) _ = item == null ? null : DefinitionOf(item);
        foreach (var item in file.worn)
            if (_items.FindItem(item)!.equip_slot == null) throw new StartRefusedException($"rewards.json: '{item}' stands under worn and has no equip_slot in items.json");
    }

    /// <summary>Definitions of what the machines give away besides points.</summary>
    public IReadOnlyList<string> MachinePrizes => _file.machine_prizes.ConvertAll(DefinitionOf);

    public IReadOnlyList<ShopOffer> ShopOffers => _file.shop;

    public static Rewards Read(string contentFolder, ItemCatalogue items) =>
        new(ContentFile.Read<RewardFile>(contentFolder, "rewards.json") ?? new(), items);

    public string DefinitionOf(string item) =>
        _items.FindItem(item)?._id ?? throw new StartRefusedException($"rewards.json: there is no item '{item}' in items.json");

    /// <summary>The definition of a week's prize (the first week is 0), or null when there is none.</summary>
    public string? WeeklyPrize(int week) => week < _file.weekly_prizes.Count ? DefinitionOf(_file.weekly_prizes[week]) : null;

    /// <summary>Dresses a new player and packs the bag.</summary>
    public void Welcome(DatabaseConnection data, string account, DateTime now)
    {
        foreach (var item in _file.worn)
            Inventory.Give(data, account, DefinitionOf(item), now, equipped: true, slot: _items.FindItem(item)!.equip_slot!.Value);

        var slot = 0;
        foreach (var item in _file.carried) Inventory.Give(data, account, DefinitionOf(item), now, slot: slot++);
        if (_file.convertible != null) Inventory.Give(data, account, DefinitionOf(_file.convertible), now, convertible: true, slot: slot++);
        foreach (var item in _file.gifts) Inventory.Give(data, account, DefinitionOf(item), now, gift: true, slot: slot++);
    }

    private sealed record RewardFile
    {
        public List<string> worn { get; init; } = [];
        public List<string> carried { get; init; } = [];
        public List<string> gifts { get; init; } = [];
        public string? convertible { get; init; }
        public List<string> machine_prizes { get; init; } = [];
        public List<string> weekly_prizes { get; init; } = [];
        public List<ShopOffer> shop { get; init; } = [];
    }
}

/// <summary>One thing in the event shop: how many there are in a season, and what one costs.</summary>
internal sealed record ShopOffer(string item, int price, int stock);
