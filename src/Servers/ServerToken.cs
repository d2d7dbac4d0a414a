using System.Buffers.Text;
using System.Security.Cryptography;

namespace Quorrin.Servers;

/// <summary>The secret by which the game's own servers know each other.</summary>
internal static class ServerToken
{
    private const int Parts = 3;
    private const int BytesInPart = 45;

    public static string Read(DataFolder folder) => folder.Secret(OwnerProof.Secret, Make);

    private static string Make()
    {
        var parts = Enumerable.Range(0, Parts).Select(_ => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(BytesInPart)));
        return string.Join('.', parts);
    }
}
