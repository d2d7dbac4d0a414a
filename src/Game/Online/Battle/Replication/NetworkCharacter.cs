using Combat;
using Combat.Addons;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Keeps a fighter's health, shield, experience, weapon and name as the server has them, and lets the fighter be moved only on the machine
/// that owns it: a player's by their own game, the computer's by the server.
/// </summary>
public class NetworkCharacter : ServerState
{
    // Dashes and leaps at every chance add 2.5 m a second. The rest is for clocks that differ a little.
    private const float WalkSlack = 1.05f;
    private const float BurstSpeed = 2.5f;
    private const float SavedSeconds = 1.5f;

    private const int SkillsInOffer = 3;

    private Fighter _characterComponent = null!;
    private CustomHealth _healthComponent = null!;
    private Exp _expComponent = null!;
    private WeaponHand _hand = null!;
    private CharacterUsername _name = null!;
    private State _sent;
    private bool _hasState;
    private bool _isAnnounced;

    public bool IsMovedLocally { get; private set; }

    private State Present => new(_characterComponent.PlayerID, _healthComponent.CurrentHealth, _healthComponent.MaximumHealth,
        _expComponent.CurrentExp, _expComponent.CurrentLevel,
        _healthComponent.CurrentShield, _hand.CurrentWeapon != null ? _hand.CurrentWeapon.Name : null, _name.username);

    protected override void OnCreate()
    {
        base.OnCreate();
        Init();
        if (!IsOnline) return;

        _characterComponent.SetPlayerID("");
        SetDrivenHere(false);
        if (!IsServer) return;

        var authority = Get<NetworkAuthority>()!;
        var place = Get<NetworkTransform>()!;
        place.IsTrusted = peer => peer == authority.Owner;
        var movement = Get<FighterMovement>()!;
        place.Limit = new WalkLimit(() => _healthComponent.IsDead ? 0 : movement.WalkSpeed * WalkSlack + BurstSpeed, SavedSeconds);

        // The server decides hits by its own position of a player, so the delay has to be short.
        place.ReceiveDelay = 0.04f;
    }

    protected override void OnLateFrame()
    {
        if (IsServer && Present != _sent) RpcSync();
        if (IsShownOnly && _hasState && !_isAnnounced) TryAnnounce();
    }

    public override void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => Run(() =>
    {
        if (IsOnline) SetDrivenHere(authority);
    });

    public void SetPlayerID(string playerId) => _characterComponent.SetPlayerID(playerId);

    /// <summary>Copies need it too: no animation is sent, each game shows a fighter as it sees it move.</summary>
    public void SetAnimatorUpdatePermission(bool authority) => _characterComponent.DrivesAnimator = authority;

    /// <summary>Indices of the passive skills that a level offers to a fighter with the present weapon.</summary>
    public int[] OfferAt(int level) => [.. ShuffleFor(level).Where(skill => IsUseful(skill, _hand.CurrentWeapon)).Take(SkillsInOffer)];

    /// <summary>Whether a level may have offered a skill. Here the fighter can hold another weapon by now than at the choice.</summary>
    public bool CanHaveOffered(int level, int skill)
    {
        var skills = ShuffleFor(level);
        var place = Array.IndexOf(skills, skill);
        return place >= 0 && skills.Take(place).Count(before => IsUseful(before, weapon: null)) < SkillsInOffer;
    }

    public SyncMessage GetSyncMessage() => new(Present);

    protected override void RpcSync()
    {
        _sent = Present;
        SendFromServer(GetSyncMessage());
    }

    protected override void TargetRpcSync(Peer? peer) => SendFromServer(GetSyncMessage(), peer);

    protected override IMessage? ReadSyncUpdate(Peer peer, Reader reader, MessageReceived info)
    {
        var state = new State(reader.ReadString() ?? "", reader.ReadSingle(), reader.ReadSingle(), reader.ReadInt32(), reader.ReadInt32(),
            reader.ReadSingle(), reader.ReadString(), reader.ReadString());
        return float.IsFinite(state.CurrentHP + state.MaxHP + state.Shield) ? new SyncMessage(state) : null;
    }

    protected override void OnReceiveSyncUpdate(IMessage message)
    {
        var state = ((SyncMessage)message).State;
        _hasState = true;
        if (state.PlayerID != _characterComponent.PlayerID) SetPlayerID(state.PlayerID);
        if (state.Name != _name.username && state.Name != null) _name.SetUsername(state.Name);
        if (_healthComponent.IsDead) return;

        // Before the health, since a new level changes that too.
        if (state.CurrentExp != _expComponent.CurrentExp) ExpEvent.Trigger(ExpMethods.Set, state.CurrentExp, Object);
        if (state.Weapon != Present.Weapon && Template.Get(state.Weapon ?? "") is { } weapon && weapon.Prototype.Has<Weapon>())
            _hand.ChangeWeapon(weapon, weapon.Name);
        _healthComponent.MaximumHealth = state.MaxHP;
        _healthComponent.SetForHPShield(state.CurrentHP, state.Shield);
        if (state.CurrentHP <= 0 && _isAnnounced) _healthComponent.Kill();
    }

    private static bool IsUseful(int skill, Weapon? weapon) => UIPanelSkillSelection.GetPassiveSkillByIndex(skill).IsUsefulWith(weapon);

    // Server and game draw the same: the seed is our identity.
    private int[] ShuffleFor(int level)
    {
        var skills = Enumerable.Range(0, SkillDatabase.Instance!.passiveSkills.Count).ToArray();
        new Random(unchecked((int)(NetworkID.Value + (uint)level * 0x9E3779B9))).Shuffle(skills);
        return skills;
    }

    private void Init()
    {
        _characterComponent = Get<Fighter>()!;
        _healthComponent = Get<CustomHealth>()!;
        _expComponent = Get<Exp>()!;
        _hand = Get<WeaponHand>()!;
        _name = Get<CharacterUsername>()!;
        CharacterLevelEvent.Trigger(_expComponent.CurrentExp, _expComponent.FirstLevelExp, _expComponent.CurrentLevel, Object);
    }

    private void SetDrivenHere(bool isDriven)
    {
        IsMovedLocally = isDriven;
        Get<Body>()!.IsKinematic = !isDriven;
        Get<FighterBody>()!.Enabled = isDriven && !_healthComponent.IsDead;
        Get<FighterMovement>()!.IsPermitted = isDriven;
        Get<FighterFacing>()!.IsPermitted = isDriven;
    }

    // A player's fighter waits until the server has sent which one is ours.
    private void TryAnnounce()
    {
        var ownId = NetworkPlayerManager.Instance.OwnPlayerID;
        if (_characterComponent.IsPlayer && (ownId == null || _characterComponent.PlayerID == "")) return;

        _isAnnounced = true;
        var isOwn = _characterComponent.IsPlayer && _characterComponent.PlayerID == ownId;
        _characterComponent.BindInput();
        PlayerSpawnedEvent.Trigger(Object, isOwn);
        CharacterChangeWeaponEvent.Trigger(_hand.CurrentWeapon, _characterComponent);
        ExpEvent.Trigger(ExpMethods.Add, 0, Object);
        if (isOwn) EventBus.Raise(new CameraTargetEvent(_characterComponent));
        if (_healthComponent.CurrentHealth <= 0) _healthComponent.Kill();
    }

    public readonly record struct State(
        string PlayerID, float CurrentHP, float MaxHP, int CurrentExp, int CurrentLevel, float Shield, string? Weapon, string? Name);

    public sealed class SyncMessage(State state) : BattleMessage
    {
        public State State => state;

        public override void Write(Writer writer)
        {
            writer.Write(state.PlayerID);
            writer.Write(state.CurrentHP);
            writer.Write(state.MaxHP);
            writer.Write(state.CurrentExp);
            writer.Write(state.CurrentLevel);
            writer.Write(state.Shield);
            writer.Write(state.Weapon);
            writer.Write(state.Name);
        }
    }
}
