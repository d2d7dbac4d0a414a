using Corvane.Netcode.Transport;

namespace Corvane.Netcode.Messages;

/// <summary>How much of something one player may use: a steady amount each second, of which some can be saved up.</summary>
public sealed class RateLimit(double perSecond, double mostSaved)
{
    private double _used;
    private HostTimestamp _lastUse;

    public bool TryUse(double amount, HostTimestamp now)
    {
        _used = Math.Max(0, _used - (now - _lastUse).Seconds * perSecond);
        _lastUse = now;
        if (_used + amount > mostSaved) return false;

        _used += amount;
        return true;
    }
}
