using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The object below which a scene's networked services stand, so that the rest of the game finds them.</summary>
public class NetcodeComponentManager : Component
{
    static NetcodeComponentManager() => Statics.OnReset(static () => Instance = null);

    public static NetcodeComponentManager? Instance { get; private set; }

    /// <summary>Null when the scene has none.</summary>
    public static T? GetNetcodeComponent<T>() where T : class
    {
        // Whoever stands above the manager in the scene asks before its creation hook.
        var manager = Instance != null ? Instance : Find.First<NetcodeComponentManager>();
        return manager != null ? manager.GetBelow<T>() : null;
    }

    protected override void OnCreate() => Instance = this;
}
