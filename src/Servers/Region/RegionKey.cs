using Corvane.Netcode.Crypto;

namespace Quorrin.Servers.Region;

/// <summary>
/// The key by which region servers prove to games that they are the right ones. The first that needs it makes it.
/// </summary>
internal static class RegionKey
{
    private const string Name = "region_private_key";

    public static string Read(DataFolder folder) => folder.Secret(Name, Make);

    /// <summary>The half that games get.</summary>
    public static string ReadPublic(DataFolder folder)
    {
        using var key = new CryptoRSA();
        key.ImportPrivateKey(Read(folder));
        return key.ExportPublicKey();
    }

    /// <summary>For the games' settings.</summary>
    public static void Print(StartOptions options)
    {
        var folder = DataFolder.From(options);
        options.RefuseOthers();

        Console.WriteLine(ReadPublic(folder));
    }

    private static string Make()
    {
        using var key = new CryptoRSA();
        return key.ExportPrivateKey();
    }
}
