using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.UsernameSystem;

namespace Quorrin.Servers.Region;

/// <summary>
/// Checks each message of a signed-in player and forwards it. Nobody can send one in the name of another player or of the server.
/// </summary>
internal sealed class MessageRouter
{
    // Who adds a component to the game and forgets one of the two needs a few of them. A hostile player sends to all ids.
    private const int MostNamed = 5;

    private readonly Relay _relay;
    private readonly Copies _copies;
    private readonly EquipmentUpdates _equipment;
    private readonly Throttle<uint> _requests;
    private readonly Throttle<(Player Asker, uint Spawner)> _spawnerRequests;
    private readonly Throttle<Player> _nameTags;
    private readonly Throttle<uint> _playerStates;
    private readonly Dictionary<Player, Envelope> _earlyNameTags = [];
    private readonly HashSet<uint> _unknown = [];
    private readonly HostConsole _console;

    public MessageRouter(Relay relay, EquipmentUpdates equipment, HostConsole console)
    {
        _console = console;
        _relay = relay;
        _copies = new(relay);
        _equipment = equipment;
        _requests = new(HostTimespan.FromMilliseconds(100), ForwardRequest);
        _spawnerRequests = new(HostTimespan.FromSeconds(1), (asker, request) => _copies.List(request.Address, asker));
        _nameTags = new(HostTimespan.FromMilliseconds(250), Forward);

        // Each makes every game rebuild an avatar's clothes.
        _playerStates = new(HostTimespan.FromMilliseconds(250), Forward);
    }

    /// <summary>Throws a <see cref="DamagedMessageException"/> when the message is shorter than it claims.</summary>
    public void Route(Player player, in Envelope message)
    {
        switch (message.Address)
        {
            case NetworkIds.InventoryUpdater: _equipment.Handle(player, message); break;
            case NetworkIds.Chat: HandleChat(player, message); break;
            case NetworkIds.Username: HandleNameTag(player, message); break;
            case NetworkIds.Action: HandleAction(player, message); break;
            case var id when NetworkLayouts.OfSpawner(id) != null: HandleSpawner(player, message); break;
            case var id when _copies.Find(id) is { } copy: HandleCopyMessage(player, copy, message); break;
            default: HandleSceneObject(player, message); break;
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
        _requests.ForwardDue();
        _spawnerRequests.ForwardDue();
        _nameTags.ForwardDue();
        _playerStates.ForwardDue();
        _copies.ExpireTombstones();
    }

    private void HandleChat(Player player, in Envelope message)
    {
        if (message.Info.Channel == (byte)MessageChannel.ServerAnnouncement || !player.ChatLines.TryUse(1, Host.Now)) return;

        var line = ServerChatMessage.Read(message.Open());
        var avatar = _copies.IsAvatarOf(player, line.NetworkID) ? line.NetworkID : null;
        _relay.Forward(message.WithBody(new ServerChatMessage(player.Account!.username, line.MessageContent, avatar)), player);
    }

    private void HandleNameTag(Player player, in Envelope message)
    {
        var avatar = ServerUsernameMessage.Read(message.Open()).NetworkID;
        var tag = message.WithBody(new ServerUsernameMessage(player.Account!.username, avatar));
        if (_copies.IsAvatarOf(player, avatar)) _nameTags.Offer(player, player, tag);
        else _earlyNameTags[player] = tag;   // it may have overtaken the avatar's spawn
    }

    private void Forward(Player player, Envelope message) => _relay.Forward(message, player);

    private void HandleAction(Player player, in Envelope message)
    {
        var actor = ServerActionMessage.Read(message.Open()).Sender;
        if (_copies.IsAvatarOf(player, actor) && player.ChatLines.TryUse(1, Host.Now)) _relay.Forward(message, player);
    }

    private void HandleSpawner(Player player, in Envelope message)
    {
        if (message.Body.AsSpan() is [(byte)SpawnerHeader.Request]) _spawnerRequests.Offer((player, message.Address), player, message);
        else _copies.Handle(player, message);

        if (_earlyNameTags.Remove(player, out var tag)) HandleNameTag(player, tag);
    }

    private void HandleSceneObject(Player player, in Envelope message)
    {
        var kind = NetworkLayouts.OfSceneObject(message.Address);
        if (kind is ComponentKind.Silent or ComponentKind.Service) NameUnknown(message.Address);
        if (ComponentMessages.IsRequest(kind, message.Body)) _requests.Offer(message.Address, player, message);
        if (!ComponentMessages.IsState(kind, message.Body)) return;

        // With a higher claim than games make, nobody could take the object again.
        if (kind != ComponentKind.Authority || ComponentMessages.PriorityOf(message.Body) <= 1) _relay.Forward(message, player);
    }

    // All others belong to copies that have just gone.
    private void NameUnknown(uint address)
    {
        if (NetworkIds.IsAgreed(address) && _unknown.Count < MostNamed && _unknown.Add(address))
            _console.WriteErrorOfOthers($"Messages to {address} are dropped: neither NetworkLayouts nor MessageRouter knows it.");
    }

    private void HandleCopyMessage(Player player, Copy copy, in Envelope message)
    {
        var kind = copy.KindOf(message.Address);
        if (copy.Owner != player)
        {
            if (ComponentMessages.IsRequest(kind, message.Body)) _requests.Offer(message.Address, player, message);
            return;
        }

        if (!ComponentMessages.IsState(kind, message.Body)) return;

        if (kind == ComponentKind.PlayerState) _playerStates.Offer(message.Address, player, WithTrueState(message, player));
        else if (kind != ComponentKind.Transform || copy.Spawner != NetworkIds.AvatarSpawner || TryMove(copy, message))
            _relay.Forward(message, player);
    }

    /// <summary>
    /// In the server's own name, since it stands for everybody who asked: nothing that one of them sent can keep it from being answered.
    /// </summary>
    private void ForwardRequest(Player asker, Envelope message)
    {
        var owner = _copies.Find(message.Address)?.Owner;
        if (owner != null || NetworkIds.IsAgreed(message.Address)) _relay.Send(message.Address, channel: 0, [.. message.Body], owner);
    }

    private static bool TryMove(Copy avatar, in Envelope message)
    {
        if (!ComponentMessages.TryReadAvatarMove(message.Body, out var position)) return false;
        if (position is not { } place) return true;

        avatar.MoveTo(place);
        avatar.Owner.Place = place;
        return true;
    }

    /// <summary>With the sender's own account, and without prizes that it does not own.</summary>
    private static Envelope WithTrueState(in Envelope message, Player owner)
    {
        var state = UpdatePlayerStateMessage.Read(message.Open());
        var worn = ProtocolJson.Read<List<WornItem?>>(state.JsonPlayerEquippedItem ?? "[]");
        var shown = WornItem.FindShown(worn, owner.ForeignPrizes.ContainsKey);
        return message.WithBody(new UpdatePlayerStateMessage(state.Type, owner.Account!.id, ProtocolJson.Write(shown)));
    }
}
