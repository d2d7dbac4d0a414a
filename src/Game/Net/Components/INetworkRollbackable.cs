using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>
/// A networked component that can stand for a moment as it stood in the past, so that a server can check what a player saw.
/// </summary>
public interface INetworkRollbackable
{
    /// <summary>May come several times before the end.</summary>
    /// <param name="peer">Through whose eyes; null for the truth.</param>
    void OnNetworkRollbackBegin(HostTimestamp time, Peer? peer);

    /// <summary>Back to the present. May come without a beginning.</summary>
    void OnNetworkRollbackEnd();
}
