/*
 * Gathers the texts that players see, from the content's JSON and from code, and reports for each
 * language those that are not a key in its tables. FindMissing joins both sources and compares
 * them with the language files; TextsOfContent feeds it by walking each content file through
 * TextsIn, which calls itself for nested lists and rows and asks NameOf for titles that are
 * derived from names.
 */
using KorvelEngine;

namespace Quorrin.Game.Tests.Core;

/// <summary>Finds the texts of content and code that a language lacks. Those of content are known by their field.</summary>
internal static class TranslationCheck
{
    private static readonly string[] s_shownFields = ["title", "desc", "text", "paragraphs", "hint", "greeting", "warning"];

    /// <param name="contentFolder">The code is read too where "src" lies beside it.</param>
    public static List<ContentMistake> FindMissing(string contentFolder)
    {
        // A text used in several places is reported once per language, at the first place found.
        var texts = TextsOfContent(contentFolder).Concat(CodeTexts.Find(contentFolder)).DistinctBy(text => text.Text).ToList();
        var languages = Directory.GetFiles(Path.Combine(contentFolder, "languages"), "*.json", SearchOption.AllDirectories)
            .Select(path => Json.Read<Engine.Interface.Language>(File.ReadAllBytes(path))!)
            .GroupBy(file => file.code);
        var missing = new List<ContentMistake>();
        foreach (var language in languages)
        {
            // A language may be spread over several files with the same code, so their keys are
            // pooled before anything counts as missing.
            var known = language.SelectMany(file => file.texts.Values).SelectMany(table => table.Keys).ToHashSet();
            missing.AddRange(texts.Where(text => !known.Contains(text.Text))
                .Select(text => text with { Text = $"'{language.Key}' has no translation of \"{text.Text.Replace("\n", "\\n")}\"" }));
        }

        return missing;
    }

    /// <summary>
    /// Sorting the paths keeps the report in the same order on every run. The language files are
    /// skipped, as they hold the translations themselves.
    /// </summary>
    private static IEnumerable<ContentMistake> TextsOfContent(string folder) =>
        from path in Directory.GetFiles(folder, "*.json", SearchOption.AllDirectories).Order()
        let name = Path.GetRelativePath(folder, path)
        where !name.StartsWith("languages")
        from text in TextsIn(ContentFile.ReadAnything(name, File.ReadAllBytes(path)), isShown: false)
        select new ContentMistake(name, text.Line, (string)text.Value!);

    /// <summary>
    /// Lists pass isShown on, but in a row each field's own key decides anew: "text": ["Hi"] yields
    /// "Hi", while "id": "hi" yields nothing, even in a row below "text". Empty strings need no
    /// translation.
    /// </summary>
    private static IEnumerable<ContentValue> TextsIn(ContentValue value, bool isShown) => value.Value switch
    {
        string { Length: > 0 } when isShown => [value],
        List<ContentValue> list => list.SelectMany(entry => TextsIn(entry, isShown)),
        ContentRow row => row.Values.SelectMany(field => TextsIn(field.Value, s_shownFields.Contains(field.Key))).Concat(NameOf(row)),
        _ => [],
    };

    // Catalogues make the title out of the name, where they give none.
    private static IEnumerable<ContentValue> NameOf(ContentRow row)
    {
        if (!row.Values.TryGetValue("name", out var name) || row.Values.ContainsKey("title")) return [];
        // An explicit false leaves the name out; any other value, or none, lets it through.
        if (row.Values.GetValueOrDefault("placeable").Value is false) return [];

        return [name with { Value = ContentFile.TitleFrom((string)name.Value!) }];
    }
}
