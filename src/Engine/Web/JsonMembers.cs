/*
 * Finds by reflection which members of a type take part in JSON, and keeps the result per type for
 * the life of the process. Of is the way in; JsonOutput walks All in its order, and JsonInput uses
 * that same order as a guess before it asks Find. Since all callers share one instance, nothing
 * may change it once it is built.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Quorrin.Engine;

/// <summary>What of a class is read and written, found out once: public fields and properties, those of its base first.</summary>
internal sealed class JsonMembers
{
    private static readonly ConcurrentDictionary<Type, JsonMembers> s_known = new();

    private readonly Dictionary<string, Member> _exact = [];
    private readonly Dictionary<string, Member> _anyCase = new(StringComparer.OrdinalIgnoreCase);

    public readonly List<Member> All = [];

    private JsonMembers(Type type)
    {
        // Pushed from the type up to its base, then taken from the top, so the base comes first.
        var line = new Stack<Type>();
        for (var at = type; at != null && at != typeof(object); at = at.BaseType) line.Push(at);
        foreach (var at in line)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
            foreach (var field in at.GetFields(own)) Add(field, new(field.Name, field.FieldType, field.GetValue, field.SetValue));
            foreach (var property in at.GetProperties(own))
                if (property is { CanRead: true, CanWrite: true } && property.GetIndexParameters().Length == 0)
                    Add(property, new(property.Name, property.PropertyType, property.GetValue, property.SetValue));
        }
    }

    public sealed record Member(string Name, Type Type, Func<object?, object?> Get, Action<object?, object?> Set);

    public static JsonMembers Of(Type type) => s_known.GetOrAdd(type, static type => new JsonMembers(type));

    /// <summary>The exact name counts first, then one that differs in upper and lower case.</summary>
    public Member? Find(string name) => _exact.GetValueOrDefault(name) ?? _anyCase.GetValueOrDefault(name);

    private void Add(MemberInfo info, Member member)
    {
        if (info.GetCustomAttribute<JsonIgnoreAttribute>() != null) return;

        All.Add(member);
        // A derived member replaces one of the same name from its base here, while the line below
        // keeps the first of the names that differ only in case.
        _exact[member.Name] = member;
        _anyCase.TryAdd(member.Name, member);
    }
}
