using KorvelEngine.Analytics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The way from scene to scene.</summary>
public static class SceneNav
{
    public static void GoTo(string scene) => Scenes.Load(scene);

    /// <summary>Leaves a scene by the player's choice. Those who save or count are notified first.</summary>
    public static void Leave(string scene)
    {
        SceneChangeEvent.Trigger(GetCurrentScene(), scene);
        GoTo(scene);
    }

    public static void RestartLevel() => Scenes.Reload();
    public static string GetCurrentScene() => Scenes.ActiveName;
    public static bool DoSceneExist(string scene) => Scenes.CanLoad(scene);
}
