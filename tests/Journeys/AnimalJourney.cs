/*
 * Plays two games at one server and checks that Ana's kitten and mount show up in Ben's world.
 * Ana's window gets the mouse and keys, while Ben's headless game is only asked, through Places,
 * where it sees the animals. Ben joins when the kitten is already worn, so the first wait covers
 * what a late arrival gets to see, and the later ones cover changes while he is there.
 */
using System.Numerics;
using System.Text.Json;

namespace Quorrin.Journeys;

public class AnimalJourney
{
    private const string Size = "800x450";

    [Fact]
    public void Ben_sees_Anas_pet_follow_her_and_a_horse_under_her_while_she_rides()
    {
        using var ana = new Game(player: "ana", size: Size, arguments: ["--hour", "10"]);
        ana.Arrive("Metaverse");
        ana.Ask("wear kitten");
        using var ben = new Game(player: "ben", size: "64x64", arguments: ["--headless"], beside: ana);
        ben.WaitUntil("the kitten that was there before him", () => Places(ben, "kitten_worn").Length == 1, limitSeconds: 90);

        ana.Ask("put 29.5 47.5");
        ben.WaitUntil("the kitten at the farm", () => Places(ben, "kitten_worn")[0].X < 33);
        ana.ClickThing("horse");
        ana.Click("Ride");
        ben.WaitUntil("a horse under Ana", () => Places(ben, "Stand-in horse").Length == 1);

        // The key stays down until Ben's game has the horse past x = 33, so Ana's own view of the
        // ride is not enough.
        ana.Hold("d", "a ride", () => Places(ben, "Stand-in horse")[0].X > 33);
        ana.Picture("riding").Dispose();
        ana.Press("space");
        ben.WaitUntil("Ana on foot", () => Places(ben, "Stand-in horse").Length == 0);
        // Both games are asked anew at each look, as the kitten may still be moving.
        ben.WaitUntil(
            "the kitten where Ana sees it", () => Vector3.Distance(Places(ben, "kitten_worn")[0], Places(ana, "kitten_worn")[0]) < 0.1f);
    }

    private static Vector3[] Places(Game game, string animal) => [.. game.Ask($"animals {animal}").EnumerateArray().Select(PlaceOf)];

    private static Vector3 PlaceOf(JsonElement seen) =>
        new(seen.GetProperty("x").GetSingle(), seen.GetProperty("y").GetSingle(), seen.GetProperty("z").GetSingle());
}
