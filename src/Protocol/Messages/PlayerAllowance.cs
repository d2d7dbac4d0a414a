using Corvane.Netcode.Transport;

namespace Corvane.Netcode.Messages;

/// <summary>
/// How much a server hears of one player. A game that plays sends a quarter of this; at its start it asks each object in the world a few
/// questions at once.
/// </summary>
/// <param name="mostSavedBytes">For that start; it depends on how much there is to ask.</param>
public sealed class PlayerAllowance(int mostSavedBytes)
{
    private readonly RateLimit _messages = new(perSecond: 400, mostSaved: 6000);
    private readonly RateLimit _bytes = new(perSecond: 32 * 1024, mostSaved: mostSavedBytes);

    /// <summary>For one thread at a time.</summary>
    public bool TryUse(int bytes, HostTimestamp now) => _messages.TryUse(1, now) && _bytes.TryUse(bytes, now);
}
