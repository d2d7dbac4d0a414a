using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.ChatSystem;

/// <summary>Carries hugs, handshakes and the like between players. Only what two avatars can really do now is announced.</summary>
public class NetcodeAction : NetworkComponent
{
    /// <summary>This player has just begun it.</summary>
    public Signal<IActionMessage> OnActionBroadcastMessage { get; } = new();

    /// <summary>Somebody else has. Raised on the main thread.</summary>
    public Signal<IActionMessage> OnReceiveActionMessage { get; } = new();

    public void SendActionMessage(
        NetworkIdentity SenderID, string messageSenderAction, string messageReceiverAction, NetworkIdentity ReceiverID)
    {
        var message = new ServerActionMessage($"{SenderID.Value}", messageSenderAction, messageReceiverAction, $"{ReceiverID.Value}");
        SendNetworkMessage(message);
        OnActionBroadcastMessage.Raise(message);
    }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var message = ServerActionMessage.Read(reader);
        Run(() => Receive(message));
    }

    private void Receive(IActionMessage message)
    {
        var sender = PlayerActionSystemListener.Named(message.Sender);
        var receiver = PlayerActionSystemListener.Named(message.Receiver);
        if (SocialAction.Of(message) == null) return;
        if (!PlayerActionSystemListener.CanMeet(sender, receiver, isHeard: true)
            && !PlayerActionSystemListener.IsGreetingCrossed(sender, receiver)) return;

        // Nobody else begins something in this player's name.
        if (!sender!.IsOwn) OnReceiveActionMessage.Raise(message);
    }
}
