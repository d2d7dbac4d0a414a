using Combat;
using Combat.Addons;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Has the local player's match reported to the master server, and opens the window with the result.</summary>
public class BattleRoyaleAnalytics : Script
{
    // The last blow is seen before a window covers it, and a winner has a moment for themselves.
    private const float LastLookSeconds = 1.4f;
    private const float CheerSeconds = 4;

    // A master server that is away answers late or never, and the report of the match before may still be waiting for it.
    private const float LongestCountSeconds = 5;

    private readonly double _startTime = Time.Now;
    private readonly MatchReport _report = new();
    private Fighter? _player;
    private CustomGUIManager _guiManager = null!;
    private bool _hasEnded;

    /// <summary>1 for the winner; known when the match has ended.</summary>
    public int Place { get; private set; }

    /// <summary>How long the player was in the match, without its pauses; known when it has ended.</summary>
    public TimeSpan PlayedTime { get; private set; }

    /// <summary>What the balance has gained in this match; null while the master server has not answered.</summary>
    public int? WonPoints => _report.WonPoints;

    protected override void OnCreate()
    {
        _guiManager = Get<CustomGUIManager>()!;
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
        {
            if (spawned.isLocalPlayer && _player == null) _player = spawned.newlySpawnedPlayer.Get<Fighter>();
        });
        EventBus.Listen<CharacterDeathEvent>(this, death =>
        {
            if (_player != null && death.Owner == _player) End(isWinner: false);
        });
        EventBus.Listen<MatchEvent>(this, happened =>
        {
            if (happened.Type == MatchEventType.LevelComplete && _player != null && happened.Origin == _player) End(isWinner: true);
        });
    }

    // The fighter may have gone with the scene already.
    protected override void OnDestroy()
    {
        if (ReferenceEquals(_player, null)) _report.Abandon();
        else _report.Leave(MeasurePlayedTime());
    }

    private TimeSpan MeasurePlayedTime() => TimeSpan.FromSeconds(Time.Now - _startTime);

    private void End(bool isWinner)
    {
        if (_hasEnded) return;

        _hasEnded = true;
        Place = 1 + Fighter.All.Count(other => other != _player && !other.IsDead);
        PlayedTime = MeasurePlayedTime();
        _report.End(PlayedTime, isWinner);
        StartRoutine(() => ShowResult(isWinner));
    }

    private async Task ShowResult(bool isWinner)
    {
        var frame = _guiManager.UIFrame;
        var feed = frame.GetBelow<UIPanelDeathNotification>(inactiveToo: true)!;
        while (frame.CurrentWindow.IsAlive(out var open)) open.Close();
        frame.HideAllPanels(except: feed);
        feed.KeepLines();
        GameSounds.Play(isWinner ? "battle_victory" : "battle_defeat");
        if (isWinner) VictoryConfetti.AddTo(frame.Canvas!);
        await Wait.UnscaledSeconds(isWinner ? CheerSeconds : LastLookSeconds);

        frame.OpenWindow(nameof(UIPopupWindowLoading));
        var limit = Time.UnscaledNow + LongestCountSeconds;
        await Wait.Until(() => _report.IsDone || _report.Problem != null || Time.UnscaledNow >= limit);
        frame.CloseWindow(nameof(UIPopupWindowLoading));
        frame.OpenWindow(isWinner ? nameof(UIPopupWindowVictory) : nameof(UIPopupWindowDeath));
        feed.Object.MoveToLast();
        TellOutcome(isWinner);
        if (_report.IsDone) return;

        await Wait.Until(() => _report.IsDone);
        TellOutcome(isWinner);
    }

    private void TellOutcome(bool isWinner)
    {
        var message = !_report.IsDone ? "The server does not answer. Your result is sent again until it arrives."
            : _report.Problem != null ? MasterServerError.Explain(_report.Problem)
            : "";
        if (isWinner) UIVictoryEvent.Trigger(message != "", message);
        else UIDeathEvent.Trigger(message != "", message);
    }
}
