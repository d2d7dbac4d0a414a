/*
 * Plays one battle against the computer from the hub and back: a weapon, a level, a skill, the
 * last opponent's fall and the way home. Witness commands bring the player to things and set up
 * the end, while the skill and the blows come from real keys.
 */
using System.Text.Json;

namespace Quorrin.Journeys;

public class BattleJourney
{
    [Fact]
    public void From_the_hub_a_player_arms_levels_up_wins_and_comes_home()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--scene", "Menu Mobile"]);
        JsonElement Own(string field) => game.Ask("fighter").GetProperty(field);

        game.Arrive("Menu Mobile");
        game.Click("Battle");
        game.Click("Against the computer");
        game.WaitForScene("Minigame BattleRoyale");
        game.WaitUntil("twenty named fighters",
            () => game.Ask("fighters").EnumerateArray().Count(fighter => fighter.GetProperty("name").GetString() != null) == 20);
        game.Ask("truce");
        game.MoveMouse(480, 150);

        game.Ask("stand Battle Sword");
        game.WaitUntil("a sword in the hand", () => Own("weapon").GetString() == "Sword");
        // Each look asks for an orb again, so the player goes from orb to orb until level 2; the
        // level is read only when the command answered true.
        game.WaitUntil("level 2", () => game.Ask("stand Battle Orb").GetBoolean() && Own("level").GetInt32() >= 2);
        game.WaitFor("Level up! Pick one");
        game.Picture("offers");
        game.Hold("1", "a skill", () => Own("skills").GetInt32() > 0);

        game.Ask("showdown");
        // One fighter with health left is the player alone, so the key stays down until all 19
        // others have none.
        game.Hold("Control_L", "the last opponent's fall",
            () => game.Ask("fighters").EnumerateArray().Count(fighter => fighter.GetProperty("health").GetSingle() > 0) == 1);
        game.WaitFor("Victory!");
        game.WaitFor("Reward");
        game.Picture("victory");
        game.Click("Home");
        game.Arrive("Menu Mobile");
    }
}
