/*
 * Checks settings that can be changed on health, weapons, aim and animators: a shared master
 * health, the cost of a blow to its owner, death and skill parameters, flicker, reloading and the
 * hidden pointer. Each test builds its own BattleWorld, sets the option on the live component, and
 * acts through taps, events or direct calls. Where an effect takes time, the played seconds are
 * picked to fall just before or after its end, so a change in a duration or in the order of steps
 * can break a test.
 */
using Combat;
using Combat.Addons;
using KorvelEngine.Multiplayer;
using Quorrin.Engine.Animation;

namespace Quorrin.Game.Tests.Battle;

public class CombatOptionTests
{
    [Fact]
    public void Parts_share_the_health_and_shield_of_their_master_who_dies_for_them()
    {
        using var world = new BattleWorld();
        var master = world.AddDummy(3, 0, health: 80);
        var left = new SceneObject("Left").Add<CustomHealth>(part => part.MasterHealth = master);
        var right = new SceneObject("Right").Add<CustomHealth>(part => part.MasterHealth = master);
        var points = new List<AddPointsEvent>();
        EventBus.Listen<AddPointsEvent>(points.Add);
        master.PointsWhenDestroyed = 7;
        Assert.Equal(80, left.CurrentHealth);

        // All three calls land on the master: 10 shield, then 40 damage takes that 10 and 30 of
        // the 80 health, then 5 healed makes 55.
        left.ReceiveShield(10);
        right.Damage(40, world.Player.Object);
        left.ReceiveHealth(5, null);
        Assert.Equal((55f, 0f), (master.CurrentHealth, master.CurrentShield));

        // Exactly the health that is left, so this also checks that reaching zero kills. The part
        // that was hit stays undead itself, and the points come once, from the master.
        right.Damage(55, world.Player.Object);
        Assert.True(master.IsDead && !right.IsDead && !left.CanTakeDamage);
        Assert.Equal([new AddPointsEvent(7)], points);
    }

    [Theory]
    [InlineData(false, 93)]
    [InlineData(true, 100)]
    public void A_blow_costs_its_owner_health_unless_the_victim_prevents_that(bool prevents, float left)
    {
        using var world = new BattleWorld();
        // Without a shield the whole cost shows in health: 100 - 2 for the blow - 5 for hitting
        // something damageable = 93.
        world.Health.SetForHPShield(100, 0);
        world.AddDummy(0, 1).PreventsSelfDamage = prevents;
        var blow = world.Weapon.GetBelow<CustomDamageOnTouch>()!;
        blow.DamageTakenEveryTime = 2;
        blow.DamageTakenDamageable = 5;

        world.Tap(world.Input.ShootButton, thenSeconds: 0.5f);
        Assert.Equal(left, world.Health.CurrentHealth);
    }

    [Fact]
    public void A_target_animator_hears_of_hits_and_gets_each_of_three_deaths()
    {
        using var world = new BattleWorld();
        var animator = world.Add<Animator>();
        animator.Plan = new AnimationPlan().Trigger("Damage").Trigger("Death").Whole("DeathIndex");
        world.Health.TargetAnimator = animator;
        var deaths = new SortedSet<float>();
        // If the three deaths are equally likely, 60 draws leave one out less than once in a
        // billion runs. With far fewer rounds this test would fail now and then.
        for (var i = 0; i < 60; i++)
        {
            world.Health.Damage(500, world.Input.Object);
            deaths.Add(animator.Get("DeathIndex"));
            world.Health.Revive();
        }

        Assert.True(animator.IsSet("Damage") && animator.IsSet("Death"));
        Assert.Equal([1f, 2f, 3f], deaths);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_hit_flickers_for_as_long_as_it_asks_and_makes_nobody_invincible_by_that(float flicker, bool stillFlickers)
    {
        using var world = new BattleWorld();
        BattleArena.AddCamera();
        world.Frame();
        var look = world.Player.Get<FighterShow>()!.Look.Transform;
        // Taken after a frame has passed and before the hit, as the size at rest that the flicker
        // departs from.
        var size = look.LocalScale;
        world.Health.Damage(1, world.Input.Object, flickerDuration: flicker);
        // Halfway through the flicker of 1 second, while the one of 0 must have left no trace.
        world.Play(0.5f);

        Assert.Equal(stillFlickers, look.LocalScale != size);
        Assert.True(world.Health.CanTakeDamage);
    }

    [Fact]
    public void A_reload_blocks_attacks_and_outlasts_a_stun()
    {
        using var world = new BattleWorld();
        // With its ReloadSeconds as they come, a reload leaves the weapon idle at once.
        world.Tap(world.Input.ReloadButton, 0);
        Assert.True(world.Weapon.IsIdle);

        world.Weapon.ReloadSeconds = 1;
        world.Tap(world.Input.ReloadButton, 0.2f);
        world.Player.SetConditionFor(FighterCondition.Stunned, 0.3f);
        // Now 0.8 seconds into the reload of 1 second, and 0.3 after the stun ended. A stun that
        // cancelled the reload would let this attack through.
        world.Play(0.6f);
        Assert.False(world.Weapon.TryAttack());

        // Brings the reload to 1.1 seconds, just past its end.
        world.Play(0.3f);
        Assert.True(world.Weapon.TryAttack());
    }

    [Fact]
    public void The_animator_sees_a_skills_flag_in_the_frame_of_its_start_only()
    {
        using var world = new BattleWorld();
        var animator = world.Player.Get<FighterShow>()!.Look.Animator;
        var plan = new AnimationPlan().Flag("First").Flag("Second").Trigger("Hurt").Trigger("Slam").Flag("Move");
        var layer = plan.AddLayer("Body");
        var ready = layer.Add("Ready");
        var second = layer.Add("Second");
        // Each skill's flag leads to a state of its own, so the state that comes next tells which
        // flag the animator saw.
        ready.ChangeTo(layer.Add("First")).When("First");
        ready.ChangeTo(second).When("Second");
        animator.Plan = plan;
        BattleArena.AddCamera();
        world.Frame();
        world.Weapon.FirstSkillUseAnimationParameter = "First";
        world.Weapon.SecondSkillUseAnimationParameter = "Second";
        // Enough experience for the second skill; without it the tap would do nothing.
        world.SetExp(850);
        world.Tap(world.Input.SecondSkillButton, 0);

        // The change to this state proves that the flag was up when the animator looked, although
        // it is down again by the next assertion.
        Assert.Equal(second.Hash, animator.GetNextState(0).Hash);
        Assert.False(animator.IsSet("Second"));
    }

    [Fact]
    public void A_hidden_pointer_comes_back_in_a_pause_and_with_another_weapon()
    {
        using var world = new BattleWorld();
        world.AddDummy(3, 0);
        world.Input.DetectsInput = true;
        // Set on the aim of the weapon now in hand only, which is why arming the sword at the end
        // brings the pointer back without any pause.
        world.Weapon.Aim.HidesPointer = true;
        bool IsVisibleAfter(MatchEventType happened)
        {
            MatchEvent.Trigger(happened);
            world.Play(0.1f);
            return Cursor.IsVisible;
        }

        Assert.False(IsVisibleAfter(MatchEventType.Unpause));
        Assert.True(IsVisibleAfter(MatchEventType.Pause));
        Assert.False(IsVisibleAfter(MatchEventType.Unpause));

        world.Arm("Sword");
        Assert.True(Cursor.IsVisible);
    }
}
