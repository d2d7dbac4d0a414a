using Quorrin.Engine;

namespace KorvelEngine.Analytics;

/// <summary>Somebody is about to go from one scene to another.</summary>
public record struct SceneChangeEvent(string OldSceneName, string NewSceneName)
{
    /// <summary>The last one.</summary>
    public static SceneChangeEvent e;

    public static void Trigger(string oldSceneName, string newSceneName)
    {
        e = new(oldSceneName, newSceneName);
        EventBus.Raise(e);
    }
}

/// <summary>Counts which scenes players leave and enter.</summary>
public class AdvancedAnalytics : Script
{
    private const string LevelName = "level_name";

    private volatile bool initFinished;

    protected override void OnCreate() => EventBus.Listen<SceneChangeEvent>(this, Note);

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        if (await PlatformServices.Analytics.Start()) initFinished = true;
        else Log.Error("Scene changes are not counted: the analytics service can't be used.", this);
    });

    private void Note(SceneChangeEvent change)
    {
        if (!initFinished) return;

        PlatformServices.Analytics.Note("level_end", LevelName, change.OldSceneName);
        PlatformServices.Analytics.Note("level_start", LevelName, change.NewSceneName);
    }
}
