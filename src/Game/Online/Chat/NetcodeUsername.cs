using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using KorvelEngine.ChatSystem;
using Quorrin.Engine;

namespace KorvelEngine.UsernameSystem;

/// <summary>Sends this player's name to everybody around, and receives their names.</summary>
public class NetcodeUsername : NetcodeVoice
{
    public Signal<IUsernameMessage> OnBroadcastUsernameMessage { get; } = new();

    /// <summary>Raised on the main thread.</summary>
    public Signal<IUsernameMessage> OnReceiveUsernameMessage { get; } = new();

    /// <summary>False before the player's avatar stands.</summary>
    public bool SendChatMessage()
    {
        if (OwnAvatar is not { } avatar) return false;

        var name = new ServerUsernameMessage(Username, avatar);
        SendNetworkMessage(name);
        OnBroadcastUsernameMessage.Raise(name);
        return true;
    }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var heard = ServerUsernameMessage.Read(reader);
        var name = new ServerUsernameMessage(OneLine(heard.Username, LongestName), heard.NetworkID);
        Run(() => OnReceiveUsernameMessage.Raise(name));
    }
}
