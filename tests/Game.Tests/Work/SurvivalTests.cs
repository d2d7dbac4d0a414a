/*
 * Checks how hunger, thirst, energy and health change with time, sleep and a reload. Tests that
 * need just the character set attributes in a WorkWorld and speed the game up. Those that need
 * warnings or the menu sign in through SignedIn and wait for texts on the screen. Attributes are
 * set before time runs, since the checks rest on how far they have moved since.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Work;

public class SurvivalTests
{
    [Fact]
    public void Hunger_slows_the_steps_and_eats_health()
    {
        using var world = new WorkWorld();
        var needs = world.Player.Attributes!;
        float Walk()
        {
            var start = world.Player.Position;
            world.Hold(Key.W, 2);
            // Lets the player come to rest, so that the whole way is measured.
            world.Play(0.5f);
            return Vector3.Distance(start, world.Player.Position);
        }

        var fed = Walk();
        Assert.Equal(100, needs.GetAttributeValue(AttributeType.Health));
        needs.SetAttribute(AttributeType.Hunger, 0);
        world.Game.SetGameSpeedMultiplier(100);

        // This second walk is also the time in which health is lost: 2.5 seconds at speed 100 are
        // 250 seconds of game time and cost 39 to 45 points. The steps themselves do not speed up
        // with the game, or the ratio would not stay near 0.8.
        Assert.InRange(Walk() / fed, 0.75f, 0.85f);
        Assert.InRange(needs.GetAttributeValue(AttributeType.Health), 55, 61);
    }

    [Fact]
    public void Who_starves_is_warned_every_minute()
    {
        using var game = new SignedIn().EnterWorld();
        const string warning = "You are starving. Eat something!";
        SignedIn.Player.Attributes!.SetAttribute(AttributeType.Hunger, 0);
        game.WaitFor(warning);
        game.World.Play(10);
        Assert.False(SignedIn.Shows(warning));

        // With the 10 seconds above this makes 57, just short of the minute, and WaitFor catches
        // the warning when it comes.
        game.World.Play(47);
        game.WaitFor(warning);
    }

    [Fact]
    public void A_minute_in_bed_fills_the_energy_and_a_step_or_Space_ends_the_sleep()
    {
        using var world = new WorkWorld();
        var needs = world.Player.Attributes!;
        needs.SetAttribute(AttributeType.Energy, 0);
        var bed = world.Build("bed").Object;
        GoToBed();
        world.Play(60);
        Assert.Equal(100, needs.GetAttributeValue(AttributeType.Energy));

        world.Hold(Key.S, 0.5f);
        Assert.False(world.Player.IsSleeping());
        // Sleeping changes the game's speed, and getting up has to set it back.
        Assert.Equal(1, world.Game.speed_multiplier);

        world.Play(1);
        GoToBed();
        world.Play(1);
        // The height tells that the player lies on the bed. After Space it must be that of the
        // ground again.
        Assert.InRange(world.Player.Position.Y, 0.2f, 1);
        world.Tap(Key.Space);
        world.Play(1);
        Assert.False(world.Player.IsSleeping());
        Assert.InRange(world.Player.Position.Y, -0.05f, 0.05f);

        void GoToBed()
        {
            world.ClickOn(bed);
            world.Play(1.5f);
            world.Choose("Sleep");
        }
    }

    /// <summary>
    /// Sleep drains a need no further than 25, and does not raise one that is already below that.
    /// </summary>
    [Theory]
    [InlineData(100, 25)]
    [InlineData(0, 0)]
    public void Nobody_faints_in_bed_however_long_they_sleep(float before, float after)
    {
        using var world = new WorkWorld();
        var needs = world.Player.Attributes!;
        needs.SetAttribute(AttributeType.Thirst, before);
        needs.SetAttribute(AttributeType.Hunger, before);
        // At this factor 10 played seconds stand for 36000, ten hours of sleep.
        world.Player.Sleep(new ActionSleep { sleep_speed_mult = 3600 });
        world.Play(10);

        Assert.Equal(100, needs.GetAttributeValue(AttributeType.Health));
        Assert.Equal(after, needs.GetAttributeValue(AttributeType.Thirst));
        Assert.Equal(after, needs.GetAttributeValue(AttributeType.Hunger));
    }

    [Fact]
    public void Who_starved_wakes_up_fed_from_the_last_save()
    {
        using var game = new SignedIn().EnterWorld();
        var needs = SignedIn.Player.Attributes!;
        needs.SetAttribute(AttributeType.Hunger, 0);
        needs.SetAttribute(AttributeType.Health, 0.02f);
        SignedIn.Player.Data.gold = 7;
        // Saved with hunger at 0 and hardly any health, so loading has to restore both while it
        // keeps the gold.
        game.World.Manager.Save();
        game.WaitFor("You are starving. Eat something!");
        game.World.PlayUntil(() => TheUI.Get()!.IsMenuOpened(), "the faint");

        game.World.Play(1);
        game.Click("Load last save");
        // Loading replaces the player, so the new one is looked up in each frame until it is there
        // and alive.
        game.World.PlayUntil(() => PlayerUI.FindLocalPlayer().IsAlive(out var player) && !player.IsDead(), "the new scene");
        game.World.Play(3);

        // A little below 100 is allowed, because hunger goes on during the 3 seconds of play.
        Assert.InRange(SignedIn.Player.Attributes!.GetAttributeValue(AttributeType.Hunger), 99, 100);
        Assert.Equal(100, SignedIn.Player.Attributes.GetAttributeValue(AttributeType.Health));
        Assert.Equal(7, SignedIn.Player.Data.gold);
    }
}
