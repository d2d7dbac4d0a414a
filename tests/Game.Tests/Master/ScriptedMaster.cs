using System.Collections.Concurrent;
using System.Net;
using System.Text;

namespace Quorrin.Game.Tests.Master;

/// <summary>A master server whose replies, and their time, are set by the test. Any other request stays open.</summary>
internal sealed class ScriptedMaster : IDisposable
{
    public readonly ConcurrentQueue<string> Asked = new();

    private readonly HttpListener _listener = new();
    private readonly ConcurrentDictionary<string, (int Status, Func<string, Task<string>> Reply)> _answers = [];

    public ScriptedMaster()
    {
        var address = $"http://127.0.0.1:{FreePorts.Find()}";
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", address);
        KorvelEngine.TestHooks.LimitsRequests = false;
        _listener.Prefixes.Add(address + "/");
        _listener.Start();
        _ = Task.Run(Serve);
    }

    public void Answer(string path, int status, string body, Task? when = null) =>
        _answers[path] = (status, _ => (when ?? Task.CompletedTask).ContinueWith(_ => body, TaskScheduler.Default));

    /// <param name="reply">Gets the body of the request, on another thread.</param>
    public void Answer(string path, Func<string, Task<string>> reply) => _answers[path] = (200, reply);

    public void Dispose()
    {
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", null);
        _listener.Close();
    }

    private async Task Serve()
    {
        while (_listener.IsListening) _ = Reply(await _listener.GetContextAsync());
    }

    private async Task Reply(HttpListenerContext call)
    {
        var body = await new StreamReader(call.Request.InputStream).ReadToEndAsync();
        // Chosen first: as soon as a test sees the request, it may set the answer to the next one.
        var isKnown = _answers.TryGetValue(call.Request.RawUrl!.Replace("/v1/client", ""), out var answer);
        Asked.Enqueue($"{call.Request.HttpMethod} {call.Request.RawUrl} [{call.Request.Headers["Authorization"]}] {body}");
        if (!isKnown) return;

        var (status, reply) = answer;
        var text = await reply(body);
        call.Response.StatusCode = status;
        call.Response.OutputStream.Write(Encoding.UTF8.GetBytes(text));
        call.Response.Close();
    }
}
