/*
 * Checks the scenery in a running world: daylight over a whole day, the bones of clothed models,
 * the mesh of a grass disc, and the culling of garden things. Each test opens its own world,
 * advances it by frames or played seconds, and reads the resulting state from renderers, meshes or
 * the air. The tests share no state.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Samples;
using Quorrin.Engine.Drawing;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.World;

public class SceneryTests
{
    [Fact]
    public void The_light_follows_the_clock_without_a_jump_and_is_gone_with_its_scene()
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        var outdoors = Outdoors.Add();
        var air = Scenery.Main.Air;
        world.Frame();

        var lampsByHour = new Dictionary<int, float>();
        // 17280 steps of 5 seconds make one full day, so each hour gets sampled wherever the clock
        // starts.
        for (var second = 0; second < 24 * 3600; second += 5)
        {
            // Direction times strength: a turn of the sun while it gives no light does not count
            // as a jump.
            var before = air.SunDirection * air.SunLight.Length();
            world.Clock.Now += TimeSpan.FromSeconds(5);
            world.Frame();
            Assert.True((air.SunDirection * air.SunLight.Length() - before).Length() < 0.15f, $"The sun jumps at {Time.Local:T}.");
            lampsByHour[Time.Local.Hour] = air.Light.Lamps;
        }
        Assert.True(lampsByHour[12] == 0 && lampsByHour[19] > 0 && lampsByHour[23] > lampsByHour[19]);

        // At 23 the lamps are lit, as the loop has shown, so the zero after DestroyNow can only
        // come from the scene's removal.
        outdoors.FixedHour = 23;
        world.Frame();
        outdoors.Object.DestroyNow();
        Assert.Equal(0, air.Light.Lamps);
    }

    [Fact]
    public void Every_model_can_be_shown_and_all_clothes_find_their_bones()
    {
        using var world = new TestWorld();
        GameModels.OpenWorks();

        var shelf = GalleryShelf.AddModels([.. GameModels.GetFamilies().Values.SelectMany(family => family)]);
        world.Play(0.1f);

        var parts = shelf.GetAllBelow<SkinnedRenderer>(inactiveToo: true);
        // Assert.All passes on an empty list, so this line keeps the bone check from succeeding
        // without any parts.
        Assert.NotEmpty(parts);
        Assert.All(
            parts, part => Assert.True(part.Bones.All(bone => bone != null), $"{part.Object.Parent!.Name}/{part.Name} misses a bone."));
    }

    [Theory]
    [InlineData(1, 12, 10)]
    [InlineData(2.5f, 23, 30)]
    [InlineData(0, 0, 0)]
    public void A_disc_of_grass_has_its_rings_and_faces_up(float radius, int vertices, int triangles)
    {
        using var world = new TestWorld();
        var lawn = world.Add<MeshRenderer>();
        lawn.Object.Add<GrassCircle>(disc => disc.radius = radius);

        var mesh = lawn.Mesh!;
        Assert.Equal((vertices, triangles), (mesh.Points.Length, mesh.Indices.Length / 3));
        // Each three indices form a triangle, and their order decides which side faces up. Edges
        // along +Z and then +X give Y = 1; the reverse order gives -1, and a triangle without area
        // gives 0, which fails too.
        foreach (var corners in mesh.Indices.Select(index => mesh.Points[index]).Chunk(3))
            Assert.True(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Y > 0);
    }

    [Fact]
    public void A_culled_thing_shows_and_moves_only_while_the_ring_touches_it()
    {
        using var world = new GameWorld();
        GameModels.OpenWorks();
        var garden = GalleryGarden.Add();
        var star = garden.FindChild("star/star")!;
        var gift = garden.FindChild("gift/gift")!;
        var rest = gift.Position;

        world.Play(0.8f);
        Assert.True(star.GetBelow<Renderer>()!.Enabled && star.Position.Y > 0.5f);
        Assert.True(!gift.GetBelow<Renderer>()!.Enabled && gift.Position == rest);

        world.Play(6);
        // The exact comparison works because a culled thing must not move at all; 0.3 seconds
        // would reveal an animation still running.
        var paused = star.Position;
        world.Play(0.3f);
        Assert.True(!star.GetBelow<Renderer>()!.Enabled && star.Position == paused);
        Assert.True(gift.GetBelow<Renderer>()!.Enabled);
    }
}
