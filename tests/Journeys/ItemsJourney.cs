using System.Text.Json;

namespace Quorrin.Journeys;

public class ItemsJourney
{
    // A newcomer's tools and seeds lie in the slots before it.
    private const int Free = 5;

    [Fact]
    public void A_carrot_is_found_dropped_taken_back_and_put_into_the_chest()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--hour", "11"]);
        game.WaitForScene("Metaverse");
        game.WaitFor("Item bar", 90);
        game.WaitUntil("the island", () => !game.Shows("Loading cover"), 90);

        ClickThing(game, "carrot");
        WaitForSlot(game, "carrot 1");
        game.Drag(game.PlaceOf($"Slot {Free}"), (480, 290));
        WaitForSlot(game, "");
        game.Picture("dropped");

        ClickThing(game, "carrot");
        WaitForSlot(game, "carrot 1");

        ClickThing(game, "welcome_chest");
        game.WaitFor("Own things");
        game.Drag($"Slot {Free}", "Chest slot 2");
        WaitForSlot(game, "");
        game.Drag("Chest slot 2", $"Slot {Free}");
        WaitForSlot(game, "carrot 7");
        game.Picture("chest");
    }

    private static void WaitForSlot(Game game, string stack) => game.WaitUntil($"'{stack}' in the slot", () => game.Ask($"slot {Free}").GetString() == stack);

    // The camera follows the avatar for a while after it has stopped.
    private static void ClickThing(Game game, string name)
    {
        (double X, double Y)? place = null;
        game.WaitUntil($"'{name}' to stand still", () =>
        {
            game.WaitFrames(2);
            var (before, now) = (place, game.Ask($"thing {name}"));
            place = now.ValueKind == JsonValueKind.Null ? null : (Math.Round(now[0].GetDouble() / 3) * 3, Math.Round(now[1].GetDouble() / 3) * 3);
            return place != null && place == before;
        });
        game.Click(place!.Value.X, place.Value.Y);
    }
}
