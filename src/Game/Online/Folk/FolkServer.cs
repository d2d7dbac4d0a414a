using System.Diagnostics;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The process that moves the island folk: it runs slowly and with low priority, and ends when it leaves the island.</summary>
public static class FolkServer
{
    /// <summary>Makes the game the process that moves them.</summary>
    public const string Option = "--npc-server";

    private const int FramesPerSecond = 20;

    public static bool IsWanted => App.HasArgument(Option);

    public static void Begin()
    {
        App.FramesPerSecond = FramesPerSecond;
        using var own = Process.GetCurrentProcess();
        own.PriorityClass = ProcessPriorityClass.BelowNormal;

        // Whatever sends a player home from the island ends this process, and the master server starts a new one.
        var wasOnIsland = false;
        Scenes.Loaded.Add(scene =>
        {
            if (wasOnIsland) App.Quit();
            wasOnIsland = scene == SceneNameConfig.METAVERSE_SCENE;
        });
    }
}
