/*
 * Follows one carrot from the ground to the backpack, back to the ground, and into the chest and
 * out again, checking after each move what the backpack has found.
 */
namespace Quorrin.Journeys;

public class ItemsJourney
{
    [Fact]
    public void A_carrot_is_found_dropped_taken_back_and_put_into_the_chest()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--hour", "11"]);
        game.Arrive("Metaverse");

        game.ClickThing("carrot");
        game.WaitForFind("carrot 1");
        game.Drag(game.PlaceOf($"Slot {Game.FreeSlot}"), (480, 290));
        game.WaitForFind("");
        game.Picture("dropped");

        game.ClickThing("carrot");
        game.WaitForFind("carrot 1");

        game.ClickThing("welcome_chest");
        game.WaitFor("Own things");
        game.Drag($"Slot {Game.FreeSlot}", "Chest slot 2");
        game.WaitForFind("");
        game.Drag("Chest slot 2", $"Slot {Game.FreeSlot}");
        // One carrot went in and seven come out, so it joined six that lay in that slot.
        game.WaitForFind("carrot 7");
        game.Picture("chest");
    }
}
