using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace KorvelEngine.Game;

/// <summary>
/// The master server's word that an account has this name, which a room can check without asking and without seeing a session token. It is
/// signed with the token that the two servers share.
/// </summary>
public static class RoomTicket
{
    // Far longer than a search, since the clocks of two machines may differ.
    private static readonly TimeSpan s_life = TimeSpan.FromHours(1);

    public static string Issue(string serverToken, string accountId, string name, DateTime now) =>
        Sign(serverToken, accountId, name, new DateTimeOffset(now + s_life, TimeSpan.Zero).ToUnixTimeSeconds());

    public static bool IsValid(string? ticket, string? serverToken, string? accountId, string? name, DateTime now)
    {
        if (ticket == null || string.IsNullOrEmpty(serverToken) || accountId == null || name == null) return false;
        if (!long.TryParse(ticket.Split('.')[0], out var end) || end < new DateTimeOffset(now, TimeSpan.Zero).ToUnixTimeSeconds())
            return false;

        return CryptographicOperations.FixedTimeEquals(
            Encoding.UTF8.GetBytes(ticket), Encoding.UTF8.GetBytes(Sign(serverToken, accountId, name, end)));
    }

    private static string Sign(string serverToken, string accountId, string name, long end)
    {
        var claim = Encoding.UTF8.GetBytes($"room ticket {end} {accountId.Length} {accountId} {name}");
        return $"{end}.{Base64Url.EncodeToString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(serverToken), claim))}";
    }
}
