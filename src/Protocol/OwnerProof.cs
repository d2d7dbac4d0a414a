using System.Security.Cryptography;
using System.Text;

namespace KorvelEngine.Game;

/// <summary>
/// Shows a server that a game belongs to whoever runs it, since nobody else can read its secrets. An address of this machine shows nothing:
/// through a tunnel or a proxy, all players come from there.
/// </summary>
public static class OwnerProof
{
    /// <summary>In the server's data folder.</summary>
    public const string Secret = "dev_token";

    /// <param name="secret">What that file holds.</param>
    /// <param name="state">The text by which the game knows its own sign-in again.</param>
    public static string Make(string secret, string state) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes($"sign-in {state}")));

    public static bool Matches(string? proof, string secret, string? state) => CryptographicOperations.FixedTimeEquals(
        Encoding.UTF8.GetBytes(proof ?? ""), Encoding.UTF8.GetBytes(Make(secret, state ?? "")));
}
