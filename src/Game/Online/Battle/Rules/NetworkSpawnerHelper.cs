using System.Numerics;
using Combat;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Components.Addons;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Makes the networked objects of a battle, offline and on the server alike. On a client it makes nothing and returns null.
/// </summary>
public class NetworkSpawnerHelper : SingletonNetworkComponentPro<NetworkSpawnerHelper>
{
    /// <summary>Their order fixes the ids of their spawners, so it is the same on every peer.</summary>
    public List<Template> templatesToSpawn = [];

    private readonly OrderedDictionary<Template, NetworkSpawner> _networkSpawners = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        InitializeNetworkSpawners();
    }

    /// <summary>At the template's own place.</summary>
    public NetworkPrefab? Spawn(Template template) =>
        Match.RunsRules ? Announce(template, template.MakeUnder(_networkSpawners[template].Object)) : null;

    /// <summary>Without a parent the copy hangs below the template's spawner.</summary>
    public NetworkPrefab? Spawn(Template template, Vector3 position, Quaternion rotation, SceneObject? parent = null) => Match.RunsRules
        ? Announce(template, template.Make(position, rotation, parent != null ? parent : _networkSpawners[template].Object))
        : null;

    /// <summary>A copy that only the server and one peer have. That peer's scene must be loaded.</summary>
    public NetworkPrefab? SpawnOnSpecificPeer(Template template, Peer peer)
    {
        if (!Match.RunsRules) return null;

        var instance = template.Make().Get<NetworkPrefab>()!;
        NetworkManager.Register(instance);
        foreach (var component in instance.Components) NetworkManager.Register(component);
        SendSpawn(instance, template, peer);
        return instance;
    }

    /// <summary>Tells that peer of its copy. A repeated message makes no second one.</summary>
    public void SendSpawn(NetworkPrefab copy, Template template, Peer peer)
    {
        uint[] ids = [.. copy.Components.Select(component => (uint)component.NetworkID)];
        SendNetworkMessage(new NetworkMessageSpawn(default, default, template.Name, ids), peer);
    }

    public bool Despawn(NetworkPrefab instance) => Match.RunsRules && _networkSpawners.Values.Any(spawner => spawner.Despawn(instance));

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        base.OnNetworkMessage(peer, reader, info);
        if (Match.RunsRules) return;

        var spawn = NetworkMessageSpawn.Read(reader);
        Run(() => Receive(spawn));
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    private void Receive(NetworkMessageSpawn spawn)
    {
        if (Array.Exists(spawn.ComponentIds, id => NetworkManager.FindComponent(id) != null)) return;

        var instance = _networkSpawners.Keys.First(template => template.Name == spawn.TemplateID).Make().Get<NetworkPrefab>()!;
        NetworkManager.Register(instance);
        for (var i = 0; i < spawn.ComponentIds.Length; i++) NetworkManager.Register(instance.Components[i], spawn.ComponentIds[i]);
    }

    private void InitializeNetworkSpawners()
    {
        _networkSpawners.Clear();
        for (var i = 0; i < templatesToSpawn.Count; i++) CreateNetworkSpawner(templatesToSpawn[i], i);
    }

    private void CreateNetworkSpawner(Template template, int index)
    {
        var home = new SceneObject(template.Name + " Spawner", Object);
        var spawner = home.Add<NetworkSpawner>(made =>
        {
            made.Prefab = template;
            made.Parent = home;
            made.Locked = true;
            made.Authority = Match.RunsRules;
        });
        NetworkManager.Register(spawner, unchecked((uint)NetworkIDSerialized - (uint)(index + 1)));
        _networkSpawners.Add(template, spawner);
    }

    private NetworkPrefab Announce(Template template, SceneObject copy)
    {
        var instance = copy.Get<NetworkPrefab>()!;
        _networkSpawners[template].Spawn(instance);
        return instance;
    }
}
