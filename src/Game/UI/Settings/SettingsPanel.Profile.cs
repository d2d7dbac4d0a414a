/*
 * Shows the account, the player's own referral code and a form for a friend's code. FetchProfile
 * asks the server for whatever is still missing, and the replies are kept in _account and
 * _responseRefCode and written to the labels by ShowAccount and ShowRefCode. The form is opened
 * and closed by OnclickSubmitRefCode and sent by OnClickUpdateRefCode, which either shows the
 * error box or puts the form away. The Add methods build the widgets, and InitButtons connects
 * their clicks later.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// The tab "Profile".
public partial class SettingsPanel
{
    private const string Unknown = "N/A";

    public Label userName = null!, email = null!, wallet = null!, yourRefCode = null!, totalReferral = null!;
    public Button buttonCopyWallet = null!, buttonCopyRefCode = null!;

    // The form for a friend's code, and the box that tells why one was refused.
    public Button buttonEnterRefcode = null!, buttonDisableEnterRefcode = null!, buttonUpdateRefcode = null!;
    public TextField valueRefCode = null!;
    public Widget panelEnterRefCode = null!, panelErr = null!;
    public Label valueMessageErr = null!;
    public Button buttonDisablePanelErr = null!;

    /// <summary>
    /// Null until the server has answered; FetchProfile takes null as the sign to ask again.
    /// </summary>
    private ClientResponseAccount? _account;
    private ClientResponseGetRefCode? _responseRefCode;

    public void CopyWalletToClipboard() => CopyToClipboard(_account?.address ?? "");

    public void CopyRefCodeToClipboard() => CopyToClipboard(_responseRefCode?.refCode ?? "");

    public static void CopyToClipboard(string text)
    {
        Clipboard.Text = text;
        Toasts.ShowGood("Copied");
    }

    /// <summary>Opens the form for a friend's code, or closes it.</summary>
    public void OnclickSubmitRefCode()
    {
        // One method serves both directions, so "Enter a friend's code" and "Cancel" share it. The
        // form and the button that opens it are never left visible together here, and each switch
        // starts with an empty field and no error.
        var opens = !panelEnterRefCode.Object.IsActive;
        panelEnterRefCode.Object.SetActive(opens);
        buttonEnterRefcode.Object.SetActive(!opens);
        panelErr.Object.SetActive(false);
        valueRefCode.Text = "";
        Focus.Set(opens ? valueRefCode : buttonEnterRefcode);
    }

    public void OnClickUpdateRefCode() => StartRoutine(async () =>
    {
        buttonUpdateRefcode.IsWaiting = true;
        // Spaces around a pasted code are cut off before it is sent.
        var error = await SingletonMasterClient.UpdateRefCode(new() { refCode = valueRefCode.Text.Trim() });
        buttonUpdateRefcode.IsWaiting = false;
        // A null error means that the code was accepted; the text is then cleared and the box
        // hidden.
        valueMessageErr.Text = error == null ? "" : Languages.Translate(MasterServerError.Explain(error));
        panelErr.Object.SetActive(error != null);
        // After a refusal the form stays open with the typed code, so the player can correct it.
        if (error != null) return;

        panelEnterRefCode.Object.SetActive(false);
        // The button goes too, since a friend's code has now been given. ShowAccount could bring
        // it back, but FetchProfile does not ask for an account that is already known.
        buttonEnterRefcode.Object.SetActive(false);
        Toasts.ShowGood("Your friend's code is accepted");
    });

    public void OnClickDisablePanel()
    {
        panelErr.Object.SetActive(false);
        Focus.Set(valueRefCode);
    }

    // What the server has not told yet is asked for again each time the window opens.
    private void FetchProfile()
    {
        // Called from OnCreate and from each real opening of the window, so a request that failed
        // is repeated at the next opening.
        if (_account == null) StartRoutine(FetchAccount);
        if (_responseRefCode == null) StartRoutine(FetchRefCode);
    }

    private async Task FetchAccount()
    {
        // Without a result nothing is shown and _account stays null, which keeps the retry
        // possible.
        if ((await SingletonMasterClient.Account()).Result is { } reply) ShowAccount(reply);
    }

    private async Task FetchRefCode()
    {
        // A reply without a result does not wipe out a code that is already known. ShowRefCode
        // runs either way and then shows "N/A" for what is missing.
        _responseRefCode = (await SingletonMasterClient.GetRefCode()).Result ?? _responseRefCode;
        ShowRefCode();
    }

    private void ShowAccount(ClientResponseAccount reply)
    {
        _account = reply;
        userName.Text = _account.username ?? Unknown;
        email.Text = _account.email ?? Unknown;
        ShowCopyable(wallet, buttonCopyWallet, _account.address);
        // Only an account without a referral code gets the button; until the account is known it
        // stays hidden, as AddFriends left it.
        buttonEnterRefcode.Object.SetActive(string.IsNullOrEmpty(_account.referralCode));
    }

    private void ShowRefCode()
    {
        ShowCopyable(yourRefCode, buttonCopyRefCode, _responseRefCode?.refCode);
        // The cast to object lets a count and the text "N/A" stand in one expression. A count of 0
        // is not null and shows as 0. The text is put together here, so it must be rebuilt when
        // the language changes, which OnCreate arranges.
        totalReferral.Text = string.Format(Languages.Translate("Total Referral: {0}"), (object?)_responseRefCode?.totalRefs ?? Unknown);
    }

    private static void ShowCopyable(Label label, Button copy, string? text)
    {
        // Null and empty text count alike: the label shows "N/A", and there is nothing to copy, so
        // the button is hidden.
        label.Text = string.IsNullOrEmpty(text) ? Unknown : text;
        copy.Object.SetActive(!string.IsNullOrEmpty(text));
    }

    private Row AddProfile() => AddPage(AddAccount, AddFriends);

    private void AddAccount(Column column)
    {
        AddHeading(column, "Account");
        userName = AddFact(column, "Name", Icons.Person);
        email = AddFact(column, "E-mail", Icons.Mail);
        wallet = AddFact(column, "Wallet", Icons.Wallet);
        wallet.Style = TextStyle.SmallStrong;
        wallet.MaxLines = 2;
        buttonCopyWallet = AddCopyButton(wallet).Named("Copy wallet");
    }

    private void AddFriends(Column column)
    {
        AddHeading(column, "Friends");
        yourRefCode = AddFact(column, "Your code", Icons.Ticket);
        buttonCopyRefCode = AddCopyButton(yourRefCode).Named("Copy code");
        totalReferral = column.AddNote("").After(4);

        buttonEnterRefcode = column.AddButton("Enter a friend's code", kind: ButtonKind.Chosen, icon: Icons.Friends).After(24);
        buttonEnterRefcode.Object.SetActive(false);
        panelEnterRefCode = column.AddColumn(16, AddCodeForm).After(20);
        panelEnterRefCode.Object.SetActive(false);
    }

    private void AddCodeForm(Column form)
    {
        valueRefCode = form.AddField("A friend's code", Icons.Friends);
        valueRefCode.MaxLength = 32;
        form.AddRow(12, row =>
        {
            buttonDisableEnterRefcode = row.AddButton("Cancel").Growing();
            buttonUpdateRefcode = row.AddButton("Send", kind: ButtonKind.Chosen).Growing();
        });
        valueRefCode.StaysFocused = true;
        // Submitting from the field goes through the button's click, so both ways reach
        // OnClickUpdateRefCode.
        valueRefCode.Submitted.Add(_ => buttonUpdateRefcode.Click());
        panelErr = form.AddRow(12, AddErrorBox).Tall(76);
        panelErr.Object.SetActive(false);
    }

    private void AddErrorBox(Row box)
    {
        box.Look = new Look(Palette.BadTint, default, 0);
        box.Corner = 18;
        box.Padding = new Sides(18, 0, 10, 0);
        box.AddSymbol(Icons.Warning).Color = Palette.Bad;
        valueMessageErr = box.AddLabel("", TextStyle.SmallStrong).Growing();
        valueMessageErr.Color = Palette.Bad;
        valueMessageErr.MaxLines = 2;
        buttonDisablePanelErr = box.AddButton("", kind: ButtonKind.Plain, icon: Icons.Close).Named("Close error").Sized(48, 48);
    }

    private static Label AddFact(Column column, string name, Icon icon)
    {
        var row = column.AddListRow(height: 84).After(4);
        row.Gap = 16;
        row.Padding = new Sides(20, 0, 16, 0);
        row.AddSymbol(icon, 28).Color = Accent.Home.Base;
        var texts = row.AddColumn().Wide(340);
        texts.AddNote(name, TextStyle.Note);
        // The space takes up the rest of the row, so a copy button added later stands at the right
        // end.
        row.AddSpace();
        return texts.AddLabel("", TextStyle.Label);
    }

    private static Button AddCopyButton(Label fact)
    {
        // Climbs from the label to its column and from there to the row that AddFact made. Another
        // layer between them would put the button in the wrong place.
        var button = fact.Parent!.Parent!.AddButton("", icon: Icons.Copy).Sized(48, 48);
        button.Object.SetActive(false);
        return button;
    }
}
