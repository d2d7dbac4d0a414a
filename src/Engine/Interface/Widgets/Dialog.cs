/*
 * Builds popups that show a sign, a title and a text on a card, with one or two answers below.
 * ShowMessage and Ask let Open make the shared part, add their buttons with AddAnswer and focus
 * the one that Return should press. They return the popup at once, while the answer arrives later
 * through a callback. Title, text and button texts are translated in here, so callers pass them
 * untranslated.
 */
namespace Quorrin.Engine.Interface;

/// <summary>A short word with the player while everything else waits under the veil.</summary>
public static class Dialog
{
    private const float Width = 436;

    /// <summary>Says what went wrong. One button, which Return presses too.</summary>
    public static Popup ShowError(Widget from, string text, string button = "Try again", Action? answered = null) =>
        ShowMessage(from, "That did not work", text, button, answered, Icons.Warning, isBad: true);

    public static Popup ShowMessage(
        Widget from, string title, string text, string button, Action? answered = null, Icon? sign = null, bool isBad = false)
    {
        var (popup, card) = Open(from, title, text, sign ?? Icons.Info, isBad);
        Focus.Set(AddAnswer(popup, card, button, answered, ButtonKind.Primary).After(24));
        return popup;
    }

    /// <summary>Asks before something happens. Escape closes it with neither answer.</summary>
    /// <param name="isDanger">It can't be undone, so Return says no.</param>
    public static Popup Ask(
        Widget from, string title, string text, string yes, Action confirmed, string no = "Cancel", Icon? sign = null,
        bool isDanger = false,
        Action? declined = null)
    {
        var (popup, card) = Open(from, title, text, sign ?? Icons.Help, isDanger);
        // Focus is set in here because both buttons exist only inside the row. With isDanger it
        // goes to the refusal, so a hasty Return does not confirm.
        card.AddRow(12, row =>
        {
            var refusal = AddAnswer(popup, row, no, declined, ButtonKind.Quiet).Growing();
            var consent = AddAnswer(popup, row, yes, confirmed, isDanger ? ButtonKind.Danger : ButtonKind.Primary).Growing();
            Focus.Set(isDanger ? refusal : consent);
        }).After(24);
        return popup;
    }

    private static (Popup Popup, Column Card) Open(Widget from, string title, string text, Icon sign, bool isBad)
    {
        var popup = Popup.Open(from, "Dialog");
        popup.Look = new Look(Palette.Veil, default, 0);
        popup.ClosesOutside = false;

        var card = popup.AddCard(Width, padding: new Sides(32, 28, 32, 36)).At(Spot.Center);
        AddSign(card, sign, isBad);
        card.AddLabel(Languages.Translate(title), TextStyle.Heading3).After(14).TextAlign = TextAlign.Center;
        var body = card.AddNote(Languages.Translate(text), TextStyle.Body).After(10);
        body.TextAlign = TextAlign.Center;
        body.MaxLines = 8;
        return (popup, card);
    }

    private static void AddSign(Column card, Icon icon, bool isBad)
    {
        var disc = card.AddWidget<Panel>("Sign").Sized(72, 72).Aligned(Align.Center);
        disc.Look = new Look(isBad ? Palette.BadTint : disc.Accent.Tint, default, 0);
        // Half of 72, so the square panel becomes a circle.
        disc.Corner = 36;
        var symbol = disc.AddSymbol(icon, 36).At(Spot.Center);
        symbol.Color = isBad ? Palette.Bad : disc.Accent.Base;
    }

    /// <summary>
    /// Both callbacks run only from here, so a popup that closes in another way calls neither.
    /// </summary>
    private static Button AddAnswer(Popup popup, Widget parent, string text, Action? answered, ButtonKind kind)
    {
        var button = parent.AddButton(Languages.Translate(text), kind: kind);
        // A click that comes when the popup is no longer open is dropped, so a second click does
        // not answer again. Close comes before the callback, which may then open a dialog of its
        // own.
        button.Clicked.Add(() =>
        {
            if (!popup.IsOpen) return;

            popup.Close();
            answered?.Invoke();
        });
        return button;
    }
}
