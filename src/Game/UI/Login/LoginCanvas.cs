using System.Text.RegularExpressions;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>Signs players in, makes accounts for new ones, has their address confirmed, and sends them on to the hub.</summary>
public partial class LoginCanvas : Script
{
    private const string GameName = "Quorrin";

    /// <summary>The error dialog of whichever form failed last; null before the first.</summary>
    public Popup? panelError;

    public Popup? panelLinkAccountNotification;

    /// <summary>The checks of the <see cref="Gate"/>, made once more while the player types. No request is sent before.</summary>
    private Task<bool> _admission = null!;

    /// <summary>With which the player came in; null after a provider's page. It is remembered when the hub opens.</summary>
    private string? _typedName;

    /// <summary>Where the last code was sent.</summary>
    private string? _address;

    public static bool IsValidEmail(string? email) => email != null && EmailAddress().IsMatch(email.Trim());

    public static bool ValidateTwoPassword(string password, string re_passworld) => password != "" && password == re_passworld;

    protected override void OnCreate()
    {
        SingletonMasterClient.Initialize();
        PlayerData.ReleaseAccount();
        Window.Title = GameName;
        Speaker.Volume = PlayerData.LoadLast().master_volume;
        inputfieldLoginUsername.Text = LastName.Get();
        InitPanels();
        StartRoutine(() => _admission = PassGate());
        if (CommandLineSignIn.TryBegin()) InitNPCServer();
    }

    protected override void OnFirstFrame()
    {
        InitAppleAuthentication();

        // Disconnects a player who comes back from the world.
        SingletonNetwork.Dispose();
    }

    protected override void OnFrame()
    {
        UpdateAppleAuthentication();

        // Return acts on its release, and only when it went down in the form: the press that closes a dialog sends nothing.
        if (!Card.Shown.IsAlive(out var form) || !form.HasReturn || Input.IsHeld(Key.Return)) return;

        form.HasReturn = false;
        if (Time.Scale != 0) ProcessKeysOnReturnPressed();
    }

    /// <summary>Gives the buttons their work and opens the sign-in form. Once for each screen.</summary>
    public void InitPanels()
    {
        buttonLoginSubmit.Clicked.Add(Login);
        buttonRegisterSubmit.Clicked.Add(Register);
        buttonEmailVerificationSubmit.Clicked.Add(VerifyEmail);
        buttonLoginChange.Clicked.Add(ChangeLoginStatus);
        buttonRegisterChange.Clicked.Add(ChangeLoginStatus);
        buttonEmailVerificationChange.Clicked.Add(ChangeLoginStatus);
        buttonEmailVerificationResend.Clicked.Add(ResendEmailCode);
        buttonForgotPassword.Clicked.Add(OnButtonForgotPassword_Clicked);
        InitAuthentication();
        Card.Show(panelLogin);
    }

    public void DisableAllPanels()
    {
        Close(panelError);
        Card.Hide();
    }

    /// <summary>Presses the button that is on show.</summary>
    public void ProcessKeysOnReturnPressed()
    {
        if (IsOpen(panelError)) TryAgain();
        else if (IsOpen(panelLinkAccountNotification)) Close(panelLinkAccountNotification);
        else if (Card.Shown.IsAlive(out var form) && form.Submit != null) form.Submit.Click();
    }

    /// <summary>Closes the error dialog. Its form stands behind it, with the texts kept.</summary>
    public void TryAgain()
    {
        Close(panelError);
        Card.Resume();
    }

    public void Quit() => App.Quit();

    public void Login()
    {
        var name = inputfieldLoginUsername;
        var password = inputfieldLoginPassword;
        if (name.Text == "") ShowError(panelLogin, "Please insert username !", name);
        else if (password.Text == "") ShowError(panelLogin, "Please insert password !", password);
        else Send(panelLogin, async () =>
        {
            var answer = await SingletonMasterClient.Login(new() { username = name.Text, password = password.Text, version = App.Version });
            if (answer.Exception != null) ShowError(panelLogin, answer.Exception);
            else await Enter(remember: name.Text);
        });
    }

    public void Register()
    {
        if (FindRegisterMistake() is var (message, field)) ShowError(panelRegister, message, field);
        else Send(panelRegister, async () =>
        {
            var request = new ClientRequestRegister
            {
                username = inputfieldRegisterUsername.Text,
                password = inputfieldRegisterPassword.Text,
                email = inputfieldRegisterEmail.Text,
                referralCode = inputfieldRegisterReferralCode.Text,
                version = App.Version,
            };
            var answer = await SingletonMasterClient.Register(request);
            if (answer.Exception != null) ShowError(panelRegister, answer.Exception, inputfieldRegisterUsername);
            else await Enter(remember: request.username, isNew: true);
        });
    }

    public void VerifyEmail()
    {
        var code = inputfieldEmailVerificationCode.Text;
        if (code == "") ShowError(panelEmailVerification, "Please enter verification code !");
        else Send(panelEmailVerification, async () =>
        {
            var error = await SingletonMasterClient.VerifyEmailCode(new() { code = code });
            if (error != null) ShowError(panelEmailVerification, error);
            else if (await FetchAccount() is { } account) LeaveToHub(account);
        });
    }

    public void ResendEmailCode() => Send(panelEmailVerification, async () =>
    {
        if (await SendCode(isExpected: true)) Toasts.ShowGood("A new code is on its way");
    });

    /// <summary>From the sign-in form to the registration, and from every other form back.</summary>
    public void ChangeLoginStatus() => Card.Show(Card.Shown == panelLogin ? panelRegister : panelLogin);

    public void OnButtonForgotPassword_Clicked() => panelForgotPassword.Show();

    public void OnLinkAccountOkButtonClick() => SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);

    public void ShowError(LoginForm form, string message, TextField? culprit = null)
    {
        panelError = Card.OpenError(form, message, culprit);
        panelError.Closed.Add(TryAgain);
    }

    public void ShowError(LoginForm form, Exception error, TextField? culprit = null) =>
        ShowError(form, MasterServerError.Explain(error), culprit);

    /// <summary>The form waits for a request. That ends with this screen, so an answer that comes too late changes nothing.</summary>
    public void Send(LoginForm form, Func<Task> request) => StartRoutine(async () =>
    {
        form.IsWaiting = true;
        if (await _admission) await request();
    });

    /// <summary>
    /// Nobody sees the console of a server that this game has started, so its code stands in the form. False when no account has that
    /// address. Other servers keep their codes to themselves.
    /// </summary>
    internal static async Task<bool> TryFillCode(string email, string purpose, TextField field, Label note)
    {
        if (!MasterServerAddress.IsOwn) return true;
        if (await ServerCodes.Take(email, purpose) is not { } code) return false;

        field.Text = code;
        note.Text = string.Format(Languages.Translate("This server is your own and sends no mail. Your code is {0}."), code);
        return true;
    }

    private static bool IsOpen(Popup? dialog) => dialog != null && dialog.IsOpen;

    private static void Close(Popup? dialog)
    {
        if (dialog != null) dialog.Close();
    }

    private async Task<bool> PassGate()
    {
        if (await new Gate(Card, Quit).Check()) return true;

        // The notice has the focus and keeps it.
        var notice = Focus.Current;
        DisableAllPanels();
        Focus.Set(notice);
        return false;
    }

    private (string Message, TextField Field)? FindRegisterMistake()
    {
        var password = inputfieldRegisterPassword;
        var again = inputfieldRegisterConfirmPassword;
        if (inputfieldRegisterUsername.Text == "") return ("Please insert username !", inputfieldRegisterUsername);
        if (password.Text == "") return ("Please insert password !", password);
        if (again.Text == "") return ("Please re-enter your password !", again);
        if (!ValidateTwoPassword(password.Text, again.Text)) return ("Password doesn't match !", again);
        if (!IsValidEmail(inputfieldRegisterEmail.Text)) return ("Invalid email address !", inputfieldRegisterEmail);
        return null;
    }

    /// <summary>What follows every sign-in that the server has accepted.</summary>
    private async Task Enter(string? remember = null, bool isNew = false)
    {
        _typedName = remember;
        if (await FetchAccount() is not { } account) return;

        if (!account.email_confirmed)
        {
            _address = account.email;
            await SendCode(isExpected: isNew);
            return;
        }

        LeaveToHub(account);
    }

    // Whichever form led here has done its work; what is left to try again is signing in.
    private async Task<ClientResponseAccount?> FetchAccount()
    {
        var answer = await SingletonMasterClient.Account();
        if (answer.Exception != null) ShowError(panelLogin, answer.Exception);
        return answer.Result;
    }

    private async Task<bool> SendCode(bool isExpected)
    {
        var error = await SingletonMasterClient.SendEmailCode();
        var surprise = isExpected ? "" : Languages.Translate("Oops! Looks like your email has not been verified yet.\n");
        textEmailVerificationLabel.Text = surprise + string.Format(
            Languages.Translate("Please enter verification code sent to {0} to continue."), _address);
        if (error != null)
        {
            ShowError(panelEmailVerification, error);
            return false;
        }

        if (_codeNote != null) await TryFillCode(_address ?? "", ConsoleLines.ConfirmAddress, inputfieldEmailVerificationCode, _codeNote);
        Card.Show(panelEmailVerification);
        return true;
    }

    /// <summary>
    /// Opens the account in this window, whose title says so. A second window would write its own copy of the saved game over the first
    /// one's, so it stays here and names the first. Null when all went well.
    /// </summary>
    private static Exception? OpenHere(ClientResponseAccount account)
    {
        var title = $"{GameName}: {account.username}";
        if (account.id is not { Length: > 0 } id || PlayerData.TryHoldAccount(id))
        {
            Window.Title = title;
            return null;
        }

        _ = SingletonMasterClient.Logout();
        return new InvalidOperationException(string.Format(
            Languages.Translate("You are already playing in the window \"{0}\". Close that window first, then sign in here."), title));
    }

    private void LeaveToHub(ClientResponseAccount account)
    {
        LastName.Set(_typedName ?? LastName.Get());
        if (OpenHere(account) is { } refusal)
        {
            ShowError(panelLogin, refusal);
            return;
        }

        GameSounds.Play("success");
        if (account.address is not (null or "null"))
        {
            SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
            return;
        }

        panelLinkAccountNotification = Dialog.ShowMessage(
            Card, "No wallet yet", "Your account is not linked to a wallet. You can play all the same.", "Play", sign: Icons.Wallet);
        panelLinkAccountNotification.Closed.Add(OnLinkAccountOkButtonClick);
    }

    [GeneratedRegex(@"^[\w.\-]+@[\w\-]+(\.[\w\-]+)*\.\w{2,}$")]
    private static partial Regex EmailAddress();
}
