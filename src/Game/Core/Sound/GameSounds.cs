using System.Collections.Concurrent;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The workshop's sounds and tracks by the names that stand in content files.</summary>
public static class GameSounds
{
    // Ticks and steps ask many times a second.
    private static readonly ConcurrentDictionary<string, string> s_paths = [];

    public static bool Has(string name) => name != "" && Assets.Has(PathOf(name));

    /// <summary>Null without a name, and for what no bundle has; that is silence.</summary>
    public static Sound? Get(string name) => Has(name) ? Assets.Get<Sound>(PathOf(name)) : null;

    /// <inheritdoc cref="Assets.Preload{T}"/>
    public static Task Preload(IEnumerable<string> names) => Assets.Preload<Sound>(names.Select(PathOf));

    public static bool HasTrack(string name) => Assets.Has(TrackPathOf(name));

    /// <summary>Music is too large to read between two frames, and to keep.</summary>
    public static Task<Sound?> ReadTrack(string name) => Assets.ReadSound(TrackPathOf(name));

    public static void Click() => Play("click");

    /// <summary>Needs no <see cref="TheAudio"/> and outlasts the scene: buttons stand everywhere, and some of them end it.</summary>
    public static void Play(string name) => Speaker.Play(Get(name), PlayerData.Get()?.sfx_volume ?? 1f);

    private static string TrackPathOf(string name) => Assets.Has($"{name}.ogg") ? $"{name}.ogg" : PathOf(name);

    private static string PathOf(string name) => s_paths.GetOrAdd(name, static name => $"{name}.wav");
}
