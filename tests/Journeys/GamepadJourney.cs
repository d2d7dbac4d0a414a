using System.Text.Json;

namespace Quorrin.Journeys;

public class GamepadJourney
{
    [Fact]
    public void A_gamepad_alone_leads_from_the_hub_to_a_crafted_tool_a_filled_chest_and_an_emote()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--scene", "Menu Mobile", "--hour", "12"]);
        game.Arrive("Menu Mobile");
        game.WaitUntil("the gamepad", () => game.Ask("pad stick 0 0").GetBoolean());
        Tap(game, "South");
        game.Arrive("Metaverse");

        SwapThingsWithTheChest(game);
        PickUpAStone(game);
        CraftAHoe(game);

        game.Ask("pad down LeftShoulder");
        game.WaitFrames(3);
        game.Ask("pad stick 0 1");
        game.WaitFrames(3);
        game.Picture("emote wheel").Dispose();
        game.Ask("pad stick 0 0");
        game.Ask("pad up LeftShoulder");
        game.WaitUntil("an emote", () => Avatar(game).GetProperty("plays").GetString() == "Angry");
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
        game.WaitUntil("the stone", () => game.Ask("slot 1").GetString()!.StartsWith("stone"));
    }

    private static void CraftAHoe(Game game)
    {
        Tap(game, "North");
        GoTo(game, "Recipe hoe", "Right");
        game.WaitFor("Craft");
        game.Picture("crafting").Dispose();
        Tap(game, "South");
        game.WaitForFind("wood 10");
        Tap(game, "North");
    }

    private static JsonElement Avatar(Game game) => game.Ask("avatars")[0];

    private static void WaitForFocus(Game game, string widget) =>
        game.WaitUntil($"the ring on '{widget}'", () => game.Ask("focus").GetString() == widget);

    private static void GoTo(Game game, string widget, string direction)
    {
        for (var steps = 0; steps < 12 && game.Ask("focus").GetString() != widget; steps++) Tap(game, direction);
        WaitForFocus(game, widget);
    }

    // For one frame: on a slow machine a longer press would repeat.
    private static void Tap(Game game, string button)
    {
        game.Ask($"pad tap {button}");
        game.WaitFrames(3);
    }
}
