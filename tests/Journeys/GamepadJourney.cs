/*
 * Plays the game with a gamepad whose sticks and buttons are set through the witness; only the
 * name and password are typed. One journey goes from the hub to a chest, a stone, a crafted tool
 * and an emote, the other from the sign-in through a harvest and a sale to a won battle. Menus are
 * walked with GoTo, which taps a direction until the focus ring is on the wanted widget, and Tap
 * then presses a button on it. The helpers run in a fixed order, as each relies on what the one
 * before left in the backpack or on the screen.
 */
using System.Text.Json;

namespace Quorrin.Journeys;

public class GamepadJourney
{
    [Fact]
    public void A_gamepad_alone_leads_from_the_hub_to_a_crafted_tool_a_filled_chest_and_an_emote()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--scene", "Menu Mobile", "--hour", "12"]);
        game.Arrive("Menu Mobile");
        // The question is repeated until the game answers true, which shows that the pad is there.
        // A centred stick moves nothing meanwhile.
        game.WaitUntil("the gamepad", () => game.Ask("pad stick 0 0").GetBoolean());
        Tap(game, "South");
        game.Arrive("Metaverse");

        // The order matters: the swap puts 12 wood in the backpack and empties slot 1, the stone
        // then lands in that slot, and the hoe is made last.
        SwapThingsWithTheChest(game);
        PickUpAStone(game);
        CraftAHoe(game);

        game.Ask("pad down LeftShoulder");
        game.WaitFrames(3);
        game.Ask("pad stick 0 1");
        game.WaitFrames(3);
        game.Picture("emote wheel").Dispose();
        // The stick goes back to the middle before the shoulder button is let go, and the emote
        // chosen with it must still play.
        game.Ask("pad stick 0 0");
        game.Ask("pad up LeftShoulder");
        game.WaitUntil("an emote", () => Avatar(game).GetProperty("plays").GetString() == "Angry");
    }

    // Only names and passwords need letters.
    [Fact]
    public void A_gamepad_alone_leads_from_the_sign_in_to_a_harvest_a_sale_and_the_result_of_a_battle()
    {
        using var game = new Game(size: "960x540", arguments: ["--hour", "11"]);
        // Only the waiting counts here, not the place: typing makes sense once the sign-in stands
        // on the screen.
        game.PlaceOf("User name");
        // The game was started without a player, since naming one would sign in from the command
        // line. So the account has to be made here.
        game.Servers.Register("ana");
        game.WaitUntil("the gamepad", () => game.Ask("pad stick 0 0").GetBoolean());
        game.Type("ana");
        Tap(game, "Down");
        game.Type(LocalServers.Password);
        Tap(game, "South");
        game.Arrive("Menu Mobile");
        Tap(game, "South");
        game.Arrive("Metaverse");

        HarvestACarrot(game);
        SellIt(game);

        Tap(game, "Start");
        game.WaitFor("Leave");
        GoTo(game, "Leave", "Down");
        Tap(game, "South");
        Tap(game, "South");
        game.Arrive("Menu Mobile");
        WinABattle(game);
    }

    private static void HarvestACarrot(Game game)
    {
        game.Ask("gain carrot_seeds");
        game.Ask("put 88 24");
        game.Ask("pad stick 0 0.5");
        game.WaitUntil("a few steps north", () => Avatar(game).GetProperty("z").GetDouble() > 24.3);
        game.Ask("pad stick 0 0");
        // Letting go of the stick does not stop the avatar at once, and the tool should be used
        // from where it comes to rest.
        game.WaitUntil("the avatar to stand", () => !Avatar(game).GetProperty("walks").GetBoolean());

        UseItem(game, slot: 0);
        Tap(game, "RightShoulder");
        game.WaitUntil("dry soil", () => game.Ask("soil").GetString() == "dry");

        UseItem(game, Game.FreeSlot);
        // The tap is part of the condition, so South is pressed again at each look, and the
        // pressing ends once a seed has gone.
        game.WaitUntil("the seed to be spent", () =>
        {
            // Right after the choice the button does not place anything yet.
            Tap(game, "South");
            return game.Ask($"slot {Game.FreeSlot}").GetString() == "carrot_seeds 4";
        });
        Tap(game, "East");

        UseItem(game, slot: 1);
        for (var stage = 1; stage <= 2; stage++)
        {
            // South waters while the plant is growing and harvests when it is ripe. The two
            // waterings must therefore be used up before the tap after this loop.
            Tap(game, "South");
            game.WaitUntil("wet soil", () => game.Ask("soil").GetString() == "wet");
            game.Ask("later 3");
            game.WaitUntil("the water to be used up", () => game.Ask("soil").GetString() == "dry");
        }

        Tap(game, "South");
        game.WaitUntil("a carrot in the backpack", () => game.Ask("count carrot").GetInt32() == 1);
        game.Picture("harvest").Dispose();
    }

    private static void SellIt(Game game)
    {
        // On this way a tomato lies nearer than the keeper.
        game.Ask("put 65.5 46.1");
        game.Ask("pad stick 0.5 0");
        game.WaitUntil("the way to the stall", () => Avatar(game).GetProperty("x").GetDouble() > 66.2);
        game.Ask("pad stick 0 0");
        game.WaitFor("Trade");
        game.Picture("keeper").Dispose();
        Tap(game, "South");
        game.WaitFor("Sell carrot");
        GoTo(game, "Sell carrot", "Right");
        // Read before the sale, because only the rise is checked and not the price.
        var gold = game.Ask("gold").GetInt32();
        Tap(game, "South");
        Tap(game, "South");
        game.WaitUntil("the sale", () => game.Ask("count carrot").GetInt32() == 0 && game.Ask("gold").GetInt32() > gold);
        game.Picture("sold").Dispose();
        Tap(game, "East");
    }

    private static void WinABattle(Game game)
    {
        // The ring moves from tile to tile, so the way to the battle leads over this one: first
        // left, then up.
        GoTo(game, "Item maker tile", "Left");
        GoTo(game, "Battle tile", "Up");
        Tap(game, "South");
        WaitForFocus(game, "Against the computer");
        Tap(game, "South");
        game.WaitForScene("Minigame BattleRoyale");
        game.WaitUntil("twenty fighters", () => game.Ask("fighters").GetArrayLength() == 20);
        game.Ask("truce");
        game.Ask("stand Battle Sword");
        game.WaitUntil("a sword in the hand", () => game.Ask("fighter").GetProperty("weapon").GetString() == "Sword");

        // The look stick and the shoulder button are held through the whole fight, and let go only
        // after the victory, before the ring is used again.
        game.Ask("pad look 0 1");
        game.Ask("showdown");
        game.Ask("pad down RightShoulder");
        game.WaitFor("Victory!");
        game.Ask("pad up RightShoulder");
        game.Ask("pad look 0 0");
        // The ring starts on this button, and Home lies to its left. Steps taken before it is
        // there would be counted from the wrong place.
        WaitForFocus(game, "Play again");
        game.Picture("victory").Dispose();
        GoTo(game, "Home", "Left");
        Tap(game, "South");
        game.Arrive("Menu Mobile");
    }

    // Into the item bar, along it, and the first row of the item's menu.
    private static void UseItem(Game game, int slot)
    {
        Tap(game, "Down");
        GoTo(game, $"Slot {slot}", "Right");
        Tap(game, "South");
        // The menu has to hold the ring before South is pressed again, or the press would go to
        // the slot once more.
        WaitForFocus(game, "Action");
        Tap(game, "South");
        WaitForFocus(game, "");
    }

    private static void SwapThingsWithTheChest(Game game)
    {
        game.Ask("put 61.75 44");
        game.Ask("pad stick 0 0.6");
        game.WaitUntil("the walk to the chest", () => Avatar(game).GetProperty("z").GetDouble() > 45.5);
        game.Ask("pad stick 0 0");
        Tap(game, "South");
        WaitForFocus(game, "Chest slot 0");

        // The wood lies last in the chest's first row, next to the backpack.
        GoTo(game, "Chest slot 4", "Right");
        // West takes up what lies under the ring, and a second West puts it down elsewhere. The
        // wood goes to the free slot first, which clears the chest slot that the watering can then
        // takes.
        Tap(game, "West");
        GoTo(game, $"Slot {Game.FreeSlot}", "Right");
        Tap(game, "West");
        game.WaitForFind("wood 12");

        GoTo(game, "Slot 1", "Left");
        Tap(game, "West");
        GoTo(game, "Chest slot 4", "Left");
        Tap(game, "West");
        game.WaitUntil("the watering can to leave the backpack", () => game.Ask("slot 1").GetString() == "");
        game.Picture("chest").Dispose();
        Tap(game, "East");
    }

    private static void PickUpAStone(Game game)
    {
        game.Ask("put 72.5 62.4");
        game.WaitFor("Take");
        Tap(game, "South");
        // Slot 1 is free only because the watering can went into the chest.
        game.WaitUntil("the stone", () => game.Ask("slot 1").GetString()!.StartsWith("stone"));
    }

    private static void CraftAHoe(Game game)
    {
        Tap(game, "North");
        GoTo(game, "Recipe hoe", "Right");
        game.WaitFor("Craft");
        game.Picture("crafting").Dispose();
        Tap(game, "South");
        // The hoe costs two wood: 12 before, 10 after.
        game.WaitForFind("wood 10");
        Tap(game, "North");
    }

    private static JsonElement Avatar(Game game) => game.Ask("avatars")[0];

    private static void WaitForFocus(Game game, string widget) =>
        game.WaitUntil($"the ring on '{widget}'", () => game.Ask("focus").GetString() == widget);

    private static void GoTo(Game game, string widget, string direction)
    {
        // Nothing is tapped when the ring is already there. After 12 steps without success the
        // wait below fails the journey, so a missing widget cannot keep it going round for ever.
        for (var steps = 0; steps < 12 && game.Ask("focus").GetString() != widget; steps++) Tap(game, direction);
        WaitForFocus(game, widget);
    }

    // For one frame: on a slow machine a longer press would repeat.
    private static void Tap(Game game, string button)
    {
        game.Ask($"pad tap {button}");
        // GoTo asks for the focus right after a tap, so the game needs these frames to move the
        // ring; otherwise it would tap once too often and run past the widget.
        game.WaitFrames(3);
    }
}
