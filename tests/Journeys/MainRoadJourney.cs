/*
 * Takes a newcomer the whole way in one test: Ana registers, puts on a hat, goes to the island,
 * meets Ben and talks with him. The steps run in this order on the same two games, and each relies
 * on the scene where the one before it ended. They act through the keyboard and mouse, and read
 * the result from the screen or from the JSON that the game gives about avatars, slots and
 * objects.
 */
using System.Text.Json;

namespace Quorrin.Journeys;

public class MainRoadJourney
{
    private const string Size = "960x540";

    private static readonly string[] s_noon = ["--hour", "12"];

    [Fact]
    public void A_newcomer_registers_dresses_goes_to_the_island_and_talks_to_somebody()
    {
        using var ana = new Game(size: Size, arguments: s_noon);
        Register(ana, "Ana");
        using var ben = new Game(size: Size, arguments: s_noon, beside: ana, player: "Ben");
        PutOnTheHat(ana);
        GoToTheIsland(ana);
        Meet(ana, ben);
        Talk(ana, ben);
    }

    private static void Register(Game game, string name)
    {
        game.PlaceOf("User name");
        using (var picture = game.Picture("sign-in"))
        {
            Assert.True(picture.GetPixel(480, 500) is { Red: < 100, Blue: > 150 }, "The sea lies behind the form.");
            Assert.True(picture.GetPixel(790, 430) is { Red: > 230, Blue: > 210 }, "The form covers it.");
        }

        game.Click("Create an account");
        game.WaitFor("Password again");
        // Tabs lead through name, both passwords and email. The address lacks its ending, so that
        // the first Return must be refused.
        game.Type($"{name}\t{LocalServers.Password}\t{LocalServers.Password}\t{name}@example");
        game.Press("Return");
        game.WaitFor("Invalid email address !");
        game.Press("Return");
        game.Type($"{name}@example.org");
        game.PlaceOf("Create account");
        game.Picture("registration").Dispose();
        game.Press("Return");

        game.Arrive("Menu Mobile");
        game.WaitFor(name);
        game.Picture("hub").Dispose();
    }

    private static void PutOnTheHat(Game game)
    {
        game.Click("Backpack tile");
        // First throws if none of the slots 0 to 29 holds exactly one straw hat.
        var hat = Enumerable.Range(0, 30).First(slot => game.Ask($"slot {slot}").GetString() == "straw_hat 1");
        game.Click($"Slot {hat}");
        game.Click("Equip");
        game.WaitUntil("the hat on the head", () => game.Ask("object straw_hat_worn").ValueKind != JsonValueKind.Null);
        game.Picture("dressed").Dispose();
        game.Click("Back");
    }

    private static void GoToTheIsland(Game game)
    {
        game.Click("Go to the island");
        game.Arrive("Metaverse");
        game.Picture("island").Dispose();

        // Asks anew at each call, so the hold below ends once x has fallen by more than 1, say
        // from 60 to under 59.
        float East() => Avatar(game, isOwn: true)!.Value.GetProperty("x").GetSingle();
        var start = East();
        game.Hold("a", "a step aside", () => East() < start - 1);
    }

    private static void Meet(Game ana, Game ben)
    {
        ben.Arrive("Metaverse");
        // Until Ben sees another avatar this is null, which is not true, so the wait goes on.
        ben.WaitUntil("Ana in her hat", () => Avatar(ben, isOwn: false)?.GetProperty("wears").ToString().Contains("straw_hat") == true);
        ben.WaitFor("Ana");
        ben.Picture("meeting").Dispose();
    }

    private static void Talk(Game ana, Game ben)
    {
        // The greeting carries an open colour tag, and Ben must see it as typed rather than have
        // it colour the text.
        const string greeting = "Hello Ben! <color=red>", answer = "What a hat!";
        // Measured once, before the chat: the bubble must then come within 30 pixels of it
        // sideways, so Ana has to stand still.
        var nameTag = ben.PlaceOf("Ana");
        SendChat(ana, greeting);
        ben.WaitFor(greeting);
        ben.WaitUntil("the bubble over Ana", () => Math.Abs(ben.PlaceOf("Bubble").X - nameTag.X) < 30);
        ben.Picture("greeted").Dispose();

        SendChat(ben, answer);
        ana.WaitFor(answer);
        ana.WaitFrames(3);
        ana.Picture("talk").Dispose();
    }

    private static void SendChat(Game game, string line)
    {
        // The first Return opens the chat line and the second sends it. Typing waits for the line,
        // or the keys would go to the game.
        game.Press("Return");
        game.WaitFor("Chat line");
        game.Type(line);
        game.Press("Return");
    }

    /// <summary>
    /// The cast makes a missing avatar null; a default JsonElement would throw when asked for a
    /// property.
    /// </summary>
    private static JsonElement? Avatar(Game game, bool isOwn) => game.Ask("avatars").EnumerateArray()
        .Where(avatar => avatar.GetProperty("is_own").GetBoolean() == isOwn).Cast<JsonElement?>().FirstOrDefault();
}
