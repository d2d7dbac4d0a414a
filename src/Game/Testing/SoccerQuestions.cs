using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What journeys ask about the pitch.</summary>
internal static class SoccerQuestions
{
    /// <summary>"1:0", as one reads it off the board.</summary>
    [Question("score")]
    private static string? ReadBoard(string rest) =>
        Find.First<ScoreBoard>().IsAlive(out var board) ? $"{board.textScores[1].Text}:{board.textScores[0].Text}" : null;

    /// <summary>Lays the ball on the centre spot again, if this game owns it.</summary>
    [Question("respot")]
    private static void LayOnSpot()
    {
        if (Find.First<SoccerBall>().IsAlive(out var ball)) ball.ResetPosition();
    }
}
