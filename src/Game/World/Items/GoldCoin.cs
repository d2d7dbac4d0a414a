using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Makes an item turn into gold as it is taken.</summary>
public class GoldCoin : Script
{
    private Item _item = null!;

    protected override void OnCreate()
    {
        _item = Get<Item>()!;
        _item.onTake.Add(OnTake);
    }

    // Other players take nothing on this screen, however near they stand.
    private void OnTake()
    {
        if (!PlayerCharacter.GetFirst().IsAlive(out var player)) return;

        player.Inventory.RemoveItem(_item.data, _item.quantity);
        player.Data.gold += _item.quantity;
        EventBus.Raise(new CoinsTaken(Position, _item.data));
    }
}
