using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests;

/// <summary>One reference to anything of a scene keeps all of it in memory.</summary>
public class LeftoverTests
{
    private static readonly List<Widget> s_kept = Statics.List<Widget>();

    private sealed class Empty : Scene
    {
        protected override void Build() { }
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
