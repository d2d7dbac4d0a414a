using Combat;
using Combat.Addons;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Reports the start and the end of the local player's match to the master server, and opens the window with the result.</summary>
public class BattleRoyaleAnalytics : Script
{
    // The last blow is seen before a window covers it.
    private const float LastLookSeconds = 1.4f;

    private DateTime _startTime;
    private Fighter? _player;
    private CustomGUIManager _guiManager = null!;
    private int? _pointsBefore;
    private bool _hasEnded;

    /// <summary>1 for the winner; known when the match has ended.</summary>
    public int Place { get; private set; }

    /// <summary>What the balance has gained in this match; null when the master server did not answer.</summary>
    public int? WonPoints { get; private set; }

    protected override void OnCreate()
    {
        _startTime = DateTime.UtcNow;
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
        StartRoutine(ReportStart);
    }

    private static async Task<int?> FetchBalance() => (await SingletonMasterClient.GetUserWonPoints()).Result?.wonPoint;

    // The client has logged a failure already, and the match goes on without.
    private async Task ReportStart()
    {
        if (await SingletonMasterClient.StartNewOfflineBattleRoyaleGame() == null) _pointsBefore = await FetchBalance();
    }

    private void End(bool isWinner)
    {
        if (_hasEnded) return;

        _hasEnded = true;
        Place = 1 + Fighter.All.Count(other => other != _player && !other.IsDead);
        StartRoutine(() => ShowResult(isWinner, ReportEnd(isWinner)));
    }

    private async Task<Exception?> ReportEnd(bool isWinner)
    {
        var minutes = (float)(DateTime.UtcNow - _startTime).TotalMinutes;
        var error = await SingletonMasterClient.EndOfflineBattleRoyaleGame(new() { timePlayed = minutes, isWinner = isWinner });
        if (error == null) WonPoints = await FetchBalance() - _pointsBefore;
        return error;
    }

    private async Task ShowResult(bool isWinner, Task<Exception?> report)
    {
        var frame = _guiManager.UIFrame;
        while (frame.CurrentWindow.IsAlive(out var open)) open.Close();
        frame.HideAllPanels();
        GameSounds.Play(isWinner ? "battle_victory" : "battle_defeat");
        await Wait.UnscaledSeconds(LastLookSeconds);

        frame.OpenWindow(nameof(UIPopupWindowLoading));
        var error = await report;
        frame.CloseWindow(nameof(UIPopupWindowLoading));
        frame.OpenWindow(isWinner ? nameof(UIPopupWindowVictory) : nameof(UIPopupWindowDeath));

        var message = error == null ? "" : MasterServerError.Explain(error);
        if (isWinner) UIVictoryEvent.Trigger(error != null, message);
        else UIDeathEvent.Trigger(error != null, message);
    }
}
