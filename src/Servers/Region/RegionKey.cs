using Corvane.Netcode.Crypto;

namespace Quorrin.Servers.Region;

/// <summary>
/// The key by which region servers prove to games that they are the right ones. Without one, games take their word for it.
/// </summary>
internal static class RegionKey
{
    private const string Name = "region_private_key";

    public static string? Find(DataFolder folder) => folder.FindSecret(Name);

    /// <summary>Prints the public half, for the games' settings. The first call makes the key.</summary>
    public static void Print(StartOptions options)
    {
        var folder = DataFolder.From(options);
        options.RefuseOthers();

        using var key = new CryptoRSA();
        key.ImportPrivateKey(folder.Secret(Name, key.ExportPrivateKey));
        Console.WriteLine(key.ExportPublicKey());
    }
}
