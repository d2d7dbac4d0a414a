using Corvane.Netcode.Messages;
using Corvane.Scene.Core;
using KorvelEngine.ChatSystem;
using KorvelEngine.UsernameSystem;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// A scene's share of the network: the services that exchange messages with the region servers, each under the identity that those know.
/// </summary>
public static class WorldNetwork
{
    /// <summary>For the shared world. More services go below the object that it gives, with <see cref="Add{T}"/>.</summary>
    public static SceneObject Build()
    {
        var network = BuildEntrance();
        Add<NetcodeInventoryUpdater>(network, NetworkIds.InventoryUpdater);
        Add<NetcodeMapUpdater>(network, NetworkIds.MapUpdater);
        Add<NetcodePlayerSpawner>(network, NetworkIds.PlayerSpawner);
        Add<NetcodeChat>(network, NetworkIds.Chat);
        Add<NetcodeUsername>(network, NetworkIds.Username);
        Add<NetcodeAction>(network, NetworkIds.Action);
        return network;
    }

    /// <summary>For the hub, where the avatar dresses and the way into the world begins.</summary>
    public static SceneObject BuildMenu()
    {
        var network = BuildEntrance();
        Add<NetcodeInventoryUpdater>(network, NetworkIds.InventoryUpdater);
        return network;
    }

    /// <summary>The least for a scene that connects to the region servers: the player's token has to be sent.</summary>
    public static SceneObject BuildEntrance()
    {
        var network = new SceneObject("Network");
        network.Add<NetcodeComponentManager>();
        Add<NetcodePlayerAuthenticator>(network, NetworkIds.PlayerAuthenticator);
        return network;
    }

    /// <param name="network">What one of the other calls gave.</param>
    /// <param name="id">One of <see cref="NetworkIds"/>.</param>
    public static T Add<T>(SceneObject network, uint id) where T : NetworkComponent, new() =>
        new SceneObject(typeof(T).Name, network).Add<T>(service => service.NetworkIDSerialized = id);
}
