using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Makes every template known that content, catalogues and saved games may name.</summary>
public static class GameTemplates
{
    public static void Register() => Template.AddAll(typeof(GameTemplates).Assembly);
}
