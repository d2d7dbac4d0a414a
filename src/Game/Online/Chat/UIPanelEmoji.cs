using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>A few faces and signs beside the chat line, to add with a click.</summary>
public class UIPanelEmoji : Script
{
    private const float PanelRoom = 82;

    // Only what the game's own typeface has, so that it looks the same to everybody.
    private static readonly string[] s_signs = [":)", ":D", ";)", ":(", ":o", "♥", "★", "☀"];

    public UIPlayerChat chatUI = null!;
    public Button buttonEmoji = null!;
    public Widget panelEmoji = null!;

    // Both lie in the field: a press anywhere else would end the line and send it.
    public static void AddTo(UIPlayerChat chat) => chat.Object.Add<UIPanelEmoji>(emoji =>
    {
        emoji.chatUI = chat;
        emoji.AddButton(chat.inputfieldChat);
        emoji.AddPanel(chat.inputfieldChat);
    });

    private void AddButton(TextField field)
    {
        buttonEmoji = field.AddWidget<SignButton>("Faces").Sized(52, 60).At(Spot.TopRight, 6, 0);
        buttonEmoji.Kind = ButtonKind.Plain;
        buttonEmoji.Icon = Icons.Smile;
        buttonEmoji.InkColor = Palette.SecondInk;
        buttonEmoji.Clicked.Add(() => Show(!panelEmoji.Object.IsActive));
        field.HasTool = true;
    }

    private void AddPanel(TextField field)
    {
        var panel = field.AddRow(6).At(Spot.TopLeft, 0, -PanelRoom);
        panel.Look = Look.Window with { Lip = 4 };
        panel.Corner = 22;
        panel.Padding = new Sides(13, 8, 13, 12);
        panel.IsTarget = true;
        foreach (var sign in s_signs)
        {
            var button = panel.AddWidget<SignButton>().Sized(48, 48);
            button.Text = sign;
            button.Clicked.Add(() => Append(sign));
        }

        panelEmoji = panel;
        panel.Object.SetActive(false);
        field.FocusLost.Add(this, () => Show(false));
    }

    // The log moves up to make room.
    private void Show(bool isShown)
    {
        panelEmoji.Object.SetActive(isShown);
        chatUI.inputfieldChat.SpaceBefore = isShown ? PanelRoom : 0;
    }

    private void Append(string sign)
    {
        var field = chatUI.inputfieldChat;
        var longer = field.Text == "" || field.Text.EndsWith(' ') ? field.Text + sign : $"{field.Text} {sign}";
        if (longer.Length <= field.MaxLength) field.Text = longer;
    }

    /// <summary>Leaves the keys with the line.</summary>
    private sealed class SignButton : Button
    {
        public override bool CanFocus => false;
    }
}
