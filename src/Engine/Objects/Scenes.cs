using System.Reflection;

namespace Quorrin.Engine;

/// <summary>Changes from one scene to the next. The change comes at the start of the next frame, so a loading notice shows first.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Func<Scene>> s_known = [];
    private static readonly SiblingList s_roots = new();
    private static readonly SiblingList s_kept = new();
    private static TaskCompletionSource? s_loaded;
    private static string? s_requested;
    private static bool s_hadFirst;

    /// <summary>A whole scene goes; nobody needs to hear who parted from whom.</summary>
    internal static bool IsUnloading { get; private set; }

    /// <summary>
    /// When the first picture of the scene had been shown, on the unscaled clock. Infinite until then, and before the first scene long ago.
    /// </summary>
    internal static double SeenAt { get; private set; } = double.NegativeInfinity;

    internal static SiblingList ActiveRoots => s_roots;

    internal static IEnumerable<string> Names => s_known.Keys;

    /// <summary>Empty before the first scene.</summary>
    public static string ActiveName { get; private set; } = "";

    /// <summary>With the scene's name, when all its creation hooks have run and before the first frame of anything in it.</summary>
    public static Signal<string> Loaded { get; } = new();

    /// <summary>Once in a run, after the first scene's <see cref="Loaded"/>: the moment to make services that last.</summary>
    public static Signal FirstLoaded { get; } = new();

    public static void Add<T>(string name) where T : Scene, new() => s_known[name] = static () => new T();

    /// <summary>Adds every class that has a <see cref="SceneAttribute"/>.</summary>
    public static void AddAll(Assembly game)
    {
        foreach (var type in game.GetTypes().Where(type => type.IsSubclassOf(typeof(Scene))))
            if (type.GetCustomAttribute<SceneAttribute>() is { } scene) s_known[scene.Name] = () => (Scene)Activator.CreateInstance(type)!;
    }

    public static bool CanLoad(string name) => s_known.ContainsKey(name);

    /// <summary>Asks for a scene. An unknown name is refused with a log line, and the scene stays.</summary>
    public static void Load(string name) => Request(name);

    /// <summary>The same, completed when the scene stands.</summary>
    public static Task LoadAwaitable(string name) => Request(name) ? (s_loaded ??= new()).Task : Task.CompletedTask;

    public static void Reload() => Request(ActiveName);

    /// <summary>The whole tree that an object stands in outlives scene changes from now on.</summary>
    public static void Keep(SceneObject kept)
    {
        var root = kept.Root;
        if (root.MemberOf is not { } siblings || ReferenceEquals(siblings, s_kept)) return;

        siblings.Remove(root);
        s_kept.Add(root);
    }

    /// <summary>The next frame begins with another scene, and takes long.</summary>
    internal static bool IsChanging => s_requested != null;

    internal static void FinishLoad()
    {
        if (double.IsPositiveInfinity(SeenAt)) SeenAt = Time.UnscaledNow;
        if (s_requested is { } name) Change(name);
    }

    /// <summary>Everything goes, kept or not; for the end of the program and of a test.</summary>
    internal static void Clear()
    {
        Empty(s_roots);
        Empty(s_kept);
        s_requested = null;
        s_loaded = null;
        s_hadFirst = false;
        SeenAt = double.NegativeInfinity;
        ActiveName = "";
    }

    private static void Change(string name)
    {
        var finished = s_loaded;
        s_requested = null;
        s_loaded = null;
        Empty(s_roots);
        Statics.EndScene();
        PhysicsLayers.Reset();
        Navigation.Forget();
        ActiveName = name;
        SeenAt = double.PositiveInfinity;
        Time.StartScene();
        try
        {
            Lifecycle.Compose(() => s_known[name]().Build());
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }

        Loaded.Raise(name);
        if (!s_hadFirst)
        {
            s_hadFirst = true;
            FirstLoaded.Raise();
        }

        finished?.TrySetResult();
    }

    private static bool Request(string name)
    {
        if (!CanLoad(name))
        {
            Log.Error(name == ""
                ? "A scene without a name can't be loaded."
                : $"There is no scene '{name}'. These exist: {string.Join(", ", Names.Order())}");
            return false;
        }

        s_requested = name;
        return true;
    }

    // Destroy hooks may make new objects; those go too, before anything of the next scene exists.
    private static void Empty(SiblingList siblings)
    {
        IsUnloading = true;
        for (var rounds = 0; siblings.Members.Count > 0 && rounds < 100; rounds++)
        {
            foreach (var root in siblings.Members.ToArray()) Lifecycle.Destroy(root, sweepLater: true);
            Lifecycle.DestroyPending();
        }

        IsUnloading = false;
    }
}
