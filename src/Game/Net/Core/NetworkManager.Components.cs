using System.Collections.Concurrent;
using Quorrin.Engine;

namespace Corvane.Scene.Core;

// Who is known by which identity. Messages look it up on any thread; components come and go on the main thread.
public static partial class NetworkManager
{
    private static readonly ConcurrentDictionary<NetworkIdentity, NetworkComponent> s_components = [];

    /// <summary>After a component was registered, under a new identity too.</summary>
    public static Signal<NetworkComponent> ComponentRegistered { get; } = new();

    /// <summary>With its former identity.</summary>
    public static Signal<NetworkComponent, NetworkIdentity> ComponentUnregistered { get; } = new();

    public static ICollection<NetworkComponent> GetComponents() => s_components.Values;

    public static bool IsRegistered(NetworkIdentity id) => s_components.ContainsKey(id);

    /// <summary>Null when nobody has the identity.</summary>
    public static NetworkComponent? FindComponent(NetworkIdentity id) => s_components.GetValueOrDefault(id);

    public static NetworkIdentity Register(NetworkComponent component) => Register(component, 0);

    /// <summary>
    /// Makes a component known under an identity, or with 0 under its own. Without any, or when somebody else has it, it gets a new one.
    /// </summary>
    public static NetworkIdentity Register(NetworkComponent component, NetworkIdentity id)
    {
        if (component == null) throw new ArgumentNullException(nameof(component), "No component provided");

        if (id.IsInvalid) id = component.NetworkID;
        if (FindComponent(id) == component) return id;

        if (component.IsRegisteredOnNetwork) s_components.TryRemove(component.NetworkID, out _);
        if (IsRegistered(id)) Warn($"[Manager] Another component is already registered with ID {id}.", component);
        while (id.IsInvalid || !s_components.TryAdd(id, component)) id = NetworkIdentity.GenerateRandomID(Random.Shared);

        component.SetNetworkID(id);
        component.InvokeNetworkRegister();
        ComponentRegistered.Raise(component);
        return id;
    }

    public static void Unregister(NetworkComponent component)
    {
        if (component == null) throw new ArgumentNullException(nameof(component), "No component provided");
        if (!component.IsRegisteredOnNetwork) return;

        var id = component.NetworkID;
        s_components.TryRemove(id, out _);
        component.SetNetworkID(0);
        component.InvokeNetworkUnregister();
        ComponentUnregistered.Raise(component, id);
    }
}
