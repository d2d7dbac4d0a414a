using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The content host on this machine, for the event banners, and for games that want bundles and name no other.</summary>
internal static class LocalContentHost
{
    private const int DefaultPort = 5211;
    private const string BannerManifest = "images-manifest";

    private static string Folder => Path.Combine(App.DataFolder, "Published");
    private static string BannerFolder => Path.Combine(Folder, "Event Images");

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

    /// <summary>
    /// Completes with the address of the banners' manifest, in that language if there is one. Fails like <see cref="Open"/>.
    /// </summary>
    public static async Task<string> OpenBanners(string language)
    {
        var host = await Start();
        var translated = $"{BannerManifest}_{language}.json";
        return $"{host}/Event+Images/{(File.Exists(Path.Combine(BannerFolder, translated)) ? translated : $"{BannerManifest}.json")}";
    }

    private static async Task<string> Start()
    {
        var banners = BannerFolder;
        await Task.Run(() => PublishBanners(banners));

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

    private static void PublishBanners(string folder)
    {
        using var works = ZipFile.OpenRead(GameModels.WorksFile);
        Directory.CreateDirectory(folder);
        foreach (var file in works.Entries.Where(file => file.Name.StartsWith(BannerManifest) || file.Name.StartsWith("banner_")))
            file.ExtractToFile(Path.Combine(folder, file.Name), overwrite: true);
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
