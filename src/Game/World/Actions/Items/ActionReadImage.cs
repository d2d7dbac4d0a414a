using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Shows the picture on an item.</summary>
public class ActionReadImage : SAction
{
    /// <summary>The name of a picture, or of the model that it shows.</summary>
    public string image = "";

    private const int Pixels = 640;

    public ActionReadImage()
    {
        title = "Look at it";
        iconAction = Icons.Eye;
    }

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetItem() is { } item) EventBus.Raise(new PictureRead(item.title, ItemIcons.Draw(image, Pixels)));
    }
}
