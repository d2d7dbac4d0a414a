using Quorrin.Engine;

namespace KorvelEngine;

// From scene to scene, from day to day, and from one saved game to another.
public partial class TheGame
{
    private const float CurtainSeconds = 1f;

    // The date on which the game went on to the next day before midnight did.
    private const string DayCountedKey = "day_counted";

    /// <summary>On the way to another scene or day; until it ends, nobody sets out again.</summary>
    public bool scene_transition;

    /// <summary>With the name of the save, just before it is written.</summary>
    public Signal<string> beforeSave { get; } = new();

    /// <summary>With the game hours that were slept away.</summary>
    public Signal<float> onSkipTime { get; } = new();

    public static Signal afterLoad { get; } = LastingSignal();
    public static Signal afterNewGame { get; } = LastingSignal();

    /// <summary>With the name of the next scene.</summary>
    public static Signal<string> beforeChangeScene { get; } = new();

    /// <summary>The picture is to turn black: the scene or the day ends.</summary>
    public static Signal onCurtainFall { get; } = LastingSignal();

    /// <summary>The picture is to brighten out of black: the scene begins.</summary>
    public static Signal onCurtainRise { get; } = LastingSignal();

    static TheGame() => Statics.OnReset(beforeChangeScene.Clear);

    private static Signal LastingSignal()
    {
        var signal = new Signal();
        Statics.OnReset(signal.Clear);
        return signal;
    }

    /// <summary>Changes the scene behind a black picture.</summary>
    public void TransitionToScene(string scene, int entry_index)
    {
        if (scene_transition) return;
        if (!SceneNav.DoSceneExist(scene))
        {
            Log.Info($"Scene don't exist: {scene}");
            return;
        }

        FadeOutAndLeave(() => GoToScene(scene, entry_index));
    }

    /// <summary>Changes the scene at once. Players come in at the exit with that number.</summary>
    public static void GoToScene(string scene, int entry_index)
    {
        if (string.IsNullOrEmpty(scene)) return;

        if (PlayerData.Get() is { } game)
        {
            game.current_scene = scene;
            game.current_entry_index = entry_index;
        }
        beforeChangeScene.Raise(scene);
        SceneNav.GoTo(scene);
    }

    /// <summary>Ends the day behind a black picture.</summary>
    public void TransitionToNextDay()
    {
        if (!scene_transition) FadeOutAndLeave(GoToNextDay);
    }

    public void GoToNextDay()
    {
        var game = PlayerData.LoadLast();
        var start = GameData.Get().start_day_time;
        var skipped = start - game.day_time;
        if (skipped < 0)
        {
            game.day++;
            game.SetCustomInt(DayCountedKey, DateOnly.FromDateTime(game.currentTime).DayNumber);
            skipped += 24f;
        }

        game.day_time = start;
        game.new_day = true;
        onSkipTime.Raise(skipped);
        Save();
        SpawnPoint.StayHere();
        SceneNav.RestartLevel();
    }

    private void FadeOutAndLeave(Action leave)
    {
        scene_transition = true;
        onCurtainFall.Raise();
        Delay(CurtainSeconds, leave);
    }

    public bool Save() => Save(PlayerData.LoadLast().filename);

    /// <summary>False when the name is no good or the disk refuses; <see cref="SaveSystem.SaveFailed"/> tells the player why.</summary>
    public bool Save(string filename, bool inBackground = false)
    {
        if (!SaveSystem.IsValidFilename(filename)) return false;

        var game = PlayerData.LoadLast();
        if (IsPlace) SpawnPoint.Save(game, SavedPlayers);
        beforeSave.Raise(filename);
        return PlayerData.Save(filename, game, inBackground);
    }

    public static bool Load() => Load(PlayerData.GetLastSave());

    /// <summary>Goes on with a saved game where it was saved.</summary>
    public static bool Load(string filename)
    {
        if (!SaveSystem.IsValidFilename(filename)) return false;

        PlayerData.Unload();
        var game = PlayerData.AutoLoad(filename);
        SpawnPoint.UseSavedPlace(game);
        afterLoad.Raise();

        // A new game, or one from a scene that is no more, begins where the player is.
        if (SceneNav.DoSceneExist(game.current_scene)) SceneNav.GoTo(game.current_scene);
        else SceneNav.RestartLevel();
        return true;
    }

    public static bool NewGame() => NewGame(PlayerData.GetLastSave(), SceneNav.GetCurrentScene());

    public static bool NewGame(string filename, string scene)
    {
        if (!SaveSystem.IsValidFilename(filename)) return false;

        SpawnPoint.UseEntrance();
        PlayerData.NewGame(filename);
        afterNewGame.Raise();
        SceneNav.GoTo(scene);
        return true;
    }

    public static void DeleteGame(string filename) => PlayerData.Delete(filename);
}
