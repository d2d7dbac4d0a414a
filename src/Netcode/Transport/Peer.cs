using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>One connection between a host here and a host elsewhere.</summary>
public partial class Peer : IDisposable
{
    /// <summary>The channel of a message that names none.</summary>
    public const byte ChannelDefault = 0;

    public const byte ChannelDisconnect = 0;
    public const byte ChannelPinger = 0;

    private readonly ChannelTable<SendSequence> _sentNumbers = new();
    private IPeerListener? _listener;

    internal Peer(Host host, IPEndPoint remote, PeerConfig? config, IPeerListener? listener)
    {
        Host = host;
        Remote = remote;
        Address = remote.Serialize();
        Config = config ?? new PeerConfig();
        _listener = listener;

        Clock = new RemoteClock(this);
        Handshake = new Handshake(this);
        Wire = new Wire(this);
        Outbox = new Outbox(this);
        Reliables = new ReliableQueue(this);
        Inbox = new Inbox(this);
        MessageDispatcher = new MessageDispatcher(this);
        _pinger = new Pinger(this);
        Alarm = new Alarm(OnAlarm);
    }

    public Host Host { get; }
    public IPEndPoint Remote { get; }
    public PeerConfig Config { get; }
    public PeerStatistics Statistics { get; } = new();
    public IPeerListener? Listener => Volatile.Read(ref _listener);

    /// <summary>The way there and back in milliseconds; 0 until the first ping is answered.</summary>
    public ushort RTT => Clock.RTT;

    /// <summary>Our clock minus theirs in milliseconds, modulo 65536, as last measured.</summary>
    public ushort DeltaLast => Clock.DeltaLast;

    /// <summary>The same as an average.</summary>
    public double DeltaAverage => Clock.DeltaAverage;

    /// <summary>Bytes of reliable messages that the other side has not acknowledged. It grows without end when that side stops.</summary>
    public long Backlog => Reliables.Backlog;

    internal SocketAddress Address { get; }
    internal RemoteClock Clock { get; }
    internal Handshake Handshake { get; }
    internal Wire Wire { get; }
    internal Outbox Outbox { get; }
    internal ReliableQueue Reliables { get; }
    internal Inbox Inbox { get; }
    internal MessageDispatcher MessageDispatcher { get; }
    internal Alarm Alarm { get; }

    /// <summary>How long a message waits for its acknowledgement before it is sent again.</summary>
    internal int ResendDelay => Clock.IsMeasured
        ? Math.Min(Math.Max(RTT + Config.ResendDelayJitter, Config.ResendDelayMin), Config.ResendDelayMax)
        : Config.ResendDelayMax;

    /// <summary>Null goes back to a listener that does nothing. Returns the one before.</summary>
    public IPeerListener? SetListener(IPeerListener? listener) => Interlocked.Exchange(ref _listener, listener ?? new PeerEvents());

    /// <summary>
    /// Sends a message when the connection stands. Its bytes are written before this returns, so it may change
    /// afterwards. What goes wrong is told to the peer's listener.
    /// </summary>
    public MessageSent Send(IMessage message, IMessageListener? listener = null)
    {
        if (message == null) throw new ArgumentNullException(nameof(message), "Message to send is null");

        var flags = MessageFlags.None;
        if (message.Timed) flags |= MessageFlags.Timed;
        if (message.Reliable) flags |= MessageFlags.Reliable;
        if (message.Ordered) flags |= MessageFlags.Ordered;
        if (message.Unique) flags |= MessageFlags.Unique;
        return Send(MessageType.Custom, flags, message.Channel, message.Timestamp, message, listener, null);
    }

    /// <summary>What waits for other messages to share its datagram leaves within the call.</summary>
    public void Flush() => Outbox.Flush();

    /// <summary>Sends a reliable message of the transport itself.</summary>
    internal void SendControl(MessageType type, byte channel, MessageFlags flags, IWritable? payload, TaskCompletionSource? finished) =>
        Send(type, flags | MessageFlags.Reliable, channel, Host.Now, payload, null, finished);

    private MessageSent Send(MessageType type, MessageFlags flags, byte channel, HostTimestamp timestamp,
        IWritable? payload, IMessageListener? listener, TaskCompletionSource? finished)
    {
        if (channel != ChannelDefault) flags |= MessageFlags.Channeled;
        if (NumbersOf(channel).Take(flags, Config.UnsequencedMax, out var number)) flags |= MessageFlags.Sequenced;

        var sent = new MessageSent(type, flags, channel, number, 0, timestamp, null, null);
        var isReliable = (flags & MessageFlags.Reliable) != 0;
        if (type == MessageType.Custom && !Connected)
        {
            Refuse(isReliable);
            return sent;
        }

        var writer = Host.RentWriter();
        try
        {
            writer.Write(sent, payload);
            var watcher = listener != null || finished != null || type == MessageType.Ping
                ? new SendWatcher(sent, listener, finished)
                : null;
            if (isReliable) Reliables.Send(writer, sent, watcher, Outbox.Now);
            else Outbox.Add(writer.Bytes, 0, watcher, Outbox.Now);
            Outbox.FlushOverfull();
        }
        catch (Exception error)
        {
            if (isReliable) Fail(error);
            else Tell(error, static (peer, error) => peer.Report(error));
        }
        finally
        {
            Host.ReturnWriter(writer);
        }

        return sent;
    }

    /// <summary>
    /// A reliable message that can never arrive ends the attempt to connect. One that falls into the closing does no harm.
    /// </summary>
    private void Refuse(bool isReliable)
    {
        if (Disposed && isReliable) return;

        Exception error = Disposed ? new ObjectDisposedException(GetType().FullName) : new InvalidOperationException("Not connected");
        Tell(error, static (peer, error) => peer.Report(error));
        if (isReliable && Connecting) Dispose();
    }

    internal SendSequence NumbersOf(byte channel) => _sentNumbers[channel];
}
