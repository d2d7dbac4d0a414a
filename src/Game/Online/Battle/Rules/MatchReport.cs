using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>
/// Tells the master server that the local player's match has begun and how it ended. What does not arrive is sent again until it does,
/// also when another scene is open by then. A match waits for the report of the one before, because the server knows one at a time.
/// </summary>
public sealed class MatchReport
{
    private const float FirstPauseSeconds = 2;
    private const float LongestPauseSeconds = 30;

    private static MatchReport? s_latest;

    private readonly double _startTime = Time.UnscaledNow;
    private MatchReport? _before = s_latest;
    private string? _account;
    private ClientBattleRoyaleRequestEndGame? _end;
    private int? _pointsBefore;
    private string? _timeWhenLeft;
    private bool _isAbandoned;

    static MatchReport() => Statics.OnReset(static () => s_latest = null);

    public MatchReport()
    {
        s_latest = this;
        Routine.Start(Run);
    }

    /// <summary>The server knows the end, has refused it, or will never hear of one.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Why the last try did not succeed, that of the report before while it is waited for, or null.</summary>
    public Exception? Problem { get => field ?? _before?.Problem; private set; }

    /// <summary>What the balance has gained in this match. Null while it is not known.</summary>
    public int? WonPoints { get; private set; }

    public void End(TimeSpan played, bool isWinner) => _end ??= new() { timePlayed = (float)played.TotalMinutes, isWinner = isWinner };

    /// <summary>The player has left before the end. That counts as a defeat; a message tells of the points when they are there.</summary>
    public void Leave(TimeSpan played)
    {
        if (_end != null) return;

        End(played, isWinner: false);
        _timeWhenLeft = Format(played);
    }

    /// <summary>The player has left before they had a fighter.</summary>
    public void Abandon() => _isAbandoned = true;

    public static string Format(TimeSpan played) => played.ToString(@"m\:ss");

    private static async Task<int?> FetchBalance() => (await SingletonMasterClient.GetUserWonPoints()).Result?.wonPoint;

    private async Task Run()
    {
        await Wait.Until(() => _before is null or { IsDone: true });

        // Each would else keep all that came before it.
        _before = null;
        if (await Send(() => SingletonMasterClient.StartNewOfflineBattleRoyaleGame())) _pointsBefore = await FetchBalance();

        await Wait.Until(() => _end != null || _isAbandoned);
        if (_end != null && await Send(SendEnd))
            WonPoints = await FetchBalance() - _pointsBefore;
        IsDone = true;
        if (_timeWhenLeft != null && WonPoints > 0) PlayerMessage.ShowGood(Describe(WonPoints.Value, _timeWhenLeft));
    }

    // The server may have heard of the start only now.
    private Task<Exception?> SendEnd()
    {
        _end!.minutesSinceStart = (float)((Time.UnscaledNow - _startTime) / 60);
        return SingletonMasterClient.EndOfflineBattleRoyaleGame(_end);
    }

    private static string Describe(int points, string time)
    {
        var won = string.Format(Languages.Translate("{0:n0} Points"), points);
        return $"+{won} {string.Format(Languages.Translate("for {0} in the battle"), time)}";
    }

    // False when the server has refused it, or another account plays by now.
    private async Task<bool> Send(Func<Task<Exception?>> send)
    {
        var mayHaveArrived = false;
        for (var pause = FirstPauseSeconds; IsOwnAccount(); pause = MathF.Min(2 * pause, LongestPauseSeconds))
        {
            var error = await send();
            var isRefused = MasterServerError.IsRefusal(error);

            // Only the answer to an earlier try was lost; the server takes nothing twice.
            if (isRefused && mayHaveArrived) error = null;
            Problem = error;
            if (error == null) return true;
            if (isRefused) return false;

            mayHaveArrived |= MasterServerError.IsSilence(error);
            await Wait.UnscaledSeconds(pause);
        }

        return false;
    }

    // The first name that is known: a match can be open before its player is signed in.
    private bool IsOwnAccount()
    {
        var present = Singleton.Get<SingletonMasterClient>().Username;
        _account ??= present;
        return _account == present;
    }
}
