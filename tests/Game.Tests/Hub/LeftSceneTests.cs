/*
 * Checks that leaving a scene lets go of its objects, by searching the static fields of two
 * assemblies for ways that still lead to something left over. The test visits the hub and the
 * island, opens many windows by key so that as much as possible gets registered, and then goes to
 * the sign-in screen. Fields that already held something at the start are not counted.
 */
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Hub;

public class LeftSceneTests
{
    [Fact]
    public void Nothing_static_holds_on_to_the_hub_or_the_island_once_they_are_left()
    {
        using var game = new SignedIn();

        // Worlds of other tests end without a last frame, and may have left something.
        string[] older = [.. FindLeftovers().Select(FieldOf)];
        game.EnterHub();
        var events = EventListCanvas.Ensure();
        events.Show();
        game.World.Play(0.4f);
        events.Hide();
        PressKeys(game);
        game.EnterWorld();
        PressKeys(game);
        events.Show();
        TheUI.Get()!.pause_panel!.Show();
        PressKeys(game);

        SceneNav.Leave(SceneNameConfig.LOGIN_SCENE);
        List<string> left = [];

        // Requests that are still on their way end a little later.
        for (var tries = 0; tries < 10 && (tries == 0 || left.Count > 0); tries++)
        {
            // Plays up to ten times half a second, five seconds at most, and stops as soon as
            // nothing is left. The first round always runs, since the list is still empty then.
            game.World.Play(0.5f);
            left = FindLeftovers().FindAll(way => !older.Contains(FieldOf(way)));
        }
        Assert.True(left.Count == 0, string.Join('\n', left));
    }

    private static List<string> FindLeftovers() => Leftovers.Find(typeof(Widget).Assembly, typeof(TheUI).Assembly);

    /// <summary>
    /// The part before the first " &gt; " stands for the field where the way begins. Comparing only
    /// that part treats a field as known even if it now leads elsewhere.
    /// </summary>
    private static string FieldOf(string way) => way.Split(" > ")[0];

    private static void PressKeys(SignedIn game)
    {
        foreach (var key in (Key[])[Key.I, Key.Tab, Key.DownArrow, Key.RightArrow, Key.Escape, Key.C, Key.DownArrow, Key.Escape])
        {
            // A key reaches the game in two forms, as typed input and as a key held down, so both
            // are fed.
            InputFeed.Type(new Typed(TypedKind.Key, key, KeyModifiers.None));
            InputFeed.Press(key);
            game.World.Play(0.1f);
            InputFeed.Release(key);
            // With the 0.1 above, each key takes half a second, so the eight keys play four
            // seconds and windows have time to open and close.
            game.World.Play(0.4f);
        }
    }
}
