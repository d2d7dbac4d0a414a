/*
 * Plays whole fights and checks what comes out of them: reach, shield, kills, lasting damage,
 * dashes, weapon skills, taken skills, pausing and input over the interface. A test usually arms
 * the player in a fresh BattleWorld, places dummies to the north, taps a button and lets enough
 * time pass for the blow or missile to land. It then reads health, positions or the events it
 * listened to. Listeners have to be added before the action, since they record only what is raised
 * afterwards. Distances and seconds are chosen around the real weapons' values, so retuning a
 * weapon may call for new numbers here.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using KorvelEngine.Multiplayer;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Battle;

public class FightTests
{
    [Theory]
    [InlineData("Punch", 1.6f, 2.6f)]
    [InlineData("Sword", 2.4f, 3.4f)]
    [InlineData("Spear", 3.4f, 4.4f)]
    [InlineData("Bow", 12, 15)]
    [InlineData("Staff", 10, 13)]
    public void An_attack_hits_once_within_its_reach_and_knocks_back(string weapon, float near, float far)
    {
        using var world = new BattleWorld();
        var hits = new List<Fighter?>();
        EventBus.Listen<DamageTakenEvent>(hit => hits.Add(hit.Affected));
        world.Arm(weapon);
        // One dummy stands beyond reach and the other close behind the player, so an empty list
        // shows both the limit and the direction of the attack.
        world.AddDummy(0, far);
        world.AddDummy(0, -1.5f);
        world.Tap(world.Input.ShootButton, 1.2f);
        Assert.Empty(hits);

        // Steps 5 aside, so that the first two dummies are out of the line and only the new target
        // can be hit.
        world.Player.Position = Vector3.UnitX * 5;
        var target = world.AddDummy(5, near);
        world.Tap(world.Input.ShootButton, 1.2f);
        // The list holds one entry per hit, so a second hit on the same target by one attack would
        // fail here too.
        Assert.Equal([target.Fighter], hits);
        Assert.True(target.Position.Z > near + 0.3f);
    }

    [Fact]
    public void A_thin_wall_stops_an_arrow_however_long_the_frames_are()
    {
        using var world = new BattleWorld();
        world.Arm("Bow");
        BattleWorld.AddWall(z: 4, width: 3);
        var target = world.AddDummy(0, 7);
        world.Tap(world.Input.ShootButton, 0);
        // In a frame of 0.1 seconds anything faster than 3 a second moves further than the wall is
        // thick, and would skip it if only its end positions were tested. The target at 7 is well
        // within the bow's reach, so the wall alone saves it.
        for (var i = 0; i < 10; i++) world.Frame(0.1f);

        Assert.Equal(500, target.CurrentHealth);
    }

    [Theory]
    [InlineData(10, 15, 100)]
    [InlineData(25, 0, 100)]
    [InlineData(45, 0, 80)]
    public void The_shield_goes_before_health(float damage, float shieldLeft, float healthLeft)
    {
        using var world = new BattleWorld();
        // The player starts with 100 health and 25 shield: 10 leaves 15 shield, 25 uses it up
        // exactly, and 45 takes the remaining 20 from health.
        world.Health.Damage(damage, world.AddDummy(3, 0).Object);

        Assert.Equal((shieldLeft, healthLeft), (world.Health.CurrentShield, world.Health.CurrentHealth));
    }

    [Fact]
    public void A_kill_is_told_and_rewarded_once()
    {
        using var world = new BattleWorld();
        var victim = world.AddDummy(3, 0, health: 10);
        var deaths = new List<CharacterDeathEvent>();
        EventBus.Listen<CharacterDeathEvent>(deaths.Add);
        // Low enough that the whole reward, up to 90, fits under the 100 the player starts with,
        // so a cap cannot hide a wrong sum.
        world.Health.SetForHPShield(40, 0);

        victim.Damage(50, world.Player.Object);
        // The victim is already dead, so neither this hit nor the Kill after it may raise another
        // event or pay again.
        victim.Damage(50, world.Player.Object);
        victim.Kill(world.Player.Object);

        Assert.Equal([new CharacterDeathEvent(victim.Fighter!, world.Player)], deaths);
        Assert.Equal(2, world.Player.Get<Exp>()!.CurrentLevel);
        Assert.Equal(40 + 20 + 120 / 4, world.Health.CurrentHealth);
        world.Play(3);
        // The variable still holds its reference; the comparison is true because the engine treats
        // a destroyed object as equal to null.
        Assert.True(victim == null);
    }

    [Fact]
    public void Lasting_damage_repeats_on_top_of_the_hit_until_it_is_interrupted()
    {
        using var world = new BattleWorld();
        var victim = world.AddDummy(3, 0);
        var fire = new CustomDamageType { applyDamageOverTime = true, damageOverTime = 5, amountOfRepeats = 4, durationBetweenRepeat = 1 };
        victim.DamageOverTime(10, world.Player.Object, 0, 0, default, [fire.ToTypedDamage()], 0, 0, true, null);
        // Long enough for three repeats, at 0, 1 and 2 seconds. With the 10 of the hit itself that
        // makes 25, and a repeat at 3 seconds, had the interruption failed, would leave 470
        // instead of 475.
        world.Play(2.2f);
        victim.InterruptDamageOverTime(fire);
        world.Play(2);

        Assert.Equal(500 - 10 - 3 * 5, victim.CurrentHealth);
    }

    [Fact]
    public void A_dash_carries_far_and_then_has_to_cool_down()
    {
        using var world = new BattleWorld();
        world.Tap(world.Input.DashButton, 0.6f);
        // Pressed while the dash still cools down, so the distance must remain that of one dash.
        // The 2 seconds after it let the cooldown run out for the third tap, which doubles the
        // distance.
        world.Tap(world.Input.DashButton, 2);
        Assert.InRange(world.Player.Position.Z, 4, 5.5f);

        world.Tap(world.Input.DashButton, 0.6f);
        Assert.InRange(world.Player.Position.Z, 8, 11);
    }

    [Fact]
    public void Skills_need_their_level_and_their_cooldown()
    {
        using var world = new BattleWorld();
        var used = new List<int>();
        EventBus.Listen<WeaponSkillUseEvent>(use => used.Add(use.Index));
        // Takes about 2 seconds, which the wait for the cooldown further down counts on.
        void TapBoth()
        {
            world.Tap(world.Input.FirstSkillButton, 1);
            world.Tap(world.Input.SecondSkillButton, 1);
        }

        world.SetExp(349);
        TapBoth();
        Assert.Empty(used);

        world.SetExp(350);
        TapBoth();
        // The first skill is still cooling down from the round before, so this round adds only the
        // second.
        world.SetExp(850);
        TapBoth();
        Assert.Equal([1, 2], used);

        // The two rounds since the first skill was used took 4 seconds, so this wait completes its
        // cooldown. The second skill was used about 3 seconds later and is not ready yet.
        world.Play(world.Weapon.TimeBetweenFirstSkillUse - 4);
        TapBoth();
        Assert.Equal([1, 2, 1], used);
    }

    [Fact]
    public void Every_skill_hurts_who_stands_ahead_and_gives_movement_and_aim_back()
    {
        using var world = new BattleWorld();
        world.SetExp(850);
        // With the usual 500 health the target could die before all ten skills have been tried.
        var target = world.AddDummy(0, 2, health: 5000);
        foreach (var weapon in (string[])["Punch", "Sword", "Spear", "Bow", "Staff"])
        {
            world.Arm(weapon);
            foreach (var button in (InputButton[])[world.Input.FirstSkillButton, world.Input.SecondSkillButton])
            {
                var before = target.CurrentHealth;
                // Skills can move both fighters, so each one starts again from the same distance.
                world.Player.Position = Vector3.Zero;
                target.Position = Vector3.UnitZ * 2;
                world.Tap(button, 1.2f);

                Assert.True(target.CurrentHealth < before - 15, $"{weapon}, {button.Id}");
                Assert.True(world.Weapon.Aim.Enabled && world.Weapon.IsIdle && !world.Player.GetAbility<FighterMovement>()!.IsForbidden);
            }
        }

        // Catches a skill that also hurts the one who uses it.
        Assert.Equal(world.Health.MaximumHealth, world.Health.CurrentHealth);
    }

    [Fact]
    public void The_base_speed_returns_when_the_last_of_two_overlapping_skills_ends()
    {
        using var world = new BattleWorld();
        world.Arm("Bow");
        var movement = world.Player.GetAbility<FighterMovement>()!;
        world.Weapon.SecondSkill!.MovementMultiplier = 0.8f;
        // Called directly, so that neither level nor button decides when the two skills overlap.
        world.Weapon.FirstSkill!.Execute();
        world.Play(0.4f);
        world.Weapon.SecondSkill.Execute();
        world.Play(0.5f);
        // The second skill began while the first was running. Had it kept the multiplier it found
        // then as the one to restore, the speed would not return to 1 at the end.
        Assert.Equal(0.8f, movement.SpeedMultiplier);

        world.Play(0.5f);
        Assert.Equal(1, movement.SpeedMultiplier);
    }

    [Fact]
    public void Taken_skills_count_on_every_weapon_and_start_from_the_base_values_at_every_shot()
    {
        using var world = new BattleWorld();
        var skills = world.Player.GetAbility<CharacterSkill>()!;
        for (var i = 0; i < 2; i++)
        {
            skills.AddSkill(new ProjectileSpeedModifier { ModifyValue = 10, ModifyValueUnit = ModifyValueUnit.Percentage });
            skills.AddSkill(new DamageModifier { ModifyValue = 5 });
            skills.AddSkill(new ReloadSpeedModifier { ModifyValue = 30, ModifyValueUnit = ModifyValueUnit.Percentage });
        }

        // The cut in time between uses stops at a lower limit, which this weapon reaches. The
        // staff is slow enough to show the full 0.6.
        Assert.Equal(ReloadSpeedModifier.ShortestTimeBetweenUses, world.Weapon.TimeBetweenUses);
        // Taken up after the skills were added, so they have to reach a new weapon as well.
        world.Arm("Staff");
        Assert.Equal(WeaponTemplates.Staff.Prototype.Get<Weapon>()!.TimeBetweenUses - 0.6f, world.Weapon.TimeBetweenUses, 0.001f);

        var bolt = WeaponTemplates.Bolt.Prototype.Get<CustomProjectile>()!;
        var target = world.AddDummy(0, 6);
        for (var shot = 0; shot < 2; shot++)
        {
            world.Tap(world.Input.ShootButton, 0.25f);
            // Two gains of 10 percent multiply to 1.1 * 1.1 = 1.21. If the second shot built on
            // the first, it would fly at 1.4641 times the base speed. The shot is looked up after
            // 0.25 seconds, while it is still in flight.
            Assert.Equal(bolt.Speed * 1.21f, Find.First<Missile>()!.Speed, 0.01f);
            world.Play(1);
        }

        // The two flat gains of 5 add up to 10 on each of the two shots.
        Assert.Equal(500 - 2 * (bolt.baseDamage + 10), target.CurrentHealth);
    }

    [Fact]
    public void The_speed_skill_carries_a_runner_further()
    {
        using var world = new BattleWorld();
        float RunForASecond()
        {
            // Lets the runner get up to speed before measuring, so that the ratio compares steady
            // running and comes close to 1.25.
            world.Play(0.5f);
            var start = world.Player.Position.X;
            world.Play(1);
            return world.Player.Position.X - start;
        }

        world.Input.SetMovement(Vector2.UnitX);
        var before = RunForASecond();
        Take(world, new PlayerSpeedModifierData(), percent: 25);

        Assert.InRange(RunForASecond() / before, 1.23f, 1.27f);
    }

    [Theory]
    [InlineData("Sword", 3.2f, 4.1f)]
    [InlineData("Spear", 4.3f, 5.2f)]
    [InlineData("Bow", 18, 23)]
    public void The_reach_skill_hits_who_was_too_far_and_does_not_grow_with_every_attack(string weapon, float near, float far)
    {
        using var world = new BattleWorld();
        world.Arm(weapon);
        var target = world.AddDummy(0, near);
        // Resets both positions first, since an earlier hit may have knocked the target back. The
        // 1.5 seconds let an arrow arrive and the weapon become ready again.
        bool Hits(float distance)
        {
            var before = target.CurrentHealth;
            world.Player.Position = Vector3.Zero;
            target.Position = Vector3.UnitZ * distance;
            world.Tap(world.Input.ShootButton, 1.5f);
            return target.CurrentHealth < before;
        }

        Assert.False(Hits(near));
        Take(world, new ProjectileLifeTimeModifierData(), percent: 50);
        Assert.True(Hits(near));
        // This is the second attack under the skill. If the gain built up from attack to attack,
        // 1.5 would become 2.25 and bring this distance into reach.
        Assert.False(Hits(far));
    }

    [Fact]
    public void A_pause_stops_time_and_lets_go_of_the_keys()
    {
        using var world = new BattleWorld();
        world.Input.DetectsInput = true;
        InputFeed.Press(Key.D);
        InputFeed.Press(Key.Mouse0);
        world.Play(0.5f);
        Assert.True(world.Player.Position.X > 2 && world.Input.ShootButton.IsHeld);

        MatchEvent.Trigger(MatchEventType.Pause);
        var place = world.Player.Position;
        // Released during the pause while D stays down, so afterwards the player must run on but
        // no longer shoot.
        InputFeed.Release(Key.Mouse0);
        world.Play(1);
        Assert.Equal(place, world.Player.Position);

        MatchEvent.Trigger(MatchEventType.Unpause);
        world.Play(0.7f);
        Assert.True(world.Player.Position.X > place.X + 2);
        Assert.True(world.Weapon.IsIdle);
    }

    [Fact]
    public void Over_the_interface_the_mouse_does_not_shoot_and_the_keyboard_works_on()
    {
        using var world = new BattleWorld();
        world.Input.DetectsInput = true;
        var card = world.Add<Canvas>().AddButton("A card").Fill();
        InputFeed.MovePointer(card.ScreenArea.Center);
        InputFeed.Press(Key.Mouse0);
        // Pressed in the same frame as the mouse, to show that the card under the pointer holds
        // back the shot alone.
        InputFeed.Press(Key.Digit2);
        world.Frame();
        Assert.Equal((false, true), (world.Input.ShootButton.IsHeld, world.Input.LearnSkill2Button.IsHeld));
    }

    /// <summary>
    /// Goes through the skill's data, so the step from data to modifier is tested along with the
    /// effect. A percent of 25 means a quarter more.
    /// </summary>
    private static void Take(BattleWorld world, SkillData skill, float percent)
    {
        skill.modifyValue = percent;
        skill.modifyValueUnit = ModifyValueUnit.Percentage;
        world.Player.GetAbility<CharacterSkill>()!.AddSkill(skill.GetSkillModifier()!);
    }
}
