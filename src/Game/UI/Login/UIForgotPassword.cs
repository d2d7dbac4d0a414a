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

    public LoginForm _2ndStep = null!;
    public TextField inputfieldVerificationCode = null!;
    public TextField inputfieldNewPassword = null!;
    public TextField inputfieldConfirmNewPassword = null!;

    private LoginCard Card => loginCanvas.Card;

    public void AddForms(LoginCanvas screen)
    {
        loginCanvas = screen;
        _1stStep = Card.AddForm("Address form", form =>
        {
            form.Back = OnButtonBack_Clicked;
            form.AddTitle("It happens", "Tell us the address of your account, and we send you a code for a new password.");
            inputfieldEmail = form.AddInput("E-mail address", Icons.Mail);
            form.AddSubmit("Send code", OnButtonSendEmail_Clicked);
            form.AddFoot("Remembered it?", "Back to sign-in", OnButtonBack_Clicked);
        });
        _2ndStep = Card.AddForm("New password form", form =>
        {
            form.Back = OnButtonBack_Clicked;
            form.AddTitle("New password", MasterServerAddress.IsLocal
                ? "The server on this machine sends no mail. The code is in the terminal that started the game."
                : "The code is in your mail.");
            inputfieldVerificationCode = form.AddInput("Code", Icons.Key);
            inputfieldNewPassword = form.AddPassword("Password", "8 characters or more");
            inputfieldConfirmNewPassword = form.AddPassword("Password again");
            form.AddLink("Send a new code", OnButtonSendEmail_Clicked).Aligned(Align.End).After(14);
            form.AddSubmit("Set password", OnButtonResetPassword_Clicked).After(22);
            form.AddFoot("Remembered it?", "Back to sign-in", OnButtonBack_Clicked);
        });
    }

    /// <summary>At the first step, with empty fields.</summary>
    public void Show()
    {
        inputfieldEmail.Text = inputfieldVerificationCode.Text = inputfieldNewPassword.Text = inputfieldConfirmNewPassword.Text = "";
        Card.Show(_1stStep);
    }

    public void OnButtonSendEmail_Clicked()
    {
        if (LoginCanvas.IsValidEmail(inputfieldEmail.Text)) loginCanvas.Send(Card.Shown!, SendEmail);
        else Card.ShowError(_1stStep, "Invalid email address!");
    }

    public void OnButtonResetPassword_Clicked()
    {
        var password = inputfieldNewPassword;
        var again = inputfieldConfirmNewPassword;
        if (string.IsNullOrWhiteSpace(password.Text)) Card.ShowError(_2ndStep, "Please insert password!", password);
        else if (string.IsNullOrWhiteSpace(again.Text)) Card.ShowError(_2ndStep, "Please re-enter your password!", again);
        else if (password.Text != again.Text) Card.ShowError(_2ndStep, "Password doesn't match!", again);
        else loginCanvas.Send(_2ndStep, ResetPassword);
    }

    public void OnButtonBack_Clicked() => Card.Show(loginCanvas.panelLogin);

    private async Task SendEmail()
    {
        var step = Card.Shown!;
        if (await SingletonMasterClient.ForgotPasswordSendEmail(new() { email = inputfieldEmail.Text }) is { } error)
        {
            Card.ShowError(step, error);
            return;
        }

        Card.Show(_2ndStep);
        if (step == _2ndStep) Toasts.ShowGood("A new code is on its way");
    }

    private async Task ResetPassword()
    {
        var error = await SingletonMasterClient.ForgotPasswordResetPassword(new()
        {
            email = inputfieldEmail.Text,
            reset_code = inputfieldVerificationCode.Text,
            new_password = inputfieldNewPassword.Text,
        });
        if (error != null) Card.ShowError(_2ndStep, error, inputfieldVerificationCode);
        else ShowSuccessPanel();
    }

    private void ShowSuccessPanel()
    {
        loginCanvas.inputfieldLoginPassword.Text = "";
        Card.Show(loginCanvas.panelLogin);
        Dialog.Tell(Card, "All set", "Your new password works from now on.", "OK", sign: Icons.Check);
    }
}
