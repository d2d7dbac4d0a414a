/*
 * Lets Ben watch while Ana loads her save three times and then begins a new game, each of which
 * gives her a new avatar. Count tells what Ben sees of others, so an avatar or kitten left over
 * from before would show as a second one. Begin goes through the menu and returns when the next
 * avatar is there.
 */
using System.Text.Json;

namespace Quorrin.Journeys;

public class LoadingJourney
{
    [Fact]
    public void Ben_sees_one_Ana_and_one_kitten_however_often_she_loads_or_begins_anew()
    {
        using var ana = new Game(player: "ana", size: "800x450");
        ana.Arrive("Metaverse");
        ana.Ask("put 56 44");
        ana.Ask("wear kitten");
        using var ben = new Game(player: "ben", size: "64x64", arguments: ["--headless"], beside: ana);
        ben.WaitUntil("Ana and her kitten", () => Count(ben) == (1, 1), limitSeconds: 90);
        ana.Press("Escape");
        ana.Click("Save");
        ana.Press("Escape");

        for (var load = 0; load < 3; load++)
        {
            Begin(ana, "Load last save", "Load");
            ben.WaitUntil("one of each", () => Count(ben) == (1, 1));
        }

        Begin(ana, "New game", "New game");
        ana.Picture("entrance").Dispose();
        // Ana's x may lie from 57.5 to 63.5.
        Assert.Equal(60.5f, ana.Ask("avatars").EnumerateArray().Single(IsOwn).GetProperty("x").GetSingle(), 3f);   // Ben stands right at it
        ben.WaitUntil("Ana alone", () => Count(ben) == (1, 0));
        ana.Ask("wear kitten");
        ben.WaitUntil("the next kitten", () => Count(ben) == (1, 1));
    }

    private static void Begin(Game game, string entry, string answer)
    {
        // Counted before the menu opens; otherwise the old avatar could pass for the new one.
        var before = CountArrivals(game);
        game.Press("Escape");
        game.Click(entry);
        game.Click(answer);
        game.WaitUntil("the next avatar", () => CountArrivals(game) > before);
        game.Arrive("Metaverse");
    }

    /// <summary>
    /// Split gives one part more than there are matches, so a log without any counts 1. Only the
    /// growth matters to Begin.
    /// </summary>
    private static int CountArrivals(Game game) => game.Log.Split("Player authority = True").Length;

    /// <summary>Other players' avatars, and their kittens.</summary>
    private static (int Avatars, int Kittens) Count(Game game) =>
        (game.Ask("avatars").EnumerateArray().Count(seen => !IsOwn(seen)), game.Ask("animals kitten_worn").GetArrayLength());

    private static bool IsOwn(JsonElement seen) => seen.GetProperty("is_own").GetBoolean();
}
