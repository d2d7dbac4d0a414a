/*
 * Checks the ways between places: exits between scenes, the door and room of a shop, and the
 * passage from one day to the next. The tests on scenes enter a GameWorld with AddExit as an
 * extra, which sets up one zone at s_exit, and then compare the scene's name or the player's
 * position. The shop tests use a WorkWorld and tell inside from outside by height.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Work;

public class PassageTests
{
    private static readonly Vector3 s_exit = new(10, 0, 0);

    [Theory]
    [InlineData(true, "Cave")]
    [InlineData(false, "Island")]
    public void Only_the_local_player_leaves_through_an_exit(bool isLocal, string scene)
    {
        using var world = new GameWorld().Enter(extras: AddExit);
        var walker = isLocal ? world.Player : world.Add<PlayerCharacter>(name: "Ben");
        walker.Object.Add<SphereCollider>();
        // The collider and the kinematic body let the trigger notice a walker who is moved by
        // setting a position.
        walker.Object.Add<Body>().IsKinematic = true;
        world.Play(0.3f);

        walker.Position = s_exit;
        world.Play(3);

        Assert.Equal(scene, SceneNav.GetCurrentScene());
    }

    [Fact]
    public void A_visit_that_ended_in_a_shop_goes_on_at_its_door()
    {
        using var world = new WorkWorld();
        var shop = world.Put("shop").GetBelow<ShopHandler>()!;
        var room = shop.PointToGetIn.Position;
        world.Player.Position = ShopHandler.FindArrival(room);
        // The arrival point has to lie more than 20 below the room, and from there the next second
        // must bring the player to the door outside.
        Assert.True(room.Y - world.Player.Position.Y > 20, "Those who are in the room would see the newcomer below its floor.");
        world.Play(1);

        Assert.InRange(Vector3.Distance(world.Player.Position, shop.PointToGetOut.Position), 0, 0.5f);
    }

    [Fact]
    public void Whoever_walks_about_in_a_shop_stays_in_it()
    {
        using var world = new WorkWorld();
        var shop = world.Put("shop").GetBelow<ShopHandler>()!;
        shop.UpdateActiveInside(true, world.Player);
        world.Play(3);
        foreach (var key in new[] { Key.W, Key.A, Key.S, Key.D })
        {
            world.Hold(key, 2);
            // The room floats at RoomHeight, so whoever slips through a wall or the floor shows it
            // by a change of height.
            Assert.Equal(ShopHandler.RoomHeight, world.Player.Position.Y, 0.3f);
        }
    }

    [Fact]
    public void A_door_into_another_scene_leads_to_its_exit_of_that_number()
    {
        using var world = new GameWorld().Enter(extras: AddExit);

        // The number 2 matches the entry_index that AddExit gives its zone. The cast of null picks
        // the overload that takes a Selectable.
        new ActionScene { scene = "Cave", entry_index = 2 }.DoAction(world.Player, (Selectable)null!);
        world.Play(3);

        Assert.Equal("Cave", SceneNav.GetCurrentScene());
        // Arrival is the zone's position plus its entry_offset: (10, 0, 0) + (0, 0, 3) = (10, 0,
        // 3).
        Assert.Equal(s_exit + Vector3.UnitZ * 3, world.Player.Position);
    }

    [Fact]
    public void Sleeping_until_morning_begins_the_next_day()
    {
        using var world = new GameWorld().Enter();
        var day = world.Game.day;

        new ActionSleepDay().DoAction(world.Player, (Selectable)null!);
        world.Play(3);

        Assert.Equal(day + 1, world.Game.day);
    }

    private static void AddExit()
    {
        var exit = new SceneObject("Exit") { Position = s_exit };
        exit.Add<BoxCollider>().IsTrigger = true;
        exit.Add<ExitZone>(zone =>
        {
            zone.scene = "Cave";
            // This is the number of the exit to come out at, while entry_index is the zone's own.
            // Both are 2, so one zone can serve as the way out and as the arrival.
            zone.go_to_index = 2;
            zone.entry_index = 2;
            zone.entry_offset = Vector3.UnitZ * 3;
        });
    }
}
