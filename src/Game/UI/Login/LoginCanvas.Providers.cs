using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

// Google, Facebook and Apple vouch for a player: through their own kits where the device has them, else in the browser.
public partial class LoginCanvas
{
    private const string Google = "Google";
    private const string Facebook = "Facebook";
    private const string Apple = "Apple";

    // What the providers have said about somebody without an account, kept until a name is picked.
    private string? authRegisterGoogleIdToken;
    private string? authRegisterGoogleAccessToken;
    private string? authRegisterFacebookAccessToken;
    private string? appleJwtToken;

    private static ISignInKit Kit => PlatformServices.SignInKit;

    public void OnGoogleAuthenticate() => AskProvider(Kit.IsSupported(Google) ? DoGoogleOAuthMobile : DoGoogleOAuthAsync);

    public void OnFacebookAuthenticate() => Dialog.Ask(
        Card, "Continue with Facebook", "Facebook will tell us your e-mail address. We never post for you.", "Continue",
        OnFacebookAuthenticationPreWarningConfirm, sign: Icons.Friends);

    public void OnFacebookAuthenticationPreWarningConfirm() => AskProvider(Kit.IsSupported(Facebook) ? DoFBOAuthMobile : DoFBOAuthAsync);

    public void OnAppleAuthenticate()
    {
        if (Kit.IsSupported(Apple))
            Dialog.Ask(Card, "Continue with Apple", "Share your e-mail address when Apple asks, so that we can reach you.", "Continue",
                OnAppleAuthenticationPreWarningConfirm, sign: Icons.Mail);
        else
            Dialog.Tell(Card, "Not on this device", "Signing in with Apple is not supported here. Please choose another way.", "OK")
                .Closed.Add(() => Card.Show(panelLogin));
    }

    public void OnAppleAuthenticationPreWarningConfirm() => AskProvider(SignInWithApple);

    public void RegisterWithGoogleFacebookApple()
    {
        var name = inputfieldAuthRegisterUsername;
        if (name.Text == "") Card.ShowError(panelAuthRegister, "Please insert username !", name);
        else Send(panelAuthRegister, async () =>
        {
            var answer = await SingletonMasterClient.Register(new()
            {
                username = name.Text,
                googleIdToken = authRegisterGoogleIdToken,
                googleAccessToken = authRegisterGoogleAccessToken,
                facebookToken = authRegisterFacebookAccessToken,
                appleJwtToken = appleJwtToken,
                referralCode = inputfieldAuthRegisterReferralCode.Text,
                version = App.Version,
            });
            if (answer.Exception != null) Card.ShowError(panelAuthRegister, answer.Exception, name);
            else await Enter();
        });
    }

    /// <param name="ask">Gives the master server's token: empty for somebody without an account, null when the player has given up.</param>
    private void AskProvider(Func<Task<string?>> ask) => Send(Card.Shown!, async () =>
    {
        // What another provider said at an earlier try would spoil this one.
        authRegisterGoogleIdToken = authRegisterGoogleAccessToken = authRegisterFacebookAccessToken = appleJwtToken = null;
        try
        {
            var token = await ask();
            if (string.IsNullOrEmpty(token)) Card.Show(token == null ? panelLogin : panelAuthRegister);
            else await Enter();
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Card.ShowError(panelLogin, error);
        }
    });

    private async Task<string?> DoGoogleOAuthMobile()
    {
        if (await AskKit(Google) is not { } code) return null;

        var reply = Demand(await SingletonMasterClient.GoogleAuthenticateMobile(
            new() { googleAuthorizationCode = code, version = App.Version }));
        authRegisterGoogleAccessToken = reply.googleAccessToken;
        authRegisterGoogleIdToken = reply.googleIdToken;
        return reply.token ?? "";
    }

    private async Task<string?> DoFBOAuthMobile()
    {
        if (await AskKit(Facebook) is not { } token) return null;

        var user = $"{AuthenticationConfig.FacebookGraphUserEndpoint}?{AuthenticationConfig.FacebookGraphUserFields}";
        var proof = new HttpRequest("GET", $"{user}&access_token={Uri.EscapeDataString(token)}") { LimitSeconds = ProviderSeconds };
        if (!(await proof.Send()).IsOk) return null;

        var reply = Demand(await SingletonMasterClient.FacebookAuthenticateMobile(
            new() { facebookAccessToken = token, version = App.Version }));
        authRegisterFacebookAccessToken = reply.facebookAccessToken;
        return reply.token ?? "";
    }

    private async Task<string?> SignInWithApple()
    {
        if ((await Kit.SignInQuickly(Apple) ?? await AskKit(Apple)) is not { } code) return null;

        var reply = Demand(await SingletonMasterClient.AppleAuthenticate(new() { appleAuthorizationCode = code, version = App.Version }));
        appleJwtToken = reply.registerToken;
        panelAuthRegisterWarning.Object.SetActive(reply.warning);
        return reply.token ?? "";
    }

    // The kit has told the player already.
    private static async Task<string?> AskKit(string provider)
    {
        try
        {
            return await Kit.SignIn(provider);
        }
        catch (Exception error)
        {
            Log.Warning($"Sign in with {provider} failed {error.Message}");
            return null;
        }
    }

    private static T Demand<T>(ResultWrapper<T> answer) => answer.Result ?? throw answer.Exception!;
}
