using Corvane.Netcode.Transport;
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace Corvane.Scene.Core;

// Restores the state in which a peer saw the objects, and then the present one. On the main thread.
public static partial class NetworkManager
{
    private static readonly Dictionary<NetworkComponent, (bool Enabled, bool Kinematic)> s_frozen = new(ReferenceEqualityComparer.Instance);

    /// <inheritdoc cref="RollbackBegin(IEnumerable{NetworkComponent}, HostTimestamp, Peer, bool, bool)"/>
    public static void RollbackBegin(HostTimestamp time, Peer? peer = null, bool persist = false, bool includeDisabled = false) =>
        RollbackBegin(GetComponents(), time, peer, persist, includeDisabled);

    /// <summary>Restores the state that a peer saw at that time, until <see cref="RollbackEnd()"/>.</summary>
    /// <param name="persist">The past lasts for frames: neither physics nor the network moves anything meanwhile.</param>
    public static void RollbackBegin(
        IEnumerable<NetworkComponent> components, HostTimestamp time, Peer? peer = null, bool persist = false, bool includeDisabled = false)
    {
        foreach (var component in components)
        {
            if (component == null || component is not INetworkRollbackable past) continue;
            if (!component.Enabled && !includeDisabled && !(persist && s_frozen.ContainsKey(component))) continue;

            past.OnNetworkRollbackBegin(time, peer);
            if (persist) Run(() => Freeze(component));
        }
    }

    /// <summary>Also for what has left the network meanwhile.</summary>
    public static void RollbackEnd() => RollbackEnd([.. GetComponents().Union(s_frozen.Keys)]);

    public static void RollbackEnd(IEnumerable<NetworkComponent> components)
    {
        foreach (var component in components)
        {
            if (component != null && component is INetworkRollbackable past) past.OnNetworkRollbackEnd();
            Run(() => Unfreeze(component!));
        }
    }

    private static void Freeze(NetworkComponent component)
    {
        var body = component.Get<Body>();
        if (!s_frozen.TryAdd(component, (component.Enabled, body != null && body.IsKinematic))) return;

        if (body != null) body.IsKinematic = true;
        component.Enabled = false;
    }

    private static void Unfreeze(NetworkComponent component)
    {
        if (!s_frozen.Remove(component, out var before) || component == null) return;

        component.Enabled = before.Enabled;
        var body = component.Get<Body>();
        if (body != null) body.IsKinematic = before.Kinematic;
    }
}
