/*
 * Turns GetBelow into a test that can stand in a condition: the result is true exactly when found
 * is not null, and the overload for a component starts at the object that holds it.
 */
using System.Diagnostics.CodeAnalysis;
using Quorrin.Engine;

namespace KorvelEngine.Extensions;

/// <summary>Searches on and below an object that say whether they found something.</summary>
public static class ComponentExtensions
{
    public static bool TryGetComponentInChildren<T>(this SceneObject holder, [NotNullWhen(true)] out T? found, bool includeInactive = false)
        where T : class => (found = holder.GetBelow<T>(includeInactive)) != null;

    public static bool TryGetComponentInChildren<T>(
        this Component component, [NotNullWhen(true)] out T? found, bool includeInactive = false)
        where T : class => component.Object.TryGetComponentInChildren(out found, includeInactive);
}
