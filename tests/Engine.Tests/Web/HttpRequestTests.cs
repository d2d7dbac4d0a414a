/*
 * Tests HttpRequest against real servers on this machine, and OneRequestServer with a real browser
 * client. A TestWorld supplies the frames: a request is sent, must still be open, and is then
 * awaited while the world runs. Failures arrive as a reply with an Error, whereas the end of the
 * owner cancels the task itself.
 */
using System.Net;

namespace Quorrin.Engine.Tests;

public class HttpRequestTests
{
    /// <summary>
    /// A reply that is already there right after sending would break the rule that it comes in a
    /// later frame, so this is checked for every request that goes through here.
    /// </summary>
    private static HttpReply Await(TestWorld world, Task<HttpReply> sending)
    {
        Assert.False(sending.IsCompleted);
        return world.Await(sending);
    }

    [Fact]
    public void What_is_sent_arrives_unchanged_and_the_reply_comes_in_a_later_frame()
    {
        using var world = new TestWorld();
        using var server = new TestServer("höfn"u8.ToArray());
        var request = HttpRequest.Post($"{server.Address}login", """{"name":"þór"}""")
            .With("Content-Type", "application/json").With("Authorization", "Bearer ").With("Accept", "Accept=text/html;q=0.9,*/*");
        var reply = Await(world, request.Send());
        Assert.Equal((200, "höfn", ""), (reply.Status, reply.Text, reply.Error));

        Await(world, HttpRequest.Get(server.Address).With("Content-Type", "application/json").Send());
        // The server notes a request before it answers, so after both replies the two entries are
        // there in the order of sending.
        var post = server.Requests[0];
        var get = server.Requests[1];
        Assert.Equal(("POST /login", """{"name":"þór"}"""), (post.Line, post.Body));
        // Trimmed because the value was sent with a space at its end, and the test leaves open
        // whether that space arrives.
        Assert.Equal("Bearer", post.Headers["Authorization"]!.Trim());
        Assert.Equal("Accept=text/html;q=0.9,*/*", post.Headers["Accept"]);
        Assert.Equal(("GET /", "application/json"), (get.Line, get.Headers["Content-Type"]));
    }

    [Fact]
    public void Every_kind_of_failure_comes_as_a_reply_that_tells_it()
    {
        using var world = new TestWorld();
        using var refusing = new TestServer("no eggs"u8.ToArray(), status: 401);
        using var silent = new TestServer([], answers: false);
        var refused = Await(world, HttpRequest.Get(refusing.Address).Send());
        Assert.Equal((401, "no eggs"), (refused.Status, refused.Text));
        Assert.Contains("401 Unauthorized", refused.Error);

        // The silent server takes the request but never answers, so only the limit of 0.2 seconds
        // can end the wait.
        var late = Await(world, new HttpRequest("GET", silent.Address) { LimitSeconds = 0.2 }.Send());
        Assert.Equal(0, late.Status);
        Assert.Contains("0.2 seconds", late.Error);

        foreach (var address in new[] { "http://127.0.0.1:1/", "nonsense" })
        {
            var nobody = Await(world, HttpRequest.Get(address).Send());
            // Status 0 means that no server answered; the reason is in Error, for a refused
            // connection as for an address that is none.
            Assert.True(nobody.Status == 0 && nobody.Error != "");
        }
    }

    [Fact]
    public void No_proxy_is_asked_for_what_runs_on_this_machine()
    {
        using var world = new TestWorld();
        using var server = new TestServer("here"u8.ToArray());
        var usual = HttpClient.DefaultProxy;
        // The default proxy belongs to the whole process, so it is put back before the reply is
        // judged. This one leads to a dead port: a request sent through it could not bring back
        // "here".
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1");
        var reply = Await(world, HttpRequest.Get(server.Address).Send());
        HttpClient.DefaultProxy = usual;
        Assert.Equal("here", reply.Text);
    }

    [Fact]
    public void A_component_takes_its_requests_along()
    {
        using var world = new TestWorld();
        using var silent = new TestServer([], answers: false);
        var owner = world.Add<SoundSource>();
        var sending = HttpRequest.Get(silent.Address).Send(owner.UntilDestroyed);
        owner.Object.Destroy();
        world.PlayUntil(() => sending.IsCompleted, "the end of the request");
        Assert.True(sending.IsCanceled);
    }

    [Fact]
    public async Task A_browser_that_comes_back_is_heard_once_with_its_values()
    {
        using var server = new OneRequestServer();
        // Started but not awaited yet, since it can only finish once the browser below has asked.
        var answering = server.Answer("<h1>Back to the game</h1>", TestContext.Current.CancellationToken);
        using var browser = new HttpClient();
        var page = await browser.GetStringAsync($"{server.Address}?code=a%2Fb+c&state=7&empty", TestContext.Current.CancellationToken);
        Assert.Equal("<h1>Back to the game</h1>", page);
        // "%2F" becomes a slash, "+" a space, and a name without "=" an empty text.
        Assert.Equal(new() { ["code"] = "a/b c", ["state"] = "7", ["empty"] = "" }, await answering);
        // The first server still holds its port, so a second one on it must fail.
        Assert.Throws<IOException>(() => new OneRequestServer(server.Port));
    }
}
