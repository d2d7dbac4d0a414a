using System.Numerics;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>What somebody has just said.</summary>
public class UIChatBubbleItem : OverheadItem
{
    public void Say(string words)
    {
        text.Text = words;
        var size = frame.Measure(UIChatBubbleManager.BubbleWidth);
        text.TextAlign = size.Y < 3 * text.Style.Line ? TextAlign.Center : TextAlign.Left;
        Object.MoveToLast();
        ScreenMoves.Pop(frame, new Vector2(size.X / 2, size.Y));
    }
}
