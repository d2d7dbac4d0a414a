using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Quorrin.Engine;

/// <summary>
/// What came back. <see cref="Status"/> is 0 when nothing did. <see cref="Error"/> is empty when all went well, else the status line of a
/// reply of 400 or above, or what went wrong on the way.
/// </summary>
public sealed record HttpReply(int Status, byte[] Bytes, string Error)
{
    public bool IsOk => Error == "";
    public string Text => Encoding.UTF8.GetString(Bytes);
}

/// <summary>One question to a server. It leaves within the call of <see cref="Send"/>.</summary>
public sealed class HttpRequest(string method, string address)
{
    private const long MostBytes = 256 << 20;

    internal static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        UseCookies = false,
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        ConnectTimeout = TimeSpan.FromSeconds(5),
        Proxy = new ProxyForOthers(),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly List<(string Name, string Value)> _headers = [];

    /// <summary>Sent as it is.</summary>
    public byte[] Body { get; init; } = [];

    /// <summary>Gives up after so many seconds; 0 waits as long as the server does.</summary>
    public double LimitSeconds { get; init; }

    /// <summary>A longer reply is a failure, and is not read to its end.</summary>
    public long LimitBytes { get; init; } = MostBytes;

    public static HttpRequest Get(string address) => new("GET", address);
    public static HttpRequest Post(string address, string body = "") => new("POST", address) { Body = Encoding.UTF8.GetBytes(body) };

    /// <summary>Adds a header without a look at its value.</summary>
    public HttpRequest With(string header, string value)
    {
        _headers.Add((header, value));
        return this;
    }

    /// <summary>
    /// Completes once, in a later frame on the main thread, also when it fails. Only a cancelled token throws, an
    /// <see cref="OperationCanceledException"/>, and aborts the exchange.
    /// </summary>
    public async Task<HttpReply> Send(CancellationToken token = default)
    {
        var exchange = Exchange(token);
        if (App.IsQuitting) ShutdownTasks.Add(exchange);

        var reply = await exchange.ConfigureAwait(false);
        await Wait.NextFrame(token);
        return reply;
    }

    private async Task<HttpReply> Exchange(CancellationToken token)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(token);
        if (LimitSeconds > 0) limit.CancelAfter(TimeSpan.FromSeconds(LimitSeconds));
        try
        {
            using var message = BuildMessage();
            using var reply = await Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, limit.Token)
                .ConfigureAwait(false);
            await reply.Content.LoadIntoBufferAsync(LimitBytes, limit.Token).ConfigureAwait(false);
            var bytes = await reply.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false);
            var status = (int)reply.StatusCode;
            return new HttpReply(status, bytes, status < 400 ? "" : $"HTTP/{reply.Version} {status} {reply.ReasonPhrase}");
        }
        catch (OperationCanceledException)
        {
            return new HttpReply(
                0, [], token.IsCancellationRequested ? "The request was cancelled." : $"No answer within {LimitSeconds} seconds.");
        }
        catch (Exception error) when (error is HttpRequestException or IOException or InvalidOperationException or UriFormatException)
        {
            return new HttpReply(0, [], error.Message);
        }
    }

    private HttpRequestMessage BuildMessage()
    {
        // Some servers want a content type with GET too, and that exists only on a content, be it empty.
        var message = new HttpRequestMessage(new HttpMethod(method), address) { Content = new ByteArrayContent(Body) };
        foreach (var (name, value) in _headers)
        {
            HttpHeaders headers = name.StartsWith("Content-", StringComparison.OrdinalIgnoreCase)
                ? message.Content.Headers
                : message.Headers;
            headers.TryAddWithoutValidation(name, value);
        }

        return message;
    }

    /// <summary>The proxy of the settings, but not for what runs on this very machine: it would look for that on its own.</summary>
    private sealed class ProxyForOthers : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => HttpClient.DefaultProxy.Credentials;
            set => HttpClient.DefaultProxy.Credentials = value;
        }

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);
        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
