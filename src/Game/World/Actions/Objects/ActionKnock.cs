namespace KorvelEngine;

/// <summary>At the door of a house that nobody can enter.</summary>
public class ActionKnock : AAction
{
    public ActionKnock() => title = "Knock";

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        character.FaceTorward(select.Position);
        PositionalSound.Play("doors", "door_knock", select.Position);
        PlayerMessage.Show("Nobody answers");
    }
}
