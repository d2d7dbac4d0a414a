/*
 * Leaves scenes that have been used in ways that tend to leave references behind, and asks
 * Leftovers whether something of them can still be reached. Both tests build a scene, run frames
 * so that physics, delays or keyboard input take hold of it, and then load an empty one. The
 * search must come after that change, or it would find a scene that is still in use.
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests;

/// <summary>One reference to anything of a scene keeps all of it in memory.</summary>
public class LeftoverTests
{
    /// <summary>
    /// The list comes from Statics because it has to be emptied when the scene changes; a window
    /// left in it would keep the old scene alive.
    /// </summary>
    private static readonly List<Widget> s_kept = Statics.List<Widget>();

    private sealed class Empty : Scene
    {
        protected override void Build() { }
    }

    private sealed class Doorbell : Component
    {
        /// <summary>
        /// A delay of 60 seconds is still pending when the scene ends, so its callback must be let
        /// go too.
        /// </summary>
        protected override void OnTriggerBegin(Collider other) => Delay(60, () => { });
    }

    [Fact]
    public void A_scene_is_gone_before_the_first_frame_of_the_next()
    {
        using var world = new TestWorld();
        Scenes.Add<Empty>("empty");
        world.Add<Canvas>().AddCard(5000).At(0, 0);
        var door = world.Add<BoxCollider>();
        door.IsTrigger = true;
        door.Object.Add<Doorbell>();
        // The walkers start 3 apart, the first at X 0, and move 1 along Z per frame, so contacts
        // with the door begin and end before the scene goes.
        var walkers = Enumerable.Range(0, 5).Select(i => world.Add<BoxCollider>(Vector3.UnitX * 3 * i).Object.Add<Body>()).ToList();
        for (var i = 0; i < 10; i++)
        {
            foreach (var walker in walkers) walker.Position += Vector3.UnitZ;
            world.Frame();
        }
        world.Add<Doorbell>();
        // This entry stays if the Loaded handler does not run, so the test cannot pass without a
        // search.
        List<string> left = ["The scene has not changed."];
        Scenes.Loaded.Add(_ => left = Leftovers.Find(typeof(Widget).Assembly));

        Scenes.Load("empty");
        world.Frame();
        Assert.True(left.Count == 0, string.Join("\n", left));
    }

    [Fact]
    public void A_window_in_which_keys_were_used_goes_with_its_scene()
    {
        using var world = new TestWorld();
        Scenes.Add<Empty>("empty");
        var window = world.Add<Canvas>().AddCard(500).At(0, 0);
        window.AddButton("Back", () => { });
        window.AddButton("Go", () => { });
        world.Frame();
        foreach (var key in (Key[])[Key.Tab, Key.DownArrow])
        {
            InputFeed.Type(new Typed(TypedKind.Key, key, KeyModifiers.None));
            world.Frame();
        }
        s_kept.Add(window);

        Scenes.Load("empty");
        world.Frame();
        Assert.Empty(s_kept);
        Assert.Empty(Leftovers.Find(typeof(Widget).Assembly));
    }
}
