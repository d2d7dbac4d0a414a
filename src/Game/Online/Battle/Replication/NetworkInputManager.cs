/*
 * Carries button state as bit sets, with one class playing both ends. On the client, button events
 * set and clear bits in _held and _tapped, and RpcSync sends them together with the movement. On
 * the server, ReadSyncUpdate checks a message from the one accepted peer and OnReceiveSyncUpdate
 * puts its buttons into the same two fields. Movement takes effect on receipt, while buttons wait
 * for ApplyButtons in the next OnFrame.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Addon;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>Carries a player's buttons from their game to the server's copy of their input, which accepts nobody else's.</summary>
[HookOrder(-90)]
public class NetworkInputManager : NetworkBehaviour
{
    /// <summary>On the server: whose input this is.</summary>
    public Peer? Player;

    /// <summary>
    /// In bytes: 4 for the length of the id, 0 for an empty id, 8 for the movement and 4 for the
    /// buttons.
    /// </summary>
    private const int ShortestMessage = 16;

    private CustomInputManager _inputManager = null!;
    /// <summary>
    /// Buttons that are down now: by local events on the client, by the latest message on the
    /// server.
    /// </summary>
    private BattleButtons _held;

    // Those that went down since the last message was sent or applied, so that no short tap is lost.
    private BattleButtons _tapped;
    /// <summary>
    /// What the last message said, taps included. A difference from the present state is what
    /// triggers the next message.
    /// </summary>
    private BattleButtons _sent;

    protected override void OnCreate()
    {
        _inputManager = Get<CustomInputManager>()!;
        Authority = !IsServer;
        SyncMethod = NetworkSyncModeMethod.Frame;
        // The client listens only to its own buttons; the server must not, since its presses come
        // from messages.
        if (!IsOnline) Destroy();
        else if (IsServer) _inputManager.DetectsInput = false;
        else ListenToButtons();
    }

    protected override void OnFrame()
    {
        if (IsServer) ApplyButtons();
        else base.OnFrame();
    }

    // Only two machines have this object, and the client sends without a request.
    public override void OnNetworkRegister() { }
    public override void OnNetworkConnect(Peer peer) { }
    public override void OnNetworkDisconnect(Peer peer) { }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        // As long as Player is unset, no peer matches and everything is dropped. The length check
        // lets ReadSyncUpdate read the id's length without running past the end.
        if (peer == Player && reader.Available >= ShortestMessage) base.OnNetworkMessage(peer, reader, info);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    public void OnButtonShoot_Down() => Press(BattleButtons.Shoot);
    public void OnButtonShoot_Up() => Release(BattleButtons.Shoot);
    public void OnButtonFirstSkill_Down() => Press(BattleButtons.FirstSkill);
    public void OnButtonFirstSkill_Up() => Release(BattleButtons.FirstSkill);
    public void OnButtonSecondSkill_Down() => Press(BattleButtons.SecondSkill);
    public void OnButtonSecondSkill_Up() => Release(BattleButtons.SecondSkill);
    public void OnButtonDash_Down() => Press(BattleButtons.Dash);
    public void OnButtonDash_Up() => Release(BattleButtons.Dash);

    /// <summary>
    /// A button that was pressed and released since the last message still counts as pressed here.
    /// </summary>
    public SyncMessage GetSyncMessage() => new(_inputManager.PlayerID, _inputManager.PrimaryMovement, _held | _tapped);

    /// <summary>A change goes out at once; held buttons are repeated at the interval.</summary>
    protected override bool IsRpcSyncCanRun() => Authority && ((_held | _tapped) != _sent || _sent != 0 && base.IsRpcSyncCanRun());

    protected override void RpcSync()
    {
        SendNetworkMessage(GetSyncMessage());
        // Has to come before _tapped is cleared. After a short tap _sent is then Shoot while
        // nothing is held, and that difference sends the release. With the two lines swapped,
        // _sent would be 0 and the server would never hear of it.
        _sent = _held | _tapped;
        _tapped = 0;
    }

    // The player id in the message is ignored: the server keeps the one that it gave.
    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info)
    {
        var idLength = reader.ReadInt32();
        // What is left must be the id and exactly 12 more bytes. With an id of 5 bytes, 17 are
        // left after the length, and 17 - 12 = 5. This also keeps Skip within the message.
        if (idLength < 0 || idLength != reader.Available - (ShortestMessage - sizeof(int))) return null;

        reader.Skip(idLength);
        // Initialisers run in the order in which they are written, so these reads must stay in the
        // order of SyncMessage.Write.
        var input = new SyncMessage("", reader.ReadVector2())
        {
            IsButtonShootPressed = reader.ReadBoolean(),
            IsButtonFirstSkillPressed = reader.ReadBoolean(),
            IsButtonSecondSkillPressed = reader.ReadBoolean(),
            IsButtonDashPressed = reader.ReadBoolean(),
        };
        // A full diagonal of (1, 1) has a squared length of 2, and the rest allows for rounding.
        // NaN fails the comparison too, so it is refused.
        return input.MovementInput.LengthSquared() <= 2.01f ? input : null;
    }

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var input = (SyncMessage)message;
        _inputManager.SetMovement(input.MovementInput);
        Take(BattleButtons.Shoot, input.IsButtonShootPressed);
        Take(BattleButtons.FirstSkill, input.IsButtonFirstSkillPressed);
        Take(BattleButtons.SecondSkill, input.IsButtonSecondSkillPressed);
        Take(BattleButtons.Dash, input.IsButtonDashPressed);
    }

    private void ListenToButtons()
    {
        Listen(_inputManager.ShootButton, OnButtonShoot_Down, OnButtonShoot_Up);
        Listen(_inputManager.FirstSkillButton, OnButtonFirstSkill_Down, OnButtonFirstSkill_Up);
        Listen(_inputManager.SecondSkillButton, OnButtonSecondSkill_Down, OnButtonSecondSkill_Up);
        Listen(_inputManager.DashButton, OnButtonDash_Down, OnButtonDash_Up);
    }

    /// <summary>
    /// Any change that leaves the button not held counts as a release; clearing a bit that is
    /// already clear does no harm.
    /// </summary>
    private void Listen(InputButton button, Action down, Action up) => button.State.Changed.Add(this, _ =>
    {
        if (button.IsHeld) down();
        else up();
    });

    /// <summary>
    /// A repeated message about a held button marks it as tapped again, so ApplyButtons sets it to
    /// Down once more.
    /// </summary>
    private void Take(BattleButtons button, bool isPressed)
    {
        if (isPressed) Press(button);
        else Release(button);
    }

    private void Press(BattleButtons button)
    {
        _held |= button;
        _tapped |= button;
    }

    /// <summary>
    /// Leaves _tapped alone, or a quick tap would vanish before it was sent or applied.
    /// </summary>
    private void Release(BattleButtons button) => _held &= ~button;

    // A press and its release may arrive between two frames; the press still gets a frame of its own.
    private void ApplyButtons()
    {
        Apply(_inputManager.ShootButton, BattleButtons.Shoot);
        Apply(_inputManager.FirstSkillButton, BattleButtons.FirstSkill);
        Apply(_inputManager.SecondSkillButton, BattleButtons.SecondSkill);
        Apply(_inputManager.DashButton, BattleButtons.Dash);
        _tapped = 0;
    }

    private void Apply(InputButton button, BattleButtons which)
    {
        // For a tap that began and ended between two frames, the first frame takes this branch and
        // the next, with _tapped cleared, the other. IsHeld keeps Up from being set again on each
        // frame after that.
        if ((_tapped & which) != 0) button.State.Change(ButtonState.Down);
        else if ((_held & which) == 0 && button.IsHeld) button.State.Change(ButtonState.Up);
    }

    /// <summary>
    /// Turns the bits into one flag per button. The flags can be set afterwards, which
    /// ReadSyncUpdate uses instead of passing bits.
    /// </summary>
    public sealed class SyncMessage(string playerId, Vector2 movementInput, BattleButtons pressed = 0) : BattleMessage
    {
        public string PlayerID = playerId;
        public Vector2 MovementInput = movementInput;
        public bool IsButtonShootPressed = (pressed & BattleButtons.Shoot) != 0;
        public bool IsButtonFirstSkillPressed = (pressed & BattleButtons.FirstSkill) != 0;
        public bool IsButtonSecondSkillPressed = (pressed & BattleButtons.SecondSkill) != 0;
        public bool IsButtonDashPressed = (pressed & BattleButtons.Dash) != 0;

        public override void Write(Writer writer)
        {
            writer.Write(PlayerID);
            writer.Write(MovementInput);
            writer.Write(IsButtonShootPressed);
            writer.Write(IsButtonFirstSkillPressed);
            writer.Write(IsButtonSecondSkillPressed);
            writer.Write(IsButtonDashPressed);
        }
    }
}

/// <summary>The buttons that are sent to a server.</summary>
[Flags]
public enum BattleButtons { None = 0, Shoot = 1, FirstSkill = 2, SecondSkill = 4, Dash = 8 }
