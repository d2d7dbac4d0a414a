using System.Text.RegularExpressions;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Finds the texts that a language lacks. Those of content are known by their field. Those of the code are known by the call that shows
/// them, by the parameter that takes them, or by being a sentence. A single word that waits in a variable or a table is not found.
/// </summary>
public static partial class TranslationCheck
{
    private static readonly string[] s_shownFields = ["title", "desc", "text", "paragraphs", "hint", "greeting", "warning"];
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

    private static IEnumerable<ContentMistake> TextsOfCode(string contentFolder)
    {
        var files = (from source in s_sources
                     let folder = Path.Combine(contentFolder, "..", "src", source)
                     where Directory.Exists(folder)
                     from path in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Order()
                     where !UnseenFolder().IsMatch(path.Replace('\\', '/'))
                     select (Name: Path.GetRelativePath(contentFolder, path), Code: Comment().Replace(File.ReadAllText(path), "")))
                         .ToList();

        // Methods are told apart only by their names, so all that share one have to agree.
        var parameters = files.SelectMany(file => StringParameters(file.Code)).GroupBy(found => found.Where, found => found.Declared)
            .Where(declared => declared.All(ShownParameter().IsMatch)).Select(declared => declared.Key).ToHashSet();
        return files.SelectMany(file => TextsInCode(file.Name, file.Code, parameters));
    }

    private static IEnumerable<((string Method, int Place) Where, string Declared)> StringParameters(string code) =>
        from method in Declaration().Matches(code)
        let parameters = method.Groups["parameters"].Value.Split(',').Where(parameter => !parameter.TrimStart().StartsWith("this "))
        from parameter in parameters.Index()
        where parameter.Item.Contains("string")
        select ((method.Groups["name"].Value, parameter.Index), parameter.Item);

    private static IEnumerable<ContentMistake> TextsInCode(string file, string code, HashSet<(string, int)> parameters)
    {
        var isServer = file.Contains("Servers");
        var bare = Literal().Replace(code, literal => new string('"', literal.Length));
        foreach (Match literal in Literal().Matches(code))
        {
            var line = code.AsSpan(0, literal.Index).Count('\n') + 1;
            foreach (Capture inner in literal.Groups["inner"].Captures) yield return new(file, line, inner.Value);

            var text = WordingOf(literal);
            if (!Words().IsMatch(Hole().Replace(text, ""))) continue;

            var statement = code[(bare.LastIndexOfAny([';', '{'], literal.Index) + 1)..literal.Index];
            var isShown = ShowingCall().IsMatch(statement) || parameters.Contains(CallAround(bare, literal.Index))
                || HelpLine().IsMatch(code.AsSpan(literal.Index + literal.Length)) && statement.EndsWith('(')
                || (!isServer || statement.EndsWith("return ")) && Sentence().IsMatch(text) && !ForDevelopers().IsMatch(statement);
            if (isShown && !Query().IsMatch(text)) yield return new(file, line, Regex.Unescape(text));
        }
    }

    /// <summary>The holes of an interpolated text become {0}, {1} and so on.</summary>
    private static string WordingOf(Match literal)
    {
        if (literal.Value[0] != '$') return string.Concat(literal.Groups["piece"].Captures.Select(piece => piece.Value));

        var holes = 0;
        return Hole().Replace(literal.Value[2..^1], _ => $"{{{holes++}}}");
    }

    /// <summary>Whose argument stands there, and which one it is.</summary>
    private static (string Method, int Place) CallAround(string code, int index)
    {
        var place = 0;
        for (var depth = 0; --index > 0 && code[index] is not (';' or '{');)
        {
            if (code[index] is ')' or ']') depth++;
            if (code[index] == ',' && depth == 0) place++;
            if (code[index] is '(' or '[' && --depth < 0) return (LastWord().Match(code, 0, index).Value, place);
        }

        return default;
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
        (?:\b(?:Translate|ShowError|Refus\w+(?:\.\w+)?|WriteErrorAsync|Dialog\.\w+|Toasts\.\w+|PlayerMessages\.\w+
            |Add(?:Label|Note|Button|(?:Side)?Link|Window|Input|Password|Title|Submit|Foot|Tab|Pill|Entry|Tooltip))\((?:[^()]|\([^()]*\))*
        |\b(?:title|text|Text|Hint|Caption|Description)\s=>?\s(?:[^()=]*[?:]\s*)?)$
        """, RegexOptions.IgnorePatternWhitespace | RegexOptions.RightToLeft)]
    private static partial Regex ShowingCall();

    // Names of one word, like "Add" or "Set", are mostly those of the engine, which is not read.
    [GeneratedRegex(
        @"\b(?:public|private|protected|internal) [^=;{]*?\b(?<name>[A-Z][a-z]+[A-Z]\w+|Show)(?:<\w+>)?\((?<parameters>[^()]*)\)")]
    private static partial Regex Declaration();

    [GeneratedRegex(@"\bstring\?? (?i:text|title|heading|caption|hint|note|about|deed|message|button|yes|no|success|english)\b")]
    private static partial Regex ShownParameter();

    // What follows the deed in a line of a help: its keys.
    [GeneratedRegex(@"^, \[""")]
    private static partial Regex HelpLine();

    [GeneratedRegex("""\{(?:"[^"\n]*"|[^}"])*\}""")]
    private static partial Regex Hole();

    [GeneratedRegex("^(SELECT|INSERT|UPDATE|DELETE) ")]
    private static partial Regex Query();

    [GeneratedRegex(@"\w+$", RegexOptions.RightToLeft)]
    private static partial Regex LastWord();

    [GeneratedRegex(@"Log\.|Logger|Exception|Warn|Named\(|SceneObject|AddWidget|GiveUp|Pressed\(|Held\(|Pass\(|Svg|\bIcon\b")]
    private static partial Regex ForDevelopers();

    [GeneratedRegex(@"^(?!Player )[A-Z{]\S*(( \S+){3,}| .*[.!?])$")]
    private static partial Regex Sentence();

    [GeneratedRegex(@"^[A-Z].*[a-zA-Z]{2}|^[A-Z][a-zA-Z]$|[a-z]{2} [a-z]{2}", RegexOptions.Singleline)]
    private static partial Regex Words();
}
