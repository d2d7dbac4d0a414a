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
    private CustomProjectile _projectile = null!;
    private TouchDamage _damage = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _projectile = Get<CustomProjectile>()!;
        _damage = Get<TouchDamage>()!;
        if (IsShownOnly) _damage.TargetLayerMask = 0;
    }

    protected override void OnEnable() => RpcSyncAtTheEndOfFrame();
    protected override void OnDisable() => RpcSyncAtTheEndOfFrame();

    public override void OnNetworkRegister()
    {
        if (!IsShownOnly) return;

        Object.SetActive(false);
        base.OnNetworkRegister();
    }

    protected override void TargetRpcSync(Peer? peer) => Tell(
        new SyncMessage(Object.IsActive, _damage.MinDamageCaused, Position, _projectile.Direction * _projectile.Speed)
        {
            ElementalLevels = _projectile.ElementLevels,
        },
        peer);

    // Element levels are not shown so far, and stay unread.
    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info)
    {
        var read = new SyncMessage(reader.ReadBoolean(), reader.ReadSingle(), reader.ReadVector3(), reader.ReadVector3());
        return (read.Position + read.Velocity).IsFinite() ? read : null;
    }

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var state = (SyncMessage)message;
        Object.SetActive(state.ActiveSelf);
        if (!state.ActiveSelf) return;

        Position = state.Position;
        _projectile.SetDirection(state.Velocity, Angles.Look(state.Velocity));
        _projectile.Speed = state.Velocity.Length();
        _projectile.LifeTime = 0;
        _damage.MinDamageCaused = state.Damage;
        _damage.MaxDamageCaused = state.Damage;
    }

    // By then the weapon has aimed it and the owner's skills have changed it.
    private void RpcSyncAtTheEndOfFrame()
    {
        if (!IsServer || !IsRegisteredOnNetwork) return;

        StartRoutine(async () =>
        {
            await Wait.EndOfFrame();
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
