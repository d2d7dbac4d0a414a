using System.Collections.Concurrent;

namespace Corvane.Scene.Core;

// The registered components by identity. Messages look them up on any thread; they are registered on the main thread.
public static partial class NetworkManager
{
    private static readonly ConcurrentDictionary<NetworkIdentity, NetworkComponent> s_components = [];

    // Few classes override the hooks about other components. Calling all would cost the square of their number when a crowd is spawned.
    private static readonly Dictionary<Type, bool> s_isObserver = [];
    private static NetworkComponent[] s_observers = [];

    public static IReadOnlyList<NetworkComponent> GetComponents() => [.. s_components.Values];

    public static bool IsRegistered(NetworkIdentity id) => s_components.ContainsKey(id);

    /// <summary>Null when no component has the identity.</summary>
    public static NetworkComponent? FindComponent(NetworkIdentity id) => s_components.GetValueOrDefault(id);

    public static NetworkIdentity Register(NetworkComponent component) => Register(component, 0);

    /// <summary>
    /// Registers a component under an identity, or with 0 under its own. Without any, or when that is taken, it gets a new one.
    /// </summary>
    public static NetworkIdentity Register(NetworkComponent component, NetworkIdentity id)
    {
        if (component == null) throw new ArgumentNullException(nameof(component), "No component provided");

        if (id.IsInvalid) id = component.NetworkID;
        if (FindComponent(id) == component) return id;

        if (component.IsRegisteredOnNetwork && s_components.TryRemove(component.NetworkID, out _))
            Info($"[Manager] Updating component ID from {component.NetworkID} to {id}.", component);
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
