namespace Quorrin.Servers.Master;

/// <summary>Which items players get for what: as newcomers, from machines, for whole weeks, in the event shop. See rewards.json.</summary>
internal sealed class Rewards
{
    private readonly RewardFile _file;
    private readonly ItemCatalogue _items;

    private Rewards(RewardFile file, ItemCatalogue items, ArcadeFile arcade)
    {
        Arcade = arcade;
        _file = file;
        _items = items;
        MachinePrizes = file.machine_prizes.ConvertAll(DefinitionOf);
    }

    /// <summary>The prize tables, and the points of the events.</summary>
    public ArcadeFile Arcade { get; }

    /// <summary>Definitions of what the machines give away besides points.</summary>
    public IReadOnlyList<string> MachinePrizes { get; }

    public IReadOnlyList<ShopOffer> ShopOffers => _file.shop;

    /// <summary>The ids of all items that can be won or bought here.</summary>
    public IEnumerable<string> Prizes => _file.machine_prizes.Concat(_file.weekly_prizes).Concat(_file.shop.Select(offer => offer.item));

    public static Rewards Read(string contentFolder, ItemCatalogue items)
    {
        var path = Path.Combine(contentFolder, "rewards.json");
        var file = ContentFile.Read<RewardFile>(path, isComplete: true) ?? throw new StartRefusedException($"There is no {path}.");
        var mistake = file.FindMistake(items);
        return mistake == null ? new(file, items, ArcadeTables.Read(contentFolder)) : throw new StartRefusedException($"{path}: {mistake}");
    }

    public string DefinitionOf(string item) => _items.FindItem(item)!._id!;

    /// <summary>The definition of a week's prize. The first week is 0; after the last prize, they begin anew.</summary>
    public string WeeklyPrize(int week) => DefinitionOf(_file.weekly_prizes[week % _file.weekly_prizes.Count]);

    /// <summary>Dresses a new player and packs the bag.</summary>
    public void Welcome(DatabaseConnection data, string account, DateTime now)
    {
        NewItem Make(string item, int slot) => new(account, DefinitionOf(item), now) { Slot = slot };

        var outfit = _file.outfits[Random.Shared.Next(_file.outfits.Count)];
        foreach (var item in outfit) Inventory.Give(data, Make(item, _items.FindItem(item)!.equip_slot!.Value) with { IsWorn = true });

        var slot = 0;
        foreach (var item in _file.carried) Inventory.Give(data, Make(item, slot++));
        foreach (var item in _file.gifts) Inventory.Give(data, Make(item, slot++) with { IsGift = true });
        Inventory.Give(data, Make(_file.convertible, slot) with { IsConvertible = true });
    }

    private sealed record RewardFile(
        List<List<string>> outfits, List<string> carried, List<string> gifts, string convertible,
        List<string> machine_prizes, List<string> weekly_prizes, List<ShopOffer> shop)
    {
        /// <summary>What is wrong with the file, or null.</summary>
        public string? FindMistake(ItemCatalogue items)
        {
            if (machine_prizes.Count == 0 || weekly_prizes.Count == 0) return "machines and weeks need at least one prize";
            if (outfits is not { Count: > 0 }) return "newcomers need at least one outfit";

            List<string> worn = [.. outfits.SelectMany(outfit => outfit)];
            List<string> named = [.. worn, .. carried, .. gifts, convertible, .. machine_prizes, .. weekly_prizes];
            named.AddRange(shop.Select(offer => offer.item));
            if (named.Find(item => items.FindItem(item) == null) is { } unknown) return $"there is no item '{unknown}'";

            var loose = worn.Find(item => items.FindItem(item)!.equip_slot == null);
            return loose == null ? null : $"'{loose}' cannot be worn, it has no equip_slot";
        }
    }
}

/// <summary>One thing in the event shop: how many there are in a season, and what one costs.</summary>
internal sealed record ShopOffer(string item, int price, int stock);
