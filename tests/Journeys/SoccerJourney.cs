/*
 * Plays soccer on the island with two games to check that score and walkers are shared, and that
 * Ben can play on after Ana has left. Shoot does the main work: it waits for the ball on the
 * centre spot, has Kick run the player through it, and repeats until the score is reached.
 * WaitForScore then confirms the score and clears the pitch, so each shot starts from the same
 * state.
 */
using System.Numerics;
using System.Text.Json;

namespace Quorrin.Journeys;

public sealed class SoccerJourney
{
    private const string Size = "640x360";

    private static readonly Vector3 s_centerSpot = new(69.5f, 0.27f, 29);

    [Fact]
    public void Ben_learns_the_score_sees_the_same_walkers_as_Ana_and_plays_on_when_she_has_left()
    {
        using var ben = new Game(player: "ben", size: Size, environment: new() { ["QUORRIN_FOLK"] = "on" });
        Arrive(ben);
        Shoot(ben, toEast: true, "1:0");
        using (var ana = new Game(size: Size, player: "ana", beside: ben))
        {
            Arrive(ana);
            WaitForScore(ana, "1:0");
            Shoot(ana, toEast: false, "1:1");
            WaitForScore(ben, "1:1");
            ana.Picture("one all").Dispose();

            ana.WaitUntil("the walkers", () => ana.Ask("object Walker 10").ValueKind != JsonValueKind.Null, limitSeconds: 60);
            var first = PlaceOf(ana, "Walker 10");
            // The place in Ana's game is read once and used for both comparisons. Having moved
            // more than 2 rules out two games that agree only because the walker stands still.
            ana.WaitUntil("a walker who has gone on, and is at the same place for both", () =>
                PlaceOf(ana, "Walker 10") is var now && Vector3.Distance(now, first) > 2
                && Vector3.Distance(now, PlaceOf(ben, "Walker 10")) < 0.5f);
        }

        Shoot(ben, toEast: true, "2:1");
    }

    private static void Arrive(Game game) =>
        game.WaitUntil("the island", () => game.Shows("Item bar") && !game.Shows("Loading cover"), limitSeconds: 90);

    private static void Shoot(Game game, bool toEast, string score)
    {
        game.WaitUntil("the ball on the spot", () => IsOnSpot(game));
        var nextTry = DateTime.UtcNow;
        // The score is looked at before anything else, so no shot follows a goal. Tries are 5
        // seconds apart: a miss at 0 s is respotted at 5 s and kicked again at 10 s, which leaves
        // about six kicks in the limit.
        game.WaitUntil($"a goal for {score}", () =>
        {
            if (game.Ask("score").GetString() == score) return true;
            if (DateTime.UtcNow < nextTry) return false;

            // A shot that went wide is taken again from the centre.
            if (IsOnSpot(game)) Kick(game, toEast ? Vector3.UnitX : -Vector3.UnitX);
            else game.Ask("respot");
            nextTry = DateTime.UtcNow.AddSeconds(5);
            return false;
        }, limitSeconds: 60);
        WaitForScore(game, score);
    }

    private static bool IsOnSpot(Game game) => Vector3.Distance(PlaceOf(game, "Soccer ball"), s_centerSpot) < 0.6f;

    /// <summary>
    /// The player is put 2 behind the ball and walks to 4.5 beyond it, pushing it along. With the
    /// ball at x 69.5 and a shot to the east, that is from 67.5 to 74.
    /// </summary>
    private static void Kick(Game game, Vector3 way)
    {
        var ball = PlaceOf(game, "Soccer ball");
        var start = ball - way * 2;
        var end = ball + way * 4.5f;
        game.Ask(FormattableString.Invariant($"put {start.X} {start.Z}"));
        game.Ask(FormattableString.Invariant($"walk {end.X} {end.Z}"));
    }

    private static void WaitForScore(Game game, string score)
    {
        game.WaitUntil($"{score} on the board", () => game.Ask("score").GetString() == score);

        // Out of the way of the next shot.
        game.Ask("put 69.5 33");
        // Replaces the walk that Kick ordered, whose goal lies beyond the ball.
        game.Ask("walk 69.5 33");
    }

    /// <summary>
    /// Expects an array of at least three numbers, so the object has to exist when this is called.
    /// </summary>
    private static Vector3 PlaceOf(Game game, string name) =>
        new([.. game.Ask($"object {name}").EnumerateArray().Select(number => number.GetSingle())]);
}
