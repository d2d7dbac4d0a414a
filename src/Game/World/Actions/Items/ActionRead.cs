using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Shows what is written on an item, or on a thing in the world.</summary>
public class ActionRead : SAction
{
    public ActionRead()
    {
        title = "Read";
        iconAction = Icons.Book;
    }

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetItem() is { } item) Show(item.title, item.desc);
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (select.Get<ReadObject>().IsAlive(out var written)) Show(written.title, written.text);
    }

    private static void Show(string heading, string text) => EventBus.Raise(new TextRead(heading, text));
}
