using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Sends each region server the player's token. Until then the server ignores the player.</summary>
public class NetcodePlayerAuthenticator : NetworkComponent
{
    // A server that answers just as the scene changes finds no authenticator; receiving the token twice does no harm.
    public override void OnNetworkRegister()
    {
        foreach (var peer in GetNetworkPeers()) OnNetworkConnect(peer);
    }

    public override void OnNetworkConnect(Peer peer) => Run(() => SendAuthenticationRequest(peer));

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    public void SendAuthenticationRequest(Peer peer)
    {
        // Whoever else we are connected to, such as a room server, could sign in as the player with it.
        if (!SingletonNetwork.IsRegionPeer(peer)) return;

        Log.Info("<color=yellow>Send Auth</color>");
        SendNetworkMessage(new ClientAuthenticationRequestMessage(Singleton.Get<SingletonMasterClient>().AuthToken), peer);
    }
}
