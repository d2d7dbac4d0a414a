/*
 * Sends a projectile's state whenever the server enables or disables it, and restores that state
 * on clients. Both hooks lead to RpcSyncAtTheEndOfFrame, which waits and then has TargetRpcSync
 * read the values of that moment. On a client the copy is hidden when it registers, and
 * OnReceiveSyncUpdate shows, places and steers it, or hides it again.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Tells clients when a pooled projectile starts and ends. Their copy flies by itself in between, and hits nothing.</summary>
public class NetworkProjectile : ServerState
{
    private CustomProjectile _projectileComponent = null!;
    private TouchDamage _damageOnTouchComponent = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        Init();
        if (IsShownOnly) InitClientOnly();
    }

    protected override void OnEnable() => RpcSyncAtTheEndOfFrame();
    protected override void OnDisable() => RpcSyncAtTheEndOfFrame();

    public override void OnNetworkRegister()
    {
        if (!IsShownOnly) return;

        // A copy stays hidden until a message says that the projectile is active.
        Object.SetActive(false);
        base.OnNetworkRegister();
    }

    /// <summary>
    /// Direction and speed travel as one vector: (1, 0, 0) at speed 20 is sent as (20, 0, 0), and
    /// the receiver takes its length as the speed.
    /// </summary>
    protected override void TargetRpcSync(Peer? peer) => SendFromServer(
        new SyncMessage(
            Object.IsActive, _damageOnTouchComponent.MinDamageCaused, Position, _projectileComponent.Direction * _projectileComponent.Speed)
        {
            ElementalLevels = _projectileComponent.ElementLevels,
        },
        peer);

    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info)
    {
        var read = new SyncMessage(reader.ReadBoolean(), reader.ReadSingle(), reader.ReadVector3(), reader.ReadVector3());
        while (reader.Available >= 2) (read.ElementalLevels ??= new(3))[(ElementType)reader.ReadByte()] = reader.ReadByte();
        // NaN or infinity in either vector survives the sum, so one check covers both.
        return (read.Position + read.Velocity).IsFinite() ? read : null;
    }

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var state = (SyncMessage)message;
        Object.SetActive(state.ActiveSelf);
        // An ended projectile needs no place or speed; the next start sets them anew.
        if (!state.ActiveSelf) return;

        Position = state.Position;
        _projectileComponent.SetDirection(state.Velocity, Angles.Look(state.Velocity));
        _projectileComponent.Speed = state.Velocity.Length();
        _projectileComponent.LifeTime = 0;
        // The message carries a single figure, so both ends of the range are set to it.
        _damageOnTouchComponent.MinDamageCaused = state.Damage;
        _damageOnTouchComponent.MaxDamageCaused = state.Damage;
    }

    private void Init()
    {
        _projectileComponent = Get<CustomProjectile>()!;
        _damageOnTouchComponent = Get<TouchDamage>()!;
    }

    /// <summary>
    /// An empty mask matches no layer, which leaves the damage to the server.
    /// </summary>
    private void InitClientOnly() => _damageOnTouchComponent.TargetLayerMask = 0;

    // By then the weapon has aimed it and the owner's skills have changed it.
    private void RpcSyncAtTheEndOfFrame()
    {
        if (!IsServer || !IsRegisteredOnNetwork) return;

        StartRoutine(async () =>
        {
            await Wait.EndOfFrame();
            // IsActive is read here and not when the hook ran, so a projectile that starts and
            // ends within one frame is reported as ended.
            TargetRpcSync(null);
        });
    }

    public sealed class SyncMessage(bool activeSelf, float damage, Vector3 position, Vector3 velocity) : BattleMessage
    {
        public Dictionary<ElementType, byte>? ElementalLevels;

        public bool ActiveSelf => activeSelf;
        public float Damage => damage;
        public Vector3 Position => position;
        public Vector3 Velocity => velocity;

        public override void Write(Writer writer)
        {
            writer.Write(activeSelf);
            writer.Write(damage);
            writer.Write(position);
            writer.Write(velocity);
            foreach (var (element, level) in ElementalLevels ?? [])
            {
                writer.Write((byte)element);
                writer.Write(level);
            }
        }
    }
}
