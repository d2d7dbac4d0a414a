/*
 * Unlocks each recipe of a list for the player, then tells the rest of the game with one event,
 * plays a sound and shows the translated titles; the book may be used up by it.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Teaches the recipes of a book.</summary>
public class ActionLearn : SAction
{
    public string learn_audio = "success";
    public bool destroy_on_learn = true;
    public List<CraftData> learn_list = [];

    public ActionLearn()
    {
        title = "Learn";
        iconAction = Icons.Bulb;
    }

    public override IEnumerable<IdData?> Products => learn_list;

    /// <summary>
    /// One recipe that is still locked is enough; with an empty list Exists gives false.
    /// </summary>
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        learn_list.Exists(recipe => !character.Data.IsIDUnlocked(recipe.id));

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        foreach (var recipe in learn_list) character.Data.UnlockID(recipe.id);
        // Raised after the loop, so that listeners find the whole list unlocked.
        EventBus.Raise(new RecipesLearnt());
        TheAudio.SFX("learn", GameSounds.Get(learn_audio));
        PlayerMessage.ShowGood(
            $"{Languages.Translate("Learnt")}: {string.Join(", ", learn_list.Select(recipe => Languages.Translate(recipe.title)))}");
        if (destroy_on_learn) slot.GetInventory()!.RemoveItemAt(slot.index, 1);
    }
}
