/*
 * Answers requests for banner files from memory, after unpacking them from works.zip. Map
 * registers one instance for the route, and its first request makes Read load the matching
 * entries, keyed by file name without folder. AnswerAsync then looks names up in that dictionary
 * only, so a request never reaches the disk by its own path.
 */
using System.IO.Compression;

namespace Quorrin.Servers.Master;

/// <summary>Hands out the event banners, their manifest and the page behind them, which lie among the works of the game.</summary>
internal sealed class EventBanners
{
    private const string Manifest = "images-manifest";

    // Beside this program when the game is packed, among the game's own files when it was just built.
    private static readonly string[] s_places = ["works.zip", Path.Combine("..", "..", "Game", "release", "works.zip")];

    private static readonly Dictionary<string, string> s_types = new()
    {
        [".json"] = "application/json",
        [".png"] = "image/png",
        [".html"] = "text/html; charset=utf-8",
    };

    /// <summary>
    /// Read runs once. If no archive is found, the dictionary stays empty, and names are refused as
    /// unknown until the next start.
    /// </summary>
    private readonly Lazy<Dictionary<string, byte[]>> _files = new(Read);

    public static void Map(Routes routes)
    {
        var banners = new EventBanners();
        routes.Add("GET", ClientPaths.Root + ClientPaths.Banners, banners.AnswerAsync);
    }

    private async Task AnswerAsync(HttpContext http)
    {
        var name = Routes.RestOf(http);
        var translated = $"{Manifest}_{http.Request.Query["language"]}.json";
        // A language without a manifest of its own gets the general one.
        if (name == $"{Manifest}.json" && _files.Value.ContainsKey(translated)) name = translated;
        if (!_files.Value.TryGetValue(name, out var file))
        {
            await Routes.RefuseUnknownAsync(http);
            return;
        }

        // The lookup cannot fail, because IsBanner admits only entries whose ending is in s_types.
        http.Response.ContentType = s_types[Path.GetExtension(name)];
        http.Response.ContentLength = file.Length;
        await http.Response.Body.WriteAsync(file, http.RequestAborted);
    }

    private static Dictionary<string, byte[]> Read()
    {
        var works = s_places.Select(place => Path.Combine(AppContext.BaseDirectory, place)).FirstOrDefault(File.Exists);
        if (works == null) return [];

        using var archive = ZipFile.OpenRead(works);
        // Two matching entries of the same name in different folders would make ToDictionary
        // throw.
        return archive.Entries.Where(IsBanner).ToDictionary(entry => entry.Name, ReadEntry);
    }

    private static bool IsBanner(ZipArchiveEntry entry) =>
        (entry.Name.StartsWith(Manifest, StringComparison.Ordinal) || entry.Name.StartsWith("banner_", StringComparison.Ordinal))
        && s_types.ContainsKey(Path.GetExtension(entry.Name));

    private static byte[] ReadEntry(ZipArchiveEntry entry)
    {
        using var content = entry.Open();
        using var copy = new MemoryStream();
        content.CopyTo(copy);
        return copy.ToArray();
    }
}
