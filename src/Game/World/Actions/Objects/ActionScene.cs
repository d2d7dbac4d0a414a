namespace KorvelEngine;

/// <summary>Leads into another scene.</summary>
public class ActionScene : AAction
{
    public string scene = "";

    /// <summary>The exit of that scene at which the player comes in.</summary>
    public int entry_index;

    public ActionScene() => title = "Enter";

    public override void DoAction(PlayerCharacter character, Selectable select) => TheGame.Get()!.TransitionToScene(scene, entry_index);
}
