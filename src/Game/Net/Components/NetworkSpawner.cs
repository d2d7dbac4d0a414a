using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace Corvane.Scene.Components;

/// <summary>
/// Makes copies of one template on every machine at once. Everybody may spawn and removes only their own; when it is locked, the side with
/// <see cref="Authority"/> alone does both.
/// </summary>
public sealed partial class NetworkSpawner : NetworkComponent, INetworkAuthoritative
{
    /// <summary>Has a <see cref="NetworkPrefab"/> at its root.</summary>
    public Template? Prefab;

    /// <summary>Where copies hang; null for this object.</summary>
    public SceneObject? Parent;

    public byte SyncChannel;
    public bool Authority = true;
    public bool Locked;

    private readonly Dictionary<NetworkIdentity, Copy> _copies = [];
    private NetworkPrefab?[] _prespawned = [];
    private NetworkPrefab[]? _list;
    private Peer? _authorityPeer;

    public bool IsAuthority => Authority;

    private SceneObject Home => Parent == null ? Object : Parent;
    private bool CanSpawn => !Locked || Authority;

    /// <summary>Every copy that lives here, whoever made it.</summary>
    public IReadOnlyList<NetworkPrefab> GetSpawnedPrefabs() => _list ??= [.. _copies.Values.Select(copy => copy.Instance)];

    /// <summary>Copies that the scene brought along wait hidden until the side with authority shows them.</summary>
    protected override void OnCreate()
    {
        _prespawned = [.. Enumerable.Range(0, Home.ChildCount).Select(i => Home.GetChild(i).Get<NetworkPrefab>())];
        foreach (var waiting in _prespawned)
            if (waiting != null) waiting.Object.SetActive(false);
    }

    protected override void OnFirstFrame()
    {
        if (Authority) SpawnPrespawned();
        base.OnFirstFrame();
    }

    protected override void OnDestroy()
    {
        // A scene that ends takes the copies down after this, when nobody can be told any more.
        if (!Locked) DespawnAll(destroy: false);
        base.OnDestroy();
    }

    /// <summary>At this spawner's place, or at the template's own under the parent.</summary>
    public NetworkPrefab Spawn(bool relativeToSpawner) =>
        Spawn(relativeToSpawner ? RequirePrefab().Make(Position, Rotation, Home) : RequirePrefab().MakeUnder(Home));

    /// <param name="relativeToParent">The place is an offset from the parent, along the axes of the world; else one in the world.</param>
    public NetworkPrefab Spawn(Vector3 position, Quaternion rotation, bool relativeToParent = false) =>
        Spawn(relativeToParent
            ? RequirePrefab().Make(Home.Position + position, Home.Rotation * rotation, Home)
            : RequirePrefab().Make(position, rotation, Home));

    /// <summary>Takes a copy that the caller made.</summary>
    public void Spawn(NetworkPrefab instance)
    {
        if (instance == null) throw new ArgumentNullException(nameof(instance), "Instance is null");
        if (instance.Spawner != null && instance.Spawner != this) Warn("Respawning on a different spawner.");
        if (instance.Object.Parent != Home) Warn("Instance is not parented to correct transform.");
        if (Locked && !Authority) Warn("Instance spawned on a locked spawner without authority.");

        Add(instance, null);
    }

    /// <summary>False when the copy is not ours to remove.</summary>
    /// <param name="destroy">Else it lives on, here alone.</param>
    public bool Despawn(NetworkPrefab? instance, bool destroy = true)
    {
        if (instance == null) return true;
        if (instance.Spawner != this || !CanSpawn || (!Locked && instance.Spawnee != null)) return false;

        Forget(instance, announce: true);
        if (destroy) instance.Object.Destroy();
        return true;
    }

    public void DespawnAll(bool destroy = true)
    {
        foreach (var copy in GetSpawnedPrefabs()) Despawn(copy, destroy);
    }

    public void SetAuthority(bool authority)
    {
        if (authority == Authority) return;

        Info($"Authority {(authority ? "gained" : "lost")}.");
        Authority = authority;
        if (authority)
        {
            _authorityPeer = null;
            SpawnPrespawned();
        }

        if (IsRegisteredOnNetwork) SyncAll();
    }

    void INetworkAuthoritative.OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => SetAuthority(authority);

    internal void OnPrefabDestroy(NetworkPrefab instance)
    {
        // A scene that ends takes all copies along, and the spawner with them.
        if (_copies.ContainsKey(instance.NetworkID))
        {
            if (!CanSpawn) Run(() => Warn("Instance was destroyed on a locked spawner without authority."), 0);
            else if (!Locked && instance.Spawnee is { } maker)
                Run(() => Warn($"Instance spawned by {maker.Remote} was destroyed without authority."), 0);
        }

        Forget(instance, announce: IsRegisteredOnNetwork && CanSpawn && (Locked || instance.Spawnee == null));
    }

    private NetworkPrefab Spawn(SceneObject made)
    {
        var instance = RequireNetworkPrefab(made);
        Add(instance, null);
        return instance;
    }

    private void SpawnPrespawned()
    {
        var before = _copies.Count;
        for (var i = 0; i < _prespawned.Length; i++)
        {
            var instance = TakePrespawned(i);
            if (instance != null) Add(instance, i);
        }

        if (_copies.Count > before) Info($"Spawned {_copies.Count - before} prespawned instances.");
    }

    private NetworkPrefab? TakePrespawned(int? index) =>
        index is >= 0 && index < _prespawned.Length ? Interlocked.Exchange(ref _prespawned[index.Value], null) : null;

    private void Add(NetworkPrefab instance, int? index)
    {
        if (_copies.ContainsKey(instance.NetworkID)) return;

        Attach(instance);
        instance.OnSpawnLocal(this);
        var copy = Remember(instance, index);
        SendNetworkMessage(copy.Describe(SyncChannel));
    }

    private void Attach(NetworkPrefab instance)
    {
        instance.Object.SetParent(Home);
        instance.Object.SetActive(true);
    }

    private Copy Remember(NetworkPrefab instance, int? index)
    {
        _list = null;
        return _copies[instance.NetworkID] = new Copy(instance, index);
    }

    private void Forget(NetworkPrefab instance, bool announce)
    {
        var id = instance.NetworkID;
        if (!_copies.Remove(id)) return;

        _list = null;
        if (announce) SendNetworkMessage(new NetworkMessageDespawn(id, SyncChannel));
    }

    private SceneObject MakeAt(Vector3 local, Quaternion rotation) =>
        RequirePrefab().Make(Home.Transform.ToWorldPoint(local), Home.Rotation * rotation, Home);

    private Template RequirePrefab() => Prefab ?? throw new InvalidOperationException($"{this} has no template to copy; set its Prefab.");

    private static NetworkPrefab RequireNetworkPrefab(SceneObject made)
    {
        var instance = made.Get<NetworkPrefab>();
        return instance != null
            ? instance
            : throw new InvalidOperationException($"The template '{made.Name}' needs a NetworkPrefab at its root.");
    }

    private sealed class Copy(NetworkPrefab instance, int? index)
    {
        public NetworkPrefab Instance => instance;

        /// <summary>Identifies the check that removes this copy unless a connected peer confirms it; null when it is confirmed.</summary>
        public object? PendingRemoval { get; set; }

        public NetworkMessageSpawn Describe(byte channel) => new(channel)
        {
            Index = index,
            Position = instance.Transform.LocalPosition,
            Rotation = instance.Transform.LocalRotation,
            PrefabID = instance.NetworkID,
            Components = [.. instance.Components.Select(component => component.NetworkID)],
        };
    }
}
