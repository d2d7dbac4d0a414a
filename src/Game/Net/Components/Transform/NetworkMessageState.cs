using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Scene.Components;

/// <summary>
/// The state of an object at one time: a header of <see cref="SyncHeader"/>, and for each of its bits the numbers of the synchronised
/// axes. It may get lost, since the next one comes soon.
/// </summary>
internal sealed class NetworkMessageState(IReadOnlyList<SyncQuantity> quantities, SyncState state, byte channel) : ComponentMessage
{
    public override HostTimestamp Timestamp => state.Time;
    public override byte Channel => channel;
    public override bool Timed => true;
    public override bool Reliable => false;
    public override bool Unique => false;

    /// <summary>False for NaN or infinity.</summary>
    public static bool TryRead(Reader reader, IReadOnlyList<SyncQuantity> quantities, HostTimestamp time, out SyncState state)
    {
        state = new SyncState { Time = time, Header = (SyncHeader)reader.ReadByte() };
        var isValid = true;
        for (var i = 0; i < quantities.Count; i++)
            if ((state.Header & quantities[i].Bit) != 0) isValid &= quantities[i].TryRead(reader, out state.Values[i]);
        return isValid;
    }

    public override void Write(Writer writer)
    {
        writer.Write((byte)state.Header);
        for (var i = 0; i < quantities.Count; i++)
            if ((state.Header & quantities[i].Bit) != 0) quantities[i].Write(writer, state.Values[i]);
    }
}
