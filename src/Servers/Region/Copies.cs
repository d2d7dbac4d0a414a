using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Components;

namespace Quorrin.Servers.Region;

/// <summary>What lives in the region: every avatar and every other copy that a game has spawned, and whose it is.</summary>
internal sealed class Copies(Relay relay)
{
    private const int MostFolk = 32;
    private const int MostAvatars = 3, MostPets = 3;   // the next one's spawn may overtake the despawn of the last
    private const int MostComponents = 16;

    private static readonly HostTimespan s_tombstoneLifetime = HostTimespan.FromSeconds(60);

    private readonly Dictionary<uint, Copy> _byIdentity = [];
    private readonly Dictionary<uint, List<Copy>> _bySpawner = [];
    private readonly Dictionary<Player, List<Copy>> _byOwner = [];
    private readonly Dictionary<uint, Tombstone> _tombstones = [];

    public static bool IsSpawn(in Envelope message) =>
        NetworkLayouts.OfSpawner(message.Address) != null
        && message.Body.AsSpan() is [(byte)SpawnerHeader.Spawn or (byte)SpawnerHeader.Prespawn, ..];

    /// <summary>The copy's own identity, then those of its components. Null when there are too many.</summary>
    public static uint[]? FindIdentities(NetworkMessageSpawn spawn) =>
        spawn.Components.Count <= MostComponents ? [spawn.PrefabID.Value, .. spawn.Components.Select(id => id.Value)] : null;

    /// <summary>The copy that has this identity, or a component with it.</summary>
    public Copy? Find(uint id) => _byIdentity.GetValueOrDefault(id);

    /// <summary>Whether an identity in digits is one of the player's own avatar.</summary>
    public bool IsAvatarOf(Player player, string? digits) =>
        uint.TryParse(digits, out var id) && Find(id) is { Spawner: NetworkIds.AvatarSpawner } copy && copy.Owner == player;

    /// <summary>A spawn or a despawn.</summary>
    public void Handle(Player player, in Envelope message)
    {
        if (message.Address is >= NetworkIds.FirstNpcSpawner and <= NetworkIds.LastNpcSpawner && !player.MovesFolk) return;

        if (IsSpawn(message)) Spawn(player, message);
        else if (message.Body.AsSpan() is [(byte)SpawnerHeader.Despawn, _, _, _, _]) Despawn(player, message);
    }

    /// <summary>Tells everybody that all copies of a player have gone.</summary>
    public void RemoveAllOf(Player player)
    {
        if (!_byOwner.TryGetValue(player, out var owned)) return;

        foreach (var copy in owned.ToArray())
        {
            Remove(copy);
            _tombstones[copy.Id] = new(player, Host.Now, Sequence: 0);
            relay.Send(copy.Spawner, new NetworkMessageDespawn(copy.Id, copy.Channel));
        }

        _byOwner.Remove(player);
    }

    public void ExpireTombstones()
    {
        foreach (var (id, tombstone) in _tombstones)
            if (tombstone.Time.Elapsed > s_tombstoneLifetime) _tombstones.Remove(id);
    }

    /// <summary>Tells one player the copies of all others.</summary>
    public void List(uint spawner, Player asker)
    {
        foreach (var copy in ListIn(_bySpawner, spawner))
            if (copy.Owner != asker) relay.Send(spawner, copy.Channel, copy.Spawn, asker);
    }

    private void Spawn(Player player, in Envelope message)
    {
        // Each costs every game the making of an object.
        if (!player.Spawns.TryUse(1, Host.Now)) return;

        var spawn = NetworkMessageSpawn.Read(message.Open());
        if (!spawn.IsValid || !ComponentMessages.IsNear(spawn.Position)) return;
        if (FindIdentities(spawn) is not { } identities || IsLate(player, spawn.PrefabID.Value, message.Header.Sequence)) return;

        var copy = new Copy(player, message.Address, message.Info.Channel, identities, message.Body.ToArray());
        var former = Find(copy.Id);
        if (former != null && (former.Owner != player || former.Spawner != copy.Spawner || former.Id != copy.Id)) return;
        if (copy.Identities.Any(id => NetworkIds.IsAgreed(id) || Find(id) is { } holder && holder != former)) return;

        if (former != null) Remove(former);
        if (!HasRoom(player, copy.Spawner)) return;

        Add(copy);
        relay.Forward(message, player);
    }

    private void Despawn(Player player, in Envelope message)
    {
        var id = BinaryPrimitives.ReadUInt32LittleEndian(message.Body[1..]);
        var tombstone = new Tombstone(player, Host.Now, message.Header.Sequence);
        if (Find(id) is not { } copy)
        {
            // It may have overtaken its spawn. Others can name an identity too, but not keep its owner from using it.
            if (player.Spawns.TryUse(1, Host.Now)) _tombstones.TryAdd(id, tombstone with { IsGuess = true });
            return;
        }

        if (copy.Owner != player || copy.Id != id || copy.Spawner != message.Address) return;

        Remove(copy);
        _tombstones[id] = tombstone;
        relay.Forward(message, player);
    }

    /// <summary>Only its owner brings a copy back: with a later word, or on a new connection after a walk through another region.</summary>
    private bool IsLate(Player player, uint id, ushort sequence) =>
        _tombstones.TryGetValue(id, out var tombstone)
        && (tombstone.Owner == player
            ? (short)(sequence - tombstone.Sequence) < 0
            : !tombstone.IsGuess && tombstone.Owner.Account!.id != player.Account!.id);

    private bool HasRoom(Player player, uint spawner)
    {
        var owned = ListIn(_byOwner, player);
        if (player.MovesFolk) return owned.Count < MostFolk;

        var avatars = owned.Count(copy => copy.Spawner == NetworkIds.AvatarSpawner);
        return spawner == NetworkIds.AvatarSpawner ? avatars < MostAvatars : owned.Count - avatars < MostPets;
    }

    private void Add(Copy copy)
    {
        foreach (var id in copy.Identities) _byIdentity[id] = copy;
        ListIn(_bySpawner, copy.Spawner).Add(copy);
        ListIn(_byOwner, copy.Owner).Add(copy);
        _tombstones.Remove(copy.Id);
    }

    private void Remove(Copy copy)
    {
        foreach (var id in copy.Identities) _byIdentity.Remove(id);
        _bySpawner[copy.Spawner].Remove(copy);
        _byOwner[copy.Owner].Remove(copy);
    }

    private static List<Copy> ListIn<TKey>(Dictionary<TKey, List<Copy>> lists, TKey key) where TKey : notnull =>
        CollectionsMarshal.GetValueRefOrAddDefault(lists, key, out _) ??= [];

    /// <param name="IsGuess">Nobody has seen the copy alive.</param>
    private readonly record struct Tombstone(Player Owner, HostTimestamp Time, ushort Sequence, bool IsGuess = false);
}

/// <summary>One object that all games show.</summary>
/// <param name="owner">Who spawned it.</param>
/// <param name="spawner">The identity of its spawner.</param>
/// <param name="channel">On which its spawner speaks.</param>
/// <param name="identities">Its own, then those of its components.</param>
/// <param name="spawn">The message that tells newcomers of it.</param>
internal sealed class Copy(Player owner, uint spawner, byte channel, uint[] identities, byte[] spawn)
{
    public Player Owner => owner;
    public uint Spawner => spawner;
    public byte Channel => channel;
    public uint[] Identities => identities;
    public byte[] Spawn => spawn;
    public uint Id => identities[0];

    /// <summary>Which of its components an identity belongs to.</summary>
    public ComponentKind KindOf(uint id)
    {
        var layout = NetworkLayouts.OfSpawner(spawner)!;
        var index = Array.IndexOf(identities, id) - 1;
        return index >= 0 && index < layout.Count ? layout[index] : ComponentKind.Silent;
    }

    /// <summary>Newcomers find it where it stands now, not where it began.</summary>
    public void MoveTo(Vector3 place)
    {
        if (spawn[0] == (byte)SpawnerHeader.Spawn) MemoryMarshal.Write(spawn.AsSpan(1), in place);
    }
}
