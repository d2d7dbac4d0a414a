using Quorrin.Engine;

namespace Combat;

/// <summary>A script of which a scene has at most one.</summary>
public abstract class SceneSingleton<T> : Script where T : SceneSingleton<T>
{
    private static T? s_instance;

    /// <summary>Null when the scene has none. Found also before its own creation hook has run.</summary>
    public static T? Instance => s_instance != null ? s_instance : s_instance = Find.First<T>();

    protected override void OnCreate() => s_instance = (T)this;

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_instance, this)) s_instance = null;
    }
}
