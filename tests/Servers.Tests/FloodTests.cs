using System.Net;
using System.Net.Sockets;
using System.Text;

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

        var request = $"POST /v1/{path} HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: {length}\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(request));

        using var answer = new StreamReader(stream);
        Assert.Equal("HTTP/1.1 401 Unauthorized", await answer.ReadLineAsync().WaitAsync(TimeSpan.FromSeconds(30)));
    }

    [Fact]
    public async Task Wrong_sign_ins_from_one_address_wait_for_each_other_and_nobody_else_for_them()
    {
        await using var server = await TestServer.StartAsync(
            settings => settings with { PasswordRounds = 100_000, Proxies = [IPAddress.Loopback] });
        var ana = await server.AddPlayerAsync();

        server.Http.DefaultRequestHeaders.Add("X-Forwarded-For", "203.0.113.1");
        var guesses = Enumerable.Range(0, 60)
            .Select(i => Record.ExceptionAsync(() => new TestPlayer(server, $"guess{i}").SignInAsync()).AsTask()).ToList();
        await Task.WhenAny(guesses);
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
        var items = Enumerable.Range(0, 1000).Select(i => new { inventoryItemId, slot = i % 2 }).ToList();

        var flood = Enumerable.Range(0, 50).Select(_ => greedy.PostAsync("/inventory_update", new { items })).ToList();
        await Task.WhenAny(flood);
        await ben.PostAsync("/daily_check_in");

        // In the order of arrival, all fifty would come before Ben.
        Assert.InRange(flood.Count(request => request.IsCompleted), 1, 40);
        await Task.WhenAll(flood);
    }
}
