using System.Text.RegularExpressions;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Finds the texts that a language lacks. Those of content are known by their field. Those of the code are known by the call that shows
/// them or by being a sentence, so a single word that reaches its widget on a detour is not found.
/// </summary>
public static partial class TranslationCheck
{
    private static readonly string[] s_shownFields = ["title", "desc", "text", "paragraphs"];
    private static readonly string[] s_sources = ["Game", "Engine/Interface", "Servers/Master"];

    /// <param name="contentFolder">The code is read too where "src" lies beside it.</param>
    public static List<ContentMistake> FindMissing(string contentFolder)
    {
        var texts = TextsOfContent(contentFolder).Concat(TextsOfCode(contentFolder)).DistinctBy(text => text.Text).ToList();
        var languages = Directory.GetFiles(Path.Combine(contentFolder, "languages"), "*.json", SearchOption.AllDirectories)
            .Select(path => Json.Read<Language>(File.ReadAllBytes(path))!)
            .GroupBy(file => file.code);
        var missing = new List<ContentMistake>();
        foreach (var language in languages)
        {
            var known = language.SelectMany(file => file.texts.Values).SelectMany(table => table.Keys).ToHashSet();
            missing.AddRange(texts.Where(text => !known.Contains(text.Text))
                .Select(text => text with { Text = $"'{language.Key}' has no translation of \"{text.Text.Replace("\n", "\\n")}\"" }));
        }

        return missing;
    }

    private static IEnumerable<ContentMistake> TextsOfContent(string folder) =>
        from path in Directory.GetFiles(folder, "*.json", SearchOption.AllDirectories).Order()
        let name = Path.GetRelativePath(folder, path)
        where !name.StartsWith("languages")
        from text in TextsIn(ContentFile.ReadAnything(name, File.ReadAllBytes(path)), isShown: false)
        select new ContentMistake(name, text.Line, (string)text.Value!);

    private static IEnumerable<ContentValue> TextsIn(ContentValue value, bool isShown) => value.Value switch
    {
        string { Length: > 0 } when isShown => [value],
        List<ContentValue> list => list.SelectMany(entry => TextsIn(entry, isShown)),
        ContentRow row => row.Values.SelectMany(field => TextsIn(field.Value, s_shownFields.Contains(field.Key))),
        _ => [],
    };

    private static IEnumerable<ContentMistake> TextsOfCode(string contentFolder) =>
        from source in s_sources
        let folder = Path.Combine(contentFolder, "..", "src", source)
        where Directory.Exists(folder)
        from path in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Order()
        where !UnseenFolder().IsMatch(path.Replace('\\', '/'))
        from text in TextsInCode(Path.GetRelativePath(contentFolder, path), Comment().Replace(File.ReadAllText(path), ""))
        select text;

    private static IEnumerable<ContentMistake> TextsInCode(string file, string code)
    {
        var isServer = file.Contains("Servers");
        foreach (Match literal in Literal().Matches(code))
        {
            var text = string.Concat(literal.Groups["piece"].Captures.Select(piece => piece.Value));
            var statement = code[(code.LastIndexOfAny([';', '{'], literal.Index) + 1)..literal.Index];
            var isShown = ShowingCall().IsMatch(statement)
                || (!isServer && Sentence().IsMatch(text) && !ForDevelopers().IsMatch(statement));
            var line = code.AsSpan(0, literal.Index).Count('\n') + 1;
            if (literal.Value[0] == '"' && isShown && Words().IsMatch(text)) yield return new(file, line, Regex.Unescape(text));
            if (literal.Groups["inner"].Success)
                foreach (Capture inner in literal.Groups["inner"].Captures) yield return new(file, line, inner.Value);
        }
    }

    [GeneratedRegex(
        "/(Samples|Testing|Analytics|Definitions|Combat|Net/(Core|Components|Addons))/"
        + "|RegionGrid|InputManager|CatalogueCheck|ContentCommand")]
    private static partial Regex UnseenFolder();

    [GeneratedRegex(@"(?<=^|\s)//.*$", RegexOptions.Multiline)]
    private static partial Regex Comment();

    // A text with holes, of which only those that it translates count; a character; or plain pieces joined by "+".
    [GeneratedRegex("""
        \$"(?:[^"{\\\n]|\\.|\{(?:Translate\("(?<inner>[^"]*)"|"[^"\n]*"|[^}"])*\})*"
        |'\\?.'
        |"(?<piece>(?:[^"\\\n]|\\.)*)"(?:\s*\+\s*"(?<piece>(?:[^"\\\n]|\\.)*)")*
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Literal();

    // The text is an argument of one of these calls, or is assigned to one of these members.
    [GeneratedRegex("""
        (?:\b(?:Translate|ShowError|Refusal|Dialog\.\w+|Toasts\.\w+|PlayerMessages\.\w+
            |Add(?:Label|Note|Button|Link|Window|Input|Password|Title|Submit|Foot|Tab|Pill|Entry|Tooltip))\((?:[^()]|\([^()]*\))*
        |\b(?:title|text|Text|Hint|Caption|Description)\s=>?\s(?:[^()=]*[?:]\s*)?)$
        """, RegexOptions.IgnorePatternWhitespace | RegexOptions.RightToLeft)]
    private static partial Regex ShowingCall();

    [GeneratedRegex(@"Log\.|Logger|Exception|Warn|Named\(|SceneObject|AddWidget|GiveUp|Pressed\(|Held\(|Pass\(|Svg|\bIcon\b")]
    private static partial Regex ForDevelopers();

    [GeneratedRegex(@"^(?!Player )[A-Z{]\S*(( \S+){3,}| .*[.!?])$")]
    private static partial Regex Sentence();

    [GeneratedRegex(@"^[A-Z{].*[a-zA-Z]{2}", RegexOptions.Singleline)]
    private static partial Regex Words();
}
