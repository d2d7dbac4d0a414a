using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

/// <summary>
/// A received message on its way to others: one hop older, else as it came. It reads from the receiver's buffer, so it can be sent until
/// the listener that got the message returns.
/// </summary>
public sealed class NetworkMessageCopy(Reader reader, MessageReceived info) : IMessage
{
    public HostTimestamp Timestamp => info.Timestamp;
    public byte Channel => info.Channel;
    public bool Timed => info.Timed;
    public bool Reliable => info.Reliable;
    public bool Ordered => info.Ordered;
    public bool Unique => info.Unique;

    public void Write(Writer writer)
    {
        var bytes = reader.Buffer.AsSpan(reader.First, reader.Last - reader.First);
        writer.Write((byte)(bytes[0] + 1));
        writer.WriteBytes(bytes[1..]);
    }
}
