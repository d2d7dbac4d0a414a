using System.Text;
using Quorrin.Engine;

namespace KorvelEngine.Game;

// The providers' flows on phones. A kit shows its errors itself, so they lead back to the form without a message.
public partial class LoginCanvas
{
    public List<string> FacebookScopeMobile = ["public_profile", "email"];

    private GoogleSignInConfiguration? _googleSignInConfiguration;
    private IAppleAuthManager? _appleAuthManager;
    private string? _appleAuthorizationCode;

    public void InitFacebookSDKMobile()
    {
        if (PlatformServices.FacebookKit is not { } kit) return;

        if (kit.IsInitialized) kit.ActivateApp();
        else kit.Initialize();
    }

    public void InitGoogleSignInMobile()
    {
        if (PlatformServices.GoogleKit is not { } kit) return;

        _googleSignInConfiguration =
            new(AuthenticationConfig.GoogleWebClientID, UseGameSignIn: false, RequestAuthCode: true, RequestEmail: true);
        kit.Configure(_googleSignInConfiguration);
        _ = kit.SignInSilently();
    }

    public void InitAppleAuthentication() => _appleAuthManager = PlatformServices.MakeAppleAuthManager?.Invoke();
    public void UpdateAppleAuthentication() => _appleAuthManager?.Update();

    public async Task DoGoogleOAuthMobile()
    {
        // Signed out, the kit lets the player choose among their accounts.
        var kit = PlatformServices.GoogleKit!;
        kit.SignOut();
        await Wait.NextFrame();

        var signIn = kit.SignIn();
        await Task.WhenAny(signIn);
        await DoGoogleAuthenticateMobile(signIn);
    }

    /// <param name="signIn">The kit's task, when it has ended.</param>
    public async Task DoGoogleAuthenticateMobile(Task<string> signIn)
    {
        if (signIn.IsCompletedSuccessfully)
        {
            await GoogleAuthenticateMobile(await signIn);
            return;
        }

        if (signIn.Exception?.InnerException is SignInKitException error) Log.Error($"Got Error: {error.Status} {error.Message}");
        else if (signIn.IsFaulted) Log.Error($"Got Unexpected Exception?!?{signIn.Exception}");
        Card.Show(panelLogin);
    }

    public async Task GoogleAuthenticateMobile(string authorizationCode)
    {
        var reply = Demand(await SingletonMasterClient.GoogleAuthenticateMobile(
            new() { googleAuthorizationCode = authorizationCode, version = App.Version }));
        _authRegisterGoogleAccessToken = reply.googleAccessToken;
        _authRegisterGoogleIdToken = reply.googleIdToken;
        await AcceptProviderReply(reply.token);
    }

    public async Task DoFBOAuthMobile()
    {
        await PlatformServices.FacebookKit!.LogInWithReadPermissions(FacebookScopeMobile);
        await AuthCallback();
    }

    /// <summary>The kit has finished. Only a token that Facebook accepts is sent to the master server.</summary>
    public async Task AuthCallback()
    {
        if (PlatformServices.FacebookKit!.AccessToken is { } token && await IsAcceptedByFacebook(token))
            await FacebookAuthenticateMobile(token);
        else Card.Show(panelLogin);
    }

    public async Task FacebookAuthenticateMobile(string accessToken)
    {
        var reply = Demand(await SingletonMasterClient.FacebookAuthenticateMobile(
            new() { facebookAccessToken = accessToken, version = App.Version }));
        _authRegisterFacebookAccessToken = reply.facebookAccessToken;
        await AcceptProviderReply(reply.token);
    }

    /// <summary>Without asking the player, where the device remembers them. A saved password does not count.</summary>
    public async Task AttemptQuickLogin()
    {
        var code = await TryApple(_appleAuthManager!.QuickLogin(), static why => Log.Warning($"Quick Login Failed {why}"));
        await (code != null ? AppleAuthenticate(code) : SignInWithApple());
    }

    public async Task SignInWithApple()
    {
        var code = await TryApple(_appleAuthManager!.LoginWithAppleId(), static why => Log.Warning($"Sign in with Apple failed {why}"));
        if (code != null) await AppleAuthenticate(code);
        else Card.Show(panelLogin);
    }

    private async Task<bool> IsAcceptedByFacebook(string token)
    {
        var user = $"{AuthenticationConfig.FacebookGraphUserEndpoint}?{AuthenticationConfig.FacebookGraphUserFields}";
        var proof = new HttpRequest("GET", $"{user}&access_token={Uri.EscapeDataString(token)}") { LimitSeconds = ProviderSeconds };
        return (await proof.Send(UntilDestroyed)).IsOk;
    }

    private static async Task<byte[]?> TryApple(Task<byte[]?> login, Action<string> failed)
    {
        try
        {
            return await login;
        }
        catch (SignInKitException error)
        {
            failed($"{error.Status} {error.Message}");
            return null;
        }
    }

    private async Task AppleAuthenticate(byte[] code)
    {
        _appleAuthorizationCode = Encoding.UTF8.GetString(code);
        var reply = Demand(await SingletonMasterClient.AppleAuthenticate(
            new() { appleAuthorizationCode = _appleAuthorizationCode, version = App.Version }));
        _appleJwtToken = reply.registerToken;
        panelAuthRegisterWarning.Object.SetActive(reply.warning);
        await AcceptProviderReply(reply.token);
    }
}
