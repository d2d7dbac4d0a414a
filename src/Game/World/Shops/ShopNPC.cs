using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Somebody who sells and buys.</summary>
public class ShopNPC : Script
{
    public string title = "";
    public string greeting = "";
    public List<ItemData> items = [];

    /// <summary>Null buys anything.</summary>
    public GroupData? sell_group;

    /// <summary>The spot from which the camera looks at the keeper during a trade.</summary>
    public Transform? view;

    public void OpenShop(PlayerCharacter player) => EventBus.Raise(new ShopOpened(player, this));

    public void OpenShop()
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null) OpenShop(player);
    }
}

/// <summary>A player wants to trade.</summary>
public readonly record struct ShopOpened(PlayerCharacter Player, ShopNPC Keeper);
