using Corvane.Netcode.Transport;

namespace Quorrin.Servers.Region;

/// <summary>
/// Limits how often messages with the same key are forwarded. The first one goes at once; of those that follow within the pause only the
/// last one does, at its end, so that nobody who asked stays without an answer.
/// </summary>
internal sealed class Throttle<TKey>(HostTimespan pause, Action<Player, Envelope> forward) where TKey : notnull
{
    private readonly Dictionary<TKey, (HostTimestamp ForwardedAt, Player Sender, Envelope? Waiting)> _recent = [];
    private readonly List<TKey> _due = [];

    public void Offer(TKey key, Player sender, in Envelope message)
    {
        if (_recent.TryGetValue(key, out var last)) _recent[key] = (last.ForwardedAt, sender, message.Copy());
        else Forward(key, sender, message);
    }

    public void ForwardDue()
    {
        var end = Host.Now - pause;
        foreach (var (key, last) in _recent)
            if (last.ForwardedAt <= end) _due.Add(key);

        foreach (var key in _due)
            if (_recent.Remove(key, out var last) && last.Waiting is { } message) Forward(key, last.Sender, message);
        _due.Clear();
    }

    private void Forward(TKey key, Player sender, in Envelope message)
    {
        _recent[key] = (Host.Now, sender, null);
        forward(sender, message);
    }
}
