using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Runs the saved game in a scene: its clock, its pauses, its music, and the end of it.</summary>
public partial class TheGame : Script
{
    private const float DeathSeconds = 2f;
    private const float SecondsPerHour = 3600f;

    public bool paused_by_player;
    public bool paused_by_script;

    /// <summary>Seconds since the first player died.</summary>
    public float death_timer;

    public float speed_multiplier = 1f;

    /// <summary>Game hours for each real hour.</summary>
    public float game_speed = 1f;

    /// <summary>Game hours for each second.</summary>
    public float game_speed_per_sec = 0.002f;

    /// <summary>With whether the game stands still now.</summary>
    public Signal<bool> onPause { get; } = new();

    /// <summary>The player is dead and stays so.</summary>
    public Signal onGameOver { get; } = new();

    private static TheGame? s_instance;

    /// <summary>The one that was made last; null before the first.</summary>
    public static TheGame? Get() => s_instance;

    /// <summary>Searches the scene when there is none yet.</summary>
    public static TheGame? Find()
    {
        if (s_instance == null) s_instance = Quorrin.Engine.Find.First<TheGame>();
        return s_instance;
    }

    /// <summary>False in a scene without a game.</summary>
    public static bool IsPausedNow() => s_instance != null && s_instance.IsPaused();

    /// <summary>The game hours that pass in this frame: none during a pause.</summary>
    public static float HoursThisFrame() => s_instance == null || s_instance.IsPaused() ? 0 : s_instance.game_speed_per_sec * Time.Delta;

    /// <summary>The interface for fingers instead of mouse and keyboard.</summary>
    public static bool IsMobile() => App.IsMobile;

    // Menus and the map editor are no places of the saved game: nothing of it stands there, and the time there is no play.
    private static bool IsPlace => !TheGameplay.Get().isMenuScene && !TheGameplay.Get().isMapEditorScene;

    protected override void OnCreate()
    {
        s_instance = this;

        // What waits by the clock asks for it in its first frame.
        FollowClock(PlayerData.LoadLast());
    }

    protected override void OnFirstFrame()
    {
        if (!TheGameplay.Get().isNPCServer)
            StartRoutine(() => Playlist.KeepPlaying(GameData.Get().music_playlist, () => Enabled && !IsPaused()));
        if (IsPlace) RestoreScene();
        else onCurtainRise.Raise();
    }

    protected override void OnFrame()
    {
        if (IsPaused()) return;

        CheckGameOver();
        game_speed = speed_multiplier * GameData.Get().game_time_mult;
        game_speed_per_sec = game_speed / SecondsPerHour;

        var game = PlayerData.LoadLast();
        FollowClock(game);
        if (IsPlace) game.play_time += Time.Delta;
        UpdateDurability(game);
    }

    /// <summary>Waits for so many seconds of play: a pause does not count.</summary>
    public static Waiting Played(float seconds)
    {
        // Sums of frame times are never quite round.
        var end = Time.Now + seconds - 5e-7;
        return Wait.Until(() =>
        {
            if (IsPausedNow()) end += Time.Delta;
            return Time.Now >= end;
        });
    }

    public bool IsPaused() => paused_by_player || paused_by_script;
    public bool IsPausedByPlayer() => paused_by_player;
    public bool IsPausedByScript() => paused_by_script;

    public void Pause() => SetPaused(ref paused_by_player, true);
    public void Unpause() => SetPaused(ref paused_by_player, false);
    public void PauseScripts() => SetPaused(ref paused_by_script, true);
    public void UnpauseScripts() => SetPaused(ref paused_by_script, false);

    private void SetPaused(ref bool source, bool paused)
    {
        source = paused;
        onPause.Raise(IsPaused());
    }

    public bool IsNight() => PlayerData.LoadLast().day_time is >= 18f or < 6f;

    public bool IsWeather(WeatherEffect effect)
    {
        var weather = WeatherSystem.Get();
        return weather != null && weather.HasWeatherEffect(effect);
    }

    public void SetGameSpeedMultiplier(float mult) => speed_multiplier = mult;
    public float GetGameTimeSpeed() => game_speed;
    public float GetGameTimeSpeedPerSec() => game_speed_per_sec;

    private void CheckGameOver()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null || !player.IsDead()) return;

        if (death_timer == 0) PlayerData.LoadLast().ReviveInFile(player.player_id);
        death_timer += Time.Delta;
        if (death_timer <= DeathSeconds) return;

        Enabled = false;
        onGameOver.Raise();
    }

    // The day in the game is the day outside. Dates that passed since the last frame count, also between two runs.
    private static void FollowClock(PlayerData game)
    {
        var now = Time.Local;
        var passed = game.currentTime == default ? 0 : (now.Date - game.currentTime.Date).Days;
        if (passed > 0 && game.GetCustomInt(DayCountedKey) == DateOnly.FromDateTime(game.currentTime).DayNumber) passed--;
        game.day += Math.Max(0, passed);

        game.currentTime = now;
        game.day_time = now.Hour + now.Minute / 60f;
    }
}
