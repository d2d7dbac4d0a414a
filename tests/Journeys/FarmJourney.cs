/*
 * Grows one carrot by mouse and keys, from bare lawn to the backpack. Choose picks a slot of the
 * item bar by its number key and clicks an action in its menu; a click in the world then uses the
 * item. After each click the journey waits for the soil or a slot to change, since the next step
 * builds on it.
 */
namespace Quorrin.Journeys;

public class FarmJourney
{
    // A piece of lawn near the place of arrival.
    private const string Bed = "pixel 58 0 38";

    [Fact]
    public void A_newcomer_tills_sows_waters_and_harvests()
    {
        using var game = new Game(player: "ana", size: "960x540");
        game.Arrive("Metaverse");
        game.Ask("gain carrot_seeds");

        Choose(game, "1", "Equip");
        game.ClickStill(Bed);
        game.WaitUntil("dry soil", () => game.Ask("soil").GetString() == "dry");

        // Keys count from 1 and slots from 0, so key 4 is slot 3, where the seeds went.
        Choose(game, "4", "Sow");
        game.ClickStill(Bed);
        game.WaitUntil("the seed to be spent", () => game.Ask("slot 3").GetString() == "carrot_seeds 4");

        Choose(game, "2", "Equip");
        foreach (var stage in new[] { 1, 2 })
        {
            // The name holds the stage, so this also waits until the plant has grown that far. Two
            // waterings lead to stage 3, the ripe one.
            game.ClickThing($"carrot_plant_{stage}");
            game.WaitUntil("wet soil", () => game.Ask("soil").GetString() == "wet");
            game.Ask("later 3");
            game.WaitUntil("the water to be used up", () => game.Ask("soil").GetString() == "dry");
        }

        game.Picture("ripe").Dispose();
        game.ClickThing("carrot_plant_3");
        game.WaitUntil("a carrot in the backpack", () => game.Ask("slot 0").GetString() == "carrot 1");
    }

    private static void Choose(Game game, string slot, string action)
    {
        game.Press(slot);
        game.Click(action);
    }
}
