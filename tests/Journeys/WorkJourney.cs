/*
 * Plays a newcomer's first earnings from start to end: fell a tree, gather wood, build a fence,
 * sell a log. Each step waits for the game's own counts to change before the next begins, and the
 * later sums build on the number of logs held after gathering.
 */
namespace Quorrin.Journeys;

public class WorkJourney
{
    [Fact]
    public void A_newcomer_fells_a_tree_builds_a_fence_and_sells_the_rest_of_the_wood()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--hour", "11"]);
        int Count(string item) => game.Ask($"count {item}").GetInt32();
        game.Arrive("Metaverse");

        game.Press("3");
        game.Click("Equip");
        game.ClickThing("tree");
        game.WaitUntil("wood to fall", () => game.Ask("near wood").GetBoolean());
        game.Picture("felled");
        while (Count("wood") < 3) TakeWood();
        // At least three: the fence takes two and the sale one, so with exactly three the count
        // goes 3, 1, 0.
        var logs = Count("wood");

        game.Press("c");
        game.Click("Category buildings");
        game.Click("Recipe fence");
        game.Click("Craft it");
        game.WaitFor("Build mode");
        var spot = game.Ask("pixel 56 0 36");
        game.Click(spot[0].GetDouble(), spot[1].GetDouble());
        game.WaitUntil("the fence to be paid", () => Count("wood") == logs - 2);
        game.Picture("built");
        game.Press("c");

        game.Ask("walk 64 46");
        game.WaitUntil("the square", () => game.Ask("avatars")[0].GetProperty("z").GetDouble() > 45.5);
        game.ClickThing("Keeper");
        game.Click("Sell wood");
        // Has to be read before the deal, as the sale is proved by one more gold than this.
        var gold = game.Ask("gold").GetInt32();
        game.Click("Deal");
        game.WaitUntil("the sale", () => Count("wood") == logs - 3 && game.Ask("gold").GetInt32() == gold + 1);
        game.Picture("sold");

        // A bush in front of it takes the first click, and the axe.
        void TakeWood()
        {
            var before = Count("wood");
            // Starting at now makes the first poll click. Later polls only look at the count until
            // eight seconds have passed, then click again in case something else took the click.
            var nextClick = DateTime.UtcNow;
            game.WaitUntil("the wood to be taken", () =>
            {
                if (Count("wood") > before) return true;
                if (DateTime.UtcNow < nextClick) return false;

                game.ClickThing("wood");
                nextClick = DateTime.UtcNow.AddSeconds(8);
                return false;
            });
        }
    }
}
