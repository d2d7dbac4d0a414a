using System.Net;
using System.Net.Sockets;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The content host on this machine, for games that want bundles and name no other.</summary>
internal static class LocalContentHost
{
    private const int UsualPort = 5211;

    /// <summary>Another one whenever the workshop has made something new.</summary>
    public static uint Version => (uint)new DateTimeOffset(File.GetLastWriteTimeUtc(GameModels.WorksFile)).ToUnixTimeSeconds();

    /// <summary>Completes with its address when it answers. An <see cref="IOException"/> says why there is none.</summary>
    public static async Task<string> Open()
    {
        var folder = Path.Combine(App.DataFolder, "Published");
        var published = File.GetLastWriteTimeUtc(Path.Combine(folder, AssetBundlesManager.ManifestBundle));
        if (published < File.GetLastWriteTimeUtc(GameModels.WorksFile)) BundlePublisher.Publish(GameModels.WorksFile, folder);

        // Bundles are remembered by their address, so it has to be the same at every start.
        var port = new Uri(await MasterServerAddress.Find()) is { IsLoopback: true } master ? master.Port + 1 : UsualPort;
        if (await IsTaken(port)) return $"http://127.0.0.1:{port}";

        return await ServerProcess.Start("content", "--port", $"{port}", "--files", folder);
    }

    // By the host of another game on this machine.
    private static async Task<bool> IsTaken(int port)
    {
        using var knock = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await knock.ConnectAsync(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
