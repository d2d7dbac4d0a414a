using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Addon;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>Carries a player's buttons from their game to the server's copy of their input, which believes nobody else.</summary>
[HookOrder(-90)]
public class NetworkInputManager : NetworkBehaviour
{
    /// <summary>On the server: whose input this is.</summary>
    public Peer? Player;

    private const int ShortestMessage = 16;

    private CustomInputManager _inputManager = null!;
    private InputButton[] _buttons = [];

    // One bit for each button: those that are down, and those that went down since the last message was sent or applied.
    private int _held;
    private int _tapped;
    private int _sent;

    protected override void OnCreate()
    {
        _inputManager = Get<CustomInputManager>()!;
        _buttons = [_inputManager.ShootButton, _inputManager.FirstSkillButton, _inputManager.SecondSkillButton, _inputManager.DashButton];
        Authority = !IsServer;
        SyncMethod = NetworkSyncModeMethod.Frame;
        if (IsServer) _inputManager.DetectsInput = false;
        if (!IsOnline) Destroy();
    }

    protected override void OnFrame()
    {
        if (IsServer)
        {
            ApplyButtons();
            return;
        }

        _held = 0;
        for (var i = 0; i < _buttons.Length; i++)
            if (_buttons[i].IsHeld) _held |= 1 << i;
        _tapped |= _held;
        base.OnFrame();
    }

    // Only two machines have this object, and the client speaks without being asked.
    public override void OnNetworkRegister() { }
    public override void OnNetworkConnect(Peer peer) { }
    public override void OnNetworkDisconnect(Peer peer) { }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (peer == Player && reader.Available >= ShortestMessage) base.OnNetworkMessage(peer, reader, info);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    /// <summary>A change goes out at once; held buttons are repeated at the interval.</summary>
    protected override bool IsRpcSyncCanRun() => Authority && (_tapped != _sent || _tapped != 0 && base.IsRpcSyncCanRun());

    protected override void RpcSync()
    {
        SendNetworkMessage(new SyncMessage(_inputManager.PlayerID, _inputManager.PrimaryMovement, _tapped));
        _sent = _tapped;
        _tapped = 0;
    }

    // The player id in the message is not believed: the server keeps the one that it gave.
    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info)
    {
        var idLength = reader.ReadInt32();
        if (idLength < 0 || idLength != reader.Available - (ShortestMessage - sizeof(int))) return null;

        reader.Skip(idLength);
        var movement = reader.ReadVector2();
        var buttons = 0;
        for (var i = 0; i < _buttons.Length; i++)
            if (reader.ReadBoolean()) buttons |= 1 << i;
        return movement.LengthSquared() <= 2.01f ? new SyncMessage("", movement, buttons) : null;
    }

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var input = (SyncMessage)message;
        _inputManager.SetMovement(input.MovementInput);
        _held = input.Buttons;
        _tapped |= input.Buttons;
    }

    // A press and its release may arrive between two frames; the press still gets a frame of its own.
    private void ApplyButtons()
    {
        for (var i = 0; i < _buttons.Length; i++)
        {
            if ((_tapped & 1 << i) != 0) _buttons[i].State.Change(ButtonState.Down);
            else if ((_held & 1 << i) == 0 && _buttons[i].IsHeld) _buttons[i].State.Change(ButtonState.Up);
        }

        _tapped = 0;
    }

    /// <param name="buttons">From the lowest bit: attack, first skill, second skill, dash.</param>
    public sealed class SyncMessage(string playerId, Vector2 movementInput, int buttons) : BattleMessage
    {
        public Vector2 MovementInput => movementInput;
        public int Buttons => buttons;

        public override void Write(Writer writer)
        {
            writer.Write(playerId);
            writer.Write(movementInput);
            for (var i = 0; i < 4; i++) writer.Write((buttons & 1 << i) != 0);
        }
    }
}
