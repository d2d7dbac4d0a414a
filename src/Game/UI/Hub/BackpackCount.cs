namespace KorvelEngine.Game;

/// <summary>Keeps an eye on how many items and gifts a player has, cheaply enough for every frame.</summary>
public sealed class BackpackCount(PlayerCharacter player)
{
    private readonly InventoryData _items = player.InventoryData, _gifts = player.GiftData;
    private (int, int)? _lastCounts;

    public int Items => _items.items.Count;
    public int Gifts => _gifts.items.Count;
    public int Slots => _items.size;

    /// <summary>True at the first call, and once after every change.</summary>
    public bool TryRefresh()
    {
        var before = _lastCounts;
        _lastCounts = (Items, Gifts);
        return before != _lastCounts;
    }
}
