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
    private const int MostForEachPlayer = 256;
    private const int MostAvatars = 3;   // the next one's spawn may overtake the despawn of the last
    private const int MostComponents = 64;

    private static readonly HostTimespan s_mourning = HostTimespan.FromSeconds(60);

    private readonly Dictionary<uint, Copy> _byIdentity = [];
    private readonly Dictionary<uint, List<Copy>> _bySpawner = [];
    private readonly Dictionary<Player, List<Copy>> _byOwner = [];
    private readonly Dictionary<uint, Grave> _graves = [];

    /// <summary>The copy that has this identity, or a component with it.</summary>
    public Copy? Find(uint id) => _byIdentity.GetValueOrDefault(id);

    /// <summary>Whether an identity in digits is one of the player's own avatar.</summary>
    public bool IsAvatarOf(Player player, string? digits) =>
        uint.TryParse(digits, out var id) && Find(id) is { Spawner: NetworkIds.AvatarSpawner } copy && copy.Owner == player;

    /// <summary>A letter to a spawner.</summary>
    public void Hear(Player player, in Letter letter)
    {
        switch (letter.Body.AsSpan())
        {
            case [(byte)SpawnerHeader.Request]: List(letter.Address, player); break;
            case [(byte)SpawnerHeader.Spawn or (byte)SpawnerHeader.Prespawn, ..]: Spawn(player, letter); break;
            case [(byte)SpawnerHeader.Despawn, _, _, _, _]: Despawn(player, letter); break;
        }
    }

    /// <summary>Tells everybody that all copies of a player have gone.</summary>
    public void RemoveAllOf(Player player)
    {
        if (!_byOwner.TryGetValue(player, out var owned)) return;

        foreach (var copy in owned.ToArray())
        {
            Remove(copy);
            _graves[copy.Id] = new(player, Host.Now, Sequence: 0);
            relay.Say(copy.Spawner, new NetworkMessageDespawn(copy.Id, copy.Channel));
        }

        _byOwner.Remove(player);
    }

    public void ForgetOldGraves()
    {
        foreach (var (id, grave) in _graves)
            if (grave.Time.Elapsed > s_mourning) _graves.Remove(id);
    }

    private void List(uint spawner, Player asker)
    {
        foreach (var copy in ListIn(_bySpawner, spawner))
            if (copy.Owner != asker) relay.Say(spawner, copy.Channel, copy.Spawn, asker);
    }

    private void Spawn(Player player, in Letter letter)
    {
        var spawn = NetworkMessageSpawn.Read(letter.Open());
        if (!spawn.IsValid || spawn.Components.Count > MostComponents || IsLate(player, spawn.PrefabID.Value, letter.Header.Sequence))
            return;

        uint[] identities = [spawn.PrefabID.Value, .. spawn.Components.Select(id => id.Value)];
        var copy = new Copy(player, letter.Address, letter.Travel.Channel, identities, letter.Body.ToArray());
        var former = Find(copy.Id);
        if (former != null && (former.Owner != player || former.Spawner != copy.Spawner || former.Id != copy.Id)) return;
        if (copy.Identities.Any(id => NetworkIds.IsAgreed(id) || Find(id) is { } holder && holder != former)) return;

        if (former != null) Remove(former);
        if (!HasRoom(player, copy.Spawner)) return;

        Add(copy);
        relay.Pass(letter, player);
    }

    private void Despawn(Player player, in Letter letter)
    {
        var id = BinaryPrimitives.ReadUInt32LittleEndian(letter.Body[1..]);
        var grave = new Grave(player, Host.Now, letter.Header.Sequence);
        if (Find(id) is not { } copy)
        {
            _graves.TryAdd(id, grave);   // it may have overtaken its spawn
            return;
        }

        if (copy.Owner != player || copy.Id != id || copy.Spawner != letter.Address) return;

        Remove(copy);
        _graves[id] = grave;
        relay.Pass(letter, player);
    }

    /// <summary>Only its owner brings a copy back: with a later word, or on a new connection after a walk through another region.</summary>
    private bool IsLate(Player player, uint id, ushort sequence) =>
        _graves.TryGetValue(id, out var grave)
        && (grave.Owner == player ? (short)(sequence - grave.Sequence) < 0 : grave.Owner.Account!.id != player.Account!.id);

    private bool HasRoom(Player player, uint spawner)
    {
        var owned = ListIn(_byOwner, player);
        return spawner == NetworkIds.AvatarSpawner
            ? owned.Count(copy => copy.Spawner == spawner) < MostAvatars
            : owned.Count < MostForEachPlayer;
    }

    private void Add(Copy copy)
    {
        foreach (var id in copy.Identities) _byIdentity[id] = copy;
        ListIn(_bySpawner, copy.Spawner).Add(copy);
        ListIn(_byOwner, copy.Owner).Add(copy);
        _graves.Remove(copy.Id);
    }

    private void Remove(Copy copy)
    {
        foreach (var id in copy.Identities) _byIdentity.Remove(id);
        _bySpawner[copy.Spawner].Remove(copy);
        _byOwner[copy.Owner].Remove(copy);
    }

    private static List<Copy> ListIn<TKey>(Dictionary<TKey, List<Copy>> lists, TKey key) where TKey : notnull =>
        CollectionsMarshal.GetValueRefOrAddDefault(lists, key, out _) ??= [];

    private readonly record struct Grave(Player Owner, HostTimestamp Time, ushort Sequence);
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

    /// <summary>Newcomers find it where it stands now, not where it began.</summary>
    public void MoveTo(Vector3 place)
    {
        if (spawn[0] == (byte)SpawnerHeader.Spawn) MemoryMarshal.Write(spawn.AsSpan(1), in place);
    }
}
