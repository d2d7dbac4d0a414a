/*
 * Builds the forms of the sign-in card and keeps their fields, buttons and labels for the rest of
 * the class. AddTo puts the card on the stage and adds the canvas to it, and AddForms then hands
 * one builder method to the card for each form. The builders lay out widgets from top to bottom
 * and store those that are needed later. Apart from the browser notice's button, they attach no
 * actions. Some texts depend on the last name, the reason for leaving or the server, and are
 * chosen once, while a form is built.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

// What stands on the card.
public partial class LoginCanvas
{
    /// <summary>
    /// This and the widgets below are null until AddForms and its builders have filled them,
    /// although their types don't say so.
    /// </summary>
    public LoginForm panelLogin = null!;
    public TextField inputfieldLoginUsername = null!;
    public TextField inputfieldLoginPassword = null!;
    public Button buttonForgotPassword = null!;
    public Button buttonLoginSubmit = null!;
    public Button buttonLoginGoogleAuthenticate = null!;
    public Button buttonLoginFacebookAuthenticate = null!;
    public Button buttonLoginAppleAuthenticate = null!;
    public Button buttonLoginChange = null!;

    public LoginForm panelRegister = null!;
    public TextField inputfieldRegisterUsername = null!;
    public TextField inputfieldRegisterPassword = null!;
    public TextField inputfieldRegisterConfirmPassword = null!;
    public TextField inputfieldRegisterEmail = null!;
    public TextField inputfieldRegisterReferralCode = null!;
    public Button buttonRegisterSubmit = null!;
    public Button buttonRegisterGoogleAuthenticate = null!;
    public Button buttonRegisterFacebookAuthenticate = null!;
    public Button buttonRegisterAppleAuthenticate = null!;
    public Button buttonRegisterChange = null!;

    /// <summary>
    /// For the code that confirms an e-mail address.
    /// </summary>
    public LoginForm panelEmailVerification = null!;
    public Label textEmailVerificationLabel = null!;
    public TextField inputfieldEmailVerificationCode = null!;
    public Button buttonEmailVerificationResend = null!;
    public Button buttonEmailVerificationSubmit = null!;
    public Button buttonEmailVerificationChange = null!;

    /// <summary>
    /// For somebody who comes from a provider and still has to pick a user name.
    /// </summary>
    public LoginForm panelAuthRegister = null!;
    public Label panelAuthRegisterWarning = null!;
    public TextField inputfieldAuthRegisterUsername = null!;
    public TextField inputfieldAuthRegisterReferralCode = null!;
    public Button buttonAuthRegisterSubmit = null!;
    public Button buttonAuthRegisterChange = null!;

    /// <summary>
    /// Shown by BrowserSignIn once the browser has opened, and left for the sign-in form when the
    /// visit brings no code.
    /// </summary>
    public LoginForm panelBrowser = null!;
    public UIForgotPassword panelForgotPassword = null!;

    /// <summary>What stands beside a code from a server on this machine, unless this game has started the server.</summary>
    internal const string NoMail = "This server sends no mail. The code is in the terminal that started it. "
        + "If another window of the game did, close all windows, open one and ask again.";

    /// <summary>
    /// Stays null unless the master server is local, so it needs a check before use.
    /// </summary>
    private Label? _codeNote;

    public LoginCard Card { get; private set; } = null!;

    /// <summary>Puts the card with all its forms on the right of a stage.</summary>
    public static LoginCanvas AddTo(Widget stage)
    {
        var card = stage.AddWidget<LoginCard>("Sign-in").At(Spot.Right, 72, -4);
        // The canvas lives on the card's own object, and the callback fills it, so the caller gets
        // it with its forms.
        return card.Object.Add<LoginCanvas>(screen => screen.AddForms(card));
    }

    private void AddForms(LoginCard card)
    {
        // Comes first, so that whatever runs while the forms are added can already reach the card.
        Card = card;
        panelLogin = card.AddForm("Sign-in form", AddSignIn);
        panelRegister = card.AddForm("Registration form", AddRegistration);
        panelEmailVerification = card.AddForm("Code form", AddVerification);
        panelAuthRegister = card.AddForm("Name form", AddProviderRegistration);
        panelBrowser = card.AddForm("Browser notice", AddBrowserNotice);
        // A component of its own on the same object, which adds its forms itself and gets this
        // canvas to work with.
        panelForgotPassword = card.Object.Add<UIForgotPassword>(panel => panel.AddForms(this));
    }

    private void AddSignIn(LoginForm form)
    {
        // The order matters. A reason for leaving comes before any greeting, even for a player
        // whose name is known. Next come a known name and then somebody who has so far played
        // alone. Who once signed in without a name has an entry at this host, so IsNewAtHost is
        // false and the last, plain welcome is left.
        if (SingletonNetwork.TakeLeaveReason() is { } reason)
            form.AddTitle("Welcome back", Languages.Translate(reason)).Color = Palette.Bad;
        else if (LastName.Get() != "") form.AddTitle("Welcome back", "The kettle is still warm.");
        else if (LastName.IsNewAtHost)
            form.AddTitle("Welcome", "You need a new account here; all that you have from playing alone stays yours on your own island.");
        else form.AddTitle("Welcome", "Come in, the kettle is on.");
        inputfieldLoginUsername = form.AddInput("User name", Icons.Person);
        inputfieldLoginPassword = form.AddPassword("Password");
        buttonForgotPassword = form.AddSideLink("Forgot password?");
        buttonLoginSubmit = form.AddSubmit("Sign in").After(22);
        // The registration form passes 20 here to save room.
        var providers = AddProviderRow(form, gap: 30);
        buttonLoginGoogleAuthenticate = AddProvider(providers, "Google");
        buttonLoginFacebookAuthenticate = AddProvider(providers, "Facebook");
        buttonLoginAppleAuthenticate = AddProvider(providers, "Apple");
        form.AddSpace();
        buttonLoginChange = form.AddFoot("New here?", "Create an account");
        form.Height = 760;
    }

    // Five fields fit only with smaller gaps.
    private void AddRegistration(LoginForm form)
    {
        form.Padding = new Sides(44, 36, 44, 26);
        // A plain heading instead of AddTitle, so there is no second line of text to make room
        // for.
        form.AddLabel("Join the island", TextStyle.Heading1);
        inputfieldRegisterUsername = form.AddInput("User name", Icons.Person, "What shall we call you?").After(16);
        inputfieldRegisterPassword = form.AddPassword("Password", "8 characters or more").After(12);
        inputfieldRegisterConfirmPassword = form.AddPassword("Password again").After(12);
        inputfieldRegisterEmail = form.AddInput("E-mail address", Icons.Mail).After(12);
        inputfieldRegisterReferralCode = form.AddInput("A friend's code", Icons.Gift, "If you have one").After(12);
        buttonRegisterSubmit = form.AddSubmit("Create account").After(22);
        var providers = AddProviderRow(form, gap: 20);
        buttonRegisterGoogleAuthenticate = AddProvider(providers, "Google");
        buttonRegisterFacebookAuthenticate = AddProvider(providers, "Facebook");
        buttonRegisterAppleAuthenticate = AddProvider(providers, "Apple");
        buttonRegisterChange = form.AddFoot("Been here before?", "Sign in", gap: 24);
    }

    private static Row AddProviderRow(LoginForm form, float gap)
    {
        form.AddDivider("or continue with").After(gap);
        // The buttons follow the divider more closely than the divider follows the form: a gap of
        // 30 gives 18, and 20 gives 12.
        return form.AddRow(12).After(gap * 0.6f);
    }

    private static Button AddProvider(Row row, string name)
    {
        // Growing lets the three buttons of a row share its width.
        var button = row.AddButton(name).Tall(54).Growing();
        // Marks the button as not to be translated, since its text is a provider's name.
        button.Object.Add<Untranslated>();
        return button;
    }

    private void AddVerification(LoginForm form)
    {
        // The second text starts empty, and the label is kept so that it can be filled when the
        // form is needed.
        textEmailVerificationLabel = form.AddTitle(MasterServerAddress.IsLocal ? "Is this your address?" : "You have mail", "");
        if (MasterServerAddress.IsLocal) _codeNote = form.AddNote(NoMail, TextStyle.Body).After(8);
        // The note is far longer than a usual line and needs room to wrap.
        if (_codeNote != null) _codeNote.MaxLines = 6;
        inputfieldEmailVerificationCode = form.AddInput("Code", Icons.Key);
        buttonEmailVerificationResend = form.AddSideLink("Send a new code");
        buttonEmailVerificationSubmit = form.AddSubmit("Confirm").After(22);
        buttonEmailVerificationChange = form.AddFoot("Not you?", "Back to sign-in");
    }

    private void AddProviderRegistration(LoginForm form)
    {
        form.AddTitle("Nearly there", "Pick the name that your neighbours will see.");
        const string hidden = "Apple hides your e-mail address from us, so we can't write to you directly.";
        panelAuthRegisterWarning = form.AddLabel(hidden, TextStyle.SmallStrong);
        panelAuthRegisterWarning.Color = Palette.Warn;
        panelAuthRegisterWarning.MaxLines = 3;
        // Hidden at first. The Apple sign-in shows or hides it on each reply, following the
        // reply's warning flag.
        panelAuthRegisterWarning.After(14).Object.SetActive(false);
        inputfieldAuthRegisterUsername = form.AddInput("User name", Icons.Person, "What shall we call you?");
        inputfieldAuthRegisterReferralCode = form.AddInput("A friend's code", Icons.Gift, "If you have one");
        buttonAuthRegisterSubmit = form.AddSubmit("Create account");
        buttonAuthRegisterChange = form.AddFoot("Been here before?", "Back to sign-in");
    }

    private void AddBrowserNotice(LoginForm form)
    {
        form.Padding = 44;
        form.AddTitle("In your browser", "A page has opened there. Sign in on it, and the game goes on by itself.");
        // Doesn't switch the card itself. It sends the waiting listener a request without a code,
        // so that the running flow ends, frees its port and brings the form back. Once the real
        // answer has arrived, no address is left to call and the button does nothing.
        form.AddButton("Back to sign-in", SendErrorRequest).After(28);
    }
}
