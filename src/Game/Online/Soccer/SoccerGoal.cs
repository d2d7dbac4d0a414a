using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The trigger in a goal. It counts only in the game that owns the ball, or every game would add the same goal.</summary>
public class SoccerGoal : Script, IScoreBoardDataProvider
{
    public ScoreBoard scoreBoard = null!;

    /// <summary>The side that a ball in here scores for.</summary>
    public int teamIndex;

    public ScoreBoard ScoreBoard => scoreBoard;
    public Signal<int> OnScore { get; } = new();

    protected override void OnFirstFrame() => scoreBoard.RegisterDataProvider(teamIndex, this);

    protected override void OnTriggerBegin(Collider other)
    {
        if (other.Get<SoccerBall>().IsAlive(out var ball) && ball.IsOwned) OnScore.Raise(teamIndex);
    }
}

/// <summary>Something that scores on a board.</summary>
public interface IScoreBoardDataProvider
{
    ScoreBoard ScoreBoard { get; }

    /// <summary>With the side that has scored.</summary>
    Signal<int> OnScore { get; }
}
