/*
 * Passes the player on to the ShopNPC of the clicked thing, which opens the shop; only things with
 * that component offer it.
 */
namespace KorvelEngine;

/// <summary>Begins a trade with a shopkeeper.</summary>
public class ActionShop : AAction
{
    public ActionShop() => title = "Trade";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) => select.Object.Has<ShopNPC>();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var keeper = select.Get<ShopNPC>();
        if (keeper != null) keeper.OpenShop(character);
    }
}
