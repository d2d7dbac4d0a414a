using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>A component that wants to know whether this machine owns its object.</summary>
public interface INetworkAuthoritative
{
    /// <summary>On the main thread.</summary>
    /// <param name="timestamp">Since when.</param>
    void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp);
}
