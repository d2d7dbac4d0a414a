using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

/// <summary>A component's message with the header before it. It travels as the message inside wants to.</summary>
public sealed class NetworkMessageComponent(NetworkMessageHeader header, IMessage message) : IMessage
{
    public NetworkMessageHeader Header => header;
    public IMessage Message => message;

    public HostTimestamp Timestamp => message.Timestamp;
    public byte Channel => message.Channel;
    public bool Timed => message.Timed;
    public bool Reliable => message.Reliable;
    public bool Ordered => message.Ordered;
    public bool Unique => message.Unique;

    public void Write(Writer writer)
    {
        header.Write(writer);
        message.Write(writer);
    }
}
