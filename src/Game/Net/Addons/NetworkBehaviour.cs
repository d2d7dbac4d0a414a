using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;

namespace Corvane.Addon;

/// <summary>
/// The base of game components with a synchronised state. The owner sends it at an interval and on request; a subclass decides how it is
/// written, read and shown.
/// </summary>
public abstract class NetworkBehaviour : NetworkSync, IMessageSource
{
    /// <summary>Seconds between two states.</summary>
    public float SyncInterval = 0.05f;

    private HostTimestamp _sent = HostTimestamp.MinValue;

    /// <summary>It sends nothing by itself until <see cref="Reset"/> or its template says when.</summary>
    protected NetworkBehaviour()
    {
        SyncMethod = NetworkSyncModeMethod.None;
        ReceiveDelay = 0;
    }

    public event Action<Peer, Reader, MessageReceived>? OnNetworkMessageEvent;

    public static bool IsServer => NetworkHostHelper.IsServer;
    public static bool IsClient => !IsServer;
    public static bool IsOnline => NetworkHostHelper.IsOnline;

    /// <summary>The usual settings for a component in a scene: a state every 0.03 s, shown 0.1 s late.</summary>
    public void Reset()
    {
        Authority = false;
        SyncChannel = 0;
        SyncMethod = NetworkSyncModeMethod.Frame;
        ReceiveDelay = 0.1f;
        SyncInterval = 0.03f;
    }

    protected virtual bool IsRpcSyncCanRun() => IsRegisteredOnNetwork && Authority && _sent.Elapsed.Seconds >= SyncInterval;

    /// <summary>Sends the state to all peers, by messages of the subclass.</summary>
    protected virtual void RpcSync() { }

    /// <summary>Sends it to one peer, or with null to all.</summary>
    protected virtual void TargetRpcSync(Peer? peer) { }

    /// <summary>Reads what the owner sent, on the thread that it came on; null when there is nothing to show.</summary>
    protected virtual IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info) => null;

    /// <summary>Shows it, on the main thread and when its time has come.</summary>
    protected virtual void OnReceiveSyncUpdate(IMessage message) { }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var isTrusted = IsSenderAllowed(peer, reader);
        base.OnNetworkMessage(peer, reader, info);
        if (isTrusted) OnNetworkMessageEvent?.Invoke(peer, reader, info);
    }

    protected override void SyncUpdate()
    {
        if (!IsRpcSyncCanRun()) return;

        RpcSync();
        _sent = Host.Now;
    }

    private protected override string DescribeIgnoredUpdate(Peer peer) => $"Received update from {peer.Remote}. Ignoring.";

    protected override void SendNetworkState(Peer? peer) => TargetRpcSync(peer);

    protected override void ReadNetworkState(Peer peer, Reader reader, MessageReceived info)
    {
        if (ReadSyncUpdate(peer, reader, info) is { } message) Run(() => OnReceiveSyncUpdate(message), SecondsUntilShown(info.Timestamp));
    }
}
