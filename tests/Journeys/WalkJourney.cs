/*
 * Plays one walk in two games that run one after the other on the same data folder, so the second
 * can know the avatar's place and the picked apple only from what the first one kept. Positions
 * come from asking the running game, and waiting is done on what it reports, not on fixed times.
 */
using System.Numerics;

namespace Quorrin.Journeys;

public class WalkJourney
{
    [Fact]
    public void A_player_walks_to_the_orchard_picks_an_apple_and_is_there_again_after_a_restart()
    {
        var data = Directory.CreateTempSubdirectory("quorrin-player-");
        Vector3 left;
        using (var game = Enter(data))
        {
            var start = Avatar(game);
            // The camera looks from the side of smaller z, so a step towards it lowers z.
            game.Hold("s", "some steps towards the camera", () => Avatar(game).Z < start.Z - 0.2f);
            game.Press("q");
            WaitForCamera(game);
            game.Press("q");
            WaitForCamera(game);

            var goal = start - Vector3.UnitZ * 5;
            // Invariant formatting keeps the decimal point where the machine's culture would write
            // a comma.
            var pixel = game.Ask(FormattableString.Invariant($"pixel {goal.X} {goal.Y} {goal.Z}"));
            game.Click(pixel[0].GetDouble(), pixel[1].GetDouble());
            game.WaitUntil("the walk down the path", () => Vector3.Distance(Avatar(game), goal) < 0.4f);

            game.ClickThing("apple_tree");
            game.WaitForFind("apple 1");
            game.Picture("picked");
            // Read while the first game still runs, since nothing answers once it is disposed.
            left = Avatar(game);
        }

        using (var game = Enter(data))
        {
            Assert.Equal(0, Vector3.Distance(left, Avatar(game)), 0.3f);
            game.WaitForFind("apple 1");
        }

        data.Delete(recursive: true);
    }

    private static Game Enter(DirectoryInfo data)
    {
        var game = new Game(data.FullName, player: "ana", size: "640x360", arguments: ["--hour", "10"], journey: "Walk");
        game.Arrive("Metaverse");
        return game;
    }

    private static Vector3 Avatar(Game game) => PlaceOf(game, "PlayerCharacter");
    private static Vector3 PlaceOf(Game game, string name) =>
        new([.. game.Ask($"object {name}").EnumerateArray().Select(axis => axis.GetSingle())]);

    /// <summary>
    /// Still means less than 0.01 of movement across two frames; clicking earlier would hit a pixel
    /// that no longer shows the goal.
    /// </summary>
    private static void WaitForCamera(Game game) => game.WaitUntil("a still camera", () =>
    {
        var before = PlaceOf(game, "Camera");
        game.WaitFrames(2);
        return Vector3.Distance(before, PlaceOf(game, "Camera")) < 0.01f;
    });
}
