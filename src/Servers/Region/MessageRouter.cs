using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.UsernameSystem;

namespace Quorrin.Servers.Region;

/// <summary>Decides what becomes of each message of a signed-in player. Nobody speaks for somebody else, or for the server.</summary>
internal sealed class MessageRouter
{
    private static readonly byte[] s_playerStateRequest =
        Envelope.BytesOf(new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.RequestMessage));

    private readonly Relay _relay;
    private readonly Copies _copies;
    private readonly EquipmentUpdates _equipment;
    private readonly Throttle<uint> _requests;
    private readonly Throttle<Player> _nameTags;
    private readonly Dictionary<Player, Envelope> _earlyNameTags = [];

    public MessageRouter(Relay relay, EquipmentUpdates equipment)
    {
        _relay = relay;
        _copies = new(relay);
        _equipment = equipment;
        _requests = new(HostTimespan.FromMilliseconds(100), PassRequest);
        _nameTags = new(HostTimespan.FromMilliseconds(250), PassNameTag);
    }

    /// <summary>Throws an <see cref="ArgumentException"/> when the message is shorter than it claims.</summary>
    public void Route(Player player, in Envelope message)
    {
        switch (message.Address)
        {
            case NetworkIds.MapUpdater: break;
            case NetworkIds.InventoryUpdater: _equipment.Hear(player, message); break;
            case NetworkIds.Chat: HearChat(player, message); break;
            case NetworkIds.Username: HearNameTag(player, message); break;
            case NetworkIds.Action: HearGesture(player, message); break;
            case var id when NetworkIds.IsSpawner(id): HearSpawner(player, message); break;
            default: HearComponent(player, message); break;
        }
    }

    public void Forget(Player player)
    {
        _earlyNameTags.Remove(player);
        _copies.RemoveAllOf(player);
    }

    /// <summary>Several times a second.</summary>
    public void Tick()
    {
        _requests.PassDue();
        _nameTags.PassDue();
        _copies.ExpireTombstones();
    }

    private void HearChat(Player player, in Envelope message)
    {
        if (message.Info.Channel == (byte)MessageChannel.ServerAnnouncement || !player.Talk.TryUse(1, Host.Now)) return;

        var line = ServerChatMessage.Read(message.Open());
        var avatar = _copies.IsAvatarOf(player, line.NetworkID) ? line.NetworkID : null;
        _relay.Pass(message.WithBody(new ServerChatMessage(player.Account!.username, line.MessageContent, avatar)), player);
    }

    private void HearNameTag(Player player, in Envelope message)
    {
        var avatar = ServerUsernameMessage.Read(message.Open()).NetworkID;
        var tag = message.WithBody(new ServerUsernameMessage(player.Account!.username, avatar));
        if (_copies.IsAvatarOf(player, avatar)) _nameTags.Offer(player, player, tag);
        else _earlyNameTags[player] = tag;   // it may have overtaken the avatar's spawn
    }

    private void PassNameTag(Player player, Envelope message) => _relay.Pass(message, player);

    private void HearGesture(Player player, in Envelope message)
    {
        var actor = ServerActionMessage.Read(message.Open()).Sender;
        if (_copies.IsAvatarOf(player, actor) && player.Talk.TryUse(1, Host.Now)) _relay.Pass(message, player);
    }

    private void HearSpawner(Player player, in Envelope message)
    {
        _copies.Hear(player, message);
        if (_earlyNameTags.Remove(player, out var tag)) HearNameTag(player, tag);
    }

    private void HearComponent(Player player, in Envelope message)
    {
        var body = message.Body.AsSpan();
        if (body is [(byte)AuthorityHeader.Grant or (byte)AuthorityHeader.Revoke] || !HasFiniteNumbers(message)) return;

        var copy = _copies.Find(message.Address);
        if (copy == null) _relay.Pass(message, player);
        else if (copy.Owner == player) HearOwner(copy, message);
        else if (IsRequest(body)) _requests.Offer(message.Address, player, message);
    }

    private void HearOwner(Copy copy, in Envelope message)
    {
        var isAvatar = copy.Spawner == NetworkIds.AvatarSpawner;
        if (isAvatar && IsMovement(message) && TryReadPlace(message.Body, out var place))
        {
            copy.MoveTo(place);
            copy.Owner.Place = place;
        }

        _relay.Pass(isAvatar && IsPlayerState(message) ? WithTrueAccount(message, copy.Owner) : message, copy.Owner);
    }

    /// <summary>Nobody but the owner would answer.</summary>
    private void PassRequest(Player asker, Envelope message)
    {
        if (_copies.Find(message.Address) is { } copy) _relay.Pass(message, asker, copy.Owner);
    }

    private static bool IsRequest(ReadOnlySpan<byte> body) =>
        body is [] or [(byte)AuthorityHeader.Request] || body.SequenceEqual(s_playerStateRequest);

    // The server does not know which component is which, so it tells their messages by their shape.

    /// <summary>A byte that says what follows, and then nothing but numbers.</summary>
    private static bool IsMovement(in Envelope message) => !message.Info.Reliable && message.Body.Count % sizeof(float) == 1;

    /// <summary>
    /// An answer's byte and two texts. A turn on the spot begins with the same byte, but no text is as long as its angles say.
    /// </summary>
    private static bool IsPlayerState(in Envelope message)
    {
        var body = message.Body.AsSpan();
        if (body is not [(byte)UpdatePlayerStateMessage.MessageType.ResponseMessage, ..] || body.Length < 1 + 2 * sizeof(int)) return false;

        return MemoryMarshal.Read<int>(body[1..]) is var account && account > 0 && account <= body.Length - 1 - 2 * sizeof(int);
    }

    /// <summary>
    /// Claims and the states of animations end with a time. Their other numbers look like any hash; games test those themselves.
    /// </summary>
    private static bool HasFiniteNumbers(in Envelope message)
    {
        var body = message.Body.AsSpan();
        var numbers = IsMovement(message) ? body[1..] : message.Info.Timed && body.Length == 9 ? body[5..] : [];
        foreach (var number in MemoryMarshal.Cast<byte, float>(numbers))
            if (!float.IsFinite(number)) return false;
        return true;
    }

    /// <summary>The rotation comes first, with as many axes as the avatar needs; the place and all that follows have three.</summary>
    private static bool TryReadPlace(ReadOnlySpan<byte> state, out Vector3 place)
    {
        const int PlaceBit = 2, VectorLength = 3 * sizeof(float);
        var start = state.Length - VectorLength * BitOperations.PopCount((uint)state[0] >> 1);
        var isThere = (state[0] & PlaceBit) != 0 && start >= 1;
        place = isThere ? MemoryMarshal.Read<Vector3>(state[start..]) : default;
        return isThere;
    }

    private static Envelope WithTrueAccount(in Envelope message, Player owner)
    {
        var state = UpdatePlayerStateMessage.Read(message.Open());
        return message.WithBody(new UpdatePlayerStateMessage(state.Type, owner.Account!.id, state.JsonPlayerEquippedItem));
    }
}
