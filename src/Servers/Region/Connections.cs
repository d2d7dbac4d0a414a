using System.Security.Cryptography;
using System.Text.Json;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Region;

/// <summary>Everybody who is connected to a region server, from the token to the goodbye. One lock guards all that they share.</summary>
internal sealed class Connections(RegionSettings settings, Relay relay, MasterLink master) : IPeerListener
{
    // Whoever has fallen off the island should not begin there next time.
    private const float LowestPlace = -2;

    private readonly Lock _lock = new();
    private readonly Dictionary<Peer, Player> _byPeer = [];
    private readonly Dictionary<string, Player> _byAccount = [];
    private readonly MessageRouter _router = new(relay, new(relay, master));
    private readonly List<Task> _pendingSaves = [];

    public void Admit(ConnectionRequest request, PeerConfig config)
    {
        lock (_lock)
        {
            if (!request.Encrypted || _byPeer.Count >= settings.MostPlayers) request.Reject();
            else if (request.Accept(config, this) is var peer) _byPeer.TryAdd(peer, new(peer));
        }
    }

    /// <summary>Several times a second.</summary>
    public void Tick()
    {
        lock (_lock)
        {
            foreach (var player in _byPeer.Values)
                if (player.Account == null && player.Arrival.Elapsed.ToTimeSpan() > settings.TokenTimeout)
                    Dismiss(player, "Please sign in again.");
            _router.Tick();
            _pendingSaves.RemoveAll(save => save.IsCompleted);
        }
    }

    /// <summary>Completes when the master server knows where everybody stands and what they wear, those who have just left too.</summary>
    public Task SaveAll()
    {
        lock (_lock) return Task.WhenAll([Save(_byAccount.Values), .. _pendingSaves]);
    }

    public void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        if (reader.Available < NetworkMessageHeader.Length) return;

        var whole = new ArraySegment<byte>(reader.Buffer, reader.Position, reader.Available);
        var message = new Envelope(NetworkMessageHeader.Read(reader), whole[NetworkMessageHeader.Length..], info);
        if (message.Header.Hops > 0 || message.Header.NetworkID.IsInvalid) return;

        lock (_lock)
            if (_byPeer.TryGetValue(peer, out var player) && player.Admits(whole, Host.Now)) Hear(player, message);
    }

    public void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception)
    {
        lock (_lock)
            if (_byPeer.TryGetValue(peer, out var player)) Remove(player);
    }

    public void OnPeerConnect(Peer peer) { }
    public void OnPeerUpdateRTT(Peer peer, ushort rtt) { }

    // Damaged datagrams come to every open port. Anything else is a mistake of ours.
    public void OnPeerException(Peer peer, Exception exception)
    {
        if (exception is not (FormatException or ArgumentException or InvalidOperationException or CryptographicException))
            settings.Console.WriteLine($"{peer.Remote}: {exception}");
    }

    private void Hear(Player player, in Envelope message)
    {
        try
        {
            if (message.Address == NetworkIds.PlayerAuthenticator) HearToken(player, message);
            else if (player.Account == null) player.Hold(message);
            else _router.Route(player, message);
        }
        catch (Exception error) when (error is ArgumentException or JsonException)
        {
            // A message that cannot be read goes nowhere.
        }
    }

    private void HearToken(Player player, in Envelope message)
    {
        if (player.HasShownToken || message.Info.Channel != 0) return;

        var token = message.Open().ReadString();
        player.HasShownToken = true;
        Task.Run(async () => SignIn(player, await master.FindPlayer(token)));
    }

    private void SignIn(Player player, ClientResponseAccount? account)
    {
        lock (_lock)
        {
            if (player.IsGone) return;
            if (account == null)
            {
                Dismiss(player, "Please sign in again.");
                return;
            }

            if (_byAccount.TryGetValue(account.id!, out var earlier))
                Dismiss(earlier, "Your account has entered the world somewhere else.");
            player.Account = account;
            _byAccount[account.id!] = player;
            relay.Add(player);
            foreach (var message in player.TakeHeld()) Hear(player, message);
        }
    }

    private void Dismiss(Player player, string reason)
    {
        Remove(player);
        player.Peer.Disconnect(new Dismissal(reason));
        player.Peer.Flush();
    }

    private void Remove(Player player)
    {
        player.IsGone = true;
        _byPeer.Remove(player.Peer);
        if (player.Account == null) return;

        _byAccount.Remove(player.Account.id!);
        relay.Remove(player);
        _router.Forget(player);
        _pendingSaves.Add(Save([player]));
    }

    private Task Save(IReadOnlyCollection<Player> players)
    {
        List<PlayerPlace> places = [];
        foreach (var player in players)
            if (player.Place is { Y: > LowestPlace } place) places.Add(new(player.Account!.id!, place.X, place.Y, place.Z));

        var moving = places.Count > 0 ? Task.Run(() => master.SavePlaces(places)) : Task.CompletedTask;
        return Task.WhenAll([moving, .. players.Select(player => player.LastChange)]);
    }
}
