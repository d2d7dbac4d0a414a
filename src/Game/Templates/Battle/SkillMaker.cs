/*
 * Builds one weapon skill through chained calls, as WeaponTemplates does for each weapon. The
 * constructor creates the WeaponSkill under the weapon and enters it in the first or second slot.
 * Rooted and Walking set how the fighter may move; Round, Line and Blast add damage areas through
 * AddArea, and Volley and Star add missiles through AddShot. Each added step carries its own delay
 * and damage from Step, so the steps run by their times and not by the order of the calls.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Composes one skill of a weapon template, step by step. Times are seconds from the start of the skill.</summary>
internal sealed class SkillMaker
{
    private readonly Weapon _weapon;
    private readonly WeaponSkill _skill;

    /// <param name="index">1 or 2.</param>
    public SkillMaker(Weapon weapon, int index, Icon icon, FighterMove move, float seconds, float cooldown)
    {
        _weapon = weapon;
        _skill = new SceneObject($"Skill {index}", weapon.Object).Add<WeaponSkill>();
        _skill.Icon = icon;
        _skill.ExecutionTime = seconds;
        _skill.ExecutionStartFeedback = [FighterShow.Move(weapon, move)];
        // Index 1 fills the first slot, and any other number lands in the second, so a wrong index
        // replaces the second skill without an error.
        if (index == 1)
        {
            weapon.FirstSkill = _skill;
            weapon.TimeBetweenFirstSkillUse = cooldown;
        }
        else
        {
            weapon.SecondSkill = _skill;
            weapon.TimeBetweenSecondSkillUse = cooldown;
        }
    }

    /// <summary>The fighter neither walks nor turns meanwhile.</summary>
    public SkillMaker Rooted()
    {
        _skill.PreventAllMovementWhileInUse = true;
        _skill.PreventAllAimWhileInUse = true;
        return this;
    }

    public SkillMaker Walking(float speedFactor)
    {
        _skill.ModifyMovementWhileAttacking = true;
        // A factor on the walking speed: 0.5 halves it and 1 leaves it as it is.
        _skill.MovementMultiplier = speedFactor;
        return this;
    }

    /// <summary>Hits all around the fighter.</summary>
    public SkillMaker Round(float at, float radius, int damage, float push, BattleEffect effect)
    {
        // The size is a full extent and not a radius, hence the doubling: a radius of 2.8 gives
        // 5.6 along each axis.
        var area = AddArea(at, MeleeDamageAreaShapes.Sphere, new Vector3(2 * radius), damage, push).DamageArea;
        area.EnableFeedback = [FighterShow.Effect(effect, radius)];
        return this;
    }

    /// <summary>Hits straight ahead; a leap carries the fighter along.</summary>
    public SkillMaker Line(float at, float length, int damage, float push, float leap = 0)
    {
        var setup = AddArea(at, MeleeDamageAreaShapes.Box, new Vector3(1.6f, 1, length), damage, push);
        setup.OwnerImpact = leap;
        // Added to the offset and not assigned, since AddArea has already put the hip height in
        // it. Half the length ahead makes the box begin at the fighter: a length of 3.6 gives a
        // centre at 1.8 and a reach from 0 to 3.6.
        setup.DamageArea.AreaOffset += Vector3.UnitZ * length / 2;
        setup.DamageArea.EnableFeedback = [FighterShow.Effect(_weapon, BattleEffect.Thrust, length)];
        return this;
    }

    /// <summary>Bursts from the ground some way ahead.</summary>
    public SkillMaker Blast(float at, float ahead, float radius, int damage)
    {
        var area = AddArea(at, MeleeDamageAreaShapes.Sphere, new Vector3(2 * radius), damage, push: 12).DamageArea;
        // Moves the object itself, while AreaOffset keeps the hip height. The area is then spawned
        // in the world, so it does not follow a fighter who moves on.
        area.Transform.LocalPosition = Vector3.UnitZ * ahead;
        area.ShouldSpawnInWorld = true;
        area.EnableFeedback = [FighterShow.Effect(BattleEffect.Blast, radius)];
        return this;
    }

    /// <summary>Fires ahead in quick succession, from left and right in turn.</summary>
    public SkillMaker Volley(Template missile, float at, int count, int damage, BattleEffect shot)
    {
        for (var i = 0; i < count; i++)
        {
            // Shots follow each other by 0.08 seconds: five from 0.25 end at 0.57, which has to
            // lie within the skill's duration.
            var setup = AddShot(missile, at + i * 0.08f, damage);
            // The whole-number division gives the steps 0, 1, 1, 2, 2, so five shots start at 0,
            // -0.28, 0.28, -0.56 and 0.56. X alone is set, which keeps the hip height from
            // AddShot.
            setup.SpawnPosition.X = (i + 1) / 2 * (i % 2 == 0 ? 0.28f : -0.28f);
            setup.ExecutionFeedback = [FighterShow.Effect(_weapon, shot)];
        }

        return this;
    }

    /// <summary>Fires in all directions, once around within so many seconds.</summary>
    public SkillMaker Star(Template missile, float at, int count, float seconds, int damage, BattleEffect shot)
    {
        for (var i = 0; i < count; i++)
        {
            // Spreads the shots evenly, the last one a step before the end: 24 in 0.6 seconds are
            // 0.025 apart and 15 degrees from each other. With 0 seconds they all leave together.
            // A count of 0 skips the loop, so nothing is divided by it.
            var setup = AddShot(missile, at + seconds * i / count, damage);
            setup.ShouldModifySpawnDirectionByFloat = true;
            setup.ProjectileRotation = 360f * i / count;
            // The effect plays with every sixth shot only, so 24 shots show it four times and 10
            // shots twice, for numbers 0 and 6.
            if (i % 6 == 0) setup.ExecutionFeedback = [FighterShow.Effect(_weapon, shot)];
        }

        return this;
    }

    private WeaponSkillDamageAreaSetup AddArea(float at, MeleeDamageAreaShapes shape, Vector3 size, int damage, float push)
    {
        var area = new SceneObject("Damage area", _skill.Object).Add<DamageArea>();
        area.DamageAreaShape = shape;
        area.AreaSize = size;
        area.AreaOffset = Vector3.UnitY * Fighter.HipHeight;
        // The force has no vertical part, so a hit pushes along the ground and does not lift.
        area.Knockback = KnockbackStyle.AddForce;
        area.KnockbackForce = new Vector3(push, 0, push);

        var setup = Step<WeaponSkillDamageAreaSetup>(at, damage);
        setup.DamageArea = area;
        _skill.ShouldUseDamageArea = true;
        // Makes a new list with the old entries and this one, so several calls on one skill add up
        // instead of replacing each other.
        _skill.DamageAreaSetups = [.. _skill.DamageAreaSetups, setup];
        return setup;
    }

    private WeaponSkillProjectileSetup AddShot(Template missile, float at, int damage)
    {
        // The flag is still false at the first shot and is set below, so a skill with many shots
        // gets a single pooler. Setting the flag earlier would leave the skill without one.
        if (!_skill.ShouldUseProjectile) _skill.Object.Add<NetworkObjectPooler>();

        var setup = Step<WeaponSkillProjectileSetup>(at, damage);
        setup.Projectile = missile;
        setup.SpawnPosition = Vector3.UnitY * Fighter.HipHeight;
        _skill.ShouldUseProjectile = true;
        _skill.ProjectileSetups = [.. _skill.ProjectileSetups, setup];
        return setup;
    }

    /// <summary>
    /// The least damage is nine tenths, rounded down: 14 gives 126 / 10 = 12, so 12 to 14. The
    /// multiplication must come first, because 9 / 10 in whole numbers is 0.
    /// </summary>
    private static T Step<T>(float at, int damage) where T : WeaponSkillSetup, new() =>
        new() { DelayBeforeExecution = at, ShouldOverrideDamage = true, MinDamageCaused = damage * 9 / 10, MaxDamageCaused = damage };
}
