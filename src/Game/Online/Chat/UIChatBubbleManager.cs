using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>The speech bubbles of a scene.</summary>
public class UIChatBubbleManager : OverheadPool<UIChatBubbleItem>
{
    public const float BubbleWidth = 290;

    // The tail ends a little above the name tag.
    protected override float Lift => 72;
    protected override bool KeepsApart => true;

    protected override UIChatBubbleItem AddItem(Widget layer)
    {
        var bubble = layer.AddBubble("", BubbleWidth).Named("Bubble");
        bubble.Tail = new Tail(Spot.Bottom, BubbleWidth / 2);
        return bubble.Object.Add<UIChatBubbleItem>(item =>
        {
            item.chatFrame = bubble;
            item.textChat = bubble.GetBelow<Label>()!;
        });
    }
}
