using System.Reflection;
using Quorrin.Engine;

namespace Quorrin.Tests;

/// <summary>Finds what keeps a finished scene in memory: the way from a static field to a destroyed thing.</summary>
public static class Leftovers
{
    private const BindingFlags Own =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static;

    private static readonly FieldInfo s_kept = typeof(Scenes).GetField("s_kept", Own)!;
    private static readonly FieldInfo s_memberOf = typeof(SceneObject).GetField("MemberOf", Own)!;

    /// <summary>One line for each static field that leads to something destroyed, like "Focus.s_reachable > _items > Button".</summary>
    /// <param name="assemblies">Whose static fields to begin with. This also initialises classes that nothing has used yet.</param>
    public static List<string> Find(params Assembly[] assemblies)
    {
        var found = new List<string>();
        foreach (var type in assemblies.SelectMany(assembly => assembly.GetTypes()).Where(type => !type.ContainsGenericParameters))
            foreach (var field in type.GetFields(Own).Where(field => field is { IsStatic: true, IsLiteral: false }))
                if (!field.FieldType.IsPrimitive && FindWay(field.GetValue(null)) is { } way) found.Add($"{type.Name}.{field.Name}{way}");

        return found;
    }

    private static bool IsKept(SceneThing thing) =>
        (thing as SceneObject ?? (thing as Component)?.Object) is { } holder && s_memberOf.GetValue(holder.Root) == s_kept.GetValue(null);

    private static string? FindWay(object? root)
    {
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var waiting = new Queue<(object Thing, string Way)>();
        Visit(root, "");
        while (waiting.TryDequeue(out var next))
        {
            if (next.Thing is SceneThing { IsDestroyed: true }) return $"{next.Way} > {next.Thing.GetType().Name}";
            if (next.Thing is SceneThing living && !IsKept(living)) continue;   // its own scene is still there

            if (next.Thing is Array items)
                foreach (var item in items) Visit(item, next.Way);
            else
                for (var type = next.Thing.GetType(); type != null; type = type.BaseType)
                    foreach (var field in type.GetFields(Own).Where(field => !field.IsStatic && !field.FieldType.IsPointer))
                        Visit(field.GetValue(next.Thing), $"{next.Way} > {field.Name}");
        }
        return null;

        void Visit(object? thing, string way)
        {
            if (thing is null or string or Type or Assembly or MemberInfo or WeakReference or Thread || thing.GetType().IsPrimitive) return;
            if (thing is Array { Length: > 0 } array && array.GetType().GetElementType()!.IsPrimitive) return;
            if (thing.GetType().Name.StartsWith("WeakReference", StringComparison.Ordinal)) return;

            // Connections remember who used them last.
            if (thing.GetType().Namespace?.StartsWith("System.Net", StringComparison.Ordinal) == true) return;
            if (thing.GetType().IsValueType || seen.Add(thing)) waiting.Enqueue((thing, way));
        }
    }
}
