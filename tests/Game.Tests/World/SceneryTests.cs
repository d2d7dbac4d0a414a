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
        for (var minute = 0; minute < 24 * 60; minute++)
        {
            var before = air.SunDirection * air.SunLight.Length();
            world.Clock.Now += TimeSpan.FromMinutes(1);
            world.Frame();
            Assert.True((air.SunDirection * air.SunLight.Length() - before).Length() < 0.15f, $"The sun jumps at {Time.Local:t}.");
            lampsByHour[Time.Local.Hour] = air.Light.Lamps;
        }
        Assert.True(lampsByHour[12] == 0 && lampsByHour[19] > 0 && lampsByHour[23] > lampsByHour[19]);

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
        Assert.NotEmpty(parts);
        Assert.All(
            parts, part => Assert.True(part.Bones.All(bone => bone != null), $"{part.Object.Parent!.Name}/{part.Name} misses a bone."));
    }
}
