using Combat;
using Corvane.Addon;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// A state that always belongs to the server, whoever owns its object. What clients send to it is dropped and never relayed.
/// </summary>
public abstract class ServerState : NetworkBehaviour
{
    protected static bool IsShownOnly => !Match.RunsRules;

    protected override void OnCreate() => Authority = Match.RunsRules;

    public override void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) { }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (!Authority || reader.Available == 0) base.OnNetworkMessage(peer, reader, info);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    /// <summary>To one peer, or with null to all; only from the server.</summary>
    protected void SendFromServer(IMessage message, Peer? peer = null)
    {
        if (IsServer && IsRegisteredOnNetwork) Send(message, peer);
    }
}
