/*
 * Tries accounts from the outside: registration, names, addresses, codes, sessions and limits.
 * Each test starts a server of its own and sends requests through a TestPlayer, which carries a
 * name and a token; RefusalAsync wants the request refused and returns the reason. Codes are read
 * from the server's console through LastCode, which gives the latest, so the order of requests
 * matters. Time passes through Advance, and ComeFrom names a sender, which counts when the
 * settings list the loopback address as a proxy.
 */
using System.Net;
using Quorrin.Servers.Master;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

public class AccountTests
{
    [Fact]
    public async Task A_player_registers_leaves_and_comes_back()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");

        var account = await ana.GetAsync("/account");
        Assert.Matches("^[0-9a-f]{24}$", account.Text("id"));
        Assert.Equal(("ana", ana.Email), (account.Text("username"), account.Text("email")));
        // Without the AskForCodes setting an address counts as confirmed from the start; the tests
        // that need unconfirmed ones switch it on.
        Assert.True(account.Is("email_confirmed"));
        Assert.Matches("^0x[0-9a-f]{40}$", account.Text("address"));
        Assert.Equal((5, 4.5f), ((float)account["x"]!, (float)account["z"]!));   // the island's start

        await ana.PostAsync("/logout");
        // The player still holds the old token, so this shows that the server itself has ended the
        // session.
        await RefusalAsync(ana.GetAsync("/account"), HttpStatusCode.Unauthorized);

        await RefusalAsync(ana.SignInAsync("wrong horse"), HttpStatusCode.Unauthorized);
        await ana.SignInAsync();
        // The same id proves that signing in led back to the first account.
        Assert.Equal(account.Text("id"), (await ana.GetAsync("/account")).Text("id"));
    }

    /// <summary>
    /// Conflict stands for a name or address that is taken or looks taken, BadRequest for a text
    /// that is malformed, NotFound for an unknown referral code. The rows differ from a good
    /// registration in one thing, apart from the row of nulls, so the status tells which check
    /// refused.
    /// </summary>
    [Theory]
    [InlineData("ANA", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]       // the name is taken, capitals or not
    [InlineData("ben", "Ana@Example.org", "long enough", null, HttpStatusCode.Conflict)]     // so is the address
    [InlineData("server_announcement", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("Server Announcernent", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("Server Аnnouncement", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]   // with a Cyrillic A
    [InlineData("Server Announcerոent", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]   // with an Armenian n
    [InlineData("Sẹrvẹr Annọuncẹmẹnt", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("аna", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]                   // with a Cyrillic a
    [InlineData("Ｓerver Announcement", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("\uA4E2erver Announcement", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]   // a letter of Lisu
    [InlineData("ａｎａ", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("ᴬⁿa", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("ﬁona", "b@example.org", "long enough", null, HttpStatusCode.Conflict)]
    [InlineData("ben", "b@example.org", "short", null, HttpStatusCode.BadRequest)]
    [InlineData("ben", "no address", "long enough", null, HttpStatusCode.BadRequest)]
    [InlineData("ben", "\u001b[1A\rb@example.org", "long enough", null, HttpStatusCode.BadRequest)]   // writes over the line above
    [InlineData("ben", "b\u202E@example.org", "long enough", null, HttpStatusCode.BadRequest)]
    [InlineData("ben", "b\u2028@example.org", "long enough", null, HttpStatusCode.BadRequest)]
    [InlineData("ana\u3164", "b@example.org", "long enough", null, HttpStatusCode.BadRequest)]
    [InlineData("ana\uFEE1", "b@example.org", "long enough", null, HttpStatusCode.BadRequest)]   // a letter as it ends a word
    [InlineData("<b>", "b@example.org", "long enough", null, HttpStatusCode.BadRequest)]
    [InlineData("A", "b@example.org", "long enough", null, HttpStatusCode.BadRequest)]
    [InlineData(null, null, null, null, HttpStatusCode.BadRequest)]
    [InlineData("ben", "b@example.org", "long enough", "NOBODY", HttpStatusCode.NotFound)]
    public async Task A_registration_that_cannot_be_is_refused_with_a_reason(
        string? username, string? email, string? password, string? referralCode, HttpStatusCode status)
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        // The row whose name begins with the single character "ﬁ" has to collide with this player,
        // as the look-alikes of "ana" do with the other.
        await server.AddPlayerAsync("fiona");

        Assert.NotEmpty(await RefusalAsync(ana.PostAsync("/register", new { username, email, password, referralCode }), status));
    }

    [Theory]
    [InlineData("Cy Jam", "ϲy Jam", true)]
    [InlineData("Cy Jam", "ᴄү ͿаϺ", true)]
    [InlineData("Jörg", "Jӧrg", true)]
    [InlineData("Тим", "Tim", false)]
    [InlineData("Zoe", "Zoë", false)]
    [InlineData("حمد", "جمد", false)]   // only a dot apart, as many are
    [InlineData("Ian", "lan", true)]
    [InlineData("Lilly", "liІІу", true)]   // with capitals, two of them Cyrillic
    [InlineData("Lilly", "LIᏞᏞY", true)]
    [InlineData("Ian", "Lan", false)]
    [InlineData("ian", "lan", false)]
    [InlineData("Sam1", "Sami", false)]
    public void Names_are_compared_by_how_they_look(string one, string other, bool areSame)
    {
        Assert.Equal(areSame, NameLook.AreAlike(one, other));
        // This holds in one direction: names that look alike must share a key, but equal keys are
        // no proof that names look alike. AreAlike has the last word.
        Assert.True(!areSame || NameLook.KeyOf(one) == NameLook.KeyOf(other));
    }

    [Fact]
    public async Task People_with_short_or_similar_names_play_on_one_island()
    {
        await using var server = await TestServer.StartAsync();
        // Ema and Erna may both play although "rn" resembles "m", whereas the theory above refuses
        // a server name written with that swap. Names of two letters are long enough.
        foreach (var name in (string[])["Ian", "Lan", "Ema", "Erna", "An", "Hà", "Vy", "李明", "지우", "Steven.Clement", "Сергей.Анненков"])
            await server.AddPlayerAsync(name);
        // Small "lan" is refused although Ian and Lan live side by side: it looks like the one and
        // differs from the other in a capital.
        await RefusalAsync(server.AddPlayerAsync("lan"), HttpStatusCode.Conflict);
        await RefusalAsync(server.AddPlayerAsync("Еrnа"), HttpStatusCode.Conflict);   // with Cyrillic letters
    }

    [Fact]
    public async Task Nobody_learns_by_endless_registrations_who_has_an_account()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { MostRegistrations = 3 });
        var ana = await server.AddPlayerAsync("ana");
        // With an unknown referral code no account can come of this, yet the answer still differs:
        // Conflict for an address in use, NotFound for a free one. That difference is what the
        // limit has to ration.
        Task Register(string username, string email) =>
            ana.PostAsync("/register", new { username, email, password = Password, referralCode = "NOBODY" });

        // Five refusals for a taken name go beyond the limit of three and cost nothing, because
        // the answer gives away no address.
        for (var i = 0; i < 5; i++) await RefusalAsync(Register("ana", "cleo@example.org"), HttpStatusCode.Conflict);
        await RefusalAsync(Register("cleo", ana.Email), HttpStatusCode.Conflict);
        await RefusalAsync(Register("cleo", "cleo@example.org"), HttpStatusCode.NotFound);
        // Ana's own registration, the taken address and the free one make three, so the fourth is
        // turned away before it learns anything.
        await RefusalAsync(Register("cleo", ana.Email), HttpStatusCode.TooManyRequests);
    }

    [Fact]
    public async Task Nobody_learns_by_endless_changes_of_address_who_has_an_account()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { MostRegistrations = 3 });
        var ana = await server.AddPlayerAsync();
        var thief = await server.AddPlayerAsync();
        Task Change(string email) => thief.PostAsync("/set_email", new { email });

        // Two refused changes and one that succeeds use up the three, so a free address costs as
        // much as a taken one. The two registrations before are not part of this count, or the
        // second change would already fail.
        for (var i = 0; i < 2; i++) await RefusalAsync(Change(ana.Email), HttpStatusCode.Conflict);
        await Change("thief@example.org");
        await RefusalAsync(Change(ana.Email), HttpStatusCode.TooManyRequests);
    }

    [Fact]
    public async Task An_address_that_nobody_has_confirmed_is_free_for_its_owner()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { AskForCodes = true });
        var thief = await server.AddPlayerAsync("thief");
        // The claim is accepted but not confirmed, and it must not keep Ana from registering with
        // the same address below.
        await thief.PostAsync("/set_email", new { email = "ana@example.org" });

        var ana = await server.AddPlayerAsync("ana");
        await ana.PostAsync("/send_email_code");
        var code = server.LastCode;
        // The thief leaves the address and claims it again after Ana's code was sent. Her code
        // must still work, so a later claim neither cancels it nor takes it over.
        await thief.PostAsync("/set_email", new { email = "other@example.org" });
        await thief.PostAsync("/set_email", new { email = "ana@example.org" });
        await ana.PostAsync("/verify_email_code", new { code });
        Assert.Equal("ana@example.org true", (await ana.GetAsync("/account")).Show("email", "email_confirmed"));

        // The address is hers from now on, also for a code that was asked for before.
        await RefusalAsync(thief.PostAsync("/set_email", new { email = "ANA@example.org" }), HttpStatusCode.Conflict);
        await ana.PostAsync("/forgotten_password_send_email", new { email = "ana@example.org" });
        var reset = new { email = "ana@example.org", reset_code = server.LastCode, new_password = "battery staple" };
        await ana.PostAsync("/forgotten_password_reset", reset);
        // Signing in as Ana with the new password shows that the reset reached her account and not
        // the thief's, which had claimed the same address.
        await ana.SignInAsync("battery staple");
    }

    [Fact]
    public async Task No_name_of_an_old_database_writes_over_somebody_elses_code()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        var thief = await server.AddPlayerAsync("thief");
        // Registration refuses such names, so it is written straight into the database. The escape
        // sequence would move the cursor up a line and the carriage return to its start. The block
        // closes the connection before the server is asked again.
        using (var data = new DatabaseConnection(server.Folder.File(MasterServer.DatabaseName)))
            data.Run("UPDATE accounts SET username = ?1 WHERE username = 'thief'", "\u001b[1A\rCode for thief:\u202E\n");

        await ana.PostAsync("/forgotten_password_send_email", new { email = ana.Email });
        await thief.PostAsync("/forgotten_password_send_email", new { email = thief.Email });

        // Without other signs, a terminal shows them just so.
        var lines = server.Console.TrimEnd().Split(Environment.NewLine).Select(line => line[..^6]);
        // Two requests must leave two lines, so the line break within the name has started none of
        // its own. The last six characters, the code, are cut off because the test cannot know
        // them beforehand.
        Assert.Equal(
            ["Code for ana@example.org (ana) to reset password: ", "Code for thief@example.org ([1ACode for thief: ) to reset password: "],
            lines);
    }

    [Fact]
    public async Task Without_codes_too_an_address_belongs_to_whoever_shows_one()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        // Registers with one and the same address for any name, so that the name and the sender
        // are all that differ between calls.
        async Task<TestPlayer> RegisterAsync(string username, string sender)
        {
            server.ComeFrom(sender);
            var player = new TestPlayer(server, username);
            var account = new { username, password = Password, email = "ana@example.org" };
            player.Token = (await player.PostAsync("/register", account)).Text("token");
            return player;
        }

        await RegisterAsync("thief", "203.0.113.1");
        // Codes are not asked for here, so the thief's earlier claim proves nothing and does not
        // stop Ana, who comes from another sender. A second account from her own sender is
        // refused.
        var ana = await RegisterAsync("ana", "203.0.113.2");
        await ana.GetAsync("/inventory_items");
        await RefusalAsync(RegisterAsync("ana2", "203.0.113.2"), HttpStatusCode.Conflict);   // she has forgotten that she was here

        // With another machine she says who she is.
        server.ComeFrom("203.0.113.3");
        // Two accounts have this address, so the name has to say which is meant. The capital in
        // the address makes no difference.
        var forgotten = new { username = "ana", email = "Ana@example.org" };
        await ana.PostAsync("/forgotten_password_send_email", forgotten);
        Assert.Contains("ana@example.org (ana) to reset password", server.Console);
        var reset = new { forgotten.username, forgotten.email, reset_code = server.LastCode, new_password = "battery staple" };
        await ana.PostAsync("/forgotten_password_reset", reset);
        await ana.SignInAsync("battery staple");
        await RefusalAsync(RegisterAsync("thief2", "203.0.113.1"), HttpStatusCode.Conflict);
    }

    [Fact]
    public async Task Strangers_use_up_neither_the_codes_nor_the_guesses_of_a_player()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        server.ComeFrom("203.0.113.1");
        var ana = await server.AddPlayerAsync("ana");
        var forgotten = new { email = ana.Email };
        await ana.PostAsync("/forgotten_password_send_email", forgotten);
        var code = server.LastCode;

        // Ten senders ask once each and guess six times, which makes 60 wrong guesses. In the
        // confirmation test below five wrong tries use up a code, so guesses from elsewhere must
        // not count against the one Ana holds.
        for (var i = 0; i < 10; i++)
        {
            server.ComeFrom($"198.51.100.{i}");
            await ana.PostAsync("/forgotten_password_send_email", forgotten);
            var guess = new { email = ana.Email, reset_code = "0", new_password = Password };
            for (var tries = 0; tries < 6; tries++) await RefusalAsync(ana.PostAsync("/forgotten_password_reset", guess));
        }
        server.ComeFrom("198.51.100.10");
        // The ten requests before have used up what strangers may ask for this address, so the
        // eleventh is refused although its sender is new.
        await RefusalAsync(ana.PostAsync("/forgotten_password_send_email", forgotten), HttpStatusCode.TooManyRequests);

        // Ana is back where she registered. Her request succeeds after the strangers' allowance
        // has run out, so the two are counted apart.
        server.ComeFrom("203.0.113.1");
        await ana.PostAsync("/forgotten_password_send_email", forgotten);
        Assert.Equal(code, server.LastCode);   // whichever line the host reads, it is right
        await ana.PostAsync("/forgotten_password_reset", new { email = ana.Email, reset_code = code, new_password = "battery staple" });
        await ana.SignInAsync("battery staple");
    }

    [Fact]
    public async Task Nothing_that_a_stranger_sends_uses_up_the_codes_of_a_player_at_home()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        server.ComeFrom("203.0.113.1");
        var ana = await server.AddPlayerAsync("ana");
        var id = (await ana.GetAsync("/account")).Text("id");
        // Eleven rounds are one more than the ten requests Ana must still have at the end, so a
        // counter that wrongly charged her would be empty.
        for (var i = 0; i < 11; i++)
        {
            server.ComeFrom($"198.51.100.{i}");
            // The texts join address and id, give the id alone, and vary the address by a space
            // and capitals. If any of them were counted as Ana's own request, it would show below.
            // Whether the server accepts or refuses them does not matter, so the exception is
            // dropped.
            foreach (var email in (string[])[$"{ana.Email} {id}", id, $" {ana.Email.ToUpperInvariant()}"])
                await Record.ExceptionAsync(() => ana.PostAsync("/forgotten_password_send_email", new { email }));
        }

        // There she gets ten in an hour.
        server.ComeFrom("203.0.113.1");
        var forgotten = new { email = ana.Email };
        for (var i = 0; i < 10; i++) await ana.PostAsync("/forgotten_password_send_email", forgotten);
        // The eleventh request from home is refused, which shows that her own allowance has an end
        // as well.
        await RefusalAsync(ana.PostAsync("/forgotten_password_send_email", forgotten), HttpStatusCode.TooManyRequests);
    }

    [Fact]
    public async Task A_code_ends_in_time_however_often_somebody_asks_again()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        var ana = await server.AddPlayerAsync("ana");
        await ana.PostAsync("/forgotten_password_send_email", new { email = ana.Email });
        var reset = new { email = ana.Email, reset_code = server.LastCode, new_password = "battery staple" };

        server.ComeFrom("198.51.100.1");
        // At 14 minutes a second request still gives the same code. At 16 minutes that code is
        // dead, so its time runs from the first request and asking again does not extend it.
        server.Advance(TimeSpan.FromMinutes(14));
        await ana.PostAsync("/forgotten_password_send_email", new { email = ana.Email });
        Assert.Equal(reset.reset_code, server.LastCode);
        server.Advance(TimeSpan.FromMinutes(2));
        await RefusalAsync(ana.PostAsync("/forgotten_password_reset", reset));

        await ana.PostAsync("/forgotten_password_send_email", new { email = ana.Email });
        // A request after the end gives a code that works, so an expired one does not block its
        // successor.
        await ana.PostAsync("/forgotten_password_reset", reset with { reset_code = server.LastCode });
    }

    [Fact]
    public async Task Who_shares_an_address_with_others_says_who_they_are()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        // Each account comes from a sender of its own, because a second registration with the same
        // address from one sender would be refused.
        foreach (var (name, sender) in new[] { ("ana", "203.0.113.1"), ("ben", "203.0.113.2") })
        {
            server.ComeFrom(sender);
            var account = new { username = name, password = Password, email = "home@example.org" };
            await new TestPlayer(server, name).PostAsync("/register", account);
        }

        var ben = new TestPlayer(server, "ben");
        // A missing name and a blank one are treated alike: the address fits two accounts, and the
        // reason has to tell the player that a name is needed.
        foreach (var username in (string?[])[null, " "])
        {
            var vague = new { username, email = "home@example.org" };
            Assert.Contains("name", await RefusalAsync(ben.PostAsync("/forgotten_password_send_email", vague), HttpStatusCode.Conflict));
        }

        // The vague requests must not have sent a code to either account.
        Assert.Empty(server.Console);
        await ben.PostAsync("/forgotten_password_send_email", new { username = "Ben", email = "home@example.org" });
        var reset = new { username = "Ben", email = "home@example.org", reset_code = server.LastCode, new_password = "battery staple" };
        // The reset needs the name as well. This refusal does not spoil the code, since the next
        // line uses it with success.
        await RefusalAsync(ben.PostAsync("/forgotten_password_reset", reset with { username = "" }));
        await ben.PostAsync("/forgotten_password_reset", reset);
        await ben.SignInAsync("battery staple");
        // Ana's old password still works, so the reset has changed just the account that was
        // named.
        await new TestPlayer(server, "ana").SignInAsync();
    }

    /// <summary>
    /// Browsers send the origin "null" for pages without one of their own, such as sandboxed
    /// frames, so it must not pass for a missing header. The foreign host covers a page whose name
    /// resolves to this machine and which therefore seems to talk to its own server.
    /// </summary>
    [Theory]
    [InlineData("Origin", "https://page.example")]
    [InlineData("Origin", "null")]
    [InlineData("Host", "page.example")]   // whose name leads to this machine
    public async Task A_web_page_cannot_talk_to_the_server_beside_it(string header, string value)
    {
        await using var server = await TestServer.StartAsync();
        server.Http.DefaultRequestHeaders.Add(header, value);

        await RefusalAsync(new TestPlayer(server, "").PostAsync("/join?process=1"), HttpStatusCode.Forbidden);
    }

    [Fact]
    public async Task A_renewed_session_bears_a_lost_reply_and_ends_as_a_whole()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var first = ana.Token;

        server.Advance(TimeSpan.FromHours(20));
        // PostAsync returns the new token but leaves the player's own as it was, so the requests
        // that follow still use the first.
        var second = (await ana.PostAsync("/refresh")).Text("token");
        server.Advance(TimeSpan.FromMinutes(20));
        await ana.GetAsync("/account");   // still with the first token

        // The first token works 20 minutes after the renewal and is refused after 40. A game that
        // lost the reply has that time to renew again.
        server.Advance(TimeSpan.FromMinutes(20));
        await RefusalAsync(ana.GetAsync("/account"), HttpStatusCode.Unauthorized);

        ana.Token = second;
        var third = (await ana.PostAsync("/refresh")).Text("token");
        // The logout is made with the second token, yet the third ends too: all tokens that came
        // from one sign-in share one session.
        await ana.PostAsync("/logout");
        foreach (var token in new[] { first, second, third, "" })
        {
            ana.Token = token;
            await RefusalAsync(ana.PostAsync("/refresh"), HttpStatusCode.Unauthorized);
        }
    }

    [Fact]
    public async Task A_session_that_is_renewed_without_end_has_to_wait()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        // All 30 renewals use the same token, which stays good for a while after it is replaced.
        for (var i = 0; i < 30; i++) await ana.PostAsync("/refresh");
        await RefusalAsync(ana.PostAsync("/refresh"), HttpStatusCode.TooManyRequests);

        // Just the renewing has to wait; the session itself goes on. After 11 minutes the first
        // token is still within its time and may renew again.
        await ana.GetAsync("/account");
        server.Advance(TimeSpan.FromMinutes(11));
        await ana.PostAsync("/refresh");
    }

    [Fact]
    public async Task Guessing_a_password_soon_has_to_wait()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();

        // Task.WhenAll runs through the lazy sequence and so starts the 20 sign-ins together. The
        // limit must hold when guesses overlap, not just when they come one by one.
        var guesses = Enumerable.Range(0, 20).Select(guess => Record.ExceptionAsync(() => ana.SignInAsync("guess " + guess)).AsTask());
        var answers = (await Task.WhenAll(guesses)).Cast<RefusedException>().ToList();
        // Exactly five guesses get as far as the password. The cast makes any other kind of error
        // fail the test, and a guess that was let in would be null here and fail as well.
        Assert.Equal(5, answers.Count(answer => answer.Status == HttpStatusCode.Unauthorized));
        // The right password is refused too, or a guesser could tell it from the wrong ones during
        // the wait.
        Assert.Contains("wait", await RefusalAsync(ana.SignInAsync(), HttpStatusCode.TooManyRequests));

        await ben.SignInAsync();
        // A clock set back by a day must not lengthen the wait: four minutes of passing time are
        // enough.
        server.SetClock(TimeSpan.FromDays(-1));
        server.Advance(TimeSpan.FromMinutes(4));
        await ana.SignInAsync();
    }

    [Fact]
    public async Task Whoever_signs_in_while_the_password_changes_does_not_stay_in()
    {
        // Many rounds make a password slow to check, so that sign-ins overlap with the change.
        await using var server = await TestServer.StartAsync(settings => settings with { PasswordRounds = 100_000 });
        var ana = await server.AddPlayerAsync("ana");
        var thief = new TestPlayer(server, "ana");

        // The thief knows the old password and signs in again and again until the change is done.
        // Such a sign-in may pass its check before the change and finish after it.
        var change = ana.PostAsync("/set_password", new { oldPassword = Password, newPassword = "battery staple" });
        while (!change.IsCompleted) await Record.ExceptionAsync(() => thief.SignInAsync());

        // Throws if the change itself failed, in which case the refusal below would mean nothing.
        await change;
        await RefusalAsync(thief.GetAsync("/account"), HttpStatusCode.Unauthorized);
        // The session that made the change stays open.
        await ana.GetAsync("/account");
    }

    [Fact]
    public async Task Sign_ins_without_end_leave_only_the_newest()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var first = ana.Token;
        // Makes the first session clearly older than the hundred that follow, so it is among those
        // that have to go.
        server.Advance(TimeSpan.FromMinutes(1));
        for (var i = 0; i < 100; i++) await ana.SignInAsync();

        await ana.GetAsync("/account");
        ana.Token = first;
        await RefusalAsync(ana.GetAsync("/account"), HttpStatusCode.Unauthorized);
    }

    [Fact]
    public async Task An_address_is_confirmed_with_the_code_from_the_console()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { AskForCodes = true });
        var ana = await server.AddPlayerAsync();
        Assert.False((await ana.GetAsync("/account")).Is("email_confirmed"));

        // Five wrong tries use a code up, the right one included.
        await ana.PostAsync("/send_email_code");
        // After these five tries the right code is refused as well, so a code cannot be found by
        // trying long enough.
        for (var i = 0; i < 5; i++) await RefusalAsync(ana.PostAsync("/verify_email_code", new { code = "wrong" }));
        await RefusalAsync(ana.PostAsync("/verify_email_code", new { code = server.LastCode }));

        // A code ends with its address, and nobody plays without one.
        await ana.PostAsync("/send_email_code");
        // The code was sent for the former address. If it still worked, it would confirm an
        // address whose owner has not seen it.
        await ana.PostAsync("/set_email", new { email = "queen@example.org" });
        await RefusalAsync(ana.PostAsync("/verify_email_code", new { code = server.LastCode }));
        await RefusalAsync(ana.GetAsync("/inventory_items"), HttpStatusCode.Forbidden);
        // The same lock seen from the other side: a game server that hands in her token is told no
        // as well.
        await RefusalAsync(ana.PostAsServerAsync("/find_player", new { token = ana.Token }), HttpStatusCode.Forbidden);

        await ana.PostAsync("/send_email_code");
        await ana.PostAsync("/verify_email_code", new { code = server.LastCode });
        Assert.True((await ana.GetAsync("/account")).Is("email_confirmed"));
        await ana.GetAsync("/inventory_items");
    }

    [Fact]
    public async Task A_forgotten_password_is_replaced_and_signs_everybody_else_out()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");

        var forStranger = await ana.PostAsync("/forgotten_password_send_email", new { email = "nobody@example.org" });
        var forAna = await ana.PostAsync("/forgotten_password_send_email", new { email = ana.Email });
        // Both answers read the same, so nobody learns from them whether an address has an
        // account.
        Assert.Equal($"{forAna}", $"{forStranger}");

        var reset = new { email = ana.Email, reset_code = server.LastCode, new_password = "battery staple" };
        // A wrong code and an unknown address must give the same reason too, or the reset would
        // tell what the request before has hidden.
        Assert.Equal(
            await RefusalAsync(ana.PostAsync("/forgotten_password_reset", reset with { reset_code = "000" })),
            await RefusalAsync(ana.PostAsync("/forgotten_password_reset", reset with { email = "nobody@example.org" })));
        Assert.Equal("ana", (await ana.PostAsync("/forgotten_password_reset", reset)).Text("username"));
        // A code works once; the same reset a second time is refused.
        await RefusalAsync(ana.PostAsync("/forgotten_password_reset", reset));

        // The reset has ended the session that was open, and the old password is gone with it.
        await RefusalAsync(ana.GetAsync("/account"), HttpStatusCode.Unauthorized);
        await RefusalAsync(ana.SignInAsync(), HttpStatusCode.Unauthorized);
        await ana.SignInAsync("battery staple");

        // The old password given here was replaced by the reset, so the change is refused,
        // although the session is valid.
        await RefusalAsync(ana.PostAsync("/set_password", new { oldPassword = Password, newPassword = Password }));
        await ana.PostAsync("/set_password", new { oldPassword = "battery staple", newPassword = Password });
        await ana.GetAsync("/account");
        await ana.SignInAsync();
    }

    [Theory]
    [InlineData("ana", "ben@example.org")]
    [InlineData("nobody", "ben@example.org")]
    public async Task A_name_with_somebody_elses_address_gets_no_code_and_the_usual_answer(string username, string email)
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        var ben = await server.AddPlayerAsync("ben");

        var answer = await ana.PostAsync("/forgotten_password_send_email", new { username, email });
        // Has to be checked before Ben's own request, which does print a code.
        Assert.Empty(server.Console);
        Assert.Equal($"{await ana.PostAsync("/forgotten_password_send_email", new { username = "Ben", email = ben.Email })}", $"{answer}");

        // His own code does not help either.
        var reset = new { username, email, reset_code = server.LastCode, new_password = "battery staple" };
        // LastCode is now a good code of Ben's, sent to the very address in this reset. It is
        // refused because the name is not his.
        await RefusalAsync(ana.PostAsync("/forgotten_password_reset", reset));
        // Ben's old password still works, so the refused reset has changed nothing.
        await ben.SignInAsync();
    }

    [Fact]
    public async Task A_stolen_token_cannot_move_an_account_to_another_address()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        server.Advance(TimeSpan.FromMinutes(11));
        // The token is new but the sign-in is 11 minutes old. Renewing does not count as giving
        // the password again, so the change of address is forbidden until she signs in.
        ana.Token = (await ana.PostAsync("/refresh")).Text("token");
        await RefusalAsync(ana.PostAsync("/set_email", new { email = "thief@example.org" }), HttpStatusCode.Forbidden);

        await ana.SignInAsync();
        await ana.PostAsync("/set_email", new { email = "queen@example.org" });
        Assert.Equal("queen@example.org", (await ana.GetAsync("/account")).Text("email"));
    }

    [Fact]
    public async Task A_friend_enters_a_referral_code_once()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();
        var code = new { refCode = (await ana.GetAsync("/ref_code")).Text("refCode") };

        // Nobody can enter a code of their own.
        await RefusalAsync(ana.PostAsync("/update_ref_code", code));
        await ben.PostAsync("/update_ref_code", new { refCode = code.refCode.ToLowerInvariant() });
        await RefusalAsync(ben.PostAsync("/update_ref_code", code));

        // Of the three tries one counted. The code is found whatever its capitals and kept in its
        // own spelling.
        Assert.Equal(1, (await ana.GetAsync("/ref_code")).Number("totalRefs"));
        Assert.Equal(code.refCode, (await ben.GetAsync("/account")).Text("referralCode"));
    }

    [Fact]
    public async Task Maintenance_and_old_games_are_told_at_the_door()
    {
        await using var server = await TestServer.StartAsync(
            settings => settings with { Maintenance = "Back at noon.", OldestVersion = new(1, 2) });
        var game = new TestPlayer(server, "nobody");

        Assert.Equal("Back at noon.", await RefusalAsync(game.GetAsync("/game_maintenance"), HttpStatusCode.ServiceUnavailable));
        // The version is judged without an account and also during maintenance. 1.1.9 is below
        // 1.2, while 1.2.0 passes and what follows the plus sign does not matter.
        Assert.False((await game.PostAsync("/game_version", new { version = "1.1.9" })).Is("access"));
        Assert.True((await game.PostAsync("/game_version", new { version = "1.2.0+3f2a" })).Is("access"));
    }

    [Fact]
    public async Task A_game_that_skips_the_door_is_refused_all_the_same()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        // The restart keeps the accounts, so Ana is known and the version is the reason for the
        // refusal.
        await server.RestartAsync(settings => settings with { OldestVersion = new(1, 2) });
        await RefusalAsync(ana.SignInAsync(), HttpStatusCode.UpgradeRequired);
        await RefusalAsync(server.AddPlayerAsync(), HttpStatusCode.UpgradeRequired);
        // The same name and password pass as soon as the request names a version that is new
        // enough.
        await ana.PostAsync("/login", new { username = ana.Name, password = Password, version = "1.2.0" });

        await server.RestartAsync(settings => settings with { Maintenance = "Back at noon." });
        await RefusalAsync(ana.SignInAsync(), HttpStatusCode.ServiceUnavailable);
        // She signed in before the restart, so maintenance stops open sessions and not just new
        // ones.
        await RefusalAsync(ana.GetAsync("/inventory_items"), HttpStatusCode.ServiceUnavailable);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Each_sender_makes_only_so_many_accounts_and_only_a_trusted_proxy_names_senders(bool isTrusted)
    {
        await using var server = await TestServer.StartAsync(
            settings => settings with { MostRegistrations = 1, Proxies = [isTrusted ? IPAddress.Loopback : IPAddress.Parse("10.0.0.1")] });
        server.ComeFrom("203.0.113.1");
        var ana = await server.AddPlayerAsync();
        await RefusalAsync(server.AddPlayerAsync(), HttpStatusCode.TooManyRequests);
        await RefusalAsync(ana.PostAsync("/join?process=1"));

        server.ComeFrom("203.0.113.2");
        // A believed second sender has a registration of its own. Otherwise both names stand for
        // one sender, whose single registration is used up.
        if (isTrusted) await server.AddPlayerAsync();
        else await RefusalAsync(server.AddPlayerAsync(), HttpStatusCode.TooManyRequests);
    }

    [Fact]
    public async Task Codes_are_limited_for_each_line_and_for_each_mailbox()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        var thief = new TestPlayer(server, "thief");
        // Returns how many requests passed before the first refusal. The number of those so far
        // goes to the sender function, so each request can come from another address.
        async Task<int> CountCodesAsync(Func<int, string> sender)
        {
            for (var codes = 0; ; codes++)
            {
                server.ComeFrom(sender(codes));
                var refusal = await Record.ExceptionAsync(
                    () => thief.PostAsync("/forgotten_password_send_email", new { email = "ana@example.org" }));
                if (refusal != null) return codes;
            }
        }

        // These IPv6 addresses differ in their last digit and count as one line, which gets five
        // codes.
        Assert.Equal(5, await CountCodesAsync(i => $"2001:db8::{i + 1}"));
        // Here each sender is new, so the limit is that of the mailbox: five before and five now
        // make ten.
        Assert.Equal(5, await CountCodesAsync(i => $"203.0.113.{i + 1}"));   // with those before
    }

    [Fact]
    public async Task Many_accounts_of_one_address_do_not_fill_the_console_with_codes()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { AskForCodes = true });
        for (var i = 0; i < 20; i++)
        {
            var player = await server.AddPlayerAsync();
            for (var codes = 0; codes < 5; codes++)
            {
                var refusal = await Record.ExceptionAsync(() => player.PostAsync("/send_email_code"));
                // Binds just the first request of the first four players. Later ones may pass or
                // be refused, as the total below decides.
                Assert.True(codes > 0 || i > 3 || refusal == null, "Four friends get their first codes.");
            }
        }

        // A hundred requests were made. Split gives one part more than there are line breaks, so 9
        // to 24 lines are allowed: neither silence nor a flood.
        Assert.InRange(server.Console.Split('\n').Length, 10, 25);
    }

    [Fact]
    public async Task A_server_with_a_new_folder_takes_over_the_accounts_of_the_old_one()
    {
        await using var former = await TestServer.StartAsync();
        await former.AddPlayerAsync("ana");

        // The first folder does not exist and must be passed over without an error. The former
        // server is still running while its accounts are taken over.
        await using var server = await TestServer.StartAsync(settings => settings with { FormerFolders = ["nowhere", former.Folder.Path] });
        await server.AddPlayerAsync("ben");
        // Ben joined after the takeover. A restart that took the old accounts over once more must
        // not lose him.
        await server.RestartAsync();

        await new TestPlayer(server, "ana").SignInAsync();
        await new TestPlayer(server, "ben").SignInAsync();
    }
}
