/*
 * Drives the game's client for the master server without a screen, first against scripted replies
 * and at the end against the game's own server. The client is reached through static methods and
 * keeps token and user name in one singleton, which the tests read through Client. Time is moved
 * by hand through world.Clock, and frames have to be played before the client acts on it. The
 * server's address comes from environment variables that belong to the whole process, so they are
 * cleared again after use.
 */
using System.Reflection;
using KorvelEngine;
using KorvelEngine.Analytics;
using KorvelEngine.Game;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Master;

public sealed class MasterClientTests : IDisposable
{
    private static SingletonMasterClient Client => Singleton.Get<SingletonMasterClient>();

    public void Dispose() => Environment.SetEnvironmentVariable("QUORRIN_SERVER_PORT", null);

    [Fact]
    public void Nothing_that_comes_late_signs_anybody_out_or_in()
    {
        using var world = new GameWorld();
        using var server = new ScriptedMaster();
        var slowRefresh = new TaskCompletionSource();
        var slowLogout = new TaskCompletionSource();
        server.Answer("/login", 200, """{"token":"t1"}""");
        server.Answer("/refresh", 200, """{"token":"late"}""", slowRefresh.Task);
        server.Answer("/logout", 200, "{}", slowLogout.Task);

        world.Await(SingletonMasterClient.Login(new() { username = "ana" }));
        var refresh = SingletonMasterClient.Refresh();
        var logout = SingletonMasterClient.Logout();
        // Logout forgets token and name at once, although both replies are still held back.
        Assert.Equal((null, null), (Client.AuthToken, Client.Username));

        slowRefresh.SetResult();
        world.Await(refresh);
        Assert.Null(Client.AuthToken);

        // Ben signs in while the logout of ana is still open. Its late reply must not take his
        // token away.
        server.Answer("/login", 200, """{"token":"t2"}""");
        world.Await(SingletonMasterClient.Login(new() { username = "ben" }));
        slowLogout.SetResult();
        world.Await(logout);
        Assert.Equal(("t2", "ben"), (Client.AuthToken, Client.Username));
        // The request still carries t1, although the client has already forgotten it. The space at
        // the end stands before an empty body.
        Assert.Contains("POST /v1/client/logout [Bearer t1] ", server.Asked);
    }

    [Fact]
    public void The_token_is_renewed_every_ten_minutes_also_after_a_failure()
    {
        using var world = new GameWorld();
        using var server = new ScriptedMaster();
        server.Answer("/login", 200, """{"token":"t1"}""");
        server.Answer("/refresh", 503, "");
        world.Await(SingletonMasterClient.Login(new() { username = "ana" }));

        void PassMinutes(int minutes)
        {
            world.Clock.Now = world.Clock.Now.AddMinutes(minutes);
            world.Play(seconds: 0.1f);
        }

        // The steps add up to 9, 11, 20 and 22 minutes. The first renewal fails at 11, so at 20
        // there are still two requests, the login and that renewal; at 22 ten more minutes have
        // passed and the next one succeeds.
        PassMinutes(9);
        Assert.Single(server.Asked);
        PassMinutes(2);
        world.AwaitError("503");
        PassMinutes(9);
        Assert.Equal(2, server.Asked.Count);

        server.Answer("/refresh", 200, """{"token":"t2"}""");
        PassMinutes(2);
        world.PlayUntil(() => Client.AuthToken == "t2", "the new token");
        Assert.Equal("ana", Client.Username);
    }

    [Fact]
    public void Minutes_are_reported_when_the_game_goes_away_and_comes_back()
    {
        // It also hears the last report, which comes as the world ends.
        using var server = new ScriptedMaster();
        // Declared after the server, so it is disposed before it.
        using var world = new GameWorld();
        server.Answer("/login", 200, """{"token":"t1"}""");
        server.Answer("/send_analytics", 200, "{}");
        world.Add<Analytics>();
        world.Add<Analytics>();   // the first scene, after "Try again"
        Loop.Pause(false);   // nobody is signed in
        world.Await(SingletonMasterClient.Login(new() { username = "ana" }));

        // The first round moves 90 seconds and pauses the game, which reports 1.5 minutes; the
        // second moves 30 and resumes it, which reports 0.5. With the login that makes three
        // requests, so the second Analytics must not report as well.
        foreach (var (seconds, minutes) in new[] { (90, "1.5"), (30, "0.5") })
        {
            world.Clock.Now = world.Clock.Now.AddSeconds(seconds);
            Loop.Pause(seconds == 90);
            world.PlayUntil(() => server.Asked.Last().Contains($"\"timePlayed\":{minutes}"), "the report");
        }
        Assert.Equal(3, server.Asked.Count);
    }

    [Fact]
    public void What_is_sent_while_the_program_ends_reaches_the_server()
    {
        using var server = new ScriptedMaster();
        server.Answer("/send_analytics", 200, "{}");
        using (new GameWorld())
        {
            App.Quit();
            // Sent after Quit and not awaited. The world is gone when the check begins, so it
            // waits on the clock of the machine and not on frames.
            _ = SingletonMasterClient.SendAnalytics(new() { timePlayed = 2 });
        }

        Assert.True(SpinWait.SpinUntil(() => server.Asked.Any(line => line.Contains("timePlayed")), TimeSpan.FromSeconds(10)));
    }

    // What the caller gets, and what the player reads.
    [Theory]
    [InlineData(401, """{"message":"Wrong password."}""", "Wrong password.", "Wrong password.")]
    [InlineData(201, """{"message":"Wrong password."}""", "Wrong password.", "Wrong password.")]
    [InlineData(502, "<html>Bad gateway</html>", "No error", "The server had a problem. Try again in a moment.")]
    [InlineData(200, "null", "No error", "The server had a problem. Try again in a moment.")]
    [InlineData(200, "[", "", "The server's answer makes no sense to this game. Is there a newer version?")]
    public void A_refusal_has_words_for_the_player(int status, string body, string message, string forPlayers)
    {
        // A 2xx status alone is no success: 201 with a message is a refusal, and 200 with null or
        // broken JSON is an error too.
        using var world = new GameWorld();
        using var server = new ScriptedMaster();
        server.Answer("/login", status, body);

        var answer = world.Await(SingletonMasterClient.Login(new() { username = "ana" }));
        world.ExpectError(message);
        Assert.StartsWith(message, answer.Exception!.Message);
        Assert.Equal(forPlayers, MasterServerError.Explain(answer.Exception));
        Assert.Null(Client.AuthToken);
    }

    [Theory]
    [InlineData("http://127.0.0.1:1", "The server on this machine does not answer at TCP port 1.")]
    [InlineData("0.0.0.0:1/", "No answer from 0.0.0.0, TCP port 1.")]
    [InlineData("my island:5210", "There can be no server at http://my island:5210.")]
    public void A_silent_server_is_told_from_one_that_agrees_and_its_address_is_named(string address, string forPlayers)
    {
        using var world = new GameWorld();
        // Made only for its side effects: the constructor turns LimitsRequests off. Dispose clears
        // QUORRIN_MASTER, so the address can be set only after it.
        new ScriptedMaster().Dispose();
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", address);

        var reset = world.Await(SingletonMasterClient.ForgotPasswordResetPassword(new())).Exception!;
        var items = world.Await(SingletonMasterClient.InventoryItems()).Exception!;
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", null);

        world.ExpectError("No error");
        world.ExpectError("");
        // The two calls fail with different messages, but Explain has to name the address for
        // both.
        Assert.Equal("No error", reset.Message);
        Assert.EndsWith("\n", items.Message);
        Assert.All([reset, items], error => Assert.StartsWith(forPlayers, MasterServerError.Explain(error)));
    }

    [Fact]
    public void A_handler_that_fails_hears_of_its_own_error()
    {
        using var world = new GameWorld();
        using var server = new ScriptedMaster();
        server.Answer("/ref_code", 200, """{"refCode":"FISH"}""");
        var heard = new List<string>();

        // The handler is called twice: with the reply, where it throws, and then with its own
        // exception in place of a reply.
        world.Await(SingletonMasterClient.GetRefCode((reply, error) =>
        {
            heard.Add(reply?.refCode ?? error!.Message);
            if (reply != null) throw new InvalidOperationException("No window to show it in.");
        }));
        world.Frame();
        world.ExpectError("No window");
        Assert.Equal(["FISH", "No window to show it in."], heard);
    }

    [Fact]
    public void The_games_own_server_knows_everything_that_it_is_asked()
    {
        using var world = new GameWorld();
        Environment.SetEnvironmentVariable("QUORRIN_SERVER_PORT", "0");
        world.ExpectError("");   // it refuses much of what comes here
        world.Await(SingletonMasterClient.Register(new() { username = "ana", password = "correct horse", email = "ana@example.org" }), 30);
        Assert.Equal("ana", world.Await(SingletonMasterClient.GetAccountAwaitable())!.username);

        // Finds the questions by reflection, so a new public static method that returns a task is
        // tried without a change here.
        foreach (var question in typeof(SingletonMasterClient)
            .GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly))
        {
            // Logout would drop the sign-in that the other questions need.
            if (!question.ReturnType.IsAssignableTo(typeof(Task)) || question.Name == nameof(SingletonMasterClient.Logout)) continue;
            if (question.Name.StartsWith("RunTask")) continue;

            var answer = (Task)question.Invoke(null, [.. question.GetParameters().Select(MakeSomething)])!;
            world.PlayUntil(() => answer.IsCompleted, question.Name);
            // A refusal is fine here, and so is no error at all; the name of the method is there
            // to show which one failed.
            Assert.DoesNotContain("does not know what the game asks for", $"{question.Name}: {FindError(answer)}");
        }
    }

    /// <summary>
    /// Strings get a space and a slash, which a path has to escape. Delegates become null, and
    /// other types need a constructor without parameters.
    /// </summary>
    private static object? MakeSomething(ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        if (type == typeof(string)) return "Cube 1/2";
        return type.IsAssignableTo(typeof(Delegate)) ? null : Activator.CreateInstance(type);
    }

    /// <summary>
    /// The result is either an exception itself or a wrapper with an Exception property; without an
    /// error this gives null. The task must be completed, as Result would block.
    /// </summary>
    private static string? FindError(Task answer)
    {
        object? result = ((dynamic)answer).Result;
        var error = result as Exception ?? result?.GetType().GetProperty("Exception")?.GetValue(result) as Exception;
        return error?.Message;
    }
}
