using Combat;
using Corvane.Netcode.Transport;

namespace KorvelEngine.Multiplayer;

/// <summary>What <see cref="NetworkPlayerManager"/> does differently offline, on the server and on a client.</summary>
public interface INetworkPlayerManagerBehaviour
{
    NetworkPlayerManager Context { get; }

    void SpawnPlayer();
    void SpawnAI();

    /// <summary>On a thread of the network, as is the next.</summary>
    void OnNetworkConnect(Peer peer);

    void OnNetworkDisconnect(Peer peer);
    void OnPlayerDead(Fighter character);

    /// <summary>Somebody has won, a player or the computer.</summary>
    void OnMatchEnd() { }

    /// <summary>On the main thread.</summary>
    void OnMessage(Peer peer, MemberMessage message);
}
