using System.Numerics;

namespace Quorrin.Journeys;

public class WalkJourney
{
    // A newcomer's three tools lie in the slots before it.
    private const int FreeSlot = 3;

    private static readonly Vector3 s_appleTree = new(72, 0, 35);

    [Fact]
    public void A_player_walks_to_the_orchard_picks_an_apple_and_is_there_again_after_a_restart()
    {
        var data = Directory.CreateTempSubdirectory("quorrin-player-");
        Vector3 left;
        using (var game = Enter(data))
        {
            game.Press("q");
            game.WaitUntil("the view to the east", () => MathF.Abs(PlaceOf(game, "Camera").Z - Avatar(game).Z) < 0.05f);
            Click(game, new Vector3(66, 0, 34.5f));
            game.WaitUntil("the walk", () => Avatar(game).X > 65.5f);
            game.Hold("w", "some steps by key", () => Avatar(game).X > 66.5f);

            Click(game, s_appleTree + Vector3.UnitY);
            game.WaitUntil("an apple", () => game.Ask($"slot {FreeSlot}").GetString() == "apple 1");
            game.Picture("picked");
            left = Avatar(game);
            Assert.InRange(Vector3.Distance(left, s_appleTree), 0.3f, 1.7f);
        }

        using (var game = Enter(data))
        {
            Assert.Equal(0, Vector3.Distance(left, Avatar(game)), 0.3f);
            Assert.Equal("apple 1", game.Ask($"slot {FreeSlot}").GetString());
        }

        data.Delete(recursive: true);
    }

    private static Game Enter(DirectoryInfo data)
    {
        var game = new Game(data.FullName, player: "ana", size: "640x360", arguments: ["--hour", "10"], journey: "Walk");
        game.WaitForScene("Metaverse");
        game.WaitFor("Item bar", 90);
        game.WaitUntil("the island", () => !game.Shows("Loading cover"), 90);
        return game;
    }

    private static Vector3 Avatar(Game game) => PlaceOf(game, "PlayerCharacter");
    private static Vector3 PlaceOf(Game game, string name) => new([.. game.Ask($"object {name}").EnumerateArray().Select(axis => axis.GetSingle())]);

    // The camera follows the avatar for a while after it has stopped.
    private static void Click(Game game, Vector3 point)
    {
        game.WaitUntil("a still camera", () =>
        {
            var before = PlaceOf(game, "Camera");
            game.WaitFrames(2);
            return Vector3.Distance(before, PlaceOf(game, "Camera")) < 0.01f;
        });
        var pixel = game.Ask(FormattableString.Invariant($"pixel {point.X} {point.Y} {point.Z}"));
        game.Click(pixel[0].GetDouble(), pixel[1].GetDouble());
    }
}
