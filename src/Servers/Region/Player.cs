using System.Collections.Concurrent;
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Core;

namespace Quorrin.Servers.Region;

/// <summary>One connection to a region server, and who is behind it.</summary>
internal sealed class Player(Peer peer)
{
    private const int LongestMessage = 8 * 1024;
    private const int MostHeldBytes = 64 * 1024;

    private readonly PlayerAllowance _allowance = new(mostSavedBytes: 256 * 1024);
    private readonly RecentMessages _recent = new();
    private readonly List<Envelope> _held = [];
    private int _heldBytes;

    public Peer Peer => peer;
    public HostTimestamp Arrival { get; } = Host.Now;

    /// <summary>Null until the master server has said whose token it showed.</summary>
    public ClientResponseAccount? Account { get; set; }

    /// <summary>What its token belongs to; null when the master server did not say.</summary>
    public string? Session { get; set; }

    /// <summary>It has the account that the master server made for the process that moves the island's walkers.</summary>
    public bool MovesFolk { get; set; }

    /// <summary>Other region servers share the island, so the master server has to say whose each copy is.</summary>
    public bool SharesIsland { get; set; }

    /// <summary>It waits for the master server's word about a copy. What it says meanwhile is held.</summary>
    public bool IsClaiming { get; set; }

    public bool HasShownToken { get; set; }
    public bool IsGone { get; set; }

    /// <summary>Where its game says that the avatar is.</summary>
    public Vector3? Place { get; set; }

    /// <summary>Null until it is signed in.</summary>
    public Footsteps? Footsteps { get; set; }

    /// <summary>Lines of chat and gestures, which all others have to look at.</summary>
    public RateLimit ChatLines { get; } = new(perSecond: 2, mostSaved: 20);

    /// <summary>Changes of clothes, which the master server has to write down.</summary>
    public RateLimit EquipmentChanges { get; } = new(perSecond: 10, mostSaved: 100);

    /// <summary>Copies that it makes.</summary>
    public RateLimit Spawns { get; } = new(perSecond: 5, mostSaved: 20);

    /// <summary>Copies that the master server is asked about.</summary>
    public RateLimit Claims { get; } = new(perSecond: 5, mostSaved: 20);

    /// <summary>Messages that cannot be read, each of which costs an exception.</summary>
    public RateLimit Errors { get; } = new(perSecond: 1, mostSaved: 20);

    /// <summary>A set of the items that only the master server gives out and that it does not own.</summary>
    public ConcurrentDictionary<string, bool> ForeignPrizes { get; } = [];

    /// <summary>The item that each equipment spawner makes.</summary>
    public IReadOnlyList<string> Pets { get; set; } = [];

    /// <summary>The last change of clothes on its way to the master server; the next one waits for it.</summary>
    public Task LastChange { get; set; } = Task.CompletedTask;

    /// <summary>The envelope's sequence of the newest change of each item.</summary>
    public Dictionary<string, (ushort Sequence, HostTimestamp Time)> ChangedItems { get; } = [];

    /// <summary>False for what is too long, too much, or was said a moment ago.</summary>
    public bool Admits(ReadOnlySpan<byte> message, HostTimestamp now) =>
        message.Length <= LongestMessage && _allowance.TryUse(message.Length, now) && _recent.TryAdd(message, now);

    /// <summary>The prize that a message would spawn although the account is not known to own it; else null.</summary>
    public string? FindForeignPet(in Envelope message)
    {
        var number = message.Address - NetworkIds.FirstEquipmentSpawner;
        if (number >= Pets.Count || !Copies.IsSpawn(message)) return null;

        return ForeignPrizes.ContainsKey(Pets[(int)number]) ? Pets[(int)number] : null;
    }

    /// <summary>Keeps a message until it is known who sent it, or whose the copy before it is.</summary>
    public void Hold(in Envelope message)
    {
        _heldBytes += NetworkMessageHeader.Length + message.Body.Count;
        if (_heldBytes <= MostHeldBytes) _held.Add(message.Copy());
    }

    public Envelope[] TakeHeld()
    {
        var held = _held.ToArray();
        _held.Clear();
        _heldBytes = 0;
        return held;
    }
}
