/*
 * Hands each kit call of the sign-in screen on to one KitSignIn, which the constructor makes.
 * Google and Facebook are prepared while the panels are set up, Apple in the first frame.
 */
namespace KorvelEngine.Game;

// Where the flows of the phones' kits are found.
public partial class LoginCanvas
{
    public List<string> FacebookScopeMobile = ["public_profile", "email"];

    private readonly KitSignIn _kits;

    public void InitFacebookSDKMobile() => _kits.PrepareFacebook();
    public void InitGoogleSignInMobile() => _kits.PrepareGoogle();
    public void InitAppleAuthentication() => _kits.PrepareApple();
    /// <summary>
    /// Runs in each frame through OnFrame and does nothing while Apple is null, the case in which
    /// OnAppleAuthenticate says that the device does not support it.
    /// </summary>
    public void UpdateAppleAuthentication() => _kits.Apple?.Update();

    public Task DoGoogleOAuthMobile() => _kits.AskGoogle();
    public Task DoGoogleAuthenticateMobile(Task<string> signIn) => _kits.FinishGoogle(signIn);
    public Task GoogleAuthenticateMobile(string authorizationCode) => _kits.AuthenticateGoogle(authorizationCode);

    public Task DoFBOAuthMobile() => _kits.AskFacebook();
    public Task AuthCallback() => _kits.FinishFacebook();
    public Task FacebookAuthenticateMobile(string accessToken) => _kits.AuthenticateFacebook(accessToken);

    public Task AttemptQuickLogin() => _kits.AskApple();
    public Task SignInWithApple() => _kits.SignInWithApple();
}
