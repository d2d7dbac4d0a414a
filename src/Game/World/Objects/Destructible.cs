using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A thing of the world that has hit points. It stands beside a <see cref="Selectable"/> and a <see cref="UniqueID"/>.</summary>
/// <remarks>The island has hundreds of them, so it has no frame hook: shaking and healing are routines that run while needed.</remarks>
public partial class Destructible : Script
{
    /// <summary>What it has when it is created is its maximum.</summary>
    public int hp = 100;

    public int armor;

    /// <summary>Hit points that come back in a game hour without a blow; they do so also while nobody is near.</summary>
    public float hp_regen;

    public AttackGroup attack_group;

    /// <summary>Animals spare those of their own team.</summary>
    public GroupData? team_group;

    /// <summary>Only somebody who holds an item of this group can damage it.</summary>
    public GroupData? required_item;

    public bool attack_melee_only = true;

    /// <summary>Its size, which adds to the reach of attackers.</summary>
    public float hit_range = 1f;

    public bool shake_on_hit = true;

    /// <summary>Seconds for which it is still seen after its death.</summary>
    public float destroy_delay;

    /// <summary>What shots are aimed at.</summary>
    public SceneObject? attack_center;

    /// <summary>Made below it when it is hit.</summary>
    public Template? hp_bar;

    public Template? hit_fx;
    public Template? death_fx;
    public string hit_sound = "";
    public string death_sound = "";

    private const float FeedbackRange = 20f;
    private const float SettleSeconds = 0.5f;
    private const float HealStepSeconds = 0.5f;

    // On a faster screen the steps of a shake are shorter, or it would be wider there.
    private const float StepsPerSecond = 60f;

    private bool _dead;
    private int _maxHp;
    private Selectable? _select;
    private UniqueID? _uniqueId;
    private SceneObject? _hbar;
    private bool _isShaking;
    private float _shakeTimer;
    private float _shakeIntensity;
    private bool _isRegenerating;
    private int _hpAtBlow;
    private ClockWait _sinceBlow = null!;

    public Signal<Character> onDamagedByCharacter { get; } = new();
    public Signal<PlayerCharacter> onDamagedByPlayer { get; } = new();
    public Signal onDamaged { get; } = new();

    /// <summary>While it still stands.</summary>
    public Signal onDeath { get; } = new();

    public bool IsDead() => _dead;
    public int GetMaxHP() => _maxHp;
    public Selectable GetSelectable() => _select!;
    public string GetUID() => _uniqueId == null ? "" : _uniqueId.unique_id;
    public bool HasUID() => GetUID() != "";
    public string GetHpUID() => _uniqueId == null ? "" : _uniqueId.GetSubUID("hp");
    public Vector3 GetCenter() => attack_center != null ? attack_center.Position : Position + Vector3.UnitY * 0.1f;
    public bool CanBeAttacked() => attack_group != AttackGroup.CantAttack && !_dead;
    public bool CanAttackRanged() => CanBeAttacked() && !attack_melee_only;

    /// <summary>The nearest one that a click of this player would attack.</summary>
    public static Destructible? GetNearestAutoAttack(PlayerCharacter character, Vector3 pos, float range = 999f) =>
        FindNearest(pos, range, (thing, found) => character.Combat != null && character.Combat.CanAutoAttack(found));

    public static Destructible? GetNearest(Vector3 pos, float range = 999f) =>
        FindNearest(pos, range, static (thing, _) => thing.IsActive());

    protected override void OnCreate()
    {
        _maxHp = hp;
        _select = Get<Selectable>();
        _uniqueId = Get<UniqueID>();
        _sinceBlow = new(_uniqueId, "hurt");
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        if (!_dead && game.IsObjectRemoved(GetUID()))
        {
            Object.Destroy();
            return;
        }

        if (game.HasCustomInt(GetHpUID())) hp = game.GetCustomInt(GetHpUID());
        _hpAtBlow = hp;
        StartHealing();
    }

    public void TakeDamage(Character attacker, int damage)
    {
        if (_dead) return;

        ApplyDamage(damage);
        onDamagedByCharacter.Raise(attacker);
        if (hp <= 0) Kill();
    }

    public void TakeDamage(PlayerCharacter attacker, int damage)
    {
        if (_dead) return;

        ApplyDamage(damage);
        onDamagedByPlayer.Raise(attacker);
        if (hp <= 0) Kill();
    }

    public void TakeDamage(int damage)
    {
        ApplyDamage(damage);
        if (hp <= 0) Kill();
    }

    /// <summary>The hit alone, which never kills. It takes at least one point.</summary>
    public void ApplyDamage(int damage)
    {
        if (_dead || !TheGameplay.Get().destructibleHpEnabled) return;

        SetHp(hp - Math.Max(1, damage - armor));
        if (shake_on_hit) ShakeFX(1f, 0.2f);
        PlayFeedback(hit_fx, hit_sound);
        if (_hbar == null && hp_bar != null && hp > 0) _hbar = hp_bar.MakeUnder(Object);
        onDamaged.Raise();
    }

    public void Heal(int value)
    {
        if (!_dead && TheGameplay.Get().destructibleHpEnabled) SetHp(Math.Min(hp + value, _maxHp));
    }

    public void ShakeFX(float intensity = 1f, float duration = 0.2f)
    {
        _shakeTimer = duration;
        _shakeIntensity = intensity;
        if (!_isShaking) StartRoutine(Shake);
    }

    private static Destructible? FindNearest(Vector3 pos, float range, Func<Selectable, Destructible, bool> counts)
    {
        var nearest = Nearest.Among(Selectable.GetAllActive(), range, pos, (thing, from) =>
        {
            var found = thing.GetDestructible();
            return found != null && counts(thing, found) ? Vector3.Distance(thing.Position, from) : float.PositiveInfinity;
        });
        return nearest == null ? null : nearest.GetDestructible();
    }

    private void SetHp(int value)
    {
        hp = value;
        _hpAtBlow = value;
        _sinceBlow.Stop();
        if (hp < _maxHp) PlayerData.LoadLast().SetCustomInt(GetHpUID(), hp);
        else PlayerData.LoadLast().RemoveCustomInt(GetHpUID());
        StartHealing();
    }

    private void PlayFeedback(Template? effect, string sound)
    {
        if (_select == null || !_select.IsActive() || !_select.IsNearCamera(FeedbackRange)) return;

        effect?.Make(Position);
        TheAudio.SFX("destruct", GameSounds.Get(sound));
    }

    private void StartHealing()
    {
        if (hp_regen <= 0.01f || hp <= 0 || hp >= _maxHp) return;

        _sinceBlow.StartOnce();
        if (!_isRegenerating) StartRoutine(Regenerate);
    }

    // The save needs no word of it: it knows the blow and its hour.
    private async Task Regenerate()
    {
        _isRegenerating = true;
        while (!_dead && hp < _maxHp)
        {
            hp = (int)MathF.Min(_maxHp, _hpAtBlow + _sinceBlow.GetPassed() * hp_regen);
            await Wait.Seconds(HealStepSeconds);
        }

        _isRegenerating = false;
        if (!_dead) SetHp(_maxHp);
    }

    // Only the offset is taken back, so hits in a row leave a tree in its place, and an animal may run on meanwhile.
    private async Task Shake()
    {
        _isShaking = true;
        var offset = Vector3.Zero;
        while (_shakeTimer > -SettleSeconds)
        {
            await Wait.NextFrame();
            _shakeTimer -= Time.Delta;
            var step = _shakeTimer > 0 ? ShakeStep() * MathF.Min(1, Time.Delta * StepsPerSecond) : -offset * MathF.Min(1, Time.Delta * 4);
            offset += step;
            Position += step;
        }

        Position -= offset;
        _isShaking = false;
    }

    private Vector3 ShakeStep() =>
        new Vector3(MathF.Cos(_shakeTimer * MathF.PI * 16) * 0.02f, 0, MathF.Sin(_shakeTimer * MathF.PI * 8) * 0.01f) * _shakeIntensity;
}

/// <summary>Who attacks it: players go for enemies at a click, wild animals for allies.</summary>
public enum AttackGroup { Neutral = 0, Ally = 10, Enemy = 20, CantAttack = 50 }
