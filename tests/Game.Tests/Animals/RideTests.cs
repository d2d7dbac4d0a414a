/*
 * Plays short scenes of riding in simulated time and checks where horse, rider and vehicle end up.
 * Each test makes its own Meadow, feeds it keys, clicks or equipment, lets time pass with Play,
 * Hold or Frame, and then reads positions and flags. Those that need a rider on a horse begin with
 * Mount, which starts the ride by calling the action itself. The two tests about copies set
 * animator flags on a second avatar instead, as its look has to follow from the flags alone.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Animals;

public class RideTests
{
    [Fact]
    public void Keys_and_clicks_steer_the_horse_and_the_rider_stays_in_the_saddle()
    {
        using var world = new Meadow();
        var horse = Mount(world);
        world.Hold(Key.W, 2);
        Assert.InRange(horse.Position.Z, 11, 14);
        Assert.Equal(0, Vector3.Distance(horse.GetRideRoot(), world.Player.Position), 0.01f);

        world.Play(1.5f);
        // The goal is about 5.4 units off (the root of 4 + 25), so getting within 0.3 of it in
        // some two seconds takes an average of over 2.5 units a second. It is measured after the
        // pause, so that any way the horse still made after the key was released does not count.
        var goal = horse.Position + new Vector3(2, 0, 5);
        world.Click(goal);
        world.Play(2);
        Assert.Equal(0, Vector3.Distance(goal, horse.Position), 0.3f);
        Assert.Equal(0, Vector3.Distance(horse.Position, world.Player.Data.position), 0.01f);
    }

    [Fact]
    public void A_click_on_the_horse_under_one_means_the_ground_behind()
    {
        using var world = new Meadow();
        var horse = Mount(world);
        // Half a unit above the horse's origin the pointer meets its body. Mount places the horse
        // at z 0, so passing 1 shows that the click was taken as a goal beyond the animal.
        world.Click(horse.Position + Vector3.UnitY * 0.5f);
        world.Play(1);
        Assert.True(horse.Position.Z > 1, $"{horse.Position}");
    }

    [Theory]
    [InlineData("jump key")]
    [InlineData("action key")]
    [InlineData("long click")]
    [InlineData("fainting")]
    public void The_rider_gets_off_on_the_free_side_by(string way)
    {
        using var world = new Meadow();
        var horse = Mount(world);
        horse.Rotation = Quaternion.Identity;
        // Without a turn the horse's sides lie along x. The wall fills 0.75 to 1.25 units on the
        // negative side and runs six units along the horse, which leaves the positive side to get
        // off.
        world.AddBlock(horse.Position + new Vector3(-1, 1, 0), new Vector3(0.5f, 2, 6));
        // The pointer has to be on the horse before the button goes down, as the long click acts
        // on what is under it.
        world.PointAt(horse.Position + Vector3.UnitZ * 0.1f);

        // What tells a long click from a short one is the time: the button stays down for 0.55
        // seconds, the keys for 0.02.
        if (way == "fainting") world.Player.Kill();
        else
            world.Hold(
                way == "jump key" ? Key.Space : way == "action key" ? Key.LeftControl : Key.Mouse0, way == "long click" ? 0.55f : 0.02f);
        world.Play(0.5f);
        Assert.False(world.Player.IsRiding() || world.Player.IsDoingAction());
        Assert.Equal(0, world.Player.Position.Y, 0.05f);
        Assert.InRange(world.DistanceTo(horse), 0.6f, 1.2f);
    }

    [Fact]
    public void Who_gets_off_and_walks_away_is_not_held_by_the_hop()
    {
        using var world = new Meadow();
        var horse = Mount(world);
        horse.Rotation = Quaternion.Identity;
        world.Tap(Key.Space);
        var start = world.Player.Position;
        world.Hold(Key.W, 0.2f);
        Assert.True(world.Player.IsVaulting);
        // The hop is still running here, yet the walk key must already have moved the player: at
        // least 0.1, but less than a leap of 0.8.
        Assert.InRange(world.Player.Position.Z - start.Z, 0.1f, 0.8f);

        world.Hold(Key.W, 0.2f);
        Assert.InRange(world.Player.GetRealMove().Z, 2.5f, 4);
    }

    [Fact]
    public void A_vehicle_is_fast_and_Space_gets_off_it_and_taking_one_off_ends_no_ride()
    {
        using var world = new Meadow();
        var ana = world.Player;
        ana.EquipData.EquipItem(EquipSlot.Vehicle, "moped", 1, "moped");
        world.Play(0.6f);
        Assert.True(ana.IsRiding() && ana.GetMoveSpeed() > 6);

        world.Tap(Key.Space);
        // Space has to be used up by getting off; a jump in the same press would show here.
        Assert.False(ana.IsRiding() || ana.IsJumping());
        Assert.Equal(1, ana.InventoryData.CountItem("moped"));

        var horse = Mount(world);
        // The scooter is put on while the player sits on the horse. The frame between lets the
        // change take effect, so that taking it off is a change of its own, which must leave the
        // ride and the horse's freedom to move alone.
        ana.EquipData.EquipItem(EquipSlot.Vehicle, "scooter", 1, "scooter");
        world.Frame();
        ana.Inventory.UnequipItem(EquipSlot.Vehicle);
        world.Play(0.1f);
        Assert.True(ana.IsRiding() && horse.CanMove());
    }

    [Fact]
    public void A_vehicle_is_put_aside_for_as_long_as_its_rider_sleeps()
    {
        using var world = new Meadow();
        var ana = world.Player;
        var seat = ana.GetBelow<AvatarMount>()!.seat_spot;
        ana.EquipData.EquipItem(EquipSlot.Vehicle, "scooter", 1, "scooter");
        world.Play(1);
        Assert.True(seat.IsActive);

        ana.Sleep(new ActionSleep());
        world.Play(0.5f);
        // Both values are compared as one pair, so a failure shows the animation state and the
        // seat together.
        Assert.Equal((NameHash.Of("Sleep"), false), (ana.GetBelow<Animator>()!.GetNextState(0).Hash, seat.IsActive));

        world.Hold(Key.W, 0.6f);
        Assert.True(seat.IsActive);
    }

    [Fact]
    public void The_copy_of_a_rider_has_a_horse_under_it_until_it_gets_off()
    {
        using var world = new Meadow();
        var ben = AvatarTemplates.Player.Make(new Vector3(3, 0.7f, 0));
        var animator = ben.GetBelow<Animator>()!;
        animator.Set("RideAnimal", true);
        world.Play(0.1f);
        // The copy is at height 0.7, where a rider sits, so its horse has to be drawn 0.7 lower to
        // stand on the ground.
        Assert.Equal(0, ben.GetBelow<CreatureLook>()!.animator.Position.Y, 0.02f);

        animator.Set("RideAnimal", false);
        world.Play(0.1f);
        Assert.Null(ben.GetBelow<CreatureLook>());
    }

    [Fact]
    public void The_copy_of_a_sleeper_has_a_bed_under_it_until_it_walks_away()
    {
        using var world = new Meadow();
        var ben = AvatarTemplates.Player.Make(new Vector3(3, 0.44f, 0));
        ben.GetBelow<Animator>()!.Set("Sleep", true);
        world.Play(0.3f);
        var bed = Find.Object("Stand-in bed")!;
        Assert.Equal(0, bed.GetBelow<Renderer>()!.Bounds.Min.Y, 0.05f);

        ben.GetBelow<Animator>()!.Set("Sleep", false);
        world.Play(0.1f);
        Assert.True(bed != null);

        ben.Position += Vector3.UnitX;
        world.Play(0.1f);
        // Nothing assigns to this local again, so it equals null only through the type's own
        // operator, once the object is gone. Assert.Null looks at the bare reference and would
        // fail.
        Assert.True(bed == null);
    }

    [Fact]
    public void A_crown_fades_that_a_rider_only_just_looks_over()
    {
        using var world = new Meadow();
        var horse = Mount(world);
        var place = horse.Position + new Vector3(-1, 0, -3.9f);
        var tree = Catalogues.Get().NaturalFeature.Single(entry => entry.name == "cherry_tree").prefab.Make(place);
        world.Play(1);
        Assert.InRange(tree.GetBelow<MeshRenderer>()!.Opacity, 0, 0.4f);
    }

    /// <summary>
    /// Seats the player on a new horse 1.2 units beside the origin. The first pause lets the horse
    /// start up before the action runs, the second lets the ride begin. The assertion stops a test
    /// here if mounting failed, before its own checks could mislead.
    /// </summary>
    private static AnimalRide Mount(Meadow world)
    {
        var horse = Meadow.Place("horse", 1.2f, 0).Get<AnimalRide>()!;
        world.Play(0.1f);
        new ActionRide().DoAction(world.Player, horse.Get<Selectable>()!);
        world.Play(0.1f);
        Assert.True(world.Player.IsRiding());
        return horse;
    }
}
