/*
 * Fills a borrowed speech bubble with words, while the pool calls PointAt at each placing to keep
 * the tail under the speaker's head.
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>What somebody has just said.</summary>
public class UIChatBubbleItem : OverheadItem
{
    // Half of the tail and the round corner.
    private const float TailMargin = 40;

    public Label textChat = null!;
    public Panel chatFrame = null!;

    public override Widget Frame => chatFrame;

    public void ShowMessage(string words)
    {
        textChat.Text = words;
        // Must follow the new text, because the measured height decides the alignment.
        var size = chatFrame.Measure(UIChatBubbleManager.BubbleWidth);
        textChat.TextAlign = size.Y < 3 * textChat.Style.Line ? TextAlign.Center : TextAlign.Left;
        Object.MoveToLast();
        ScreenMoves.Pop(chatFrame, new Vector2(size.X / 2, size.Y));
    }

    internal override void PointAt(float head)
    {
        // At a width of 290 the tail stays between 40 and 250, so a head at 10 puts it at 40.
        // Shifts below one unit are ignored.
        var at = Math.Clamp(head, TailMargin, UIChatBubbleManager.BubbleWidth - TailMargin);
        if (chatFrame.Tail is { } tail && MathF.Abs(tail.At - at) >= 1) chatFrame.Tail = tail with { At = at };
    }
}
