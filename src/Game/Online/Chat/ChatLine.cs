using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>
/// One message in the log: the name in its own colour, then the words, which run on below it. What the server says is all yellow.
/// </summary>
public class ChatLine : Column
{
    private const float NameGap = 6;

    private static readonly TextStyle s_nameStyle = TextStyle.Chat.WithWeight(Weight.Bold);

    private Label _sender = null!;
    private Label _words = null!;

    public static ChatLine AddTo(Widget parent)
    {
        var line = parent.AddWidget<ChatLine>();
        line.Padding = new Sides(0, 2);
        line._sender = line.AddLabel("", s_nameStyle).At(0, 2);
        line._sender.IsFree = true;
        line._words = line.AddLabel("", TextStyle.Chat);
        line._words.MaxLines = 8;
        return line;
    }

    public void Show(IChatMessage message)
    {
        var isServer = message is ServerAnnouncement;
        _sender.Object.SetActive(!isServer);
        _sender.Text = $"[{message.Sender}]:";
        _sender.Color = Palette.OfName(message.Sender ?? "");
        _words.Text = isServer ? $"[{message.Sender}]: {message.MessageContent}" : message.MessageContent ?? "";
        _words.Color = isServer ? Palette.ServerLine : null;
        _words.Indent = isServer ? 0 : _sender.Measure(float.PositiveInfinity).X + NameGap;
        Rearrange();
    }
}
