/*
 * Repeats the server's ring events on clients. Announce hears each event on the server and sends
 * it to all, keeping the last narrowing so that TargetRpcSync can give it to a single peer later.
 * A client moves its own ring and raises the same event locally; it does not listen for it here,
 * so nothing is echoed.
 */
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Tells clients of the safe zone's warnings and narrowings. They move their ring themselves and raise the offline events.
/// </summary>
public class NetworkRing : ServerState
{
    private RestrictedArea _zone = null!;
    /// <summary>
    /// Null until the first narrowing, and until then TargetRpcSync has nothing to send. Warnings
    /// and ends never replace it.
    /// </summary>
    private RestrictedAreaEvent? _lastNarrowing;

    protected override void OnCreate()
    {
        base.OnCreate();
        _zone = Get<RestrictedArea>()!;
        if (IsServer) EventBus.Listen<RestrictedAreaEvent>(this, Announce);
    }

    protected override void TargetRpcSync(Peer? peer)
    {
        if (_lastNarrowing is { } narrowing) SendFromServer(new Message(narrowing), peer);
    }

    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info)
    {
        // Arguments are evaluated from left to right, so their order must match Message.Write.
        var zone = new RestrictedAreaEvent((RestrictedAreaState)reader.ReadByte(), reader.ReadSingle(), reader.ReadVector3(),
            reader.ReadSingle());
        // The sum is finite only if both numbers are, so NaN or infinity in either refuses the
        // message.
        return zone.currentAreaCenter.IsFinite() && float.IsFinite(zone.timeLeftBeforeNarrow + zone.currentAreaRadius)
            ? new Message(zone)
            : null;
    }

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var zone = ((Message)message).Zone;
        // The ring is set going before the event is raised, so listeners find it already told of
        // its new goal.
        if (zone.restrictedAreaState == RestrictedAreaState.OnNarrow) _zone.NarrowTo(zone.currentAreaCenter, zone.currentAreaRadius);
        EventBus.Raise(zone);
    }

    private void Announce(RestrictedAreaEvent zone)
    {
        if (zone.restrictedAreaState == RestrictedAreaState.OnNarrow) _lastNarrowing = zone;
        SendFromServer(new Message(zone));
    }

    private sealed class Message(RestrictedAreaEvent zone) : BattleMessage
    {
        public RestrictedAreaEvent Zone => zone;

        public override void Write(Writer writer)
        {
            writer.Write((byte)zone.restrictedAreaState);
            writer.Write(zone.timeLeftBeforeNarrow);
            writer.Write(zone.currentAreaCenter);
            writer.Write(zone.currentAreaRadius);
        }
    }
}
