using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>A message on its way out, written once and kept for as long as it may have to be sent again. Goes back to its host's pool.</summary>
internal sealed class Outgoing(Host host)
{
    // Longer messages are rare; their buffers are not worth keeping.
    private const int LongestKept = 4096;

    private readonly Host _host = host;
    private Writer _writer = new(host.Allocator);
    private int _attemptAt;
    private int _users;

    public IMessageListener? Listener { get; private set; }
    public MessageType Type { get; private set; }
    public MessageFlags Flags { get; private set; }
    public byte Channel { get; private set; }
    public ushort Sequence { get; private set; }
    public byte Attempt { get; private set; }
    public HostTimestamp Timestamp { get; private set; }
    public HostTimestamp? TimestampFirst { get; private set; }
    public HostTimestamp? TimestampLast { get; private set; }

    /// <summary>Set when somebody waits for the end of this message.</summary>
    public TaskCompletionSource? Finished { get; set; }

    // The place in the line of messages that wait for their acknowledgement, kept by UnansweredMessages.
    public Outgoing? Previous { get; set; }
    public Outgoing? Next { get; set; }
    public long SentAt { get; set; }
    public bool IsOnTheWay { get; set; }
    public int Transmissions { get; set; }

    public bool IsReliable => (Flags & MessageFlags.Reliable) != 0;
    public int Length => _writer.Position;
    public ReadOnlySpan<byte> Bytes => _writer.Buffer.AsSpan(0, _writer.Position);

    /// <summary>The number is the same for all copies of a message.</summary>
    public int Key => KeyOf(Channel, Sequence);

    public static int KeyOf(byte channel, ushort sequence) => channel << 16 | sequence;

    /// <summary>Starts a new life with one user.</summary>
    public void Write(MessageType type, MessageFlags flags, byte channel, ushort sequence, HostTimestamp timestamp, IWritable? payload, IMessageListener? listener)
    {
        (Type, Flags, Channel, Sequence, Timestamp, Listener) = (type, flags, channel, sequence, timestamp, listener);
        (Attempt, TimestampFirst, TimestampLast, Transmissions, IsOnTheWay) = (0, null, null, 0, false);
        _users = 1;

        _writer.Reset(0);
        _writer.Write((byte)((byte)type | (byte)flags));
        if ((flags & MessageFlags.Timed) != 0) _writer.Write((ushort)timestamp.GetTicks(1000));
        if ((flags & MessageFlags.Sequenced) != 0) _writer.Write(sequence);
        _attemptAt = _writer.Position;
        if ((flags & MessageFlags.Reliable) != 0) _writer.Write((byte)0);
        if ((flags & MessageFlags.Channeled) != 0) _writer.Write(channel);
        payload?.Write(_writer);
    }

    /// <summary>Counts a transmission of a reliable message, which tells its number to the other side.</summary>
    public void StartAttempt()
    {
        Attempt = (byte)Transmissions++;
        _writer.Buffer[_attemptAt] = Attempt;
    }

    public void OnRelease(HostTimestamp now)
    {
        TimestampLast = now;
        TimestampFirst ??= now;
    }

    public MessageSent Describe() => new(Type, Flags, Channel, Sequence, Attempt, Timestamp, TimestampFirst, TimestampLast);

    public void AddUser() => Interlocked.Increment(ref _users);

    /// <summary>The last user's call ends this life.</summary>
    public void RemoveUser()
    {
        if (Interlocked.Decrement(ref _users) > 0) return;

        (Listener, Finished, Previous, Next) = (null, null, null, null);
        if (_writer.Buffer.Length > LongestKept)
        {
            _writer.Dispose();
            _writer = new Writer(_host.Allocator);
        }

        _host.OutgoingPool.Return(this);
    }
}
