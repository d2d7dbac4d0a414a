namespace Quorrin.Engine;

/// <summary>
/// Everything that is drawn and heard, by its path: <c>Assets.Get&lt;Sound&gt;("sounds/splash.wav")</c>. A bundle that is added later
/// covers the earlier ones file by file, so that art made by people can replace ours. Main thread only.
/// </summary>
public static class Assets
{
    private static readonly List<Bundle> s_bundles = [];
    private static readonly HashSet<string> s_missing = [];

    static Assets() => Statics.OnReset(() =>
    {
        foreach (var bundle in s_bundles) bundle.Dispose();
        s_bundles.Clear();
        s_missing.Clear();
    });

    public static void Add(Bundle bundle) => s_bundles.Add(bundle);

    /// <summary>Also unloads what was loaded from it.</summary>
    public static void Remove(Bundle bundle)
    {
        if (s_bundles.Remove(bundle)) bundle.Dispose();
    }

    public static bool Has(string path)
    {
        foreach (var bundle in s_bundles)
            if (bundle.Has(path)) return true;

        return false;
    }

    /// <summary>The same thing at every call. A missing or damaged one is null and logged once; the game goes on without it.</summary>
    public static T? Get<T>(string path) where T : class
    {
        for (var i = s_bundles.Count - 1; i >= 0; i--)
        {
            if (!s_bundles[i].Has(path) || s_missing.Contains(path)) continue;
            try
            {
                return s_bundles[i].Load<T>(path);
            }
            catch (InvalidDataException error)
            {
                NoteMissing(path, error.Message);
                return null;
            }
        }

        NoteMissing(path, $"No bundle has '{path}'.");
        return null;
    }

    /// <summary>Reads a long sound on another thread and does not keep it. A missing or damaged one is null and logged once.</summary>
    public static Task<Sound?> ReadSound(string path)
    {
        var bundle = s_bundles.FindLast(bundle => bundle.Has(path));
        if (bundle == null || s_missing.Contains(path)) return Task.FromResult(Get<Sound>(path));

        return Task.Run(() =>
        {
            try
            {
                return bundle.Read(path) is { } file ? Sound.Read(path, file) : null;
            }
            catch (InvalidDataException error)
            {
                MainThread.Run(() => NoteMissing(path, error.Message));
                return null;
            }
        });
    }

    /// <summary>Reads files on other threads, so that asking for them later costs no frame. Missing ones are passed over.</summary>
    public static Task Preload<T>(IEnumerable<string> paths) where T : class =>
        Task.WhenAll(paths.Select(path => s_bundles.FindLast(bundle => bundle.Has(path))?.Preload<T>(path) ?? Task.CompletedTask));

    /// <summary>The paths of all files below a folder, each once, in alphabetical order.</summary>
    public static List<string> List(string folder) =>
    [
        .. s_bundles.SelectMany(static bundle => bundle.Files)
            .Where(path => path.StartsWith($"{folder}/", StringComparison.OrdinalIgnoreCase))
            .Distinct(StringComparer.OrdinalIgnoreCase)
            .Order(StringComparer.Ordinal),
    ];

    private static void NoteMissing(string path, string message)
    {
        if (s_missing.Add(path)) Log.Error(message);
    }
}
