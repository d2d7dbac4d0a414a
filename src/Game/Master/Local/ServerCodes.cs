using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace KorvelEngine.Game;

/// <summary>
/// The codes for players of the master server that this game has started itself. They come over its console, which only this game reads.
/// </summary>
internal static partial class ServerCodes
{
    // The line and the server's answer come by different ways.
    private static readonly TimeSpan s_longestWait = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(50);

    private static readonly ConcurrentDictionary<string, string> s_codes = [];

    /// <param name="line">As <see cref="ConsoleLines.Code"/> shows it.</param>
    public static void Keep(string line)
    {
        if (CodeLine().Match(line) is { Success: true, Groups: var parts })
            s_codes[KeyOf(parts["email"].Value, parts["purpose"].Value)] = parts["code"].Value;
    }

    /// <summary>The code that was just asked for, once. Null when no account has that address.</summary>
    public static async Task<string?> Take(string email, string purpose)
    {
        var key = KeyOf(email.Trim(), purpose);
        for (var waited = TimeSpan.Zero; waited < s_longestWait; waited += s_pause)
        {
            if (s_codes.TryRemove(key, out var code)) return code;
            await Task.Delay(s_pause);
        }

        return null;
    }

    private static string KeyOf(string email, string purpose) => $"{email} {purpose}".ToLowerInvariant();

    [GeneratedRegex(@$"^{ConsoleLines.Code}(?<email>\S+) \(.*\) to (?<purpose>.*): (?<code>\d+)$")]
    private static partial Regex CodeLine();
}
