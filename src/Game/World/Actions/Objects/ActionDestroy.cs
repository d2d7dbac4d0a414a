namespace KorvelEngine;

/// <summary>Breaks a thing with one movement, whatever its hit points: berries are picked, weeds pulled.</summary>
public class ActionDestroy : AAction
{
    public string animation = "";

    private const float Seconds = 0.5f;

    public ActionDestroy() => title = "Pick";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.GetDestructible() != null && !select.GetDestructible()!.IsDead();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var target = select.GetDestructible();
        if (target == null) return;

        target.KillIn(Seconds);
        character.TriggerAnim(animation, select.Position);
        character.TriggerAction(Seconds);
    }
}
