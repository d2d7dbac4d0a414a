using System.IO.Compression;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Packs the workshop's works into the folder that a content host hands out: a few bundles, and the list of them.</summary>
public static class BundlePublisher
{
    // Small enough for the counter to move on a slow line.
    private const long BundleBytes = 8 << 20;

    public static void Publish(string works, string folder)
    {
        using var source = ZipFile.OpenRead(works);
        var names = new List<string>();
        foreach (var files in Split(source.Entries))
        {
            names.Add($"works-{names.Count + 1}");
            Pack(Path.Combine(folder, names[^1]), bundle => files.ForEach(file => Copy(file, bundle)));
        }

        // Last, so that it never names a bundle that is not there.
        Pack(Path.Combine(folder, AssetBundlesManager.ManifestBundle), bundle =>
        {
            using var list = bundle.CreateEntry(AssetBundlesManager.ManifestFile).Open();
            list.Write(Json.WriteBytes(new BundleManifest { bundles = [.. names] }));
        });
    }

    private static IEnumerable<List<ZipArchiveEntry>> Split(IEnumerable<ZipArchiveEntry> files)
    {
        var before = 0L;
        return files.GroupBy(file => (before += file.Length) / BundleBytes).Select(group => group.ToList());
    }

    private static void Pack(string path, Action<ZipArchive> fill) => Files.Replace(path, file =>
    {
        using var bundle = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true);
        fill(bundle);
    });

    private static void Copy(ZipArchiveEntry file, ZipArchive bundle)
    {
        using var from = file.Open();
        using var to = bundle.CreateEntry(file.FullName, CompressionLevel.Fastest).Open();
        from.CopyTo(to);
    }
}
