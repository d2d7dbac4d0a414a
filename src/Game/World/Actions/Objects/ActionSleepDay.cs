using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Sleeps until the next morning. Not for the shared island, whose day is the same for everybody.</summary>
public class ActionSleepDay : SAction
{
    public ActionSleepDay()
    {
        title = "Sleep until morning";
        iconAction = Icons.Moon;
    }

    public override void DoAction(PlayerCharacter character, Selectable select) => TheGame.Get()!.TransitionToNextDay();
}
