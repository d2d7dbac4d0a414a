using KorvelEngine.UsernameSystem;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>The speech bubbles of a scene.</summary>
public class UIChatBubbleManager : OverheadPool<UIChatBubbleItem>
{
    public const float BubbleWidth = 290;

    /// <summary>Bubbles keep clear of them.</summary>
    public UIPlayerUsernameDisplayManager tags = null!;

    // The tail ends a little above the name tag.
    protected override float Lift => 72;

    // With room for the tail.
    protected override float Gap => 24;

    protected override float LiftOf(UIChatBubbleItem item) => Lift + tags.RiseOver(item.Avatar!);

    protected override UIChatBubbleItem AddItem(Widget layer)
    {
        var bubble = layer.AddBubble("", BubbleWidth).Named("Bubble");
        bubble.IsSign = true;
        bubble.Tail = new Tail(Spot.Bottom, BubbleWidth / 2);
        return bubble.Object.Add<UIChatBubbleItem>(item =>
        {
            item.chatFrame = bubble;
            item.textChat = bubble.GetBelow<Label>()!;
        });
    }
}
