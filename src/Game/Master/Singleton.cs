using System.Reflection;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// The base of services that last for the whole run. There is one of each class, on a shared object that outlives scenes. Another instance
/// that a scene brings along hands over its settings and is destroyed.
/// </summary>
public abstract class Singleton : Script
{
    private static readonly Type[] s_services = [typeof(SingletonMasterClient), typeof(SingletonMasterServer), typeof(SingletonNetwork)];
    private static readonly Dictionary<Type, Singleton> s_instances = Statics.Map<Type, Singleton>();
    private static readonly Lock s_lock = new();

    private bool _isRegistered;

    /// <summary>Starts the services in their order, right after the first scene has loaded, so that every scene finds them.</summary>
    public static void Initialize()
    {
        foreach (var service in s_services) Get(service);
    }

    /// <summary>
    /// The one instance; made on the main thread when it is first asked for, and from then on there for every thread. What stands beside a
    /// service is found through its object.
    /// </summary>
    public static new T Get<T>() where T : Singleton => (T)Get(typeof(T));

    /// <inheritdoc cref="Get{T}"/>
    public static Singleton Get(Type type)
    {
        ValidateType(type);
        var known = FindKept(type);
        if (known != null) return known;

        var found = Find.All<Singleton>(inactiveToo: true).FindAll(type.IsInstanceOfType);
        foreach (var singleton in found) singleton.RegisterInstance();
        return found.Count == 0 ? Create(type) : GetKept(type);
    }

    /// <summary>Whether a class is another one or derives from it. Of generic classes only the definition counts.</summary>
    public static bool IsDerived(Type parent, Type type)
    {
        static Type Plain(Type type) => type.IsGenericType ? type.GetGenericTypeDefinition() : type;
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
            if (Plain(at) == Plain(parent)) return true;
        return false;
    }

    protected override void OnCreate() => RegisterInstance();

    /// <summary>Called once, when this has become the instance of its class.</summary>
    protected virtual void OnAwake() { }

    /// <summary>After the settings of another one, which is about to go, were taken over.</summary>
    protected virtual void OnReload(Singleton singleton) { }

    private static void ValidateType(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        if (!type.IsClass) throw new ArgumentException("Provided type is not a class", nameof(type));
        if (type.IsAbstract) throw new ArgumentException("Provided type is abstract", nameof(type));
        if (!IsDerived(typeof(Singleton), type)) throw new ArgumentException("Provided type is not a singleton", nameof(type));
    }

    private static Singleton? FindKept(Type type)
    {
        lock (s_lock) return s_instances.TryGetValue(type, out var kept) && kept != null ? kept : null;
    }

    private static Singleton GetKept(Type type)
    {
        var kept = FindKept(type);
        return kept != null ? kept : throw new InvalidOperationException("Failed to create the singleton");
    }

    private static Singleton Create(Type type)
    {
        var created = (Singleton)CreateSingletonObject().Add(type);
        // While a scene is being built its creation hooks wait, but whoever asks for a service needs it now.
        created.RegisterInstance();
        return GetKept(type);
    }

    private static SceneObject CreateSingletonObject()
    {
        var home = Find.All<Singleton>(inactiveToo: true).Find(singleton => !IsMixed(singleton.Object));
        return home != null ? home.Object : new SceneObject("Singletons");
    }

    /// <summary>Other things live there too, and they should not outlive their scene.</summary>
    private static bool IsMixed(SceneObject home) => home.GetAllBelow<Component>().Exists(component => component is not Singleton);

    private void RegisterInstance()
    {
        if (_isRegistered) return;

        var isMixed = IsMixed(Object);
        var kept = FindKept(GetType());
        if (kept == null && !isMixed)
        {
            Keep();
            return;
        }

        if (kept == null) kept = Create(GetType());
        kept.TakeOver(this);
        if (isMixed) DestroyNow();
        else Object.DestroyNow();
    }

    private void Keep()
    {
        lock (s_lock) s_instances[GetType()] = this;
        _isRegistered = true;
        Object.SetParent(null);
        Scenes.Keep(Object);
        OnAwake();
    }

    private void TakeOver(Singleton other)
    {
        foreach (var setting in GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            if (setting.GetValue(other) is { } value) setting.SetValue(this, value);
        OnReload(other);
    }
}
