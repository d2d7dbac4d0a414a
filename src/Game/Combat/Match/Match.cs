using Corvane.Addon;
using Quorrin.Engine;

namespace Combat;

/// <summary>Keeps the pause of a match, and leaves time running when its scene ends.</summary>
public class Match : SceneSingleton<Match>
{
    public bool IsPaused { get; private set; }

    /// <summary>Offline and on a server. A client only shows what it is told: nothing is damaged or picked there.</summary>
    public static bool RunsRules => !NetworkHostHelper.IsOnline || NetworkHostHelper.IsServer;

    protected override void OnCreate()
    {
        base.OnCreate();
        EventBus.Listen<MatchEvent>(this, OnMatchEvent);
    }

    protected override void OnFirstFrame() => StartRoutine(static async () =>
    {
        await Wait.EndOfFrame();
        Heap.Settle();
    });

    protected override void OnDestroy()
    {
        Time.Scale = 1;
        base.OnDestroy();
    }

    private void OnMatchEvent(MatchEvent happened)
    {
        if (happened.Type is not (MatchEventType.Pause or MatchEventType.Unpause)) return;

        IsPaused = happened.Type == MatchEventType.Pause;
        if (!NetworkHostHelper.IsOnline) Time.Scale = IsPaused ? 0 : 1;
    }
}
