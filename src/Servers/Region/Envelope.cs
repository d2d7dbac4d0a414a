using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Quorrin.Servers.Region;

/// <summary>A message for a networked component: its header, its body, and how it is delivered.</summary>
/// <param name="Header">As its sender wrote it.</param>
/// <param name="Body">Lies in the transport's buffer unless the message was copied.</param>
/// <param name="Info">Channel, flags and time.</param>
internal readonly record struct Envelope(NetworkMessageHeader Header, ArraySegment<byte> Body, MessageReceived Info)
{
    private static readonly Allocator s_buffers = new(new HostConfig());

    public uint Address => Header.NetworkID.Value;

    /// <summary>Reading past its end throws a <see cref="DamagedMessageException"/>.</summary>
    public Reader Open() => new(Body);

    /// <summary>The same with bytes of its own.</summary>
    public Envelope Copy() => this with { Body = Body.ToArray() };

    /// <summary>The same header with another body, so that games know it again when two servers pass it on.</summary>
    public Envelope WithBody(IWritable body) => this with { Body = BytesOf(body) };

    public static byte[] BytesOf(IWritable body)
    {
        using var writer = new Writer(s_buffers);
        body.Write(writer);
        return writer.Buffer[..writer.Position];
    }
}
