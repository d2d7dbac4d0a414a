/*
 * Plays through the mobile game by touch: sign in, run and jump on the island, grow and sell a
 * carrot, then win a battle against the computer. The steps share one game and build on each
 * other, as the sale needs the harvested carrot and the battle starts from the hub that leaving
 * the island leads to. Taps and held fingers do the playing, while Ask reads the state and skips
 * what would take long, such as waiting for plants to grow.
 */
using System.Text.Json;

namespace Quorrin.Journeys;

public class TouchJourney
{
    private const string Hub = "Menu Mobile";
    private const string Bed = "pixel 58 0 38";

    // Letters come from the system's keyboard; all else is done with fingers.
    [Fact]
    public void Fingers_alone_lead_from_the_sign_in_to_a_harvest_a_sale_and_a_won_battle()
    {
        using var game = new Game(size: "960x540", arguments: ["--mobile", "--hour", "11"]);
        SignIn(game);
        game.Tap("Go to the island");
        game.Arrive("Metaverse");
        RunAndJump(game);
        HarvestACarrot(game);
        SellIt(game);

        game.Tap("Pause");
        game.Tap("Leave");
        game.Tap("Yes");
        game.Arrive(Hub);
        WinABattle(game);
    }

    private static void SignIn(Game game)
    {
        game.PlaceOf("User name");
        // The account has to exist before the form is sent.
        game.Servers.Register("ana");
        // Typed letters go to the field that was tapped last, so each tap comes before its text.
        game.Tap("User name");
        game.Type("ana");
        game.Tap("Password");
        game.Type(LocalServers.Password);
        game.Tap("Sign in");
        game.Arrive(Hub);
    }

    private static void RunAndJump(Game game)
    {
        double East() => game.Ask("avatars")[0].GetProperty("x").GetDouble();
        var start = East();
        // Finger 1 goes down and is dragged 60 to the left, which steers west, where x falls. It
        // stays down while finger 2 holds the jump button, so both touches have to work at once.
        game.Touch(1, 300, 300);
        game.Touch(1, 240, 300);
        var (x, y) = game.PlaceOf("Touch Space");
        game.Touch(2, x, y);
        game.Picture("run and jump").Dispose();
        game.WaitUntil("a jump on the way west", () => East() < start - 1);
        game.Lift(2);
        game.Lift(1);

        // On a slow machine the way may have led into the river.
        game.Ask("put 58 36");
    }

    private static void HarvestACarrot(Game game)
    {
        game.Ask("gain carrot_seeds");
        Choose(game, "Slot 0", "Equip");
        game.TapStill(Bed);
        game.WaitUntil("dry soil", () => game.Ask("soil").GetString() == "dry");

        // The seeds were gained into the first free slot. One sowing takes one seed, so
        // "carrot_seeds 4" shows that it took place.
        Choose(game, $"Slot {Game.FreeSlot}", "Sow");
        game.TapStill(Bed);
        game.WaitUntil("the seed to be spent", () => game.Ask($"slot {Game.FreeSlot}").GetString() == "carrot_seeds 4");

        Choose(game, "Slot 1", "Equip");
        // The plant has to be watered in stages 1 and 2, and each time the water must be used up
        // before the next tap. Stage 3 is the ripe one, which the tap after the loop harvests.
        foreach (var stage in new[] { 1, 2 })
        {
            game.TapStill($"thing carrot_plant_{stage}");
            game.WaitUntil("wet soil", () => game.Ask("soil").GetString() == "wet");
            game.Ask("later 3");
            game.WaitUntil("the water to be used up", () => game.Ask("soil").GetString() == "dry");
        }

        game.TapStill("thing carrot_plant_3");
        game.WaitUntil("a carrot in the backpack", () => game.Ask("count carrot").GetInt32() == 1);
        game.Picture("harvest").Dispose();
    }

    private static void SellIt(Game game)
    {
        game.Ask("walk 64 46");
        // The walk ends at z 46, so 45.5 means that the player is close enough to the keeper.
        game.WaitUntil("the square", () => game.Ask("avatars")[0].GetProperty("z").GetDouble() > 45.5);
        game.TapStill("thing Keeper");
        game.Tap("Sell carrot");
        // Read before the deal, so that any rise in gold afterwards comes from the sale, whatever
        // the price.
        var gold = game.Ask("gold").GetInt32();
        game.Tap("Deal");
        game.WaitUntil("the sale", () => game.Ask("count carrot").GetInt32() == 0 && game.Ask("gold").GetInt32() > gold);
        game.Picture("sold").Dispose();
        game.Tap("Close shop");
    }

    private static void WinABattle(Game game)
    {
        game.Tap("Battle");
        game.Tap("Against the computer");
        game.WaitForScene("Minigame BattleRoyale");
        game.WaitUntil("twenty fighters", () => game.Ask("fighters").GetArrayLength() == 20);
        // Called before the sword is fetched and the stick is tried, so that the fight does not
        // get in the way; "showdown" comes only after both.
        game.Ask("truce");
        game.Ask("stand Battle Sword");
        game.WaitUntil("a sword in the hand", () => game.Ask("fighter").GetProperty("weapon").GetString() == "Sword");

        // Far from where the stick rests.
        double North() => game.Ask("fighter").GetProperty("z").GetDouble();
        var start = North();
        // Dragging 40 up the screen, where y falls, runs north, where z grows.
        game.Touch(1, 330, 260);
        game.Touch(1, 330, 220);
        game.WaitUntil("the run north", () => North() > start + 1);
        game.Picture("stick").Dispose();
        game.Lift(1);

        game.Ask("showdown");
        var (x, y) = game.PlaceOf("Attack button");
        game.Touch(2, x, y);
        // The player counts as well, so 1 means that the opponents are all down. The attack button
        // is held until the victory shows.
        game.WaitUntil("the last opponent's fall", () => game.Ask("fighters").EnumerateArray().Count(IsStanding) == 1);
        game.WaitFor("Victory!");
        game.Lift(2);
        game.WaitFor("Reward");
        game.Picture("victory").Dispose();
        game.Tap("Home");
        game.Arrive(Hub);
    }

    /// <summary>
    /// Fighters with no health left may still be listed, so the length of the list would not do.
    /// </summary>
    private static bool IsStanding(JsonElement fighter) => fighter.GetProperty("health").GetSingle() > 0;

    /// <summary>
    /// The slot is tapped first, because the action applies to the item chosen there.
    /// </summary>
    private static void Choose(Game game, string slot, string action)
    {
        game.Tap(slot);
        game.Tap(action);
    }
}
