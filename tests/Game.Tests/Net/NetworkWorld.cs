/*
 * Starts a real host inside a test world, so that peers can connect to it over loopback. The
 * static hook is set before the host starts, and a failed start throws at once.
 */
using Corvane.Netcode.Messages;
using Corvane.Scene.Core;

namespace Quorrin.Game.Tests.Net;

/// <summary>A world that others can connect to.</summary>
internal sealed class NetworkWorld : TestWorld
{
    public NetworkWorld()
    {
        KorvelEngine.TestHooks.SkipsOwnProcess = false;
        Host = Add<NetworkHost>();
        Host.HostConfiguration = RegionConnection.CreateHostConfig();
        Host.Startup(throws: true);
    }

    public NetworkHost Host { get; }

    /// <summary>
    /// The identity has to be set before the frame that registers the component. That frame is
    /// played here, so callers get a component that is ready.
    /// </summary>
    public T Add<T>(uint id, Action<T>? setUp = null) where T : NetworkComponent, new()
    {
        var added = new SceneObject(typeof(T).Name).Add<T>(component =>
        {
            component.NetworkIDSerialized = id;
            setUp?.Invoke(component);
        });
        Frame();
        return added;
    }
}
