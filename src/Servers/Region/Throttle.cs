using Corvane.Netcode.Transport;

namespace Quorrin.Servers.Region;

/// <summary>
/// Thins out what is said again and again and needs to be heard only once. The first goes through; of those that follow within a pause the
/// last one goes at its end, so that nobody who asked stays without an answer.
/// </summary>
internal sealed class Throttle<TKey>(HostTimespan pause, Action<Player, Envelope> pass) where TKey : notnull
{
    private readonly Dictionary<TKey, (HostTimestamp Passed, Player Sender, Envelope? Waiting)> _recent = [];
    private readonly List<TKey> _due = [];

    public void Offer(TKey key, Player sender, in Envelope message)
    {
        if (_recent.TryGetValue(key, out var last)) _recent[key] = (last.Passed, sender, message.Copy());
        else Pass(key, sender, message);
    }

    public void PassDue()
    {
        var end = Host.Now - pause;
        foreach (var (key, last) in _recent)
            if (last.Passed <= end) _due.Add(key);

        foreach (var key in _due)
            if (_recent.Remove(key, out var last) && last.Waiting is { } message) Pass(key, last.Sender, message);
        _due.Clear();
    }

    private void Pass(TKey key, Player sender, in Envelope message)
    {
        _recent[key] = (Host.Now, sender, null);
        pass(sender, message);
    }
}
