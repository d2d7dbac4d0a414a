using System.Collections.Concurrent;

namespace Quorrin.Servers.Master;

/// <summary>Lets somebody try a few times, then makes them wait. A machine whose clock is set back keeps nobody waiting longer.</summary>
/// <param name="refusal">What the player reads before the time to wait.</param>
internal sealed class TryLimit(MasterServer server, int tries, TimeSpan pause, string refusal = "Too many tries.")
{
    private const int ManyKeys = 10_000;

    private readonly ConcurrentDictionary<string, (int Count, TimeSpan Until)> _counts = [];

    /// <summary>Counts a try before it is made: a hundred at once get no further than a hundred in a row.</summary>
    public void Count(string key)
    {
        if (TryCount(key, out var wait)) return;

        var minutes = (int)Math.Ceiling(wait.TotalMinutes);
        throw Refusal.TooOften(minutes == 1 ? $"{refusal} Please wait 1 minute." : $"{refusal} Please wait {minutes} minutes.");
    }

    /// <summary>The same for a caller who is told in another way. False when it is one too many.</summary>
    public bool TryCount(string key) => TryCount(key, out _);

    /// <summary>Takes a try back that was honest.</summary>
    public void Forgive(string key) => _counts.AddOrUpdate(key, _ => default, (_, old) => (old.Count - 1, old.Until));

    private bool TryCount(string key, out TimeSpan wait)
    {
        var now = server.Uptime;
        if (_counts.Count > ManyKeys) Forget(now);

        var first = (Count: 1, Until: now + pause);
        var (count, until) = _counts.AddOrUpdate(key, first, (_, old) => old.Until < now ? first : (old.Count + 1, old.Until));
        wait = until - now;
        return count <= tries;
    }

    private void Forget(TimeSpan now)
    {
        foreach (var (key, (_, until)) in _counts)
            if (until < now) _counts.TryRemove(key, out _);
    }
}
