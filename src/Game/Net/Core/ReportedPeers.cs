using System.Runtime.CompilerServices;
using Corvane.Netcode.Transport;

namespace Corvane.Scene.Core;

/// <summary>The peers whose bad messages are in the log already. Whoever sends one may send thousands, and connect again.</summary>
internal sealed class ReportedPeers
{
    private ConditionalWeakTable<Peer, object>? _peers;

    /// <summary>True once for each peer, while <see cref="NetworkManager.PeerLines"/> are left. On any thread.</summary>
    public bool IsFirst(Peer peer) =>
        LazyInitializer.EnsureInitialized(ref _peers).TryAdd(peer, this) && NetworkManager.PeerLines.TryTake();
}
