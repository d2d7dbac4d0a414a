using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A cooking pot. What lies in it is an inventory of the saved game, under the pot's id.</summary>
public class MixingPot : Script
{
    /// <summary>The first one that the ingredients pay for is made.</summary>
    public List<ItemData> recipes = [];

    public int max_items = 6;

    /// <summary>Mixing also uses up what the recipe did not need.</summary>
    public bool clear_on_mix;

    public Selectable GetSelectable() => Get<Selectable>()!;

    protected override void OnFirstFrame() => GetSelectable().onUse.Add(OnUse);

    public void OnUse(PlayerCharacter player)
    {
        var uid = GetSelectable().GetUID();
        if (uid == "") Log.Error("You must generate the UID to use the mixing pot feature.");
        else EventBus.Raise(new MixingPotUsed(player, this, uid));
    }
}

/// <summary>A player looks into a pot.</summary>
public readonly record struct MixingPotUsed(PlayerCharacter Player, MixingPot Pot, string Uid);
