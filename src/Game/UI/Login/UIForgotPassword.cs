/*
 * Runs the lost-password flow on two forms that stand on the sign-in screen's card. AddForms
 * builds them and has to come before AddListener, which wires their buttons; Show then starts a
 * new try. SendEmail asks the server for a code and opens the second form, from which the player
 * can have it sent again or go on to ResetPassword, which ends at the sign-in form. The current
 * step is derived from buttonBack, so that has to change together with the form. Requests run
 * through LoginCanvas.Send, which keeps a form waiting until the card shows it again.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>A new password in two steps: a code goes to the account's address, and with it the password is set.</summary>
public class UIForgotPassword : Script
{
    public LoginCanvas loginCanvas = null!;

    public LoginForm _1stStep = null!;
    public TextField inputfieldEmail = null!;
    public TextField inputfieldUsername = null!;
    public Button buttonSendEmail = null!;
    public Button buttonBack1st = null!;

    public LoginForm _2ndStep = null!;
    public TextField inputfieldVerificationCode = null!;
    public TextField inputfieldNewPassword = null!;
    public TextField inputfieldConfirmNewPassword = null!;
    public Button buttonResendVerificationCode = null!;
    public Button buttonResetPassword = null!;
    public Button buttonBack2nd = null!;

    /// <summary>That of the step on show; Escape presses it.</summary>
    public Button buttonBack = null!;

    /// <summary>The two dialogs; null until one is opened.</summary>
    public Popup? panelError, panelSuccess;

    /// <summary>
    /// The line under the title of the second form, kept because TryFillCode writes the code there
    /// when the server is the game's own.
    /// </summary>
    private Label _codeNote = null!;

    private LoginCard Card => loginCanvas.Card;
    /// <summary>
    /// Before Show has set buttonBack, this gives the first step.
    /// </summary>
    private LoginForm Step => buttonBack == buttonBack2nd ? _2ndStep : _1stStep;

    public static bool IsEmailAddressValid(string? email) => LoginCanvas.IsValidEmail(email);

    protected override void OnCreate() => AddListener();

    public void AddForms(LoginCanvas screen)
    {
        // Comes first, because Card is read through it. AddForm runs its content at once, so the
        // fields and buttons are set when it returns.
        loginCanvas = screen;
        _1stStep = Card.AddForm("Address form", AddAddressStep);
        _2ndStep = Card.AddForm("New password form", AddPasswordStep);
    }

    public void AddListener()
    {
        buttonSendEmail.Clicked.Add(OnButtonSendEmail_Clicked);
        buttonResendVerificationCode.Clicked.Add(OnButtonSendEmail_Clicked);
        buttonResetPassword.Clicked.Add(OnButtonResetPassword_Clicked);
        buttonBack1st.Clicked.Add(OnButtonBack_Clicked);
        buttonBack2nd.Clicked.Add(OnButtonBack_Clicked);
        // Reads buttonBack at the press and not here, where no step has been shown yet. So one
        // action can serve both forms.
        _1stStep.Back = () => buttonBack.Click();
        _2ndStep.Back = _1stStep.Back;
    }

    /// <summary>At the first step, with empty fields.</summary>
    public void Show()
    {
        // The fields are emptied before the form is shown, because showing it puts the focus in
        // the first empty one, here the address.
        inputfieldEmail.Text = "";

        // This game's own server says at once that a name is wrong. Of others one would wait for a code in vain.
        inputfieldUsername.Text = MasterServerAddress.IsOwn ? loginCanvas.inputfieldLoginUsername.Text : "";
        inputfieldVerificationCode.Text = "";
        inputfieldNewPassword.Text = "";
        inputfieldConfirmNewPassword.Text = "";
        Show1stStep();
    }

    /// <summary>The card is never empty, so the sign-in form takes its place.</summary>
    public void Hide()
    {
        // With another form on the card this does nothing, so it cannot take the player away from
        // there.
        if (Card.Shown == Step) Card.Show(loginCanvas.panelLogin);
    }

    public void Show1stStep()
    {
        buttonBack = buttonBack1st;
        Card.Show(_1stStep);
    }

    public void Show2ndStep()
    {
        buttonBack = buttonBack2nd;
        Card.Show(_2ndStep);
    }

    public void OnButtonSendEmail_Clicked()
    {
        // Both the first sending and the resending come here, so Step picks the form that has to
        // wait.
        if (IsEmailAddressValid(inputfieldEmail.Text)) loginCanvas.Send(Step, SendEmail);
        else ShowError("Invalid email address!");
    }

    public void OnButtonResetPassword_Clicked()
    {
        // With "abc" and "abd" the first password is filled, so the repeated one counts as the
        // field at fault.
        if (IsNewPasswordValid(out var error)) loginCanvas.Send(_2ndStep, ResetPassword);
        else ShowError(error, string.IsNullOrWhiteSpace(inputfieldNewPassword.Text) ? inputfieldNewPassword : inputfieldConfirmNewPassword);
    }

    public void OnButtonBack_Clicked() => Hide();

    /// <summary>The step stands behind the dialog, with its texts kept.</summary>
    public void OnButtonTryAgain_Clicked()
    {
        if (panelError != null) panelError.Close();
        Card.Resume();
    }

    public void OnButtonResetPasswordSuccess_Clicked()
    {
        if (panelSuccess != null) panelSuccess.Close();
        // The form is on the card already, but showing it again moves the focus to its first empty
        // field: the password, once the name is filled in.
        Card.Show(loginCanvas.panelLogin);
    }

    /// <summary>The two are compared as typed, since that is how the password is sent.</summary>
    public bool IsNewPasswordValid(out string error)
    {
        // Blanks alone count as empty, yet nothing is trimmed for the comparison: "abc" and "abc "
        // do not match.
        if (string.IsNullOrWhiteSpace(inputfieldNewPassword.Text)) error = "Please insert password!";
        else if (string.IsNullOrWhiteSpace(inputfieldConfirmNewPassword.Text)) error = "Please re-enter your password!";
        else if (inputfieldNewPassword.Text != inputfieldConfirmNewPassword.Text) error = "Password doesn't match!";
        else error = "";
        return error == "";
    }

    /// <summary>
    /// Each way out shows a form, directly or through ShowError. Without that the form would go on
    /// waiting.
    /// </summary>
    public async Task SendEmail()
    {
        var error = await SingletonMasterClient.ForgotPasswordSendEmail(new()
        {
            username = inputfieldUsername.Text,
            email = inputfieldEmail.Text,
        });
        if (error != null)
        {
            // The only thing that the server can miss is the name, when several players have the address.
            if (MasterServerError.IsRefusal(error)) Show1stStep();
            // Step is read inside ShowError, so after a refusal the dialog stands over the first
            // form, where the name field is. Other errors leave the player at the step that sent
            // the request.
            ShowError(MasterServerError.Explain(error), MasterServerError.IsRefusal(error) ? inputfieldUsername : null);
            return;
        }

        // True at once for a server that is not the game's own. Otherwise the code is filled in
        // before the second form opens, and the focus goes past it to the new password.
        if (!await LoginCanvas.TryFillCode(inputfieldEmail.Text, ConsoleLines.ResetPassword, inputfieldVerificationCode, _codeNote))
        {
            ShowError("No account on this computer has that address and name.", inputfieldEmail);
            return;
        }

        // Has to be asked before Show2ndStep changes Step: only a resend starts from the second
        // form.
        if (Step == _2ndStep) Toasts.ShowGood("A new code is on its way");
        Show2ndStep();
    }

    public async Task ResetPassword()
    {
        // Name and address still come from the first form, which keeps its texts while hidden.
        var (reply, error) = await SingletonMasterClient.ForgotPasswordResetPassword(new()
        {
            username = inputfieldUsername.Text,
            email = inputfieldEmail.Text,
            reset_code = inputfieldVerificationCode.Text,
            new_password = inputfieldNewPassword.Text,
        });
        if (error != null)
        {
            ShowError(MasterServerError.Explain(error), inputfieldVerificationCode);
            return;
        }

        // The name may have been left blank, so the one in the reply goes first. If both are
        // missing, the sign-in form keeps what it had.
        var name = reply?.username ?? inputfieldUsername.Text;
        if (name != "") loginCanvas.inputfieldLoginUsername.Text = name;
        ShowSuccessPanel();
    }

    public void ShowError(string errorMessage, TextField? culprit = null)
    {
        // OpenError shows the form before the dialog, which also ends its waiting. Without a
        // culprit, closing the dialog leaves the focus where it is.
        panelError = Card.OpenError(Step, errorMessage, culprit);
        panelError.Closed.Add(OnButtonTryAgain_Clicked);
    }

    public void ShowSuccessPanel()
    {
        loginCanvas.inputfieldLoginPassword.Text = "";
        // Comes before the dialog, so that the sign-in form already stands behind it.
        Hide();
        panelSuccess = Dialog.ShowMessage(Card, "All set", "Your new password works from now on.", "OK", sign: Icons.Check);
        panelSuccess.Closed.Add(OnButtonResetPasswordSuccess_Clicked);
    }

    private void AddAddressStep(LoginForm form)
    {
        form.AddTitle("It happens", "Tell us the address of your account, and we send you a code for a new password.");
        inputfieldEmail = form.AddInput("E-mail address", Icons.Mail);
        inputfieldUsername = form.AddInput("User name", Icons.Person, "If others share the address");
        buttonSendEmail = form.AddSubmit("Send code");
        buttonBack1st = form.AddFoot("Remembered it?", "Back to sign-in");
    }

    // The server does not tell whether it knows them.
    private void AddPasswordStep(LoginForm form)
    {
        _codeNote = form.AddTitle("New password", MasterServerAddress.IsLocal
            ? LoginCanvas.NoMail
            : "If an account has that address and name, the code is in your mail. When a friend hosts the island, the friend has it.");
        // The order of adding is also the order in which FocusField looks for an empty field.
        inputfieldVerificationCode = form.AddInput("Code", Icons.Key);
        inputfieldNewPassword = form.AddPassword("Password", "8 characters or more");
        inputfieldConfirmNewPassword = form.AddPassword("Password again");
        buttonResendVerificationCode = form.AddSideLink("Send a new code");
        buttonResetPassword = form.AddSubmit("Set password").After(22);
        buttonBack2nd = form.AddFoot("Remembered it?", "Back to sign-in");
    }
}
