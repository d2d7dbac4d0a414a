/*
 * Checks that clothes show in another player's game and that outfit and place outlast a restart.
 * Ben's game runs throughout as the witness, while Ana's is started twice on the same data folder,
 * which is what makes her the same player the second time.
 */
using System.Numerics;
using System.Text.Json;

namespace Quorrin.Journeys;

public sealed class OutfitJourney : IDisposable
{
    private const string Size = "800x450";

    /// <summary>
    /// Kept outside both of Ana's games and deleted only in Dispose, after the test has closed
    /// them.
    /// </summary>
    private readonly string _anasData = Directory.CreateTempSubdirectory("quorrin-player-").FullName;

    [Fact]
    public void Ben_sees_what_Ana_wears_and_she_comes_back_in_it_where_she_left()
    {
        using var ben = new Game(player: "ben", size: Size);
        Arrive(ben);
        Vector3 left;
        using (var ana = new Game(_anasData, Size, player: "ana", beside: ben))
        {
            Arrive(ana);
            ana.WaitUntil("a step away from Ben", () => Vector3.Distance(PlaceOf(ana), PlaceOf(ben)) > 0.8f);
            ana.Press("i");
            foreach (var item in (string[])["straw_hat", "overalls"])
            {
                // A slot answers with item and count, such as "straw_hat 1". First throws if none
                // of the 30 slots holds that.
                ana.Click($"Slot {Enumerable.Range(0, 30).First(slot => ana.Ask($"slot {slot}").GetString() == $"{item} 1")}");
                ana.Click("Equip");
                ben.WaitUntil($"Ana's {item}", () => Sees(ben, item));
            }

            ben.Picture("dressed").Dispose();
            ana.Click("Hat");
            ana.Click("Take off");
            ben.WaitUntil("Ana's hair", () => !Sees(ben, "straw_hat"));
            // Has to be read before the block ends, as that closes her game.
            left = PlaceOf(ana);
        }

        ben.WaitUntil("Ana's leaving", () => !Sees(ben, "overalls"));
        using (var ana = new Game(_anasData, Size, player: "ana", beside: ben))
        {
            Arrive(ana);
            ben.WaitUntil("Ana's return", () => Sees(ben, "overalls"));
            Assert.True(Sees(ana, "overalls") && !Sees(ana, "straw_hat"));
            Assert.True(Vector3.Distance(left, PlaceOf(ana)) < 0.2f);
        }
    }

    public void Dispose() => Directory.Delete(_anasData, recursive: true);

    private static void Arrive(Game game) =>
        game.WaitUntil("the island", () => game.Shows("Item bar") && !game.Shows("Loading cover"), limitSeconds: 90);

    /// <summary>
    /// Looks for the worn object by name, whoever wears it, so Ben must not wear the same item.
    /// </summary>
    private static bool Sees(Game game, string item) => game.Ask($"object {item}_worn").ValueKind != JsonValueKind.Null;

    // The own avatar is the oldest.
    private static Vector3 PlaceOf(Game game) => new(game.Ask("object PlayerCharacter").Deserialize<float[]>());
}
