using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.UsernameSystem;

namespace Quorrin.Servers.Region;

/// <summary>Decides what becomes of each letter of a signed-in player. Nobody speaks for somebody else, or for the server.</summary>
internal sealed class Sorter
{
    private static readonly byte[] s_playerStateRequest =
        Letter.BytesOf(new UpdatePlayerStateMessage(UpdatePlayerStateMessage.MessageType.RequestMessage));

    private readonly Relay _relay;
    private readonly Copies _copies;
    private readonly Wardrobe _wardrobe;
    private readonly Repeats<uint> _requests;
    private readonly Repeats<Player> _nameTags;
    private readonly Dictionary<Player, Letter> _earlyNameTags = [];

    public Sorter(Relay relay, Wardrobe wardrobe)
    {
        _relay = relay;
        _copies = new(relay);
        _wardrobe = wardrobe;
        _requests = new(HostTimespan.FromMilliseconds(100), PassRequest);
        _nameTags = new(HostTimespan.FromMilliseconds(250), PassNameTag);
    }

    /// <summary>Throws an <see cref="ArgumentException"/> when the letter is shorter than it claims.</summary>
    public void Sort(Player player, in Letter letter)
    {
        switch (letter.Address)
        {
            case NetworkIds.MapUpdater: break;
            case NetworkIds.InventoryUpdater: _wardrobe.Hear(player, letter); break;
            case NetworkIds.Chat: HearChat(player, letter); break;
            case NetworkIds.Username: HearNameTag(player, letter); break;
            case NetworkIds.Action: HearGesture(player, letter); break;
            case var id when NetworkIds.IsSpawner(id): HearSpawner(player, letter); break;
            default: HearComponent(player, letter); break;
        }
    }

    public void Forget(Player player)
    {
        _earlyNameTags.Remove(player);
        _copies.RemoveAllOf(player);
    }

    /// <summary>Several times a second.</summary>
    public void Tidy()
    {
        _requests.PassDue();
        _nameTags.PassDue();
        _copies.ForgetOldGraves();
    }

    private void HearChat(Player player, in Letter letter)
    {
        if (letter.Travel.Channel == (byte)MessageChannel.ServerAnnouncement || !player.Talk.TryUse(1, Host.Now)) return;

        var line = ServerChatMessage.Read(letter.Open());
        var avatar = _copies.IsAvatarOf(player, line.NetworkID) ? line.NetworkID : null;
        _relay.Pass(letter.Saying(new ServerChatMessage(player.Account!.username, line.MessageContent, avatar)), player);
    }

    private void HearNameTag(Player player, in Letter letter)
    {
        var avatar = ServerUsernameMessage.Read(letter.Open()).NetworkID;
        var tag = letter.Saying(new ServerUsernameMessage(player.Account!.username, avatar));
        if (_copies.IsAvatarOf(player, avatar)) _nameTags.Offer(player, player, tag);
        else _earlyNameTags[player] = tag;   // it may have overtaken the avatar's spawn
    }

    private void PassNameTag(Player player, Letter letter) => _relay.Pass(letter, player);

    private void HearGesture(Player player, in Letter letter)
    {
        var actor = ServerActionMessage.Read(letter.Open()).Sender;
        if (_copies.IsAvatarOf(player, actor) && player.Talk.TryUse(1, Host.Now)) _relay.Pass(letter, player);
    }

    private void HearSpawner(Player player, in Letter letter)
    {
        _copies.Hear(player, letter);
        if (_earlyNameTags.Remove(player, out var tag)) HearNameTag(player, tag);
    }

    private void HearComponent(Player player, in Letter letter)
    {
        var body = letter.Body.AsSpan();
        if (body is [(byte)AuthorityHeader.Grant or (byte)AuthorityHeader.Revoke] || !HasFiniteNumbers(letter)) return;

        var copy = _copies.Find(letter.Address);
        if (copy == null) _relay.Pass(letter, player);
        else if (copy.Owner == player) HearOwner(copy, letter);
        else if (IsRequest(body)) _requests.Offer(letter.Address, player, letter);
    }

    private void HearOwner(Copy copy, in Letter letter)
    {
        var isAvatar = copy.Spawner == NetworkIds.AvatarSpawner;
        if (isAvatar && IsMovement(letter) && TryReadPlace(letter.Body, out var place))
        {
            copy.MoveTo(place);
            copy.Owner.Place = place;
        }

        _relay.Pass(isAvatar && IsPlayerState(letter) ? WithTrueAccount(letter, copy.Owner) : letter, copy.Owner);
    }

    /// <summary>Nobody but the owner would answer.</summary>
    private void PassRequest(Player asker, Letter letter)
    {
        if (_copies.Find(letter.Address) is { } copy) _relay.Pass(letter, asker, copy.Owner);
    }

    private static bool IsRequest(ReadOnlySpan<byte> body) =>
        body is [] or [(byte)AuthorityHeader.Request] || body.SequenceEqual(s_playerStateRequest);

    // The server does not know which component is which, so it tells their messages by their shape.

    /// <summary>A byte that says what follows, and then nothing but numbers.</summary>
    private static bool IsMovement(in Letter letter) => !letter.Travel.Reliable && letter.Body.Count % sizeof(float) == 1;

    /// <summary>
    /// An answer's byte and two texts. A turn on the spot begins with the same byte, but no text is as long as its angles say.
    /// </summary>
    private static bool IsPlayerState(in Letter letter)
    {
        var body = letter.Body.AsSpan();
        if (body is not [(byte)UpdatePlayerStateMessage.MessageType.ResponseMessage, ..] || body.Length < 1 + 2 * sizeof(int)) return false;

        return MemoryMarshal.Read<int>(body[1..]) is var account && account > 0 && account <= body.Length - 1 - 2 * sizeof(int);
    }

    /// <summary>
    /// Claims and the states of animations end with a time. Their other numbers look like any hash; games test those themselves.
    /// </summary>
    private static bool HasFiniteNumbers(in Letter letter)
    {
        var body = letter.Body.AsSpan();
        var numbers = IsMovement(letter) ? body[1..] : letter.Travel.Timed && body.Length == 9 ? body[5..] : [];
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

    private static Letter WithTrueAccount(in Letter letter, Player owner)
    {
        var state = UpdatePlayerStateMessage.Read(letter.Open());
        return letter.Saying(new UpdatePlayerStateMessage(state.Type, owner.Account!.id, state.JsonPlayerEquippedItem));
    }
}
