using System.Net;
using System.Net.Sockets;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The content host on this machine, for games that want bundles and name no other.</summary>
internal static class LocalContentHost
{
    private const int DefaultPort = 5211;

    private static string Folder => Path.Combine(App.DataFolder, "Published");

    /// <summary>Another one whenever the workshop has made something new.</summary>
    public static uint Version => (uint)new DateTimeOffset(File.GetLastWriteTimeUtc(GameModels.WorksFile)).ToUnixTimeSeconds();

    /// <summary>Completes with its address when it answers. An <see cref="IOException"/> says why there is none.</summary>
    /// <param name="platformPath">Where on the host the bundles are looked for.</param>
    public static async Task<string> Open(string platformPath)
    {
        var bundles = Path.Join(Folder, platformPath);
        var published = File.GetLastWriteTimeUtc(Path.Combine(bundles, AssetBundlesManager.ManifestBundle));
        if (published < File.GetLastWriteTimeUtc(GameModels.WorksFile)) BundlePublisher.Publish(GameModels.WorksFile, bundles);
        return await Start();
    }

    private static async Task<string> Start()
    {
        // Bundles are remembered by their address, so it has to be the same at every start.
        var port = new Uri(await MasterServerAddress.Find()) is { IsLoopback: true } master ? master.Port + 1 : DefaultPort;
        var others = $"http://127.0.0.1:{port}";
        if (await IsTaken(port)) return others;

        try
        {
            return await ServerProcess.Start("content", "--port", $"{port}", "--files", Folder);
        }
        catch (IOException)
        {
            // Two games that start together both find the port free.
            if (await IsTaken(port)) return others;

            throw;
        }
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
