/*
 * Passes scene changes from whoever calls SceneChangeEvent.Trigger over the event bus to the
 * analytics service, as the end of one level and the start of the next. The service is started on
 * the first frame; changes before it is ready, or after it failed to start, are not counted.
 */
using Quorrin.Engine;

namespace KorvelEngine.Analytics;

/// <summary>Somebody is about to go from one scene to another.</summary>
public record struct SceneChangeEvent(string OldSceneName, string NewSceneName)
{
    /// <summary>The last one.</summary>
    public static SceneChangeEvent e;

    public static void Trigger(string oldSceneName, string newSceneName)
    {
        // Stored before it is raised, so that listeners who read e see this change.
        e = new(oldSceneName, newSceneName);
        EventBus.Raise(e);
    }
}

/// <summary>Counts which scenes players leave and enter.</summary>
public class AdvancedAnalytics : Script
{
    private const string LevelName = "level_name";

    private IAnalytics _app = null!;
    private bool _initFinished;

    protected override void OnCreate() => EventBus.Listen<SceneChangeEvent>(this, LogSceneChange);

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        _app = PlatformServices.Analytics;
        _initFinished = await _app.Start();
        if (!_initFinished) Log.Error("Scene changes are not counted: the analytics service can't be used.", this);
    });

    private void LogSceneChange(SceneChangeEvent change)
    {
        if (!_initFinished) return;

        _app.Note("level_end", LevelName, change.OldSceneName);
        _app.Note("level_start", LevelName, change.NewSceneName);
    }
}
