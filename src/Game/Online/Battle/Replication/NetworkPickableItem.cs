/*
 * Passes on the moment at which loot is taken, and makes the contents of a box fly out of it on
 * clients. The server's HandleTaken sets the flag and sends it; a client then picks the item up
 * through OnIsPickedUp_ValueChanged. If that item was a box, it is remembered in two static fields
 * shared by all loot, and loot that registers soon after and close by is thrown from it.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>Tells clients that a piece of loot has been taken. Loot that still lies there sends nothing.</summary>
public class NetworkPickableItem : ServerState
{
    private const float ThrowRadius = 3;
    private const float ThrowSeconds = 0.5f;

    /// <summary>
    /// Holds one box only: a box opened later replaces it, even within the half second.
    /// </summary>
    private static PickableLootBox? s_lastOpened;
    private static double s_openedAt;

    private Pickable _pickableItemComp = null!;

    public bool IsPickedUp { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        _pickableItemComp = Get<Pickable>()!;
        if (IsServer) _pickableItemComp.Taken.Add(HandleTaken);

        // There are hundreds, and none needs a frame hook.
        Enabled = false;
    }

    public override void OnNetworkRegister()
    {
        if (!IsShownOnly) return;

        base.OnNetworkRegister();

        // What arrives beside a box that has just opened came out of it.
        var box = s_lastOpened;
        // Both limits must hold. With a box opened at 10.0, loot 2 units away that registers at
        // 10.3 is thrown, but not at 10.5.
        if (box != null && Time.Now - s_openedAt < ThrowSeconds && Vector3.Distance(box.Position, Position) < ThrowRadius)
            box.Throw(Object, box.Position);
    }

    protected override void TargetRpcSync(Peer? peer)
    {
        // With a null peer this goes to all.
        if (IsPickedUp) SendFromServer(new SyncMessage(IsPickedUp), peer);
    }

    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info) => new SyncMessage(reader.ReadBoolean());

    protected override void OnReceiveSyncUpdate(IMessage message) => OnIsPickedUp_ValueChanged(((SyncMessage)message).IsPickedUp);

    private void OnIsPickedUp_ValueChanged(bool isPickedUp)
    {
        // Taking is final: repeated messages and a false flag change nothing, so the item is
        // picked up only once.
        if (IsPickedUp || !isPickedUp) return;

        IsPickedUp = true;
        _pickableItemComp.PickItemWithoutCheckingIfPickable(null);
        if (!Get<PickableLootBox>().IsAlive(out var box)) return;

        s_lastOpened = box;
        s_openedAt = Time.Now;
    }

    private void HandleTaken()
    {
        // Must be set first, as TargetRpcSync sends nothing while it is false.
        IsPickedUp = true;
        TargetRpcSync(null);
    }

    public sealed class SyncMessage(bool isPickedUp) : BattleMessage
    {
        public bool IsPickedUp => isPickedUp;

        public override void Write(Writer writer) => writer.Write(isPickedUp);
    }
}
