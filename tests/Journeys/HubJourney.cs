/*
 * Plays through the hub, the scene "Menu Mobile", and the island, the scene "Metaverse". One test
 * compares the shaders listed before and after the way to the island. The other picks up a carrot,
 * changes the language, quits, and looks for both in a second game on the same data.
 */
namespace Quorrin.Journeys;

public class HubJourney
{
    [Fact]
    public void The_first_pictures_of_the_island_need_no_new_shader_and_one_cover_leads_there()
    {
        using var ana = new Game(player: "ana", size: "800x450", arguments: ["--scene", "Menu Mobile"]);
        ana.Arrive("Menu Mobile");
        ana.WaitUntil("all shaders", () => ana.Ask("is_warm").GetBoolean(), limitSeconds: 180);
        // Taken once the game says it is warm, so whatever is listed beyond this at the end is
        // new.
        var compiled = ListShaders(ana);

        ana.Click("Go to the island");
        ana.WaitUntil("the island", () =>
        {
            // Checked at each poll on the way, so a black cover seen at any of them fails the
            // test.
            Assert.False(ana.Shows("Black"));
            return ana.Ask("arrived Metaverse").GetBoolean();
        });
        ana.WaitFrames(30);
        Assert.Equal([], ListShaders(ana).Except(compiled));
    }

    [Fact]
    public void What_was_picked_up_and_chosen_is_there_after_a_restart()
    {
        using var first = new Game(player: "ana", size: "960x540");
        first.Arrive("Metaverse");
        first.ClickThing("carrot");
        first.WaitForFind("carrot 1");

        first.Press("Escape");
        first.Click("Settings");
        first.Click("Game");
        first.Click("Language");
        first.Click("Tiếng Việt");
        first.WaitFor("Tạm dừng");
        first.Picture("settings");
        first.Click("Rời đi");
        first.Press("Return");
        first.Arrive("Menu Mobile");
        first.Press("Escape");
        first.Press("Return");
        Assert.Equal(0, first.WaitForEnd());

        // Starts on the folder of the first game, whose end was awaited above.
        using var second = new Game(first.Data, player: "ana", size: "960x540", arguments: ["--scene", "Menu Mobile"]);
        second.Arrive("Menu Mobile");
        // Vietnamese without choosing it again shows that the language was kept.
        second.WaitFor("Ra đảo thôi");
        second.Press("i");
        second.WaitForFind("carrot 1");
        second.Picture("backpack");
    }
    private static string[] ListShaders(Game game) => [.. game.Ask("shaders").EnumerateArray().Select(name => name.GetString()!)];
}
