/*
 * Plays one battle royale match between two running games, Ana's and Ben's, from the menu to the
 * result screen and back to the match search. Ana's game opens the room and starts the match,
 * while Ben's is started beside it and joins. Clicks and awaited texts drive the menus. In the
 * match, short commands sent with Ask place the fighters, and its JSON answers, read by Alive and
 * IsBenDefeated, show whether both games agree.
 */
using System.Numerics;
using System.Text.Json;

namespace Quorrin.Journeys;

/// <summary>Two real games, and the room server that their master server starts.</summary>
public class OnlineBattleJourney
{
    private const string Match = "Minigame BattleRoyale";

    [Fact]
    public void Two_players_meet_in_a_room_and_one_outlasts_the_other_over_a_poor_line()
    {
        const string Room = "--countdown 300 --quick-battle --computers-fall 8 --loss 5 --delay 100";
        using var ana = Start("ana", "Menu Mobile", environment: new() { ["QUORRIN_ROOM_ARGUMENTS"] = Room });
        ana.Arrive("Menu Mobile");
        using var ben = Start("ben", "NetworkRoomClientSide", beside: ana);
        Game[] both = [ana, ben];

        ana.Click("Battle");
        ana.Picture("choice");
        ana.Click("With others");
        ana.Click("FIND MATCH");
        // Ben searches only after Ana has the start button, so he joins a room that is already
        // there and she stays the one who starts.
        ana.WaitFor("Start now", limitSeconds: 60);
        ben.Click("FIND MATCH");
        ana.WaitFor("Players: 2 of 20");
        ben.Click("Ready");
        ben.WaitFor("Not ready");
        ben.Picture("room");
        ana.Click("Start now");

        // In the middle, where the ring does not come.
        foreach (var game in both)
        {
            // The scene name alone is not enough, because warp needs a fighter to move.
            game.WaitUntil(
                "the own fighter", () => game.Ask("scene").GetString() == Match && game.Ask("fighter").ValueKind != JsonValueKind.Null);
            game.Ask(game == ana ? "warp 3 0" : "warp 3 1");
        }
        // The pattern matches just two living fighters, so this also waits for the computers to
        // fall. The warps set the two 1 apart, inside the limit of 2.
        foreach (var game in both)
            game.WaitUntil(
                "the two side by side, alone", () => Alive(game) is [var one, var other] && Vector2.Distance(one.Place, other.Place) < 2);

        var before = Alive(ben).Single(fighter => fighter.Name == "ben").Strength;
        ana.MoveMouse(320, 60);
        ana.Hold(
            "Control_L", "a blow that both see", () => both.All(game => Alive(game).Single(seen => seen.Name == "ben").Strength < before));
        ana.Picture("match");

        // Away from the middle the ring can reach him, so his end needs no more blows from Ana.
        ben.Ask("warp 0 -40");

        ana.WaitUntil("the end of Ben in both kill feeds", () => both.All(IsBenDefeated), limitSeconds: 60);
        ben.WaitFor("Defeat");
        ana.WaitFor("Victory!");
        foreach (var game in both)
        {
            game.WaitFor("Reward");
            game.Picture("result");
        }

        ben.Click("Play again");
        ben.WaitFor("FIND MATCH");
    }

    private static Game Start(string player, string scene, Game? beside = null, Dictionary<string, string>? environment = null) =>
        new(size: "640x360", arguments: ["--scene", scene], beside: beside, player: player, environment: environment,
            journey: nameof(OnlineBattleJourney));

    private static bool IsBenDefeated(Game game) =>
        game.Ask("feed").EnumerateArray().Any(line => line.GetString() == "<color=#cfcfcf>ben</color> is defeated");

    /// <summary>
    /// Fighters without health are left out. Strength adds the shield to health, so a blow that
    /// only dents the shield still shows. Place.Y holds the world's z.
    /// </summary>
    private static (string? Name, Vector2 Place, float Strength)[] Alive(Game game) =>
    [
        .. from fighter in game.Ask("fighters").EnumerateArray()
           let health = fighter.GetProperty("health").GetSingle()
           where health > 0
           select (fighter.GetProperty("name").GetString(),
               new Vector2(fighter.GetProperty("x").GetSingle(), fighter.GetProperty("z").GetSingle()),
               health + fighter.GetProperty("shield").GetSingle()),
    ];
}
