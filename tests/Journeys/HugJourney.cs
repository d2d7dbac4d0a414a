/*
 * Brings Ana and Ben together on the island, lets her hug him through the menu that a click on him
 * opens, and then clap from a wheel. Both games are asked for their avatars as JSON, and what
 * these play and how far apart they stand is read from that. The clapping can begin only when the
 * hug has ended and Ana has her controls back.
 */
using System.Numerics;
using System.Text.Json;

namespace Quorrin.Journeys;

public sealed class HugJourney
{
    private const string Size = "800x450";

    [Fact]
    public void Ana_hugs_Ben_and_both_see_both_do_it_a_step_apart()
    {
        using var ben = new Game(player: "ben", size: Size);
        Arrive(ben);
        using var ana = new Game(size: Size, player: "ana", beside: ben);
        Arrive(ana);
        // Gap is 0 until two avatars are listed, so this waits for Ben to appear as well.
        ana.WaitUntil("a step away from Ben", () => Gap(ana) > 0.8f);

        ana.ClickThing("PlayerCharacter");
        ana.WaitFor("Push");
        ana.Picture("menu").Dispose();
        ana.Click("Hug");

        // The hug is short, so both are watched at once and whatever is seen of it is kept.
        var seen = new HashSet<Game>();
        // A game once seen hugging stays in the set, so the two need not show it at the same poll.
        ana.WaitUntil("the hug in both games", () =>
        {
            foreach (var game in (Game[])[ana, ben])
                if (Avatars(game).All(avatar => avatar.GetProperty("plays").GetString() == "Hug")) seen.Add(game);
            return seen.Count == 2;
        });
        ben.Picture("hug").Dispose();
        ana.Picture("hug").Dispose();
        ben.WaitUntil("Ana in front of Ben", () => MathF.Abs(Gap(ben) - 1) < 0.05f);

        ana.WaitUntil("the end of the hug", () => Avatars(ana).All(avatar => avatar.GetProperty("plays").GetString() != "Hug"));
        ana.WaitUntil("Ana's controls", () => ana.Ask("controls").GetBoolean());
        ana.MoveMouse(400, 220);
        // While the key is held, the pointer moves from 400, 220 to 450, 160 as soon as the wheel
        // shows its hint. The hold ends when "Clap" is shown.
        ana.Hold("g", "the clapping hands of the wheel", () =>
        {
            if (ana.Shows("Choose with the mouse or ← →, and let go of the key to play it")) ana.MoveMouse(450, 160);
            return ana.Shows("Clap");
        });
        ben.WaitUntil("Ana's applause", () => Avatars(ben).Any(avatar => avatar.GetProperty("plays").GetString() == "Clap"));
    }

    private static void Arrive(Game game) =>
        game.WaitUntil("the island", () => game.Shows("Item bar") && !game.Shows("Loading cover"), limitSeconds: 90);

    private static JsonElement[] Avatars(Game game) => [.. game.Ask("avatars").EnumerateArray()];

    /// <summary>
    /// Any number of avatars but two gives 0, which meets neither of the waits on it, so they go
    /// on.
    /// </summary>
    private static float Gap(Game game) => Avatars(game) is [var one, var other] ? Vector2.Distance(PlaceOf(one), PlaceOf(other)) : 0;

    /// <summary>
    /// Only x and z count, so a difference in y does not add to the distance.
    /// </summary>
    private static Vector2 PlaceOf(JsonElement avatar) => new(avatar.GetProperty("x").GetSingle(), avatar.GetProperty("z").GetSingle());
}
