using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Scene.Components;

/// <summary>
/// Knows a value that was lost and comes again behind a newer one. "Walks" arriving after "stands" would keep a figure treading on the
/// spot for good.
/// </summary>
internal sealed class LateMessageFilter
{
    private readonly Dictionary<int, (ushort Sequence, HostTimestamp Time)> _newest = [];

    /// <summary>Remembers a message as the newest about its subject. False when it comes too late for that. On any thread.</summary>
    /// <param name="subject">Which value the message is about.</param>
    public bool TryAccept(int subject, Reader message, in MessageReceived info)
    {
        var sequence = NetworkManager.SequenceOf(message);
        lock (_newest)
        {
            // Each alone may mislead: a new owner counts from elsewhere, and times are only estimated.
            if (_newest.TryGetValue(subject, out var newest) && (short)(sequence - newest.Sequence) < 0 && info.Timestamp < newest.Time)
                return false;

            _newest[subject] = (sequence, info.Timestamp);
            return true;
        }
    }
}
