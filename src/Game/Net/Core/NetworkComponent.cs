using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;

namespace Corvane.Scene.Core;

/// <summary>
/// A component that exchanges messages with its counterparts on other machines, which have the same identity. Messages arrive on network
/// threads: read them there, and go on in the main thread with <see cref="Run(Action)"/>.
/// </summary>
public abstract class NetworkComponent : Script
{
    /// <summary>Set where a scene is composed, the same on every machine. 0 takes whatever is free, or what a spawner gives.</summary>
    public NetworkIdentity NetworkIDSerialized;

    private readonly ReportedPeers _failed = new();
    private readonly ReportedPeers _warned = new();

    public NetworkIdentity NetworkIDRegistered { get; private set; }

    public NetworkIdentity NetworkID => IsRegisteredOnNetwork ? NetworkIDRegistered : NetworkIDSerialized;
    public bool IsRegisteredOnNetwork => !NetworkIDRegistered.IsInvalid;

    protected override void OnFirstFrame()
    {
        if (!IsRegisteredOnNetwork) NetworkManager.Register(this);
    }

    protected override void OnDestroy() => NetworkManager.Unregister(this);

    /// <summary>A message of a counterpart. The reader stands at its first byte and is valid only until this returns.</summary>
    public virtual void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info) { }

    /// <summary>Whether such a message may be relayed from one peer to another.</summary>
    public virtual bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => true;

    /// <summary>It can send and receive from now on.</summary>
    public virtual void OnNetworkRegister() { }

    public virtual void OnNetworkUnregister() { }

    /// <summary>Any component was registered, this one too.</summary>
    public virtual void OnNetworkRegister(NetworkComponent component) { }

    /// <summary>Another component has left the network.</summary>
    public virtual void OnNetworkUnregister(NetworkComponent component) { }

    /// <summary>Messages can be sent to this peer from now on. Called on any thread.</summary>
    public virtual void OnNetworkConnect(Peer peer) { }

    /// <inheritdoc cref="OnNetworkConnect"/>
    public virtual void OnNetworkDisconnect(Peer peer) { }

    public IReadOnlyList<Peer> GetNetworkPeers() => NetworkManager.GetPeers();
    public IReadOnlyList<Peer> GetNetworkSendPeers() => NetworkManager.GetSendPeers();

    /// <summary>To everybody, from any thread.</summary>
    public void SendNetworkMessage(IMessage message) => NetworkManager.Send(this, message);

    public void SendNetworkMessage(IMessage message, Func<Peer, bool> filter) => NetworkManager.Send(this, message, filter);
    public void SendNetworkMessage(IMessage message, params IReadOnlyList<Peer> peers) => NetworkManager.Send(this, message, peers);

    public void SendNetworkMessage(IMessage message, IEnumerable<Peer> peers) => NetworkManager.Send(this, message, peers);

    /// <summary>
    /// On the main thread: at once when already there, else in the next frame; not at all when this component has gone by then.
    /// </summary>
    public void Run(Action action) => NetworkManager.Run(() =>
    {
        if (this) action();
    });

    /// <inheritdoc cref="Run(Action)"/>
    /// <param name="seconds">Game time to wait before.</param>
    public void Run(Action action, float seconds) => Run(() => Delay(seconds, action));

    /// <inheritdoc cref="NetworkManager.RunAsync(Action)"/>
    public static void RunAsync(Action action) => NetworkManager.RunAsync(action);

    internal void SetNetworkID(NetworkIdentity id) => NetworkIDRegistered = id;

    internal void InvokeNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        try
        {
            OnNetworkMessage(peer, reader, info);
        }
        catch (Exception error)
        {
            if (_failed.IsFirst(peer)) NetworkManager.ReportHandling(error, this);
        }
    }

    internal bool InvokeNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info)
    {
        try
        {
            return OnNetworkResend(origin, peer, reader, info);
        }
        catch (Exception error)
        {
            if (_failed.IsFirst(origin)) NetworkManager.ReportHandling(error, this);
            return true;
        }
    }

    internal void InvokeNetworkRegister() => CallHook(OnNetworkRegister);
    internal void InvokeNetworkUnregister() => CallHook(OnNetworkUnregister);
    internal void InvokeNetworkRegister(NetworkComponent component) => CallHook(() => OnNetworkRegister(component));
    internal void InvokeNetworkUnregister(NetworkComponent component) => CallHook(() => OnNetworkUnregister(component));
    internal void InvokeNetworkConnect(Peer peer) => CallHook(() => OnNetworkConnect(peer));
    internal void InvokeNetworkDisconnect(Peer peer) => CallHook(() => OnNetworkDisconnect(peer));

    /// <summary>Writes to the log, with the class and identity of this component.</summary>
    protected void Info(string text) => NetworkManager.Info($"[{GetType().Name} - {NetworkID}] {text}", this);

    /// <inheritdoc cref="Info"/>
    protected void Warn(string text) => NetworkManager.Warn($"[{GetType().Name} - {NetworkID}] {text}", this);

    /// <inheritdoc cref="Info"/>
    protected void Error(string text)
    {
        if (NetworkManager.LogExceptions) Log.Error($"[Corvane] [{GetType().Name} - {NetworkID}] {text}", this);
    }

    /// <summary>For what is wrong with a message: only the first of each peer is logged.</summary>
    protected void WarnOnce(Peer peer, string text)
    {
        if (_warned.IsFirst(peer)) Warn(text);
    }

    private void CallHook(Action hook)
    {
        try
        {
            hook();
        }
        catch (Exception error)
        {
            NetworkManager.Report(error, this);
        }
    }
}
