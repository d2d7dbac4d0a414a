using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;
using MessageType = KorvelEngine.UpdatePlayerStateMessage.MessageType;

namespace KorvelEngine;

/// <summary>Sends account and clothes of an avatar from its owner to its copies, which ask for both.</summary>
public abstract class NetworkPlayerState : NetworkComponent, INetworkAuthoritative
{
    private const int LongestId = 64;
    private const int LongestList = 8192;

    private bool _isAnswerDue;

    /// <summary>The account that this avatar shows; null until it is known.</summary>
    public string? PlayerNetworkId { get; protected set; }

    protected NetworkAuthority Ownership { get; private set; } = null!;

    /// <summary>Whether this game speaks for the avatar.</summary>
    protected abstract bool IsOurs { get; }

    protected override void OnCreate() => Init();

    public virtual void Init() => Ownership = GetAbove<NetworkAuthority>()!;

    // All requests of a frame get one broadcast reply.
    protected override void OnLateFrame()
    {
        if (!_isAnswerDue || PlayerNetworkId == null) return;

        _isAnswerDue = false;
        SendNetworkMessage(Describe(PlayerNetworkId));
    }

    public void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => Run(() =>
    {
        Log.Info($"<color=magenta>Player authority = {authority}</color>");
        if (!authority) _isAnswerDue = false;
        OnOwnerChanged(authority);
    });

    public void RequestUpdateFromAuthoritivePlayer() => SendNetworkMessage(new UpdatePlayerStateMessage(MessageType.RequestMessage));

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var message = UpdatePlayerStateMessage.Read(reader);
        if (message.Type == MessageType.RequestMessage) Run(AnswerSoon);
        else if (IsValidAnswer(message)) OnAnswer(peer, message);
    }

    protected abstract void OnOwnerChanged(bool isOurs);

    protected abstract UpdatePlayerStateMessage Describe(string playerId);

    /// <summary>Called on the thread that received it.</summary>
    protected virtual void OnAnswer(Peer peer, UpdatePlayerStateMessage answer) => Run(() =>
    {
        // The local player's account is never taken from the network.
        if (IsOurs) return;

        Log.Info($"<color=magenta>On update player state {NetworkID}. New id = {answer.PlayerId}. "
            + $"Inventory = {answer.JsonPlayerEquippedItem}</color>");
        PlayerNetworkId = answer.PlayerId;
        Show(answer.PlayerId!, WornItems.Read(answer.JsonPlayerEquippedItem));
    });

    /// <param name="worn">Null when it could not be read.</param>
    protected abstract void Show(string playerId, List<WornItem>? worn);

    /// <summary>At the end of this frame, or as soon as the account is known.</summary>
    protected void AnswerSoon() => _isAnswerDue = IsOurs;

    private static bool IsValidAnswer(UpdatePlayerStateMessage message) => message.Type == MessageType.ResponseMessage
        && message.PlayerId is { Length: > 0 and <= LongestId } and not PlayerCharacter.NoAccount
        && message.JsonPlayerEquippedItem is not { Length: > LongestList };
}
