using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Quorrin.Servers;

/// <summary>What the servers that speak HTTP share: opening the port, saying so, and ending with the game that started them.</summary>
internal static class WebServer
{
    private const int LargestRequest = 16 * 1024 * 1024;   // a whole island of changed cells takes about 3 MB

    /// <summary>A web application with nothing but a port: everything else would cost time at the start.</summary>
    public static WebApplication Create(IPAddress address, int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = LargestRequest;
            kestrel.Listen(address, port);
        });
        builder.Services.Configure<HostOptions>(host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        return builder.Build();
    }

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
        Console.WriteLine($"{job} listens on {application.Urls.First()}");
        _ = games.AllGone.ContinueWith(_ => application.Lifetime.StopApplication(), TaskScheduler.Default);
        await application.WaitForShutdownAsync();
    }
}
