namespace KorvelEngine;

/// <summary>Lies down until the player moves again.</summary>
public class ActionSleep : SAction
{
    /// <summary>How much faster the game's clock runs meanwhile.</summary>
    public float sleep_speed_mult = 8f;

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        // Still running out from the walk there, the sleeper would wake in the next step.
        character.StopMove();
        character.Sleep(this);
    }
}
