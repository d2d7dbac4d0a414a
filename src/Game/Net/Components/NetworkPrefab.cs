using System.Runtime.InteropServices;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace Corvane.Scene.Components;

/// <summary>
/// The root of an object that exists on several machines. It keeps the order of the object's networked components, so that all machines
/// give them the same identities.
/// </summary>
public sealed class NetworkPrefab : NetworkComponent
{
    /// <summary>Without those of other networked objects that hang below.</summary>
    public IReadOnlyList<NetworkComponent> Components { get; private set; } = [];

    /// <summary>Null for one that stands in the scene without a spawner.</summary>
    public NetworkSpawner? Spawner { get; private set; }

    /// <summary>The peer that sent us this copy; null when we made it.</summary>
    public Peer? Spawnee { get; internal set; }

    public IReadOnlyList<NetworkComponent> GetNetworkComponents() => Components;

    protected override void OnCreate() => Components = Object.GetAllBelow<NetworkComponent>(inactiveToo: true)
        .FindAll(component => component is not NetworkPrefab && component.GetAbove<NetworkPrefab>(inactiveToo: true) == this);

    protected override void OnFirstFrame()
    {
        if (Spawner == null && !IsRegisteredOnNetwork) RegisterByPath();
    }

    protected override void OnDestroy()
    {
        if (Spawner != null) Spawner.OnPrefabDestroy(this);
        base.OnDestroy();
    }

    /// <summary>This machine made the copy: everything in it gets an identity.</summary>
    internal void OnSpawnLocal(NetworkSpawner spawner)
    {
        Spawner = spawner;
        Spawnee = null;
        NetworkManager.Register(this);
        foreach (var component in Components) NetworkManager.Register(component);
    }

    /// <summary>Another machine made the object and sent the identities of its components.</summary>
    internal void OnSpawnRemote(NetworkSpawner spawner, Peer peer, NetworkIdentity id, IReadOnlyList<NetworkIdentity> componentIDs)
    {
        Spawner = spawner;
        Spawnee = peer;
        NetworkManager.Register(this, id);
        if (componentIDs.Count != Components.Count) Error($"Spawned with {componentIDs.Count} components but {Components.Count} expected.");
        for (var i = 0; i < Math.Min(componentIDs.Count, Components.Count); i++) NetworkManager.Register(Components[i], componentIDs[i]);
    }

    // Every machine has the same scene, so the path from its root gives the identities.
    private void RegisterByPath()
    {
        var path = PathOf(Object);
        NetworkManager.Register(this, Hash(path));
        for (var i = 0; i < Components.Count; i++) NetworkManager.Register(Components[i], Hash($"{path}:{i}"));
        Info($"Prefab {path} spawned without a spawner.");
    }

    private static string PathOf(SceneObject at) =>
        at.Parent != null ? $"{PathOf(at.Parent)}/{at.Name}:{at.SiblingIndex}" : $"/{at.Name}";

    private static uint Hash(string text) => CRC32.Compute(MemoryMarshal.AsBytes(text.AsSpan()));
}
