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
    }

    /// <summary>Definitions of what the machines give away besides points.</summary>
    public IReadOnlyList<string> MachinePrizes => _file.machine_prizes.ConvertAll(DefinitionOf);

    public IReadOnlyList<ShopOffer> ShopOffers => _file.shop;

    public static Rewards Read(string contentFolder, ItemCatalogue items)
    {
        var path = Path.Combine(contentFolder, "rewards.json");
        var file = ContentFile.Read<RewardFile>(path) ?? throw new StartRefusedException($"There is no {path}.");
        foreach (var item in file.AllItems)
            if (items.FindItem(item) == null) throw new StartRefusedException($"{path}: there is no item '{item}'");
        foreach (var item in file.worn)
            if (items.FindItem(item)!.equip_slot == null) throw new StartRefusedException($"{path}: '{item}' cannot be worn, it has no equip_slot");

        return new(file, items);
    }

    public string DefinitionOf(string item) => _items.FindItem(item)!._id;

    /// <summary>The definition of a week's prize. The first week is 0; after the last prize, they begin anew.</summary>
    public string WeeklyPrize(int week) => DefinitionOf(_file.weekly_prizes[week % _file.weekly_prizes.Count]);

    /// <summary>Dresses a new player and packs the bag.</summary>
    public void Welcome(DatabaseConnection data, string account, DateTime now)
    {
        foreach (var item in _file.worn)
            Inventory.Give(data, account, DefinitionOf(item), now, equipped: true, slot: _items.FindItem(item)!.equip_slot!.Value);

        var slot = 0;
        foreach (var item in _file.carried) Inventory.Give(data, account, DefinitionOf(item), now, slot: slot++);
        Inventory.Give(data, account, DefinitionOf(_file.convertible), now, convertible: true, slot: slot++);
        foreach (var item in _file.gifts) Inventory.Give(data, account, DefinitionOf(item), now, gift: true, slot: slot++);
    }

    private sealed record RewardFile(
        List<string> worn, List<string> carried, List<string> gifts, string convertible, List<string> machine_prizes, List<string> weekly_prizes, List<ShopOffer> shop)
    {
        public IEnumerable<string> AllItems =>
            [.. worn, .. carried, .. gifts, convertible, .. machine_prizes, .. weekly_prizes, .. shop.Select(offer => offer.item)];
    }
}

/// <summary>One thing in the event shop: how many there are in a season, and what one costs.</summary>
internal sealed record ShopOffer(string item, int price, int stock);
