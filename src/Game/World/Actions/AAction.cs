namespace KorvelEngine;

/// <summary>An action that stands in no menu: the first one that applies runs as soon as the thing is used.</summary>
public abstract class AAction : SAction
{
    public virtual void DoSelectAction(PlayerCharacter character, ItemSlot slot) { }
}
