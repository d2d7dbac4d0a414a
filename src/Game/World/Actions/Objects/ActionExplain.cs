namespace KorvelEngine;

/// <summary>Says how a thing is used, when nothing else can be done with it just now.</summary>
public class ActionExplain : AAction
{
    public string text = "";

    public ActionExplain() => title = "Look";

    public override bool CanDoAction(PlayerCharacter character, Selectable select)
    {
        foreach (var other in select.actions)
            if (other is not ActionExplain && other.CanDoAction(character, select)) return false;

        return true;
    }

    public override void DoAction(PlayerCharacter character, Selectable select) => PlayerMessage.Show(text);
}
