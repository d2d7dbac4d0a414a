using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The way from scene to scene.</summary>
public static class SceneNav
{
    public static void GoTo(string scene) => Scenes.Load(scene);
    public static void RestartLevel() => Scenes.Reload();
    public static string GetCurrentScene() => Scenes.ActiveName;
    public static bool DoSceneExist(string scene) => Scenes.CanLoad(scene);
}
