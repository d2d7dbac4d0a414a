/*
 * Composes the five weapons and the two missiles that they fire. AddMelee and AddRanged both build
 * on AddWeapon; a melee weapon then gets its hit area from SetSwing or SetThrust, while a ranged
 * one gets a pool of its missile. The skills come last, because a SkillMaker hangs its skill under
 * the finished weapon and registers it there. Damage given to a skill overrides that of the weapon
 * or missile, so Arrow and Bolt can serve ordinary shots and skills alike.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The five weapons of a battle with their two skills each, and what they fire.</summary>
[Templates]
public static class WeaponTemplates
{
    public static readonly Template Arrow = new("Battle Arrow", root =>
    {
        // With a range of 13 at speed 22 an arrow lives about 0.59 seconds. The damage of 13 holds
        // for ordinary shots; the bow's skills set 10 and 20.
        AddMissile(root, damage: 13, speed: 22, range: 13, radius: 0.22f, push: 4);
        MissileLook.AddTo(root, "arrow_flying", size: 2.2f, Color.White);
    });

    public static readonly Template Bolt = new("Battle Bolt", root =>
    {
        AddMissile(root, damage: 19, speed: 14, range: 11, radius: 0.4f, push: 7);
        MissileLook.AddTo(root, "magic_bolt", size: 1.5f, Color.Parse("#D9B8FF"));
    });

    /// <summary>
    /// Named by the constant in AIDetectItems, so that the name given here and the one used there
    /// stay the same. Fighters start with it as their initial weapon.
    /// </summary>
    public static readonly Template Punch = new(AIDetectItems.BareHands, root =>
    {
        var fist = AddMelee(root, WeaponTypes.Punch, FighterMove.Punch, damage: 8, seconds: 0.45f, push: 5);
        SetSwing(fist, radius: 0.9f, ahead: 0.75f);
        // The first hit leaps and pushes little, which brings the fighter along for the second,
        // and that one pushes away with twice the force.
        new SkillMaker(fist, 1, Icons.Hand, FighterMove.Lunge, seconds: 0.7f, cooldown: 6).Rooted()
            .Line(at: 0.2f, length: 2.4f, damage: 10, push: 6, leap: 14)
            .Line(at: 0.45f, length: 2.4f, damage: 12, push: 12);
        new SkillMaker(fist, 2, Icons.Waves, FighterMove.Slam, seconds: 0.7f, cooldown: 10).Rooted()
            .Round(at: 0.4f, radius: 3.2f, damage: 24, push: 22, BattleEffect.Shockwave);
    });

    /// <summary>
    /// LootTemplates uses the name in lower case as the model's name for the lying weapon, so the
    /// two have to change together. The same holds for the spear, the bow and the staff.
    /// </summary>
    public static readonly Template Sword = new("Sword", root =>
    {
        var sword = AddMelee(root, WeaponTypes.Sword, FighterMove.Slash, damage: 19, seconds: 0.55f, push: 5);
        SetSwing(sword, radius: 1.35f, ahead: 1);
        // Light pushes of 2 keep a target within the circle for the following hits, and the last
        // one throws it out. Somebody hit by all three takes at most 16 + 16 + 22 = 54.
        new SkillMaker(sword, 1, Icons.Reload, FighterMove.Spin, seconds: 0.8f, cooldown: 7).Walking(1.1f)
            .Round(at: 0.1f, radius: 2.8f, damage: 16, push: 2, BattleEffect.Whirl)
            .Round(at: 0.35f, radius: 2.8f, damage: 16, push: 2, BattleEffect.Whirl)
            .Round(at: 0.6f, radius: 2.8f, damage: 22, push: 14, BattleEffect.Whirl);
        new SkillMaker(sword, 2, Icons.Waves, FighterMove.Slam, seconds: 0.7f, cooldown: 11).Rooted()
            .Round(at: 0.4f, radius: 4.2f, damage: 60, push: 24, BattleEffect.Shockwave);
    });

    public static readonly Template Spear = new("Spear", root =>
    {
        var spear = AddMelee(root, WeaponTypes.Spear, FighterMove.Thrust, damage: 23, seconds: 0.7f, push: 7);
        SetThrust(spear, length: 3.4f);
        // Four thrusts 0.13 seconds apart, with leaps that fall from 16 to 10, 6 and none, so the
        // fighter slows down towards the last and hardest thrust. All four together do at most 60.
        new SkillMaker(spear, 1, Icons.Dash, FighterMove.Lunge, seconds: 0.7f, cooldown: 7).Rooted()
            .Line(at: 0.15f, length: 3.6f, damage: 14, push: 8, leap: 16)
            .Line(at: 0.28f, length: 3.6f, damage: 14, push: 8, leap: 10)
            .Line(at: 0.41f, length: 3.6f, damage: 14, push: 8, leap: 6)
            .Line(at: 0.54f, length: 3.6f, damage: 18, push: 14);
        new SkillMaker(spear, 2, Icons.Reload, FighterMove.Spin, seconds: 0.8f, cooldown: 10).Walking(0.6f)
            .Round(at: 0.15f, radius: 4, damage: 26, push: 3, BattleEffect.Whirl)
            .Round(at: 0.5f, radius: 4, damage: 32, push: 22, BattleEffect.Whirl);
    });

    public static readonly Template Bow = new("Bow", root =>
    {
        var bow = AddRanged(root, WeaponTypes.Bow, FighterMove.Shoot, BattleEffect.BowShot, Arrow, seconds: 0.65f);
        // The five arrows leave between 0.25 and 0.57 seconds, within the skill's 0.7.
        new SkillMaker(bow, 1, Icons.Target, FighterMove.Volley, seconds: 0.7f, cooldown: 7).Walking(0.5f)
            .Volley(Arrow, at: 0.25f, count: 5, damage: 10, BattleEffect.BowShot);
        // Turns once around in 24 arrows; the last leaves at 0.1 + 0.6 * 23 / 24, about 0.68
        // seconds, before the skill ends at 0.8.
        new SkillMaker(bow, 2, Icons.Sun, FighterMove.Spin, seconds: 0.8f, cooldown: 11).Walking(1)
            .Star(Arrow, at: 0.1f, count: 24, seconds: 0.6f, damage: 20, BattleEffect.BowShot);
    });

    public static readonly Template Staff = new("Staff", root =>
    {
        var staff = AddRanged(root, WeaponTypes.Staff, FighterMove.Cast, BattleEffect.Cast, Bolt, seconds: 0.95f);
        // The blasts walk away from the fighter and overlap: they cover about 0.9 to 4.3, 3.2 to
        // 7.2 and 5.8 to 10.6 ahead. Changing a distance or radius can open a gap between them.
        new SkillMaker(staff, 1, Icons.Spark, FighterMove.Summon, seconds: 0.7f, cooldown: 7).Rooted()
            .Blast(at: 0.25f, ahead: 2.6f, radius: 1.7f, damage: 24)
            .Blast(at: 0.4f, ahead: 5.2f, radius: 2, damage: 28)
            .Blast(at: 0.55f, ahead: 8.2f, radius: 2.4f, damage: 32);
        // With 0 seconds the star sends its ten bolts at the same moment, 36 degrees apart, just
        // after the shockwave.
        new SkillMaker(staff, 2, Icons.Shield, FighterMove.Guard, seconds: 0.7f, cooldown: 11).Rooted()
            .Round(at: 0.25f, radius: 3.5f, damage: 40, push: 26, BattleEffect.Shockwave)
            .Star(Bolt, at: 0.3f, count: 10, seconds: 0, damage: 22, BattleEffect.Cast);
    });

    private static void AddMissile(SceneObject root, int damage, float speed, float range, float radius, float push)
    {
        root.Layer = Layers.Projectile;
        root.Add<CustomDamageOnTouch>(touch =>
        {
            // The shift binds tighter than the or: fighters and the arena's obstacles are touched,
            // and other layers are passed through.
            touch.TargetLayerMask = 1 << Layers.Fighter | Arena.ObstacleMask;
            touch.Knockback = KnockbackStyle.AddForce;
            touch.KnockbackForce = new Vector3(push, 0, push);
        });
        root.Add<CustomProjectile>(projectile =>
        {
            projectile.baseDamage = damage;
            projectile.Speed = speed;
            // Range is not stored but turned into a time, so a change of speed alone keeps the
            // distance. Speed must be above 0, or the missile would get an endless life.
            projectile.LifeTime = range / speed;
            projectile.Radius = radius;
        });
        root.Add<NetworkPrefab>();
        root.Add<NetworkProjectile>();
    }

    /// <summary>
    /// What melee and ranged weapons share. Seconds is the time between two uses, so a smaller
    /// value makes a faster weapon.
    /// </summary>
    private static T AddWeapon<T>(SceneObject root, WeaponTypes type, FighterMove move, float seconds) where T : Weapon, new()
    {
        root.Layer = Layers.Projectile;
        root.Add<CustomWeaponAim3D>();
        var weapon = root.Add<T>();
        weapon.WeaponType = type;
        weapon.TimeBetweenUses = seconds;
        // Needs the finished weapon, since the feedback plays the move through it.
        weapon.StartFeedback = [FighterShow.Move(weapon, move)];
        return weapon;
    }

    private static CustomMeleeWeapon AddMelee(SceneObject root, WeaponTypes type, FighterMove move, int damage, float seconds, float push)
    {
        var weapon = AddWeapon<CustomMeleeWeapon>(root, type, move, seconds);
        // Ordinary hits vary by 2 either way, so 19 does 17 to 21. Skills go by nine tenths
        // instead, in SkillMaker.
        weapon.MinDamageCaused = damage - 2;
        weapon.MaxDamageCaused = damage + 2;
        weapon.KnockbackForce = new Vector3(push, 0, push);
        // An empty child, which gives the attack effect a place of its own on the weapon.
        weapon.attackFX = new SceneObject("Attack effect", root).Transform;
        return weapon;
    }

    private static void SetSwing(CustomMeleeWeapon weapon, float radius, float ahead)
    {
        // Full extent and not radius, as in SkillMaker.Round. The shape is left at the default of
        // the weapon; SetThrust is the one that sets it.
        weapon.AreaSize = new Vector3(2 * radius);
        weapon.AreaOffset = new Vector3(0, Fighter.HipHeight, ahead);
        weapon.PreferredRange = 2 * radius;
        // The effect reaches to the far edge of the area: for the sword 1 + 1.35 = 2.35. It has to
        // follow when either value changes.
        weapon.StrikeFeedback = [FighterShow.Effect(weapon, BattleEffect.Swing, ahead + radius)];
    }

    private static void SetThrust(CustomMeleeWeapon weapon, float length)
    {
        weapon.DamageAreaShape = MeleeDamageAreaShapes.Box;
        weapon.AreaSize = new Vector3(1.1f, 1, length);
        // Half the length ahead, so the box starts at the wielder and ends at the full length: for
        // the spear the centre is at 1.7 and the end at 3.4.
        weapon.AreaOffset = new Vector3(0, Fighter.HipHeight, length / 2);
        weapon.PreferredRange = length;
        weapon.StrikeFeedback = [FighterShow.Effect(weapon, BattleEffect.Thrust, length)];
    }

    private static Weapon AddRanged(
        SceneObject root, WeaponTypes type, FighterMove move, BattleEffect shot, Template missile, float seconds)
    {
        // The pool holds the weapon's own missile for ordinary shots; skills that shoot get
        // another pool on their own object.
        root.Add<NetworkObjectPooler>().Templates = [missile];
        var weapon = AddWeapon<CustomProjectileWeapon>(root, type, move, seconds);
        // Shorter than the range of both missiles, 13 for the arrow and 11 for the bolt, so a shot
        // from this distance can still arrive.
        weapon.PreferredRange = 8;
        weapon.RecoilForce = 2;
        weapon.particleOnPlayer = FighterShow.Effect(weapon, shot);
        return weapon;
    }
}
