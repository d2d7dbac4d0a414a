using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Scene.Components;

/// <summary>
/// Detects a value that was lost and is resent behind a newer one. "Walks" arriving after "stands" would leave a figure walking on the
/// spot.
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
            // Neither is reliable alone: a new owner has a sequence of its own, and times are estimates.
            if (_newest.TryGetValue(subject, out var newest) && (short)(sequence - newest.Sequence) < 0 && info.Timestamp < newest.Time)
                return false;

            _newest[subject] = (sequence, info.Timestamp);
            return true;
        }
    }
}
