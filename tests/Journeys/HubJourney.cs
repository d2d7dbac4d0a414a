namespace Quorrin.Journeys;

public class HubJourney
{
    [Fact]
    public void What_was_picked_up_and_chosen_is_there_after_a_restart()
    {
        using var first = new Game(player: "ana", size: "960x540");
        first.Arrive("Metaverse");
        var carrot = first.Ask("thing carrot");
        first.Click(carrot[0].GetDouble(), carrot[1].GetDouble());
        first.WaitUntil("the carrot in the bar", () => HasCarrot(first));

        first.Press("Escape");
        first.Click("Settings");
        first.Click("Game");
        first.Click("Language");
        first.Click("Tiếng Việt");
        first.WaitFor("Tạm dừng");
        first.Picture("settings");
        first.Click("Rời đảo");
        first.Press("Return");
        first.Arrive("Menu Mobile");
        first.Press("Escape");
        first.Press("Return");
        Assert.Equal(0, first.WaitForEnd());

        using var second = new Game(first.Data, player: "ana", size: "960x540", arguments: ["--scene", "Menu Mobile"]);
        second.Arrive("Menu Mobile");
        second.WaitFor("Ra đảo thôi");
        second.Press("i");
        second.WaitUntil("the carrot in the backpack", () => HasCarrot(second));
        second.Picture("backpack");
    }

    private static bool HasCarrot(Game game) => game.Ask("slot 3").ToString().StartsWith("carrot ", StringComparison.Ordinal);
}
