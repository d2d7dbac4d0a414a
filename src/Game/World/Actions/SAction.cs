using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Something that a player can do with an item or with a thing in the world. Shared by all that offer it, so it remembers nothing.
/// </summary>
public abstract class SAction : SData
{
    /// <summary>In English.</summary>
    public string title = "";

    /// <summary>Its button shows this instead of the text.</summary>
    public Icon? iconAction;

    /// <summary>Its title in the player's language.</summary>
    public string localizedTitle => Languages.Translate(title);

    /// <summary>The items and recipes that players can get by it. An item that nothing gives is a mistake in the content.</summary>
    public virtual IEnumerable<IdData?> Products => [];

    public bool IsAuto() => this is AAction;
    public bool IsMerge() => this is MAction;

    /// <summary>Chosen in the backpack, it closes that first.</summary>
    public virtual bool HappensInWorld => false;

    /// <summary>It only takes back what the player has made. It has to be chosen by a click: no prompt and no key offers it.</summary>
    public virtual bool UndoesWork => false;

    /// <summary>What the menu of this slot calls it.</summary>
    public virtual string GetTitle(ItemSlot slot) => localizedTitle;

    public virtual void DoAction(PlayerCharacter character, Selectable select) { }
    public virtual void DoAction(PlayerCharacter character, ItemSlot slot) { }
    public virtual bool CanDoAction(PlayerCharacter character, Selectable select) => true;
    public virtual bool CanDoAction(PlayerCharacter character, ItemSlot slot) => true;
}
