/*
 * Carries the one-off events of a fighter from the server to its copies. On the server, OnCreate
 * subscribes to the health signals and the event bus, and SendIfOwn and SendHit turn what concerns
 * this fighter into a Message. On the receiving side ReadSyncUpdate parses it and
 * OnReceiveSyncUpdate hands it on: hits go to ShowHit, attacks, skills and dashes to Replay, and
 * the rest straight to the health, the player manager or the event bus.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Tells clients what a fighter does and suffers on the server. They play it on their copy and raise the offline events.</summary>
public class NetworkFighterEvents : ServerState
{
    private Fighter _fighter = null!;
    private CustomHealth _health = null!;

    /// <summary>
    /// Sent as a byte, so the order is part of the message format and must be the same on server
    /// and client.
    /// </summary>
    public enum Kind : byte { Attack, FirstSkill, SecondSkill, Dash, Hit, RingHit, Heal, Shield, Death, Victory, Left }

    protected override void OnCreate()
    {
        base.OnCreate();
        _fighter = Get<Fighter>()!;
        _health = Get<CustomHealth>()!;
        // Only the server listens, so what a client replays from a message is not sent again from
        // here.
        if (!IsServer) return;

        _health.Healed.Add(this, amount => SendFromServer(new Message(Kind.Heal) { Amount = amount }));
        _health.Shielded.Add(this, amount => SendFromServer(new Message(Kind.Shield) { Amount = amount }));
        EventBus.Listen<WeaponUseEvent>(this, use => SendIfOwn(use.Weapon.Owner, Kind.Attack));
        EventBus.Listen<WeaponSkillUseEvent>(this, use => SendIfOwn(use.Weapon.Owner, use.Index == 1 ? Kind.FirstSkill : Kind.SecondSkill));
        EventBus.Listen<UseDashSkillEvent>(this, dash => SendIfOwn(dash.Owner, Kind.Dash));
        EventBus.Listen<CharacterDeathEvent>(this, death => SendIfOwn(death.Owner, Kind.Death, death.Instigator));
        EventBus.Listen<FighterLeftEvent>(this, left => SendIfOwn(left.Fighter, Kind.Left));
        EventBus.Listen<DamageTakenEvent>(this, SendHit);
        // Other match events pass null, which never equals this fighter, so they send nothing.
        EventBus.Listen<MatchEvent>(
            this, match => SendIfOwn(match.Type == MatchEventType.LevelComplete ? match.Origin : null, Kind.Victory));
    }

    // There is no state to send or to request.
    public override void OnNetworkRegister() { }

    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info) => Message.Read(reader);

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var told = (Message)message;
        var other = NetworkManager.FindComponent(told.Other).IsAlive(out var component) ? component.Object : null;
        // A copy that is already dead ignores further messages of every kind, so a second death
        // does not kill it again.
        if (_health.IsDead) return;

        switch (told.What)
        {
            case Kind.Hit: ShowHit(told, other); break;
            // A ring hit carries no id, so the client looks up the ring in its own scene.
            case Kind.RingHit: ShowHit(told, Find.First<RestrictedArea>()!.Object); break;
            case Kind.Heal: _health.ReceiveHealth(told.Amount, null); break;
            case Kind.Shield: _health.ReceiveShield(told.Amount); break;
            case Kind.Death: _health.Kill(other); break;
            case Kind.Victory: NetworkPlayerManager.Instance.SetWinner(_fighter); break;
            case Kind.Left: EventBus.Raise(new FighterLeftEvent(_fighter)); break;
            default: Replay(told.What); break;
        }
    }

    /// <summary>
    /// Gives 0 for no fighter and for an object without these events, such as the ring.
    /// </summary>
    private static uint IdOf(SceneObject? fighter) =>
        fighter != null && fighter.Get<NetworkFighterEvents>().IsAlive(out var events) ? (uint)events.NetworkID : 0;

    /// <summary>
    /// The bus brings the events of all fighters to each of these components; this comparison lets
    /// only the one concerned send.
    /// </summary>
    private void SendIfOwn(Fighter? fighter, Kind what, Fighter? other = null)
    {
        if (fighter == _fighter) SendFromServer(new Message(what) { Other = IdOf(other != null ? other.Object : null) });
    }

    private void SendHit(DamageTakenEvent hit)
    {
        if (hit.Affected != _fighter) return;

        // The layer of the instigator alone decides between the two kinds. Other is filled in for
        // both, but Write leaves it out for a ring hit.
        SendFromServer(new Message(Layers.Contains(_health.layerRing, hit.Instigator!.Layer) ? Kind.RingHit : Kind.Hit)
        {
            Other = IdOf(hit.Instigator),
            Amount = hit.Damage,
            Health = hit.CurrentHealth,
            Shield = _health.CurrentShield,
        });
    }

    private void ShowHit(Message hit, SceneObject? instigator)
    {
        // Has to be read before SetForHPShield overwrites it. A copy at 80 that is told 50 passes
        // 80 on as the health before the hit.
        var before = _health.CurrentHealth;
        // Points from the attacker to the fighter, and stays zero if the attacker is not found
        // here.
        var direction = instigator != null ? (Position - instigator.Position).Flat().Normalized() : Vector3.Zero;
        _health.SetForHPShield(hit.Health, hit.Shield);
        _health.ShowHit(hit.Amount, instigator, direction, before);
    }

    // Our own fighter has done it already, at the press of the button.
    private void Replay(Kind what)
    {
        var weapon = Get<WeaponHand>()!.CurrentWeapon;
        // This comes before the switch, so without a weapon in hand not even a dash is shown.
        if (Get<NetworkCharacter>()!.IsMovedLocally || weapon == null) return;

        switch (what)
        {
            case Kind.Attack: weapon.State.Change(WeaponState.Start); break;
            case Kind.FirstSkill: weapon.AITurnWeaponFirstSkillOn(); break;
            case Kind.SecondSkill: weapon.AITurnWeaponSecondSkillOn(); break;
            case Kind.Dash: Get<FighterDash>()!.StartFeedback?.Play(Position); break;
        }
    }

    /// <summary>The kind, and behind it only the fields that this kind needs.</summary>
    public sealed class Message(Kind what) : BattleMessage
    {
        /// <summary>The id of the attacker's or killer's events; 0 for none.</summary>
        public uint Other;

        public float Amount;
        public float Health;
        public float Shield;

        public Kind What => what;

        /// <summary>
        /// Read and Write both ask these three, which keeps the two layouts equal. A Hit carries
        /// Other, Amount, Health and Shield, a Heal only Amount, and a Dash nothing but its kind. A
        /// new kind with data has to be added here.
        /// </summary>
        private bool HasOther => what is Kind.Hit or Kind.Death;
        private bool HasAmount => what is Kind.Hit or Kind.RingHit or Kind.Heal or Kind.Shield;
        private bool HasHealth => what is Kind.Hit or Kind.RingHit;

        public static Message? Read(Reader reader)
        {
            var read = new Message((Kind)reader.ReadByte());
            if (read.HasOther) read.Other = reader.ReadUInt32();
            if (read.HasAmount) read.Amount = reader.ReadSingle();
            if (read.HasHealth)
            {
                read.Health = reader.ReadSingle();
                read.Shield = reader.ReadSingle();
            }

            // One NaN or infinity makes the whole sum non-finite, so a single test covers all
            // three: NaN + 50 + 0 is NaN and gives null. Fields that were not read are 0 and do
            // not disturb it.
            return float.IsFinite(read.Amount + read.Health + read.Shield) ? read : null;
        }

        public override void Write(Writer writer)
        {
            // The kind goes first because Read needs it to know which fields follow, and their
            // order must match the order there.
            writer.Write((byte)what);
            if (HasOther) writer.Write(Other);
            if (HasAmount) writer.Write(Amount);
            if (!HasHealth) return;

            writer.Write(Health);
            writer.Write(Shield);
        }
    }
}
