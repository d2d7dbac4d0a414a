/*
 * Lets computer fighters play whole matches or small staged scenes and checks how they choose
 * targets, move and act. BeginMatch loads the full battle scene for the tests about many fighters,
 * and the others place a few dummies in a BattleWorld. Where a test needs control, it switches the
 * brains off first, so that fighters change only through what the test does to them. Time advances
 * by Frame or Play, and loops that wait for an event also stop at a time limit, after which an
 * assertion decides.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Battle;

public class MatchTests
{
    [Fact]
    public void The_computer_alone_loots_fights_flees_and_finds_one_winner()
    {
        using var world = BeginMatch();
        var record = Find.First<MatchRecord>()!;
        while (NetworkPlayerManager.Instance.Winner == null && Time.SinceSceneLoad < 480) world.Frame(1 / 30f);

        // If nobody has won after 480 s the loop ends all the same, and this comparison fails
        // because Winner is still null.
        Assert.Equal([NetworkPlayerManager.Instance.Winner!], Fighter.All.Where(fighter => !fighter.IsDead));
        Assert.True(record is { WeaponsTaken: > 14, OrbsTaken: > 50, SkillsUsed: > 5, Flights: > 5 }, record.ToString());
        Assert.True(record is { KilledByRing: < 6, LongestStuckSeconds: < 5 }, record.ToString());
    }

    [Fact]
    public void The_computer_fights_its_own_kind_from_the_first_minute_and_players_no_sooner()
    {
        using var world = BeginMatch();
        foreach (var brain in Find.All<AIBrain>()) brain.IsBrainActive = false;
        var tempers = Find.All<AITemper>();
        var player = Fighter.All[0];
        player.Type = FighterType.Player;
        player.Position = tempers[^1].Position;
        // Counts, for each of the first three fighters, how many tempers would fight them. They
        // are an armed player, an armed computer fighter and an unarmed computer fighter.
        int[] CountEnemies() =>
            [.. Fighter.All.Take(3).Select(fighter => tempers.Count(temper => temper.WouldFight(fighter.Object)))];
        foreach (var armed in Fighter.All.Take(2)) armed.GetAbility<WeaponHand>()!.ChangeWeapon(WeaponTemplates.Sword, "Sword");
        Assert.Equal([0, 0, 0], CountEnemies());

        world.Play(20);
        foreach (var temper in tempers) temper.BreakPeace();
        // The third fighter still has no enemies after 20 s and a broken peace, since only the
        // first two were given a sword.
        Assert.Equal([20, 20, 0], CountEnemies());
    }

    [Fact]
    public void The_next_fight_waits_for_its_time_whatever_players_do()
    {
        using var world = BeginMatch();
        foreach (var brain in Find.All<AIBrain>()) brain.IsBrainActive = false;
        world.Play(20);
        var fighters = Fighter.All.ToArray();
        foreach (var fighter in fighters)
        {
            fighter.Get<AITemper>()!.BreakPeace();
            fighter.GetAbility<WeaponHand>()!.ChangeWeapon(WeaponTemplates.Sword, "Sword");
        }

        // The question is always put to fighter 0 about fighter 1. Neither takes part in the kills
        // below, so a changed answer comes from the state of the match and not from the pair.
        bool WouldFight() => fighters[0].Get<AITemper>()!.WouldFight(fighters[1].Object);
        fighters[2].Type = FighterType.Player;
        // A kill by a player must not start the wait, which is why the answer stays true. The next
        // kill, by a computer fighter, does start it, and 14 s later it is over.
        fighters[3].Health.Kill(fighters[2].Object);
        Assert.True(WouldFight());

        fighters[4].Health.Kill(fighters[5].Object);
        Assert.False(WouldFight());

        world.Play(14);
        Assert.True(WouldFight());

        // The range 6..10 takes four fighters, 6 to 9. With these four circling, a new fight is
        // refused although the wait has passed.
        foreach (var busy in fighters[6..10]) busy.Get<AIBrain>()!.TransitionToState(FighterBrain.Circle);
        Assert.False(WouldFight());
    }

    [Fact]
    public void Somebody_comes_to_a_player_who_stands_alone()
    {
        using var world = BeginMatch();
        var player = Fighter.All[0];
        player.Type = FighterType.Player;
        player.Get<AIBrain>()!.IsBrainActive = false;
        // The wanted spot may not be walkable, so the player is put on the nearest navigable place
        // within 5 of it.
        Assert.True(Navigation.FindNearest(new Vector3(0, 0, -64), 5, out var place));
        player.Position = place;

        // Whoever passes loot takes it first, which can take a minute.
        foreach (var loot in Find.All<Pickable>()) loot.Object.SetActive(false);

        bool HasCompany() => Fighter.All.Any(other => other != player && Vector3.Distance(other.Position, player.Position) < 10);
        // Without this check the loop could end at once and the test would pass although nobody
        // came.
        Assert.False(HasCompany());
        while (!HasCompany() && Time.SinceSceneLoad < 40) world.Frame(1 / 30f);
        Assert.True(HasCompany());
    }

    [Fact]
    public void A_duel_goes_on_when_somebody_else_comes_nearer()
    {
        using var world = new BattleWorld();
        // The player has to outlive 4 s of attacks, or the archer would lose the target for
        // another reason.
        world.Health.IsInvulnerable = true;
        var archer = world.AddDummy(0, 7).Get<AIBrain>()!;
        archer.Get<Fighter>()!.GetAbility<WeaponHand>()!.ChangeWeapon(WeaponTemplates.Bow, "Bow");
        world.AddDummy(2, 7);
        archer.Target = world.Player.Object;
        archer.IsBrainActive = true;
        archer.TransitionToState(FighterBrain.Attack);
        world.Play(4);

        Assert.Equal(world.Player.Object, archer.Target);
    }

    [Fact]
    public void A_computer_fighter_walks_around_a_wall_to_its_target()
    {
        using var world = new BattleWorld();
        BattleWorld.AddWall(z: 3, width: 10);
        // The navigation is baked after the wall is added, so that the path takes the wall into
        // account.
        Navigation.Bake();
        var walker = world.AddDummy(0, 4).Fighter!;
        walker.GetAbility<FighterPath>()!.SetDestination(world.Player.Object);
        world.Play(4);

        Assert.True(Vector3.Distance(walker.Position, world.Player.Position) < 1.2f);
    }

    [Fact]
    public void A_tree_before_the_own_fighter_turns_to_glass_until_they_step_out()
    {
        using var world = new BattleWorld();
        var tree = GameModels.Get("tree")!.AddTo(new SceneObject("Arena"));
        tree.Position = new Vector3(0, 0, -2);
        var camera = BattleArena.AddCamera().Object;
        camera.Add<FollowCamera>(follow => follow.Offset = BattleArena.CameraOffset).Follow(world.Player);
        camera.Add<SeeThroughTrees>().Watch([tree]);
        world.Play(1);
        Assert.True(tree.GetBelow<Renderer>()!.Opacity < 0.5f);

        world.Player.Position = new Vector3(4, 0, 0);
        world.Play(1);
        Assert.Equal(1, tree.GetBelow<Renderer>()!.Opacity);
    }

    [Fact]
    public void A_limited_state_acts_on_entry_and_then_at_its_own_pace()
    {
        using var world = new BattleWorld();
        var brain = world.AddDummy(5, 0).Get<AIBrain>()!;
        var counter = brain.Object.Add<Counter>();
        brain.States.Add(new AIState("Slow") { ShouldBeLimited = true, TimeLimit = 2, Actions = [counter] });
        brain.IsBrainActive = true;
        brain.TransitionToState("Slow");
        world.Play(5);

        // One run on entry and one after each 2 s, at 0, 2 and 4 s, make three in 5 s. Without the
        // limit there would be far more.
        Assert.Equal(3, counter.Runs);
    }

    /// <summary>
    /// Returns a running match whose scene has been loaded and played for one frame, so fighters
    /// can be found at once. The caller owns the world and has to dispose it.
    /// </summary>
    private static TestWorld BeginMatch()
    {
        var world = new TestWorld();
        GameModels.OpenWorks();
        Scenes.Add<ComputerBattleScene>(ComputerBattleScene.Name);
        Scenes.Load(ComputerBattleScene.Name);
        world.Frame();
        return world;
    }

    private sealed class Counter : AIAction
    {
        public int Runs;

        public override void PerformAction() => Runs++;
    }
}
