using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>A dialog that is composed with its screen and shown again and again: a sign or picture, a title, a text and buttons.</summary>
public class MessageCard : Modal
{
    public Column Card = null!;
    public Label Title = null!, Text = null!;

    private Row? _buttons;

    /// <param name="sign">Null leaves the place to <see cref="AddPicture"/>.</param>
    public static MessageCard AddTo(Widget parent, string name, Icon? sign, string title, string text = "", bool isBad = false)
    {
        var message = AddEmpty(parent, name);
        if (sign != null) message.AddSign(sign, isBad);

        message.Title = message.AddLine(title, TextStyle.Heading2);
        message.Text = message.AddLine(text, TextStyle.Body);
        message.Text.IsSecond = true;
        return message;
    }

    /// <summary>Without <see cref="Title"/> and <see cref="Text"/>, for one that has several pairs of them.</summary>
    public static MessageCard AddEmpty(Widget parent, string name)
    {
        var message = AddTo<MessageCard>(parent, name);
        message.Card = message.AddCard(540, padding: new Sides(36, 32, 36, 38)).At(Spot.Center);
        message.Content = message.Card;
        return message;
    }

    /// <summary>With a button that closes it.</summary>
    public static MessageCard AddError(Widget parent)
    {
        var error = AddTo(parent, name: "Error", Icons.Warning, "That did not work", isBad: true);
        error.AddAnswer("OK", error.Hide);
        return error;
    }

    public Label AddLine(string text, TextStyle style) => AddLine(Card, text, style);

    /// <summary>A title with its text, to be shown and hidden as one.</summary>
    public (Widget Words, Label Text) AddWords(string title, string text, TextStyle? style = null)
    {
        var words = Card.AddColumn();
        AddLine(words, title, TextStyle.Heading2);
        var line = AddLine(words, text, style ?? TextStyle.Body);
        line.IsSecond = true;
        return (words, line);
    }

    /// <summary>Above the title, before turning rays.</summary>
    public Image AddPicture(Sprite? sprite = null)
    {
        var halo = Card.AddWidget<Halo>().Sized(220, 200).Aligned(Align.Center);
        halo.Object.SiblingIndex = 0;
        var picture = halo.AddWidget<Image>("Picture").Sized(160, 160).At(Spot.Center);
        picture.Sprite = sprite;
        return picture;
    }

    /// <summary>The yellow one gets the focus.</summary>
    public Button AddAnswer(string text, Action? clicked = null, ButtonKind kind = ButtonKind.Primary)
    {
        if (_buttons == null) _buttons = Card.AddRow(12).After(24);

        var button = _buttons.AddButton(text, clicked, kind).Growing();
        if (kind == ButtonKind.Primary) FirstFocus = button;
        return button;
    }

    /// <summary>The answers to a price. What is paid does not come back, so "Cancel" gets the focus.</summary>
    public (Button Cancel, Button Pay) AddPrice(string text, Action paid, Action cancelled)
    {
        var cancel = AddAnswer("Cancel", cancelled, ButtonKind.Quiet);
        var pay = AddAnswer(text, paid);
        pay.CannotBeUndone = true;
        FirstFocus = cancel;
        return (cancel, pay);
    }

    public void Show(string text)
    {
        Text.Text = Languages.Translate(text);
        Show();
    }

    private static Label AddLine(Column column, string text, TextStyle style)
    {
        var line = column.AddLabel(text, style).After(12);
        line.TextAlign = TextAlign.Center;
        line.MaxLines = 8;
        return line;
    }

    private void AddSign(Icon icon, bool isBad)
    {
        var disc = Card.AddWidget<Panel>("Sign").Sized(72, 72).Aligned(Align.Center);
        disc.Look = new Look(isBad ? Palette.BadTint : Accent.Play.Tint, default, 0);
        disc.Corner = 36;
        disc.AddSymbol(icon, 36).At(Spot.Center).Color = isBad ? Palette.Bad : Accent.Play.Base;
    }
}
