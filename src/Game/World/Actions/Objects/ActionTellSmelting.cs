namespace KorvelEngine;

/// <summary>Says that a furnace is at work, instead of how to begin.</summary>
public class ActionTellSmelting : ActionExplain
{
    public ActionTellSmelting() => text = "It is busy. Wait for the bars";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) => select.Get<Furnace>()!.HasItem();
}
