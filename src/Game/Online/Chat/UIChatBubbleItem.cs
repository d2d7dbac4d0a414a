using System.Numerics;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>What somebody has just said.</summary>
public class UIChatBubbleItem : OverheadItem
{
    public Label textChat = null!;
    public Widget chatFrame = null!;

    public override Widget Frame => chatFrame;

    public void Say(string words)
    {
        textChat.Text = words;
        var size = chatFrame.Measure(UIChatBubbleManager.BubbleWidth);
        textChat.TextAlign = size.Y < 3 * textChat.Style.Line ? TextAlign.Center : TextAlign.Left;
        Object.MoveToLast();
        ScreenMoves.Pop(chatFrame, new Vector2(size.X / 2, size.Y));
    }
}
