using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Servers.Master;

/// <summary>Ids of records: 24 hexadecimal digits.</summary>
internal static class Ids
{
    private const int Digits = 24;

    public static string New() => RandomNumberGenerator.GetHexString(Digits, lowercase: true);

    /// <summary>The same id for the same text, on every server.</summary>
    public static string Of(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..Digits];
}
