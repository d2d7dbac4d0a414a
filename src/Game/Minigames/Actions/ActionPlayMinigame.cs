using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Opens a machine that stands in the world.</summary>
public class ActionPlayMinigame : SAction
{
    public ActionPlayMinigame()
    {
        title = "Play";
        iconAction = Icons.Play;
    }

    public override void DoAction(PlayerCharacter character, Selectable select) => select.Get<IMinigame>()?.OpenMinigame();
}
