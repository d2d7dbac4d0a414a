using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Engine;

/// <summary>
/// Bundles from a server, kept in the player's data folder by address and version: the same version is not asked for again.
/// </summary>
public static class BundleCache
{
    private static string Folder => Path.Combine(App.DataFolder, "Bundles");

    /// <summary>It was downloaded and checked to the end. A game that ends in between has to check it at its next start.</summary>
    public static bool HasPassed(string address, uint version) =>
        File.Exists(PathOf(address, version)) && File.Exists(MarkOf(address, version));

    public static void NotePassed(string address, uint version) => File.WriteAllBytes(MarkOf(address, version), []);

    /// <summary>For a bundle that turned out to be broken: the next try asks the server again, and checks what comes.</summary>
    public static void Forget(string address, uint version)
    {
        File.Delete(MarkOf(address, version));
        File.Delete(PathOf(address, version));
    }

    /// <summary>
    /// Reports from 0 to 1. A server that fails throws an <see cref="IOException"/>, a broken bundle an <see cref="InvalidDataException"/>.
    /// </summary>
    public static async Task<Bundle> Get(string address, uint version, IProgress<float>? progress = null, CancellationToken token = default)
    {
        var path = PathOf(address, version);
        if (!File.Exists(path))
        {
            await Download.ToFile(address, path, progress, token);
            DropOldVersions(NameOf(address), path);
        }

        if (progress != null) progress.Report(1);
        try
        {
            return await Bundle.OpenAsync(path);
        }
        catch (InvalidDataException)
        {
            Forget(address, version);
            throw;
        }
    }

    private static string PathOf(string address, uint version) => Path.Combine(Folder, $"{NameOf(address)}-{version}.zip");

    private static string MarkOf(string address, uint version) => PathOf(address, version) + ".passed";
    private static string NameOf(string address) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address)))[..24];

    private static void DropOldVersions(string name, string kept)
    {
        foreach (var old in Directory.GetFiles(Folder, $"{name}-*"))
            if (old != kept) File.Delete(old);
    }
}
