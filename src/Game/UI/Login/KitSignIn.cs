using System.Text;
using Quorrin.Engine;
using static KorvelEngine.Game.LoginCanvas;

namespace KorvelEngine.Game;

/// <summary>
/// Signing in with Google, Facebook or Apple on a phone, through the kits of the device. A kit shows its errors itself, so they lead back
/// to the form without a message.
/// </summary>
public sealed class KitSignIn(LoginCanvas screen)
{
    /// <summary>Null where the device cannot sign in with Apple.</summary>
    public IAppleAuthManager? Apple { get; private set; }

    public void PrepareFacebook()
    {
        if (PlatformServices.FacebookKit is not { } kit) return;

        if (kit.IsInitialized) kit.ActivateApp();
        else kit.Initialize();
    }

    public void PrepareGoogle()
    {
        if (PlatformServices.GoogleKit is not { } kit) return;

        kit.Configure(new(AuthenticationConfig.GoogleWebClientID, UseGameSignIn: false, RequestAuthCode: true, RequestEmail: true));
        _ = kit.SignInSilently();
    }

    public void PrepareApple() => Apple = PlatformServices.MakeAppleAuthManager?.Invoke();

    public async Task AskGoogle()
    {
        // Signed out, the kit lets the player choose among their accounts.
        var kit = PlatformServices.GoogleKit!;
        kit.SignOut();
        await Wait.NextFrame();

        var signIn = kit.SignIn();
        await Task.WhenAny(signIn);
        await FinishGoogle(signIn);
    }

    /// <param name="signIn">The kit's task, when it has ended.</param>
    public async Task FinishGoogle(Task<string> signIn)
    {
        if (signIn.IsCompletedSuccessfully)
        {
            await AuthenticateGoogle(await signIn);
            return;
        }

        if (signIn.Exception?.InnerException is SignInKitException error) Log.Error($"Got Error: {error.Status} {error.Message}");
        else if (signIn.IsFaulted) Log.Error($"Got Unexpected Exception?!?{signIn.Exception}");
        screen.Card.Show(screen.panelLogin);
    }

    public async Task AuthenticateGoogle(string authorizationCode)
    {
        var reply = Demand(await SingletonMasterClient.GoogleAuthenticateMobile(
            new() { googleAuthorizationCode = authorizationCode, version = App.Version }));
        screen.Tokens.GoogleAccess = reply.googleAccessToken;
        screen.Tokens.GoogleId = reply.googleIdToken;
        await screen.AcceptProviderReply(reply.token);
    }

    public async Task AskFacebook()
    {
        await PlatformServices.FacebookKit!.LogInWithReadPermissions(screen.FacebookScopeMobile);
        await FinishFacebook();
    }

    /// <summary>The kit has finished. Only a token that Facebook accepts is sent to the master server.</summary>
    public async Task FinishFacebook()
    {
        if (PlatformServices.FacebookKit!.AccessToken is { } token && await IsAcceptedByFacebook(token))
            await AuthenticateFacebook(token);
        else screen.Card.Show(screen.panelLogin);
    }

    public async Task AuthenticateFacebook(string accessToken)
    {
        var reply = Demand(await SingletonMasterClient.FacebookAuthenticateMobile(
            new() { facebookAccessToken = accessToken, version = App.Version }));
        screen.Tokens.Facebook = reply.facebookAccessToken;
        await screen.AcceptProviderReply(reply.token);
    }

    /// <summary>Without asking the player, where the device remembers them. A saved password does not count.</summary>
    public async Task AskApple()
    {
        var code = await TryApple(Apple!.QuickLogin(), static why => Log.Warning($"Quick Login Failed {why}"));
        await (code != null ? AppleAuthenticate(code) : SignInWithApple());
    }

    public async Task SignInWithApple()
    {
        var code = await TryApple(Apple!.LoginWithAppleId(), static why => Log.Warning($"Sign in with Apple failed {why}"));
        if (code != null) await AppleAuthenticate(code);
        else screen.Card.Show(screen.panelLogin);
    }

    private async Task<bool> IsAcceptedByFacebook(string token)
    {
        var user = $"{AuthenticationConfig.FacebookGraphUserEndpoint}?{AuthenticationConfig.FacebookGraphUserFields}";
        var proof = new HttpRequest("GET", $"{user}&access_token={Uri.EscapeDataString(token)}") { LimitSeconds = ProviderSeconds };
        return (await proof.Send(screen.UntilDestroyed)).IsOk;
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
        var reply = Demand(await SingletonMasterClient.AppleAuthenticate(
            new() { appleAuthorizationCode = Encoding.UTF8.GetString(code), version = App.Version }));
        screen.Tokens.Apple = reply.registerToken;
        screen.panelAuthRegisterWarning.Object.SetActive(reply.warning);
        await screen.AcceptProviderReply(reply.token);
    }
}
