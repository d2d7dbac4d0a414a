using System.Text.Json;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using KorvelEngine;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Region;

/// <summary>Everybody who is connected to a region server, from the token to the goodbye. One lock guards all that they share.</summary>
internal sealed class Connections(RegionSettings settings, Relay relay, MasterLink master) : IPeerListener
{
    // Whoever has fallen off the island should not begin there next time.
    private const float LowestPlace = -2;

    // About what a connection holds without any backlog: its tables, keys and buffers.
    private const int ConnectionBytes = 16 * 1024;

    private static readonly HostTimespan s_clockError = HostTimespan.FromMilliseconds(100);
    private static readonly TimeSpan s_goodbyeTimeout = TimeSpan.FromSeconds(5);

    private readonly Lock _lock = new();
    private readonly Dictionary<Peer, Player> _byPeer = [];
    private readonly Dictionary<string, Player> _byAccount = [];

    // Those who are not signed in yet, the oldest first. They take no seat of a player.
    private readonly List<Player> _waiting = [];

    private readonly MessageRouter _router = new(relay, new(relay, master), settings.Console);
    private readonly List<Task> _pendingSaves = [];
    private List<string> _reachedDiamonds = [];

    /// <summary>An estimate of the memory that all connections held which have ended so far.</summary>
    public long ReleasedBytes { get; private set; }

    public void Admit(ConnectionRequest request, PeerConfig config)
    {
        lock (_lock)
        {
            if (!request.Encrypted || _byAccount.Count >= settings.MostPlayers)
            {
                request.Reject();
                return;
            }

            if (_waiting.Count >= settings.MostWaiting) Drop(_waiting.Find(player => !player.HasShownToken) ?? _waiting[0]);

            var peer = request.Accept(config, this);
            var player = new Player(peer);
            if (_byPeer.TryAdd(peer, player)) _waiting.Add(player);
        }
    }

    /// <summary>Several times a second.</summary>
    public void Tick()
    {
        lock (_lock)
        {
            while (_waiting is [var oldest, ..] && oldest.Arrival.Elapsed.ToTimeSpan() > settings.TokenTimeout)
                Dismiss(oldest, "Please sign in again.");

            foreach (var player in _byAccount.Values)
                if (player.Peer.Backlog > settings.LargestBacklog) Drop(player);

            _router.Tick();
            _pendingSaves.RemoveAll(save => save.IsCompleted);
        }
    }

    /// <summary>Tells the master server who has walked to a hidden diamond.</summary>
    public void FollowToDiamonds()
    {
        lock (_lock)
            foreach (var player in _byAccount.Values) Follow(player);
    }

    /// <summary>Completes when the master server knows where everybody stands and what they wear, those who have just left too.</summary>
    public Task SaveAll()
    {
        lock (_lock) return Task.WhenAll([Save(_byAccount.Values), .. _pendingSaves]);
    }

    /// <summary>Sends away whose session the master server has ended, as it does with all others when a password is changed.</summary>
    public async Task DismissSignedOut()
    {
        List<string> sessions;
        lock (_lock) sessions = [.. _byAccount.Values.Select(player => player.Session).OfType<string>()];
        if (sessions.Count == 0 || await master.FindEndedSessions(sessions) is not { Count: > 0 } ended) return;

        lock (_lock)
            foreach (var player in _byAccount.Values.Where(player => player.Session is { } session && ended.Contains(session)).ToList())
                Dismiss(player, "Please sign in again.");
    }

    public void OnPeerReceive(Peer peer, Reader reader, MessageReceived info)
    {
        if (reader.Available < NetworkMessageHeader.Length) return;

        var whole = new ArraySegment<byte>(reader.Buffer, reader.Position, reader.Available);
        var message = new Envelope(NetworkMessageHeader.Read(reader), whole[NetworkMessageHeader.Length..], Correct(info));
        if (message.Header.Hops > 0 || message.Header.NetworkID.IsInvalid) return;

        lock (_lock)
            if (_byPeer.TryGetValue(peer, out var player) && player.Admits(whole, Host.Now)) Handle(player, message);
    }

    public void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception)
    {
        lock (_lock)
            if (_byPeer.TryGetValue(peer, out var player)) Remove(player);
    }

    public void OnPeerConnect(Peer peer) { }
    public void OnPeerUpdateRTT(Peer peer, ushort rtt) { }

    public void OnPeerException(Peer peer, Exception exception)
    {
        if (!DatagramErrors.Include(exception)) settings.Console.WriteErrorOfOthers($"{peer.Remote}", exception);
    }

    private static MessageReceived Correct(MessageReceived info)
    {
        // After one ordered message, everything to its receiver would need a number, and no packet could be shared any more.
        if (info.Ordered) info = info with { Flags = info.Flags & ~MessageFlags.Ordered | MessageFlags.Unique };

        // Games drop what is older than the newest movement, so one from the future would stop the ball for all.
        var latest = Host.Now + s_clockError;
        return info.Timestamp > latest ? info with { Timestamp = latest } : info;
    }

    private void Handle(Player player, in Envelope message)
    {
        try
        {
            if (message.Address == NetworkIds.PlayerAuthenticator) HandleToken(player, message);
            else if (player.Account == null || player.IsClaiming) player.Hold(message);
            else if (player.FindForeignPet(message) is { } pet) HandlePrizePet(player, pet, message.Copy());
            else if (player.SharesIsland && Copies.IsSpawn(message)) HandleSharedSpawn(player, message.Copy());
            else _router.Route(player, message);
        }
        catch (Exception error) when (error is DamagedMessageException or JsonException)
        {
            if (!player.Errors.TryUse(1, Host.Now)) Dismiss(player, "The server does not understand this game. Please update it.");
        }
        catch (Exception error)
        {
            // A mistake of ours. Further up it would pass for a damaged datagram.
            settings.Console.WriteErrorOfOthers($"A message to {message.Address}", error);
        }
    }

    /// <summary>It may have been won since the player came, so the master server has the last word.</summary>
    private void HandlePrizePet(Player player, string pet, Envelope spawn)
    {
        if (!player.Spawns.TryUse(1, Host.Now)) return;

        Task.Run(async () =>
        {
            if (await master.FindForeignPrizes(player.Account!.id!) is not { } foreign || foreign.Contains(pet)) return;

            player.ForeignPrizes.TryRemove(pet, out _);
            lock (_lock)
                if (!player.IsGone) Handle(player, spawn);
        });
    }

    /// <summary>What the player says after it is about the copy, and waits with it.</summary>
    private void HandleSharedSpawn(Player player, Envelope spawn)
    {
        if (Copies.FindIdentities(NetworkMessageSpawn.Read(spawn.Open())) is not { } identities) return;
        if (!player.Claims.TryUse(1, Host.Now)) return;

        player.IsClaiming = true;
        Task.Run(async () =>
        {
            var isGranted = await master.ClaimCopies(player.Account!.id!, [.. identities]);
            lock (_lock)
            {
                player.IsClaiming = false;
                if (isGranted && !player.IsGone) _router.Route(player, spawn);
                HandleHeld(player);
            }
        });
    }

    private void HandleHeld(Player player)
    {
        foreach (var message in player.TakeHeld())
            if (!player.IsGone) Handle(player, message);
    }

    private void HandleToken(Player player, in Envelope message)
    {
        if (player.HasShownToken || message.Info.Channel != 0) return;

        var token = ClientAuthenticationRequestMessage.Read(message.Open()).token;
        player.HasShownToken = true;
        Task.Run(async () =>
        {
            var account = await master.FindPlayer(token);
            var foreignPrizes = account == null ? null : await master.FindForeignPrizes(account.id!);
            SignIn(player, account, foreignPrizes, account == null ? null : await master.FindRights(account.id!, token));
        });
    }

    private void SignIn(Player player, ClientResponseAccount? account, List<string>? foreignPrizes, PlayerRights? rights)
    {
        lock (_lock)
        {
            if (player.IsGone) return;
            if (account == null || foreignPrizes == null || rights == null)
            {
                Dismiss(player, "Please sign in again.");
                return;
            }

            if (_byAccount.TryGetValue(account.id!, out var earlier))
                Dismiss(earlier, "Your account has entered the world somewhere else.");
            if (_byAccount.Count >= settings.MostPlayers)
            {
                Dismiss(player, "The island is full. Please come back a little later.");
                return;
            }

            foreach (var prize in foreignPrizes) player.ForeignPrizes[prize] = true;
            _waiting.Remove(player);
            player.Account = account;
            player.MovesFolk = rights.movesFolk;
            player.Pets = rights.pets;
            player.SharesIsland = rights.sharesIsland;
            player.Session = rights.session;
            player.Footsteps = new(new(account.x, account.y, account.z), rights.diamonds ?? [], Host.Now);
            _byAccount[account.id!] = player;
            relay.Add(player);
            HandleHeld(player);
        }
    }

    private void Dismiss(Player player, string reason)
    {
        // A bare request may have come in anybody's name.
        if (player.Peer.Statistics.MessageReceiveTotal == 0 && !player.HasShownToken)
        {
            Drop(player);
            return;
        }

        Remove(player);
        player.Peer.Disconnect(new Dismissal(reason));
        player.Peer.Flush();

        // It would stay for as long as the goodbye is sent again.
        _ = Task.Delay(s_goodbyeTimeout).ContinueWith(_ => player.Peer.Dispose(), TaskScheduler.Default);
    }

    /// <summary>Without a goodbye, so that its memory is free at once.</summary>
    private void Drop(Player player)
    {
        Remove(player);
        player.Peer.Dispose();
    }

    private void Remove(Player player)
    {
        player.IsGone = true;
        ReleasedBytes += ConnectionBytes + player.Peer.Backlog;
        _byPeer.Remove(player.Peer);
        _waiting.Remove(player);
        if (player.Account == null) return;

        _byAccount.Remove(player.Account.id!);
        relay.Remove(player);
        _router.Forget(player);
        _pendingSaves.Add(Save([player]));
    }

    private void Follow(Player player)
    {
        if (player.Place is not { } place) return;

        player.Footsteps!.Follow(place, Host.Now, _reachedDiamonds);
        if (_reachedDiamonds.Count == 0) return;

        var reached = _reachedDiamonds;
        _reachedDiamonds = [];
        Task.Run(() => master.ReachDiamonds(player.Account!.id!, reached));
    }

    private Task Save(IReadOnlyCollection<Player> players)
    {
        List<PlayerPlace> places = [];
        foreach (var player in players)
        {
            Follow(player);
            if (player.Footsteps!.Arrival is { Y: > LowestPlace } place) places.Add(new(player.Account!.id!, place.X, place.Y, place.Z));
        }

        var moving = places.Count > 0 ? Task.Run(() => master.SavePlaces(places)) : Task.CompletedTask;
        return Task.WhenAll([moving, .. players.Select(player => player.LastChange)]);
    }
}
