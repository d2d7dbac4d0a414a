/*
 * Plays the sign-in card as a player would and checks which form is shown, what the dialogs say
 * and what the server was asked. A LoginWorld brings the screen, the game loop and a scripted
 * server with its usual replies. A test changes replies with Server.Answer, acts through Fill,
 * Press or the screen itself, and then plays frames with Read, WaitForAnswer or WaitForHub until
 * the result is there. Requests are kept as lines of text, so the checks look for a path or a
 * piece of JSON in them.
 */
using System.Web;
using KorvelEngine;
using KorvelEngine.Game;

namespace Quorrin.Game.Tests.Master;

public class LoginTests
{
    [Theory]
    [InlineData("", "", "", "", "Please insert username !")]
    [InlineData("ana", "", "", "", "Please insert password !")]
    [InlineData("ana", "kettle", "", "", "Please re-enter your password !")]
    [InlineData("ana", "kettle", "Kettle", "ana@isle.org", "Password doesn't match !")]
    [InlineData("ana", "kettle", "kettle", "ana@isle", "Invalid email address !")]
    [InlineData("ana", "kettle", "kettle", "ana@isle.o", "Invalid email address !")]
    public void A_mistake_in_the_registration_is_told_and_the_texts_stay(
        string name, string password, string again, string email, string told)
    {
        using var login = new LoginWorld();
        login.Screen.ChangeLoginStatus();

        login.Fill(name, password, again, email);
        login.Read(told);
        Assert.Equal((name, email), (login.Screen.inputfieldRegisterUsername.Text, login.Screen.inputfieldRegisterEmail.Text));
        Assert.Same(login.Screen.panelRegister, login.Shown);
        Assert.False(login.WasAsked("/register"));
    }

    [Fact]
    public void A_confirmed_newcomer_goes_straight_on_and_is_remembered()
    {
        using var login = new LoginWorld();
        login.Screen.ChangeLoginStatus();

        login.Fill("ana", "kettle", "kettle", "ana@post.lighthouse.museum");
        login.WaitForHub();
        Assert.Equal("ana", Settings.GetText("username"));
        Assert.False(login.WasAsked("/send_email_code"));
    }

    [Fact]
    public void Tab_walks_the_fields_and_Return_asks_once()
    {
        using var login = new LoginWorld();
        login.Press(Key.Tab);
        // The name has the focus at first, so one Tab reaches the password and the second leaves
        // it there instead of wrapping round. Shift+Tab steps back, so that Fill begins with the
        // name.
        login.Press(Key.Tab);
        Assert.True(login.Screen.inputfieldLoginPassword.HasFocus);
        login.Press(Key.Tab, KeyModifiers.Shift);

        login.Fill("ana", "kettle");
        // Fill has already ended with a Return. This is a second one right after it, and
        // Assert.Single fails if it sends another request.
        login.Press(Key.Return);
        login.WaitForHub();
        Assert.Single(login.Server.Asked, line => line.Contains("/login") && line.Contains("\"password\":\"kettle\""));
    }

    [Fact]
    public void A_game_that_is_too_old_signs_nobody_in_however_quick_the_player_is()
    {
        using var login = new LoginWorld(isTooOld: true);
        // The texts are set directly and Login is called with no further frame in between, so the
        // sign-in may be wanted before the version reply is in. It has to wait for that reply.
        login.Screen.inputfieldLoginUsername.Text = "ana";
        login.Screen.inputfieldLoginPassword.Text = "kettle";
        login.Screen.Login();

        login.Read("There is a new version");
        Assert.True(App.IsQuitting);
        Assert.False(login.WasAsked("/login"));
    }

    [Fact]
    public void An_unconfirmed_player_enters_the_code_and_reads_about_the_missing_wallet()
    {
        using var login = new LoginWorld();
        // SetAccount puts the wallet between quotes, so the reply holds the text null and not a
        // JSON null.
        login.SetAccount(isConfirmed: false, wallet: "null");
        login.Fill("ana", "kettle");
        login.WaitForAnswer();
        Assert.StartsWith("Oops!", login.Screen.textEmailVerificationLabel.Text);

        login.Screen.ResendEmailCode();
        login.WaitForAnswer();
        Assert.Equal("Please enter verification code sent to ana@isle.org to continue.", login.Screen.textEmailVerificationLabel.Text);

        login.Fill("123456");
        login.Read("not linked to a wallet");
        login.WaitForHub();
        Assert.Equal("ana", LastName.Get());
    }

    [Fact]
    public void When_the_account_does_not_come_one_can_try_again()
    {
        using var login = new LoginWorld();
        login.Server.Answer("/account", 500, """{"message":"The books are wet."}""");
        login.World.ExpectError("The books are wet.");
        login.Fill("ana", "kettle");
        login.Read("The books are wet.");

        // Replaces the failing reply. The texts are still in the form, so Return alone tries
        // again.
        login.SetAccount(isConfirmed: true);
        login.Press(Key.Return);
        login.WaitForHub();
    }

    [Fact]
    public void A_new_password_is_compared_as_typed_and_set_only_when_the_server_says_so()
    {
        using var login = new LoginWorld();
        login.Server.Answer("/forgotten_password_send_email", 200, "{}");
        login.Server.Answer("/forgotten_password_reset", 502, "");
        login.World.ExpectError("No error");
        login.Screen.OnButtonForgotPassword_Clicked();
        login.Fill("ana@isle.org");
        login.WaitForAnswer();

        // The space at the end is the difference, so the comparison must not trim. The next Fill
        // types the repetition with that space, the two match, and the request goes out and meets
        // the 502.
        login.Fill("123456", "new kettle ", "new kettle");
        login.Read("Password doesn't match!");
        login.Fill("new kettle ");
        login.Read("The server had a problem.");

        login.Server.Answer("/forgotten_password_reset", 200, "{}");
        login.Press(Key.Return);
        login.Read("Your new password works");
        Assert.Same(login.Screen.panelLogin, login.Shown);
    }

    [Fact]
    public void A_name_mistyped_at_the_sign_in_does_not_keep_a_friends_server_from_sending_the_code()
    {
        using var login = new LoginWorld();
        login.Server.Answer("/forgotten_password_send_email", 200, "{}");
        // This name must not go along with the address: the request has to carry an empty user
        // name.
        login.Screen.inputfieldLoginUsername.Text = "Zoe";
        login.Screen.OnButtonForgotPassword_Clicked();
        login.Fill("zoe@isle.org");
        login.WaitForAnswer();
        Assert.True(login.WasAsked("\"username\":\"\""));
    }

    [Fact]
    public void A_tone_joins_its_letter_in_a_name_and_stays_as_it_was_typed_in_a_password()
    {
        using var login = new LoginWorld();
        // U+0300 is a combining accent. In the name, a and accent are typed as two characters and
        // must arrive as the single à; in the password, e and accent must arrive as the same two
        // characters.
        login.Fill("Ha\u0300Tran", "ke\u0300ttle");
        login.WaitForHub();
        Assert.True(login.WasAsked("\"username\":\"HàTran\",\"password\":\"ke\u0300ttle\""));
    }

    [Fact]
    public void The_answer_to_a_new_password_names_the_account_and_the_sign_in_form_takes_that_name()
    {
        using var login = new LoginWorld();
        login.Server.Answer("/forgotten_password_send_email", 200, "{}");
        login.Server.Answer("/forgotten_password_reset", 200, """{"username":"ana"}""");
        login.Screen.inputfieldLoginUsername.Text = "anna";
        login.Screen.OnButtonForgotPassword_Clicked();
        login.Fill("ana@isle.org");
        login.WaitForAnswer();
        login.Fill("123456", "new kettle", "new kettle");
        login.Read("Your new password works");
        Assert.Equal("ana", login.Screen.inputfieldLoginUsername.Text);
    }

    [Fact]
    public void Who_shares_an_address_with_others_is_asked_for_the_name()
    {
        using var login = new LoginWorld();
        login.Server.Answer("/forgotten_password_send_email", 409, """{"message":"Several players have it."}""");
        login.World.ExpectError("Several players have it.");
        login.Screen.OnButtonForgotPassword_Clicked();
        login.Fill("home@isle.org");
        login.Read("Several players have it.");

        // After the 409 the form takes a name, so the next Fill puts ben into the user name of the
        // second request.
        login.Server.Answer("/forgotten_password_send_email", 200, "{}");
        login.Fill("ben");
        login.WaitForAnswer();
        Assert.True(login.WasAsked("\"username\":\"ben\""));
    }

    /// <summary>
    /// STATE is replaced by the state that the game put into its own question. A forged or missing
    /// state is refused, and so is an error, even with the right state and a code beside it.
    /// </summary>
    [Theory]
    [InlineData("?code=c&state=STATE", true)]
    [InlineData("?code=c&state=forged", false)]
    [InlineData("?code=c", false)]
    [InlineData("?error=access_denied&code=c&state=STATE", false)]
    public void Only_the_answer_to_our_own_question_counts_when_the_browser_comes_back(string query, bool counts)
    {
        using var login = new LoginWorld();
        login.Server.Answer("/oauth2/v4/token", 200, """{"access_token":"a1","id_token":"i1"}""");
        login.Server.Answer("/google_authenticate", 200, """{"token":""}""");
        // Plays the browser: it takes redirect_uri and state from the address of the page and
        // calls the game back. With a state of s7 the first row becomes ?code=c&state=s7.
        Browser.Opener = page =>
        {
            var asked = HttpUtility.ParseQueryString(new Uri(page).Query);
            _ = HttpRequest.Get(asked["redirect_uri"] + query.Replace("STATE", asked["state"])).Send();
        };

        login.Screen.OnGoogleAuthenticate();
        login.World.PlayUntil(() => login.Shown != login.Screen.panelBrowser && !login.Shown!.IsWaiting, "the way back");
        Assert.Same(counts ? login.Screen.panelAuthRegister : login.Screen.panelLogin, login.Shown);
        Assert.Equal(counts, login.WasAsked("/oauth2/v4/token"));
        if (!counts) return;

        login.Fill("ana");
        login.WaitForHub();
        Assert.Contains(login.Server.Asked, line => line.Contains("/register") && line.Contains("\"googleIdToken\":\"i1\""));
    }

    /// <summary>
    /// One row refuses the sign-in itself, the other the account that is loaded after it. Both have
    /// to end on a sign-in form that no longer waits, or the player could not try by hand.
    /// </summary>
    [Theory]
    [InlineData("/login", "Wrong user name or password.")]
    [InlineData("/account", "The books are wet.")]
    public void An_unattended_sign_in_that_fails_says_why_and_leaves_the_form(string path, string reason)
    {
        using var login = new LoginWorld();
        login.Server.Answer(path, 403, $$"""{"message":"{{reason}}"}""");
        login.World.ExpectError(reason);

        login.Screen.InitNPCServer();

        login.Read(reason);
        Assert.Same(login.Screen.panelLogin, login.Shown);
        Assert.False(login.Shown!.IsWaiting);
    }

    [Fact]
    public void An_account_that_another_window_plays_opens_here_only_when_that_one_is_closed_and_with_its_last_save()
    {
        using var login = new LoginWorld();
        login.Server.Answer("/logout", 200, "{}");
        // Opens the account with 0 gold before the other window plays, so the 9 at the end has to
        // come from the save written below.
        Assert.Equal(0, PlayerData.OpenAccount("ana").GetPlayerCharacter("ana").gold);
        var held = Path.Combine(App.DataFolder, "player_ana.farming.lock");
        // An open handle with FileShare.None plays the other window: until it closes, another
        // attempt to open the lock file fails.
        using (File.Open(held, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None))
        {
            login.Fill("ana", "kettle");
            login.Read("Quorrin: ana");
            Assert.Same(login.Screen.panelLogin, login.Shown);

            var played = new PlayerData("player_ana");
            played.GetPlayerCharacter("ana").gold = 9;
            SaveSystem.SaveFile("player_ana", played);
        }

        login.Press(Key.Return);
        login.WaitForHub();
        Assert.Equal(9, PlayerData.OpenAccount("ana").GetPlayerCharacter("ana").gold);
        // Now the game holds the lock. Assert.Throws wants exactly IOException, so a missing lock
        // file would not pass with its FileNotFoundException.
        Assert.Throws<IOException>(() => File.Open(held, FileMode.Open, FileAccess.ReadWrite, FileShare.None));
    }

    [Fact]
    public void One_Escape_leaves_the_forgotten_password_even_while_typing()
    {
        using var login = new LoginWorld();
        login.Screen.OnButtonForgotPassword_Clicked();
        // No frame is played between the text and the key, so Escape comes while the field is
        // still being typed into.
        InputFeed.Type("ana@");

        login.Press(Key.Escape);

        Assert.Same(login.Screen.panelLogin, login.Shown);
    }

    [Fact]
    public void Who_has_turned_the_sound_off_does_not_hear_the_sign_in()
    {
        // The save has to exist before the screen is built, hence the callback. Unload drops the
        // opened game, so that the volume comes from what was saved.
        using var login = new LoginWorld(before: () =>
        {
            var game = PlayerData.OpenAccount("ana");
            game.master_volume = 0;
            game.Save();
            PlayerData.Unload();
        });

        Assert.Equal(0, Speaker.Volume);
    }

    [Fact]
    public void A_registration_carries_only_the_proof_of_the_last_provider()
    {
        using var login = new LoginWorld(before: () =>
        {
            PlatformServices.GoogleKit = new Phone();
            PlatformServices.MakeAppleAuthManager = () => new Phone();
        });
        login.Server.Answer("/google_authenticate_mobile", 200, """{"googleIdToken":"i1"}""");
        login.Server.Answer("/apple_authenticate", 200, """{"registerToken":"r1","warning":true}""");

        login.Screen.buttonLoginGoogleAuthenticate.Click();
        login.WaitForAnswer();
        Assert.Same(login.Screen.panelAuthRegister, login.Shown);

        // Going back after Google leaves i1 behind. The registration at the end must have dropped
        // it and carry only r1 from Apple.
        login.Screen.buttonAuthRegisterChange.Click();
        login.Screen.buttonLoginAppleAuthenticate.Click();
        login.Read("when Apple asks");
        login.WaitForAnswer();
        // The quick login of Phone gives null, so this code can come only from the full login.
        Assert.True(login.WasAsked("\"appleAuthorizationCode\":\"apple code\""));
        Assert.True(login.Screen.panelAuthRegisterWarning.IsActiveAndEnabled);

        login.Fill("ana");
        login.WaitForHub();
        var registration = login.Server.Asked.Single(line => line.Contains("/register"));
        Assert.Contains("\"googleIdToken\":null", registration);
        Assert.Contains("\"appleJwtToken\":\"r1\"", registration);
    }

    [Fact]
    public void A_taken_port_is_told_and_who_gives_up_in_the_browser_frees_it()
    {
        using var login = new LoginWorld();
        Browser.Opener = _ => { };
        // Holds a port that the screen then wants. After the block it is free, and the same call
        // gets through with the same number.
        using (var other = new OneRequestServer())
        {
            login.Screen.DefaultOpenPort = other.Port;
            login.Screen.OnFacebookAuthenticationPreWarningConfirm();
            login.Read("is taken");
        }

        login.Screen.OnFacebookAuthenticationPreWarningConfirm();
        login.World.PlayUntil(() => login.Shown == login.Screen.panelBrowser, "the browser");
        login.Screen.SendErrorRequest();
        login.World.PlayUntil(() => login.Shown == login.Screen.panelLogin, "the form");
        // Taking the port again is the check: it fails if the game still holds it.
        new OneRequestServer(login.Screen.DefaultOpenPort).Dispose();
    }

    /// <summary>It remembers only a saved password for Apple, so the quick login has to go on with the full one.</summary>
    private sealed class Phone : IGoogleSignInKit, IAppleAuthManager
    {
        public Action<string>? CredentialsRevoked { get; set; }

        public void Configure(GoogleSignInConfiguration configuration) { }
        public Task SignInSilently() => Task.CompletedTask;
        public void SignOut() { }
        public Task<string> SignIn() => Task.FromResult("google code");
        public void Update() { }
        public Task<byte[]?> QuickLogin() => Task.FromResult<byte[]?>(null);
        public Task<byte[]?> LoginWithAppleId() => Task.FromResult<byte[]?>("apple code"u8.ToArray());
    }
}
