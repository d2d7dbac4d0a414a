using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The workshop's sounds and tracks by the names that stand in content files.</summary>
public static class GameSounds
{
    public static bool Has(string name) => name != "" && Assets.Has(PathOf(name));

    /// <summary>Null without a name, and for what no bundle has; that is silence.</summary>
    public static Sound? Get(string name) => Has(name) ? Assets.Get<Sound>(PathOf(name)) : null;

    private static string PathOf(string name) => $"{name}.wav";
}
