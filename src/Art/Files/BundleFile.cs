using System.IO.Compression;

namespace Quorrin.Art.Files;

/// <summary>Packs the finished works. In the bundle each goes by its own name, without the folder of its family.</summary>
internal static class BundleFile
{
    public static void Pack(string folder, string bundle)
    {
        var packed = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        using (var archive = ZipFile.Open(bundle + ".new", ZipArchiveMode.Create))
        {
            foreach (var family in Directory.GetDirectories(folder).Order(StringComparer.Ordinal))
                foreach (var file in Directory.GetFiles(family).Order(StringComparer.Ordinal))
                {
                    var name = Path.GetFileName(file);
                    if (!packed.TryAdd(name, file)) throw new ArgumentException($"'{name}' stands in two families, {packed[name]} and {file}. Rename one.");

                    // Packing samples takes a second and saves a tenth.
                    archive.CreateEntryFromFile(file, name, name.EndsWith(".wav") ? CompressionLevel.NoCompression : CompressionLevel.Fastest);
                }
        }

        File.Move(bundle + ".new", bundle, true);
    }
}
