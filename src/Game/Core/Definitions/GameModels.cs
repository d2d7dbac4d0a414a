using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>The workshop's models by the names that stand in content files.</summary>
public static class GameModels
{
    /// <summary>The bundle that the build packs beside the program: every model, picture and sound.</summary>
    public static string WorksFile => Path.Combine(AppContext.BaseDirectory, "works.zip");

    public static void OpenWorks() => Assets.Add(Bundle.Open(WorksFile));

    public static bool Has(string name) => name != "" && Assets.Has(PathOf(name));

    /// <summary>Null without a name; null and logged once for what nobody made.</summary>
    public static Model? Get(string name) => name == "" ? null : Assets.Get<Model>(PathOf(name));

    /// <inheritdoc cref="Assets.Preload{T}"/>
    public static Task Preload(IEnumerable<string> names) => Assets.Preload<Model>(names.Select(PathOf));

    /// <summary>The names of all models, by the family that made them.</summary>
    public static Dictionary<string, string[]> GetFamilies() => Assets.Get<Dictionary<string, string[]>>("families.json") ?? [];

    private static string PathOf(string name) => $"{name}.glb";
}
