using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Quorrin.Engine;

/// <summary>
/// Waits on this machine's own address for exactly one page request, as a browser makes it at the end of a sign-in, and answers it.
/// </summary>
public sealed class OneRequestServer : IDisposable
{
    private const int MostBytes = 64 << 10;

    private readonly TcpListener _listener;

    /// <param name="port">0 takes a free one. One that is taken throws an <see cref="IOException"/>.</param>
    public OneRequestServer(int port = 0)
    {
        _listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            _listener.Start();
        }
        catch (SocketException error)
        {
            throw new IOException($"Port {port} on this machine is taken: {error.Message}", error);
        }
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;
    public string Address => $"http://127.0.0.1:{Port}/";

    /// <summary>Answers with the page and gives back the values in the address that was asked for.</summary>
    public async Task<Dictionary<string, string>> Answer(string page, CancellationToken token = default)
    {
        while (true)
        {
            using var client = await _listener.AcceptTcpClientAsync(token);
            var stream = client.GetStream();
            // Browsers open spare connections on which nothing ever comes.
            if (await ReadFirstLine(stream, token) is not { } line) continue;

            var body = Encoding.UTF8.GetBytes(page);
            var head =
                $"HTTP/1.1 200 OK\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n";
            await stream.WriteAsync(Encoding.ASCII.GetBytes(head), token);
            await stream.WriteAsync(body, token);
            return ReadValues(line);
        }
    }

    public void Dispose() => _listener.Stop();

    private static async Task<string?> ReadFirstLine(NetworkStream stream, CancellationToken token)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(token);
        limit.CancelAfter(TimeSpan.FromSeconds(5));
        var text = new StringBuilder();
        var piece = new byte[4096];
        try
        {
            while (text.Length < MostBytes)
            {
                var count = await stream.ReadAsync(piece, limit.Token);
                if (count == 0) return null;
                text.Append(Encoding.ASCII.GetString(piece, 0, count));
                var all = text.ToString();
                if (all.Contains("\r\n\r\n")) return all[..all.IndexOf('\r')];
            }
        }
        catch (Exception error) when (error is IOException || (error is OperationCanceledException && !token.IsCancellationRequested))
        {
        }

        return null;
    }

    private static Dictionary<string, string> ReadValues(string line)
    {
        var values = new Dictionary<string, string>();
        var parts = line.Split(' ');
        var query = parts.Length > 1 && parts[1].IndexOf('?') is >= 0 and var start ? parts[1][(start + 1)..] : "";
        foreach (var pair in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var halves = pair.Split('=', 2);
            values[Decode(halves[0])] = halves.Length > 1 ? Decode(halves[1]) : "";
        }

        return values;
    }

    private static string Decode(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));
}
