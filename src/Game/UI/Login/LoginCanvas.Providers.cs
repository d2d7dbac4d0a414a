using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

// Google, Facebook and Apple vouch for a player: through their own kits where the device has them, else in the browser.
public partial class LoginCanvas
{
    /// <summary>The notices before a provider is asked; null until one is opened.</summary>
    public Popup? panelFacebookAuthenticationPreWarning, panelAppleAuthenticationPreWarning, panelAppleAuthenticationNotSupported;

    /// <summary>Of the provider that was asked last.</summary>
    internal ProviderTokens Tokens { get; private set; } = new();

    public LoginCanvas()
    {
        _browser = new BrowserSignIn(this);
        _kits = new KitSignIn(this);
    }

    public void InitAuthentication()
    {
        buttonAuthRegisterSubmit.Clicked.Add(RegisterWithGoogleFacebookApple);
        buttonAuthRegisterChange.Clicked.Add(ChangeLoginStatus);
        buttonLoginGoogleAuthenticate.Clicked.Add(OnGoogleAuthenticate);
        buttonRegisterGoogleAuthenticate.Clicked.Add(OnGoogleAuthenticate);
        buttonLoginFacebookAuthenticate.Clicked.Add(OnFacebookAuthenticate);
        buttonRegisterFacebookAuthenticate.Clicked.Add(OnFacebookAuthenticate);
        buttonLoginAppleAuthenticate.Clicked.Add(OnAppleAuthenticate);
        buttonRegisterAppleAuthenticate.Clicked.Add(OnAppleAuthenticate);
        InitFacebookSDKMobile();
        InitGoogleSignInMobile();
    }

    public void OnGoogleAuthenticate() => RunFlow(() => PlatformServices.GoogleKit != null
        ? DoGoogleOAuthMobile()
        : DoGoogleOAuthAsync(AuthenticationConfig.GoogleClientID, AuthenticationConfig.GoogleClientSecret));

    public void OnFacebookAuthenticate() => panelFacebookAuthenticationPreWarning = Dialog.Ask(
        Card, "Continue with Facebook", "Facebook will tell us your e-mail address. We never post for you.", "Continue",
        OnFacebookAuthenticationPreWarningConfirm, sign: Icons.Friends);

    public void OnFacebookAuthenticationPreWarningConfirm()
    {
        Close(panelFacebookAuthenticationPreWarning);
        RunFlow(() => PlatformServices.FacebookKit != null ? DoFBOAuthMobile() : DoFBOAuthAsync(AuthenticationConfig.FacebookClientID));
    }

    public void OnAppleAuthenticate()
    {
        if (_kits.Apple is not { } apple)
        {
            panelAppleAuthenticationNotSupported = Dialog.ShowMessage(
                Card, "Not on this device", "Signing in with Apple is not supported here. Please choose another way.", "OK");
            panelAppleAuthenticationNotSupported.Closed.Add(OnAppleAuthenticationNotSupportedConfirm);
            return;
        }

        apple.CredentialsRevoked = text => Log.Info($"Received revoked callback {text}");
        panelAppleAuthenticationPreWarning = Dialog.Ask(
            Card, "Continue with Apple", "Share your e-mail address when Apple asks, so that we can reach you.", "Continue",
            OnAppleAuthenticationPreWarningConfirm, sign: Icons.Mail);
    }

    public void OnAppleAuthenticationNotSupportedConfirm()
    {
        Close(panelAppleAuthenticationNotSupported);
        Card.Show(panelLogin);
    }

    public void OnAppleAuthenticationPreWarningConfirm()
    {
        Close(panelAppleAuthenticationPreWarning);
        RunFlow(AttemptQuickLogin);
    }

    public void RegisterWithGoogleFacebookApple()
    {
        var name = inputfieldAuthRegisterUsername;
        if (name.Text == "") ShowError(panelAuthRegister, "Please insert username !", name);
        else Send(panelAuthRegister, async () =>
        {
            var answer = await SingletonMasterClient.Register(new()
            {
                username = name.Text,
                googleIdToken = Tokens.GoogleId,
                googleAccessToken = Tokens.GoogleAccess,
                facebookToken = Tokens.Facebook,
                appleJwtToken = Tokens.Apple,
                referralCode = inputfieldAuthRegisterReferralCode.Text,
                version = App.Version,
            });
            if (answer.Exception != null) ShowError(panelAuthRegister, answer.Exception, name);
            else await Enter();
        });
    }

    /// <summary>Runs one provider's flow, which ends on a form or in the hub. What it throws is shown over the sign-in form.</summary>
    private void RunFlow(Func<Task> flow) => Send(Card.Shown!, async () =>
    {
        // The token of another provider from an earlier try must not be sent with this one.
        Tokens = new ProviderTokens();
        panelAuthRegisterWarning.Object.SetActive(false);
        try
        {
            await flow();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            ShowError(panelLogin, error);
        }
    });

    /// <param name="token">The master server's; empty for somebody without an account.</param>
    internal async Task AcceptProviderReply(string? token)
    {
        if (string.IsNullOrEmpty(token)) Card.Show(panelAuthRegister);
        else await Enter();
    }

    internal static T Demand<T>(ResultWrapper<T> answer) => answer.Result ?? throw answer.Exception!;
}

/// <summary>What a provider has given for somebody without an account, kept until a name is picked.</summary>
internal sealed class ProviderTokens
{
    public string? GoogleId { get; set; }
    public string? GoogleAccess { get; set; }
    public string? Facebook { get; set; }
    public string? Apple { get; set; }
}
