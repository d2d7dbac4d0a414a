/*
 * Puts wild animals near the player and checks how their state changes with hits, distance, walls,
 * lures and time. Each test makes its own Meadow and moves the player or the animal by hand to set
 * up a distance. Where the moment of a change is not fixed, Expect waits for a condition, in
 * several cases with a limit in seconds; Play is used where nothing may happen during the whole
 * stretch. The last test covers bonus auras, which depend on distance too.
 */
using System.Numerics;
using KorvelEngine;

namespace Quorrin.Game.Tests.Animals;

public class WildTests
{
    [Fact]
    public void A_deer_minds_nobody_until_it_is_hit_and_calms_down_far_away()
    {
        using var world = new Meadow();
        var deer = Meadow.Put("deer", 0, 2).Get<AnimalWild>()!;
        world.Play(1.5f);
        Assert.Equal(AnimalState.Wander, deer.GetState());

        // The player is named as the one who hits, so that the deer has somebody to flee from. For
        // the 1.5 seconds before, he stood two units away and that alone did not stir it.
        deer.Get<Destructible>()!.TakeDamage(world.Player, 5);
        world.Play(1.5f);
        Assert.True(deer.IsRunning());
        world.Expect("calm", () => deer.GetState() == AnimalState.Wander, seconds: 5);
        Assert.True(world.DistanceTo(deer) > deer.detect_range);
    }

    [Fact]
    public void A_wolf_chases_bites_and_gives_up_on_who_runs_away_without_turning_on_the_sheep_out_there()
    {
        using var world = new Meadow();
        var wolf = Meadow.Put("wolf", 0, -2).Get<AnimalWild>()!;
        var health = Health(world);
        // A loss of more than 11 points counts as two bites. Health reads the value anew at each
        // call, while the local keeps the one from the start.
        world.Expect("two bites", () => Health(world) < health - 11, seconds: 8);

        // The key is pressed and not released, so the player keeps running for as long as the next
        // line waits.
        InputFeed.Press(Key.W);
        world.Expect("its giving up", () => wolf.GetState() == AnimalState.Wander, seconds: 8);

        // Moves the wolf to two units from where the sheep will stand, far from the player. Four
        // seconds beside such prey must leave it wandering and the sheep at full health.
        wolf.Get<Character>()!.PutAt(new Vector3(20, 0, 0));
        var sheep = Meadow.Put("sheep", 22, 0);
        world.Play(4);
        Assert.Equal(AnimalState.Wander, wolf.GetState());
        Assert.Equal(sheep.data!.hp, sheep.GetDestructible().hp);
    }

    [Fact]
    public void A_wolf_leaves_alone_who_comes_back_beside_it_until_they_have_been_far_apart()
    {
        using var world = new Meadow();
        // The wolf has to live its first frame without a local player. He is then set again two
        // units away, as one who comes back, and is spared until he has been some 20 units off.
        PlayerCharacter.RemoveFirst(world.Player);
        var wolf = Meadow.Put("wolf", 0, -2).Get<AnimalWild>()!;
        world.Frame();
        PlayerCharacter.SetFirst(world.Player);
        world.Play(4);
        Assert.Equal(AnimalState.Wander, wolf.GetState());

        world.Player.Position = new Vector3(0, 0, 20);
        world.Play(1);
        world.Player.Position = wolf.Position + new Vector3(0, 0, 2);
        world.Expect("the chase", () => wolf.GetState() == AnimalState.Attack);
    }

    [Fact]
    public void A_wolf_does_not_besiege_a_wall_for_ever()
    {
        using var world = new Meadow();
        var wolf = Meadow.Put("wolf", 0, 3).Get<AnimalWild>()!;
        // Without avoidance the wolf pushes straight at the wall, so it is the giving up that is
        // tested and not a way round. The wall is 40 units wide and lies between z -3.5 and -2.5,
        // with the player behind it at -9.
        wolf.Get<Character>()!.avoid_obstacles = false;
        world.Expect("the chase", () => wolf.GetState() == AnimalState.Attack);

        world.AddBlock(new Vector3(0, 1, -3), new Vector3(40, 2, 1));
        world.Player.Position = new Vector3(0, 0, -9);
        world.Expect("its giving up", () => wolf.GetState() == AnimalState.Wander, seconds: 7);
    }

    [Fact]
    public void A_lure_draws_a_wolf_into_a_trap()
    {
        using var world = new Meadow();
        Meadow.Place("lure", 0, 14).Get<Lure>()!.range = 12;
        // The traps ring the lure at (0, 14). At (0, 13) and (0, 15) the ring bulges out by one,
        // to (0, 12) and (0, 16). The wolf starts seven units away, within the lure's range of 12.
        foreach (var (x, z) in new[] { (-1, 13), (0, 12), (1, 13), (0, 16), (-1, 15), (1, 15), (1, 14), (-1, 14) })
            Meadow.Place("trap", x, z);
        var wolf = Meadow.Put("wolf", 7, 14).Get<Destructible>()!;
        world.Expect("a sprung trap", () => wolf.hp < wolf.GetMaxHP(), seconds: 120);
    }

    [Fact]
    public void A_gull_flies_off_from_a_player_and_lands_near_its_home_again()
    {
        using var world = new Meadow();
        var gull = Meadow.Put("gull", 0, 10).Get<Bird>()!;
        world.Frame();
        world.Expect("its landing", () => gull.GetState() == BirdState.Sit);

        world.Player.Position = gull.Position + Vector3.UnitX * 2;
        world.Expect("its vanishing", () => !gull.fly_model.Object.IsActive && gull.Position.Y > 15, seconds: 9);
        // A bird that is away must show neither model and have no collider that could still be
        // hit.
        Assert.False(gull.sit_model.Object.IsActive || gull.Get<Collider>()!.Enabled);

        world.Player.Position = Vector3.Zero;
        world.Expect("its return", () => gull.GetState() == BirdState.Sit);
        Assert.Equal(0, gull.Position.Y, 0.02f);
        // The last argument is the tolerance: the gull was put at z 10 and may land as far from
        // there as its wander radius.
        Assert.Equal(10, gull.Position.Z, gull.wander_radius);
        Assert.True(gull.sit_model.Object.IsActive && gull.Get<Collider>()!.Enabled);
    }

    [Fact]
    public void Auras_add_up_and_end_at_their_range()
    {
        using var world = new Meadow();
        var warm = new BonusEffectData { type = BonusType.ColdResist, value = 2 };
        // The auras lie 1, 2 and 5 units from the player and give 2 each. A total of 4 means that
        // the two near ones add up and the third is out of range.
        foreach (var x in (float[])[1, -2, 5]) world.Add<BonusAura>(world.Player.Position + Vector3.UnitX * x).effect = warm;
        Assert.Equal(4, world.Player.Attributes!.GetBonusEffectTotal(BonusType.ColdResist));
    }

    private static float Health(Meadow world) => world.Player.Attributes!.GetAttributeValue(AttributeType.Health);
}
