using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Quorrin.Netcode.Tests;

/// <summary>A message of any bytes.</summary>
internal sealed record Message(byte[] Bytes) : IMessage
{
    public Message(int number) : this(BitConverter.GetBytes(number)) { }

    public HostTimestamp Timestamp { get; init; } = Host.Now;
    public byte Channel { get; init; }
    public bool Timed { get; init; }
    public bool Reliable { get; init; }
    public bool Ordered { get; init; }
    public bool Unique { get; init; }

    public void Write(Writer writer) => writer.WriteBytes(Bytes);
}

/// <summary>What one says on connecting and leaving.</summary>
internal sealed record Words(string Text) : IWritable
{
    public void Write(Writer writer) => writer.Write(Text);
}
