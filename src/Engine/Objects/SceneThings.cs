using System.Diagnostics.CodeAnalysis;

namespace Quorrin.Engine;

/// <summary>Tests of scene objects and components that also work on null.</summary>
public static class SceneThings
{
    /// <summary>
    /// The null test that gives a name: <c>if (Get&lt;Body&gt;().IsAlive(out var body))</c>. False for what was destroyed.
    /// </summary>
    public static bool IsAlive<T>([NotNullWhen(true)] this T? thing, [NotNullWhen(true)] out T? alive) where T : SceneThing
    {
        alive = thing == null ? null : thing;
        return alive != null;
    }
}
