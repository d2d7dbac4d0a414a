using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.HttpOverrides;

namespace Quorrin.Servers;

/// <summary>What the servers that speak HTTP share: opening the port, saying so, and ending with the game that started them.</summary>
internal static class WebServer
{
    private const int LargestRequest = 6 * 1024 * 1024;   // a whole island of changed cells takes about 3 MB

    /// <summary>A web application with nothing but a port: everything else would cost time at the start.</summary>
    public static WebApplication Create(IPAddress address, int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = LargestRequest;
            kestrel.Listen(address, port);

            // Programs on this machine look here and nowhere else.
            if (port != 0 && !IPAddress.IsLoopback(address) && !address.Equals(IPAddress.Any) && !address.Equals(IPAddress.IPv6Any))
                kestrel.Listen(IPAddress.Loopback, port);
        });
        builder.Services.Configure<HostOptions>(host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        return builder.Build();
    }

    /// <summary>Requests from these addresses count as coming from whom their X-Forwarded-For names.</summary>
    public static void TrustProxies(WebApplication application, IReadOnlyList<IPAddress> proxies)
    {
        if (proxies.Count == 0) return;

        var options = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor, ForwardLimit = proxies.Count };
        options.KnownIPNetworks.Clear();
        options.KnownProxies.Clear();
        foreach (var proxy in proxies) options.KnownProxies.Add(proxy);
        application.UseForwardedHeaders(options);
    }

    /// <summary>Whether a program on this machine asks. A proxy on this machine, trusted or not, speaks for somebody else.</summary>
    public static bool IsLocal(HttpContext http) =>
        http.Connection.RemoteIpAddress is { } caller && IPAddress.IsLoopback(caller)
        && !http.Request.Headers.ContainsKey(ForwardedHeadersDefaults.XForwardedForHeaderName)
        && !http.Request.Headers.ContainsKey(ForwardedHeadersDefaults.XOriginalForHeaderName);

    /// <summary>
    /// Whether whoever asks finds the servers of this machine at 127.0.0.1. Behind a trusted proxy, that is whom the proxy names.
    /// </summary>
    public static bool IsSameMachine(HttpContext http)
    {
        // What is left here comes from a proxy that nobody trusts.
        var headers = http.Request.Headers;
        if (headers.ContainsKey(ForwardedHeadersDefaults.XForwardedForHeaderName)) return false;

        // A connection from an address to itself leaves no machine.
        if (http.Connection.RemoteIpAddress is not { } caller) return false;
        if (caller.Equals(http.Connection.LocalIpAddress)) return true;

        // To a proxy on another machine, 127.0.0.1 is that one.
        string? proxy = headers[ForwardedHeadersDefaults.XOriginalForHeaderName];
        return IPAddress.IsLoopback(caller)
            && (proxy == null || IPEndPoint.TryParse(proxy, out var sender) && IPAddress.IsLoopback(sender.Address));
    }

    /// <summary>
    /// Refuses what a web page sends, since any page can reach the servers of the machine that it is shown on. Browsers name the page, and
    /// one whose own name leads to this machine gives itself away by that name.
    /// </summary>
    /// <param name="application">The server.</param>
    /// <param name="hasName">Whether games reach it by a name of its own.</param>
    public static void RefusePages(WebApplication application, bool hasName) => application.Use((http, next) =>
    {
        var host = http.Request.Host.Host.Trim('[', ']');
        var isNamedRight = hasName || host == "localhost" || IPAddress.TryParse(host, out _);
        return isNamedRight && http.Request.Headers.Origin.Count == 0
            ? next(http)
            : Master.JsonApi.WriteErrorAsync(http, StatusCodes.Status403Forbidden, "Web pages cannot talk to this server.");
    });

    public static async Task StartAsync(WebApplication application)
    {
        try
        {
            await application.StartAsync();
        }
        catch (IOException error) when (error.InnerException is AddressInUseException)
        {
            throw new StartRefusedException(error.Message + " Stop the other program, or choose another port with --port.");
        }
    }

    /// <summary>Says where the server listens, in one line that the game waits for, and serves until it is stopped.</summary>
    public static async Task ServeAsync(WebApplication application, string job, Games games)
    {
        Console.WriteLine($"{job}{ConsoleLines.Listens}{application.Urls.First()}");
        _ = games.AllGone.ContinueWith(_ => application.Lifetime.StopApplication(), TaskScheduler.Default);

        using var terminal = ClosedTerminal.Watch(() =>
        {
            // The game in the same window still saves, and may ask for something.
            if (!games.IsOwned) application.Lifetime.StopApplication();
        });
        await application.WaitForShutdownAsync();
    }
}
