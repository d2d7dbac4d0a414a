using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>A networked component whose past state can be restored for a moment, so that a server can check what a player saw.</summary>
public interface INetworkRollbackable
{
    /// <summary>May come several times before the end.</summary>
    /// <param name="peer">The peer whose view is restored; null for the true state.</param>
    void OnNetworkRollbackBegin(HostTimestamp time, Peer? peer);

    /// <summary>Restores the present state. May be called without a begin.</summary>
    void OnNetworkRollbackEnd();
}
