namespace KorvelEngine;

/// <summary>Something that a player can do with an item or with a thing in the world. Shared by all that offer it, so it remembers nothing.</summary>
public abstract class SAction : SData
{
    public string title = "";

    public virtual void DoAction(PlayerCharacter character, Selectable select) { }
    public virtual void DoAction(PlayerCharacter character, ItemSlot slot) { }
    public virtual bool CanDoAction(PlayerCharacter character, Selectable select) => true;
    public virtual bool CanDoAction(PlayerCharacter character, ItemSlot slot) => true;
}

/// <summary>An action that needs no menu: it runs when the thing is used.</summary>
public abstract class AAction : SAction;

/// <summary>An action of one thing on another.</summary>
public abstract class MAction : SAction
{
    /// <summary>What the other thing must be.</summary>
    public GroupData? merge_target;
}
