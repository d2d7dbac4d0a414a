using Corvane.Addon;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace Corvane.Scene.Components.Addons;

/// <summary>A networked component of which a scene has one, found from anywhere and made when it is missing.</summary>
public abstract class SingletonNetworkComponentPro<T> : NetworkComponentPro where T : SingletonNetworkComponentPro<T>, new()
{
    public static bool HasInstance => OneOfScene<T>.Current != null;

    /// <summary>Null when the scene has none.</summary>
    public static T? TryGetInstance() => HasInstance ? OneOfScene<T>.Current : null;

    /// <summary>The last one that was made, without looking for another or making one.</summary>
    public static T? Current => OneOfScene<T>.Current;

    public static T Instance => OneOfScene<T>.FindOrMake();

    protected override void OnCreate()
    {
        base.OnCreate();
        InitializeSingleton();
    }

    /// <summary>The latest one wins; earlier ones stay alive.</summary>
    protected virtual void InitializeSingleton() => OneOfScene<T>.Current = (T)this;
}

/// <inheritdoc cref="SingletonNetworkComponentPro{T}"/>
public abstract class SingletonNetworkComponent<T> : NetworkComponent where T : SingletonNetworkComponent<T>, new()
{
    /// <inheritdoc cref="SingletonNetworkComponentPro{T}.HasInstance"/>
    public static bool HasInstance => OneOfScene<T>.Current != null;

    /// <inheritdoc cref="SingletonNetworkComponentPro{T}.TryGetInstance"/>
    public static T? TryGetInstance() => HasInstance ? OneOfScene<T>.Current : null;

    /// <summary>The last one that was made, without looking for another or making one.</summary>
    public static T? Current => OneOfScene<T>.Current;

    public static T Instance => OneOfScene<T>.FindOrMake();

    protected override void OnCreate() => InitializeSingleton();

    /// <inheritdoc cref="SingletonNetworkComponentPro{T}.InitializeSingleton"/>
    protected virtual void InitializeSingleton() => OneOfScene<T>.Current = (T)this;
}

/// <summary>The latest component of a class that was made.</summary>
internal static class OneOfScene<T> where T : Component, new()
{
    static OneOfScene() => Statics.OnSceneEnd(static () => Current = Current.IsAlive(out var kept) ? kept : null);

    public static T? Current { get; set; }

    public static T FindOrMake()
    {
        if (Current == null) Current = Find.First<T>();
        if (Current == null) Current = new SceneObject($"{typeof(T).Name}_AutoCreated").Add<T>();
        return Current;
    }
}
