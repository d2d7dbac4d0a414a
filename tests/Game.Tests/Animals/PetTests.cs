/*
 * Tests the dog as a pet, from taming to its return after a lost fight. TameDog brings each test
 * to the same start, a tamed dog that follows, and Offers reads its state from the actions that
 * the player could choose. Fences and distances then check that it reaches its master, and the
 * saved data that there is only one of it.
 */
using System.Numerics;
using KorvelEngine;

namespace Quorrin.Game.Tests.Animals;

public class PetTests
{
    [Fact]
    public void The_tamed_dog_follows_stays_and_is_there_once_after_a_load()
    {
        using var world = new Meadow();
        var dog = TameDog(world);
        Assert.Equal(["Stay"], Offers(world, dog));

        world.Hold(Key.W, 3);
        Assert.InRange(world.DistanceTo(dog), 1, 3.5f);

        dog.StopFollow();
        Assert.Equal(["Follow"], Offers(world, dog));
        world.Hold(Key.W, 3);
        Assert.True(world.DistanceTo(dog) > 10);

        world.ReloadAnimals();
        // The scene sets its dog down again under the old uid beside the one made from the saved
        // data. Only one may remain, and it must be near the player.
        Meadow.Place("dog", 1, 0);
        world.Play(4);
        Assert.InRange(world.DistanceTo(Assert.Single(Character.GetAll())), 1, 2);
    }

    [Fact]
    public void It_digs_up_what_it_passes_and_sees_off_a_wolf()
    {
        using var world = new Meadow();
        var dog = TameDog(world);
        var told = "";
        // Keeps only the latest message, so the comparison below concerns the last thing the
        // player was told.
        EventBus.Listen<PlayerMessage>(world.Player, message => told = message.Text);
        var spot = Meadow.Place("dig_spot", 3, 2);
        world.Expect("a hole", () => spot == null, seconds: 6);
        Assert.Equal("Your pet waits here. Click it and choose Follow", told);

        // The message has just said that the pet waits, so it is called to follow again before the
        // wolf appears.
        dog.Follow();
        var wolf = Meadow.Put("wolf", 4, 1);
        world.Expect("the wolf's end", wolf.IsDead);
        Assert.False(dog.IsDead());
        // The dog does the fighting, but the kill is counted for its master.
        Assert.Equal(1, world.Player.Data.GetKillCount("wolf"));
        world.Expect("its going", () => wolf == null, seconds: 3);
        // The wolf was set down like a saved animal, so its entry has to go along with it.
        Assert.Equal("dog", Assert.Single(Meadow.Saved.trained_characters.Values).character_id);
    }

    [Fact]
    public void It_gets_over_a_fence_that_parts_it_from_its_master()
    {
        using var world = new Meadow();
        var dog = TameDog(world);
        // With a width of 100 the fence leaves no way round within six seconds.
        world.AddBlock(new Vector3(0, 0.4f, 3), new Vector3(100, 0.8f, 0.2f), Layers.Structure);
        world.Player.Position = new Vector3(0, 0, 7);
        // The height is checked too, so a dog still standing on the fence has not arrived.
        world.Expect("the dog", () => world.DistanceTo(dog) < 2 && dog.Position.Y < 0.05f, seconds: 6);
    }

    /// <summary>
    /// With 6 the dog is just behind the fence at z = 5, with 40 it is far away.
    /// </summary>
    [Theory]
    [InlineData(6)]
    [InlineData(40)]
    public void It_makes_room_for_who_lies_down_and_comes_beside_the_bed_from_behind_a_fence_and_from_far_away(float away)
    {
        using var world = new Meadow();
        var dog = TameDog(world);
        var bed = Construction.Create(ConstructionData.Get("bed")!, new Vector3(0, 0, 3)).Get<Selectable>()!;
        world.AddBlock(new Vector3(0, 0.4f, 5), new Vector3(100, 0.8f, 0.2f), Layers.Structure);
        world.Player.Position = new Vector3(0, 0, 1.3f);
        world.Play(0.2f);
        // Puts the dog on the mattress, exactly where the player is about to lie down.
        dog.Get<Character>()!.PutAt(bed.Object.FindChild("Mattress")!.Position);
        bed.actions.OfType<ActionSleep>().Single().DoAction(world.Player, bed);
        world.Play(0.5f);
        AssertBesideBed();

        dog.Get<Character>()!.PutAt(new Vector3(0, 0, away));
        world.Expect("the dog", () => world.DistanceTo(dog) < 2, seconds: 6);
        world.Play(1);
        AssertBesideBed();

        void AssertBesideBed()
        {
            Assert.Equal(0, dog.Position.Y, 0.05f);
            // The lower bound keeps the dog out of the bed itself, the upper one keeps it beside
            // it.
            Assert.InRange(Vector3.Distance(bed.GetClosestPoint(dog.Position), dog.Position), 0.1f, 1);
        }
    }

    [Fact]
    public void One_that_lost_a_fight_is_home_again_after_hours_and_its_master_is_told()
    {
        using var world = new Meadow();
        var told = "";
        EventBus.Listen<PlayerMessage>(world.Player, message => told = message.Text);
        var dog = TameDog(world);
        // Leads the dog away from where it was placed, so that its return to (1, 0, 0) proves
        // something.
        world.Hold(Key.W, 4);
        dog.Get<Destructible>()!.TakeDamage(999);
        world.Play(3);
        Assert.Contains("2 hours", told);
        Assert.Empty(Character.GetAll());
        Assert.Empty(world.Player.Data.pets);

        // One minute more than the two hours that the message announced.
        world.PassMinutes(121);
        world.Play(0.5f);
        Assert.Equal(new Vector3(1, 0, 0), Assert.Single(Character.GetAll()).Position);
    }

    /// <summary>
    /// The frame after placing comes before the actions are asked for. Taming takes a while, so 2.2
    /// seconds are played before the dog is handed over.
    /// </summary>
    private static Pet TameDog(Meadow world)
    {
        var dog = Meadow.Place("dog", 1, 0).Get<Pet>()!;
        world.Frame();
        Assert.Equal(["Tame"], Offers(world, dog));
        new ActionPetTame().DoAction(world.Player, dog.Get<Selectable>()!);
        world.Play(2.2f);
        return dog;
    }

    /// <summary>
    /// Gives the titles of the actions possible at this moment, in the order in which the object
    /// lists them.
    /// </summary>
    private static string[] Offers(Meadow world, Pet pet)
    {
        var thing = pet.Get<Selectable>()!;
        return [.. thing.actions.Where(action => action.CanDoAction(world.Player, thing)).Select(action => action.title)];
    }
}
