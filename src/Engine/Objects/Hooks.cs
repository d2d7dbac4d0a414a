using System.Reflection;

namespace Quorrin.Engine;

/// <summary>The hooks that a component class overrides. It costs nothing for those it lacks.</summary>
[Flags]
internal enum Hooks
{
    None = 0,
    FirstFrame = 1 << 0,
    Frame = 1 << 1,
    PhysicsStep = 1 << 2,
    LateFrame = 1 << 3,
    Contact = 1 << 4,
    Trigger = 1 << 5,
    AppPause = 1 << 6,
    AppFocus = 1 << 7,
    Quit = 1 << 8,
}

/// <summary>Lower numbers get their first-frame, frame, step and late hooks earlier. Without it the number is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HookOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>What the engine knows about a component class, found out once.</summary>
internal sealed class ComponentClass
{
    private static readonly Dictionary<Type, ComponentClass> s_classes = [];
    private static readonly List<ComponentClass> s_all = [];

    public readonly Type Type;
    public readonly Hooks Hooks;
    public readonly int Order;

    /// <summary>Every component of exactly this class on any object of a scene, with gaps where one has gone.</summary>
    public readonly GapList<Component> Live = new((component, index) => component.ClassIndex = index);

    private readonly FieldInfo[] _singletons;

    private ComponentClass(Type type)
    {
        Type = type;
        Order = type.GetCustomAttribute<HookOrderAttribute>(inherit: true)?.Order ?? 0;
        Hooks = Find(type);
        _singletons = [.. FindSingletons(type)];
    }

    public static IReadOnlyList<ComponentClass> All => s_all;

    /// <summary>
    /// Sets static fields like <c>s_instance</c> to null where they hold a destroyed component, and through it its scene.
    /// </summary>
    public static void ForgetDestroyed()
    {
        lock (s_classes)
        {
            foreach (var field in s_all.SelectMany(static one => one._singletons).ToList())
                if (field.GetValue(null) is Component { IsDestroyed: true }) field.SetValue(null, null);
        }
    }

    public static ComponentClass Of(Type type)
    {
        lock (s_classes)
        {
            if (s_classes.TryGetValue(type, out var known)) return known;

            known = new ComponentClass(type);
            s_classes.Add(type, known);
            s_all.Add(known);
            return known;
        }
    }

    private static IEnumerable<FieldInfo> FindSingletons(Type type)
    {
        const BindingFlags OwnStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var at = type; at != null; at = at.BaseType)
            foreach (var field in at.GetFields(OwnStatic))
                if (!field.IsInitOnly && field.FieldType.IsAssignableTo(typeof(Component))) yield return field;
    }

    private static Hooks Find(Type type)
    {
        var hooks = Hooks.None;
        foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public))
            if (method.DeclaringType != typeof(Component) && method.GetBaseDefinition().DeclaringType == typeof(Component))
                hooks |= HookOf(method.Name);
        return hooks;
    }

    private static Hooks HookOf(string method) => method switch
    {
        nameof(Component.OnFirstFrame) => Hooks.FirstFrame,
        nameof(Component.OnFrame) => Hooks.Frame,
        nameof(Component.OnPhysicsStep) => Hooks.PhysicsStep,
        nameof(Component.OnLateFrame) => Hooks.LateFrame,
        nameof(Component.OnContactBegin) or nameof(Component.OnContactStay) or nameof(Component.OnContactEnd) => Hooks.Contact,
        nameof(Component.OnTriggerBegin) or nameof(Component.OnTriggerStay) or nameof(Component.OnTriggerEnd) => Hooks.Trigger,
        nameof(Component.OnAppPause) => Hooks.AppPause,
        nameof(Component.OnAppFocus) => Hooks.AppFocus,
        nameof(Component.OnQuit) => Hooks.Quit,
        _ => Hooks.None,
    };

    /// <summary>The known classes that are, derive from or implement <typeparamref name="T"/>.</summary>
    public static class Matching<T>
    {
        private static readonly List<ComponentClass> s_found = [];
        private static int s_seen;

        public static List<ComponentClass> Get()
        {
            for (; s_seen < s_all.Count; s_seen++)
                if (typeof(T).IsAssignableFrom(s_all[s_seen].Type)) s_found.Add(s_all[s_seen]);
            return s_found;
        }
    }
}
