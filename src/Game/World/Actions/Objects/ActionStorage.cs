/*
 * Opens the Storage of the clicked thing for the player; CanDoAction makes sure that there is one,
 * and DoAction relies on it.
 */
namespace KorvelEngine;

/// <summary>Opens a chest.</summary>
public class ActionStorage : AAction
{
    public ActionStorage() => title = "Open";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) => select.Object.Has<Storage>();
    public override void DoAction(PlayerCharacter character, Selectable select) => select.Get<Storage>()!.OpenStorage(character);
}
