using System.Collections.Concurrent;

namespace Corvane.Scene.Core;

// Who is known by which identity. Messages look it up on any thread; components come and go on the main thread.
public static partial class NetworkManager
{
    private static readonly ConcurrentDictionary<NetworkIdentity, NetworkComponent> s_components = [];

    // Few want to hear of all others. Telling everybody would cost the square of their number when a crowd is spawned.
    private static readonly Dictionary<Type, bool> s_isObserver = [];
    private static NetworkComponent[] s_observers = [];

    public static IReadOnlyList<NetworkComponent> GetComponents() => [.. s_components.Values];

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

        if (component.IsRegisteredOnNetwork && s_components.TryRemove(component.NetworkID, out _))
            Note($"[Manager] Updating component ID from {component.NetworkID} to {id}.", component);
        else if (IsObserver(component.GetType())) s_observers = [.. s_observers, component];

        if (IsRegistered(id)) Warn($"[Manager] Another component is already registered with ID {id}.", component);
        while (id.IsInvalid || !s_components.TryAdd(id, component)) id = NetworkIdentity.GenerateRandomID(Random.Shared);

        component.SetNetworkID(id);
        component.InvokeNetworkRegister();
        foreach (var observer in s_observers) observer.InvokeNetworkRegister(component);
        return id;
    }

    public static void Unregister(NetworkComponent component)
    {
        if (component == null) throw new ArgumentNullException(nameof(component), "No component provided");
        if (!component.IsRegisteredOnNetwork) return;

        s_components.TryRemove(component.NetworkID, out _);
        if (IsObserver(component.GetType())) s_observers = Array.FindAll(s_observers, observer => !ReferenceEquals(observer, component));
        component.SetNetworkID(0);
        component.InvokeNetworkUnregister();
        foreach (var observer in s_observers) observer.InvokeNetworkUnregister(component);
    }

    private static bool IsObserver(Type type)
    {
        bool Overrides(string hook) => type.GetMethod(hook, [typeof(NetworkComponent)])!.DeclaringType != typeof(NetworkComponent);

        if (s_isObserver.TryGetValue(type, out var known)) return known;

        return s_isObserver[type] =
            Overrides(nameof(NetworkComponent.OnNetworkRegister)) || Overrides(nameof(NetworkComponent.OnNetworkUnregister));
    }
}
