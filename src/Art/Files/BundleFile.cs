using System.IO.Compression;
using System.Text.Json;

namespace Quorrin.Art.Files;

/// <summary>
/// Packs the finished works. In the bundle each goes by its own name, without the folder of its family; families.json tells which models
/// belong together.
/// </summary>
internal static class BundleFile
{
    public static void Pack(string folder, string bundle)
    {
        var packed = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        File.Delete(bundle + ".new");   // left by a run that failed
        using (var archive = ZipFile.Open(bundle + ".new", ZipArchiveMode.Create))
        {
            foreach (var family in Directory.GetDirectories(folder).Order(StringComparer.Ordinal))
                foreach (var file in Directory.GetFiles(family).Order(StringComparer.Ordinal))
                {
                    var name = Path.GetFileName(file);
                    if (!packed.TryAdd(name, file))
                        throw new ArgumentException($"'{name}' stands in two families, {packed[name]} and {file}. Rename one.");

                    // Packing samples takes a second and saves a tenth.
                    var isSound = name.EndsWith(".wav") || name.EndsWith(".ogg");
                    archive.CreateEntryFromFile(file, name, isSound ? CompressionLevel.NoCompression : CompressionLevel.Fastest);
                }

            using var index = archive.CreateEntry("families.json").Open();
            JsonSerializer.Serialize(index, packed.Values.Where(file => file.EndsWith(".glb"))
                .GroupBy(file => Path.GetFileName(Path.GetDirectoryName(file))!, Path.GetFileNameWithoutExtension)
                .ToDictionary(family => family.Key));
        }

        File.Move(bundle + ".new", bundle, true);
    }
}
