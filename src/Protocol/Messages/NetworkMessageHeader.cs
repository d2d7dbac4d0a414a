using Corvane.Netcode.Util;

namespace Corvane.Scene.Core;

/// <summary>The eight bytes before everything that components say: how far it has come, and whom it is for.</summary>
/// <param name="Hops">How often it was passed on; 0 from its sender.</param>
/// <param name="TTL">How often it may be.</param>
/// <param name="Sequence">The sender's count, the same for everybody who gets the message.</param>
/// <param name="NetworkID">The component that it is for.</param>
public readonly record struct NetworkMessageHeader(byte Hops, byte TTL, ushort Sequence, NetworkIdentity NetworkID)
{
    public const int Length = 8;

    public static NetworkMessageHeader Read(Reader reader) =>
        new(reader.ReadByte(), reader.ReadByte(), reader.ReadUInt16(), reader.ReadNetworkID());

    public void Write(Writer writer)
    {
        writer.Write(Hops);
        writer.Write(TTL);
        writer.Write(Sequence);
        writer.Write(NetworkID);
    }
}
