/*
 * Runs a small HTTP server for the request tests. The constructor starts listening and leaves
 * Serve running, which notes each request in turn, then answers it or leaves it open, until
 * Dispose closes the listener.
 */
using System.Net;
using System.Text;

namespace Quorrin.Engine.Tests;

/// <summary>A web server on this machine that notes what it is asked and always answers the same.</summary>
internal sealed class TestServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public TestServer(byte[] answer, int status = 200, bool answers = true)
    {
        _listener.Prefixes.Add(Address);
        _listener.Start();
        // Serve runs up to its first await before the constructor returns.
        _ = Serve(answer, status, answers);
    }

    /// <summary>
    /// Set by an initializer, so it is ready when the constructor registers it, and the port stays
    /// the same.
    /// </summary>
    public string Address { get; } = $"http://127.0.0.1:{FreePorts.Find()}/";

    /// <summary>Method, path, headers and body of each request.</summary>
    public List<(string Line, WebHeaderCollection Headers, string Body)> Requests { get; } = [];

    /// <summary>
    /// Closing makes the waiting GetContextAsync throw, which is how the loop in Serve ends.
    /// </summary>
    public void Dispose() => _listener.Close();

    private async Task Serve(byte[] answer, int status, bool answers)
    {
        try
        {
            while (true)
            {
                var context = await _listener.GetContextAsync().ConfigureAwait(false);
                var body = await new StreamReader(context.Request.InputStream, Encoding.UTF8).ReadToEndAsync().ConfigureAwait(false);
                Requests.Add(
                    ($"{context.Request.HttpMethod} {context.Request.RawUrl}", (WebHeaderCollection)context.Request.Headers, body));
                // The response is never closed, so the client goes on waiting while the loop takes
                // the next request.
                if (!answers) continue;

                context.Response.StatusCode = status;
                context.Response.ContentLength64 = answer.Length;
                await context.Response.OutputStream.WriteAsync(answer).ConfigureAwait(false);
                context.Response.Close();
            }
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException)
        {
            // The test is over.
        }
    }
}
