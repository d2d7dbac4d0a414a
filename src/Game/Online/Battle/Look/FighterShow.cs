/*
 * Connects one fighter's rules to what is seen and heard. OnCreate finds the components on the
 * same object, fills their feedback slots and listens for events; from then on the rules call back
 * into ShowHit, Fall, ShowWeapon and Cheer, which drive Look and BattleEffects. The static Move
 * and Effect build feedbacks for others to hold. Death and leaving both end in Vanish, timed so
 * that the model has shrunk away when the wait is over.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Gives a fighter's rules their feedbacks: clips, flashes, sparks, sounds and numbers.</summary>
public class FighterShow : Script
{
    /// <summary>
    /// Has to be set before the first feedback plays. OnCreate only uses it inside callbacks, so it
    /// may still be null there.
    /// </summary>
    public FighterLook Look = null!;

    // Below the label, whose numbers have to stay readable.
    private static readonly Vector3 s_besideBody = new(0.9f, 0.6f, 0);

    private static readonly Color s_absorbed = Color.Parse("#BFE6FF");
    private static readonly Color s_ownLoss = Color.Parse("#FF6B5E");
    private static readonly Color s_damageColor = Color.Parse("#FFC53D");

    private const float VanishSeconds = 0.18f;
    private const float LastBlowSeconds = 0.4f;

    private Fighter _fighter = null!;
    private CustomHealth _health = null!;
    private FloatingTextFeedback _damageNumber = null!;
    private float _healthBeforeHit;

    /// <summary>Plays a move of whoever holds the weapon.</summary>
    public static Feedback Move(Weapon weapon, FighterMove move) =>
        new CallFeedback(() => weapon.Owner!.Get<FighterShow>()!.Look.Play(move));

    /// <summary>An effect where the feedback is played.</summary>
    public static Feedback Effect(BattleEffect effect, float size = 1) =>
        new ParticleFeedback((position, direction) => BattleEffects.Play(effect, position, direction, size));

    /// <summary>An effect at the weapon's owner that points where they face. It grows with a melee weapon's reach.</summary>
    public static Feedback Effect(Weapon weapon, BattleEffect effect, float size = 1) =>
        new CustomMeleeFeedbackParticles(weapon, (position, direction) =>
            BattleEffects.Play(effect, position, direction, size * ScaleOf(weapon)));

    protected override void OnCreate()
    {
        _fighter = Get<Fighter>()!;
        _health = Get<CustomHealth>()!;
        AddHealthFeedbacks();
        Get<CharacterSkill>()!.LevelUpFeedback = [Effect(BattleEffect.LevelUp)];
        // The dash effect points where the fighter faces, not along the direction that the
        // feedback supplies.
        Get<FighterDash>()!.StartFeedback =
        [
            new CallFeedback(() => Look.Play(FighterMove.Dash)),
            new CustomDashParticles(Transform, (position, _) => BattleEffects.Play(BattleEffect.Dash, position, _fighter.Forward)),
        ];
        EventBus.Listen<CharacterChangeWeaponEvent>(this, ShowWeapon);
        EventBus.Listen<DamageTakenEvent>(this, hit => _healthBeforeHit = hit.PreviousHealth);
        EventBus.Listen<MatchEvent>(this, Cheer);
        EventBus.Listen<FighterLeftEvent>(this, left =>
        {
            if (left.Fighter == _fighter) Delay(FighterLeftEvent.SecondsUntilGone - VanishSeconds, Vanish);
        });
    }

    /// <summary>
    /// Read anew at each play, so a change of the effect's scale counts at once: scale 1.5 and size
    /// 2 give 3. Weapons that are not melee, or have no attackFX, count as 1.
    /// </summary>
    private static float ScaleOf(Weapon weapon) =>
        (weapon as CustomMeleeWeapon).IsAlive(out var melee) && melee.attackFX != null ? melee.attackFX.LocalScale.X : 1;

    private void AddHealthFeedbacks()
    {
        // Kept out of the DamageFeedback list because ShowHit picks its colour for each hit and
        // then plays it.
        _damageNumber = new FloatingTextFeedback { Formatting = "-0", Offset = s_besideBody };
        _health.DamageFeedback = [new CallFeedback(ShowHit)];
        _health.DeathFeedback = [new CallFeedback(Fall), Effect(BattleEffect.Death)];
        _health.regenHealthFeedbacks =
        [
            Effect(BattleEffect.Heal),
            new FloatingTextHeal { TargetHealth = _health, Formatting = "+0", Color = Color.Parse("#6FE39A"), Offset = s_besideBody },
        ];
        _health.regenShieldFeedbacks =
        [
            Effect(BattleEffect.Shield),
            new FloatingTextShield { TargetHealth = _health, Formatting = "+0", Color = Color.Parse("#7CCBFF"), Offset = s_besideBody },
        ];
    }

    // Players go too, though their object stays.
    private void Fall()
    {
        Look.Play(FighterMove.Death);
        // Starts 0.18 seconds early: with 2 seconds before destruction, the shrinking would run
        // from 1.82 to 2.
        Delay(_health.SecondsBeforeDestruction - VanishSeconds, Vanish);
    }

    private void Vanish()
    {
        BattleEffects.Play(BattleEffect.Vanish, Position);
        Tween.Scale(_fighter.Model.Transform, Vector3.Zero, VanishSeconds).For(this);
        Delay(VanishSeconds, () => _fighter.Model.SetActive(false));   // Or its shadow would stay.
    }

    private void ShowHit()
    {
        // Out of view the flash, the flinch and the number are dropped as well, not just the
        // sparks.
        if (!BattleEffects.IsInView(Position)) return;

        // The ring goes before the shield: ring damage that takes no health still shows ZoneHit,
        // while its number gets the absorbed colour. Without an instigator a hit does not count as
        // the ring's.
        var isRing = _health.LastInstigator != null && Layers.Contains(_health.layerRing, _health.LastInstigator.Layer);
        var isAbsorbed = _health.CurrentHealth >= _healthBeforeHit;
        var effect = isRing ? BattleEffect.ZoneHit : isAbsorbed ? BattleEffect.ShieldHit : BattleEffect.Hit;
        BattleEffects.Play(effect, Position, _health.LastDamageDirection);
        Look.Flash(_health.LastFlickerDuration);
        if (!isRing) Look.Play(FighterMove.Hurt);

        _damageNumber.Color = isAbsorbed ? s_absorbed : _fighter.Input != null ? s_ownLoss : s_damageColor;
        _damageNumber.Play(Position, MathF.Round(_health.LastDamage));
    }

    private void ShowWeapon(CharacterChangeWeaponEvent changed)
    {
        if (changed.Owner != _fighter) return;

        // No weapon counts as Punch, which empties the hands. Other types find their model by
        // their own name in lower case.
        var type = changed.NewWeapon != null ? changed.NewWeapon.WeaponType : WeaponTypes.Punch;
        Look.Hold(type == WeaponTypes.Punch ? null : type.ToString().ToLowerInvariant());
    }

    // Towards the camera, as soon as the last blow is over.
    private void Cheer(MatchEvent happened)
    {
        if (happened.Type != MatchEventType.LevelComplete || happened.Origin != _fighter) return;

        // The clip starts at once; only the turn waits 0.4 seconds.
        Look.Play(FighterMove.Cheer);
        Delay(LastBlowSeconds, () => Get<FighterFacing>()!.Face(-Vector3.UnitZ));
    }
}
