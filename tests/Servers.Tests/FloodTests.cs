/*
 * Puts load on the master server and checks that others still get their turn and that its console
 * stays readable. The tests on fairness start many requests, wait until the first is through, then
 * send one from somebody else and count how many of the flood were done by then. The others send
 * raw sockets with unfinished requests, provoke errors in a row or run a noisy room, and then look
 * at server.Console. RequestTurns, which hands out turns by player, is also tested alone.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Quorrin.Servers.Master;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

/// <summary>Nobody keeps the master server from the others by asking much at once.</summary>
public class FloodTests
{
    [Theory]
    [InlineData("client/login", 9_000_000)]
    [InlineData("client/update_map_cubes", 2000)]
    [InlineData("client/load_map_objects", 2000)]
    [InlineData("dev/update_places", 2000)]
    public async Task A_stranger_is_refused_before_a_long_request_has_arrived(string path, int length)
    {
        await using var server = await TestServer.StartAsync();
        using var connection = new TcpClient();
        await connection.ConnectAsync(IPAddress.Loopback, new Uri(server.Url).Port);
        var stream = connection.GetStream();

        // Only the head is sent, never the promised body. A server that read the body before
        // looking at the sign-in would wait for it, and the answer would miss the 30 seconds
        // below.
        var request = $"POST /v1/{path} HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: {length}\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(request));

        using var answer = new StreamReader(stream);
        Assert.Equal("HTTP/1.1 401 Unauthorized", await answer.ReadLineAsync().WaitAsync(TimeSpan.FromSeconds(30)));
    }

    [Fact]
    public async Task Wrong_sign_ins_from_one_address_wait_for_each_other_and_nobody_else_for_them()
    {
        // Many password rounds make each sign-in slow enough for a queue to form. Loopback is
        // named as a proxy so that the forwarded address below counts as the sender's.
        await using var server = await TestServer.StartAsync(
            settings => settings with { PasswordRounds = 100_000, Proxies = [IPAddress.Loopback] });
        var ana = await server.AddPlayerAsync();

        server.Http.DefaultRequestHeaders.Add("X-Forwarded-For", "203.0.113.1");
        var guesses = Enumerable.Range(0, 60)
            .Select(i => Record.ExceptionAsync(() => new TestPlayer(server, $"guess{i}").SignInAsync()).AsTask()).ToList();
        // Once one guess is through, the server is known to be at work on the flood, so Ana really
        // comes after it.
        await Task.WhenAny(guesses);
        // Ana must not share the address of the guesses, or she would wait in their line.
        server.Http.DefaultRequestHeaders.Clear();
        await ana.SignInAsync();

        // In the order of arrival, all sixty would come before Ana.
        Assert.InRange(guesses.Count(guess => guess.IsCompleted), 1, 30);
        await Task.WhenAll(guesses);
    }

    [Fact]
    public async Task Many_requests_of_one_player_hold_up_nobody_else()
    {
        await using var server = await TestServer.StartAsync();
        var greedy = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();
        var inventoryItemId = (await greedy.ListItemsAsync()).First(item => !item.Is("equipped")).Text("inventoryItemId");
        // The slot flips between 0 and 1, so no entry asks for the same state as the one before
        // it.
        var items = Enumerable.Range(0, 1000).Select(i => new { inventoryItemId, slot = i % 2 }).ToList();

        var flood = Enumerable.Range(0, 50).Select(_ => greedy.PostAsync("/inventory_update", new { items })).ToList();
        await Task.WhenAny(flood);
        await ben.PostAsync("/daily_check_in");

        // In the order of arrival, all fifty would come before Ben.
        Assert.InRange(flood.Count(request => request.IsCompleted), 1, 40);
        await Task.WhenAll(flood);
    }

    [Fact]
    public async Task Nobody_shares_a_turn_with_another_player()
    {
        // The limit of one holds for each player, not for all together: 2000 names get their turn
        // at once, which would fail if two of them fell into the same line.
        var turns = new RequestTurns(atOnce: 1);
        var players = Enumerable.Range(0, 2000).Select(player => turns.TakeAsync($"{player}", CancellationToken.None)).ToList();
        Assert.All(players, turn => Assert.True(turn.IsCompletedSuccessfully));

        using var impatient = new CancellationTokenSource();
        // Player 7 still holds a turn, so both of these wait. Giving up the first must not let the
        // second through, since it never had a turn to pass on; only disposing the held one does.
        var gone = turns.TakeAsync("7", impatient.Token);
        var next = turns.TakeAsync("7", CancellationToken.None);
        await impatient.CancelAsync();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => gone);
        Assert.False(next.IsCompleted);
        (await players[7]).Dispose();
        (await next).Dispose();
    }

    /// <summary>That is where the codes stand that players wait for.</summary>
    [Fact]
    public async Task Requests_that_break_off_leave_no_line_on_the_console()
    {
        await using var server = await TestServer.StartAsync();
        const string Head = "POST /v1/client/{0} HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 500\r\n\r\n{{\"username\":\"ana";
        for (var i = 0; i < 100; i++)
        {
            var connection = new Socket(SocketType.Stream, ProtocolType.Tcp);
            await connection.ConnectAsync(IPAddress.Loopback, new Uri(server.Url).Port);
            var path = i % 2 == 0 ? "login" : "forgotten_password_send_email";
            await connection.SendAsync(Encoding.ASCII.GetBytes(string.Format(Head, path)));
            // The path changes with i % 2 and the pause with i % 4, so both paths are broken off
            // with and without a pause.
            if (i % 4 < 2) await Task.Delay(5);   // until the server reads on
            connection.Close(timeout: 0);   // with a reset in the place of a goodbye
        }

        await server.AddPlayerAsync();
        // Gives lines that come late the time to show up before the console is checked.
        await Task.Delay(200);
        Assert.Empty(server.Console);
    }

    [Fact]
    public async Task Errors_of_others_take_a_line_each_and_none_from_what_the_host_has_to_know()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { IsHost = true });
        var ana = await server.AddPlayerAsync("ana");
        await ana.PostAsServerAsync("/battle_royale_update_server", new { ip = "192.0.2.7", port = 5214 });
        // Without its table a check-in cannot be stored, so each one below ends in a 500.
        using (var data = new DatabaseConnection(server.Folder.File(MasterServer.DatabaseName))) data.Run("DROP TABLE check_ins");
        for (var i = 0; i < 100; i++) await RefusalAsync(ana.PostAsync("/daily_check_in"), HttpStatusCode.InternalServerError);
        // A final line break makes Split count one more, so 2 to 21 parts are 1 to 20 lines for
        // 100 errors.
        Assert.InRange(server.Console.Split('\n').Length, 2, 21);

        // Sent after the errors, to show that what holds them back does not swallow the message
        // for the host.
        await ana.PostAsync("/battle_royale_missed_room", new { ip = "192.0.2.7", port = 5214 });
        Assert.Contains("ana has not reached the battle room", server.Console);
    }

    [Fact]
    public async Task What_players_do_in_a_battle_room_does_not_fill_the_console_of_the_host()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "The room is a shell script.");
        await using var server = await TestServer.StartAsync();
        // A raw string keeps \n as two characters, and printf turns them into line breaks. The
        // sleep keeps the room running while the console is read.
        const string Room = """
            for i in 1 2 3 4 5; do echo "Warning: An outdated update." >&2; done
            printf "Error: There is no battle.\n   at Room.Start()\n" >&2
            sleep 5
            """;
        using var room = server.StartRoom("sh", "-c", Room);
        Visitor.Wait(() => server.Console != "");
        // Of the three kinds of output, only the first line of the error gets through: no
        // warnings, no stack trace.
        Assert.Equal("Error: There is no battle.", server.Console.Trim());
    }
}
