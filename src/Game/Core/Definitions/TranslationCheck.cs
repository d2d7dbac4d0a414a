using System.Text.RegularExpressions;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Finds the texts that a language lacks. Those of content are known by their field. Those of the code are known by the call that shows
/// them, by the parameter that takes them, by the icon that stands beside them, or by being a sentence. A single word that waits alone in a
/// variable or a list is not found.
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
        ContentRow row => row.Values.SelectMany(field => TextsIn(field.Value, s_shownFields.Contains(field.Key))).Concat(NameOf(row)),
        _ => [],
    };

    // Catalogues make the title out of the name, where they give none.
    private static IEnumerable<ContentValue> NameOf(ContentRow row)
    {
        if (!row.Values.TryGetValue("name", out var name) || row.Values.ContainsKey("title")) return [];
        if (row.Values.GetValueOrDefault("placeable").Value is false) return [];

        return [name with { Value = ContentFile.TitleFrom((string)name.Value!) }];
    }

    private static IEnumerable<ContentMistake> TextsOfCode(string contentFolder)
    {
        var files = (from source in s_sources
                     let folder = Path.Combine(contentFolder, "..", "src", source)
                     where Directory.Exists(folder)
                     from path in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Order()
                     where !IgnoredFolder().IsMatch(path.Replace('\\', '/'))
                     select (Name: Path.GetRelativePath(contentFolder, path), Code: Comment().Replace(File.ReadAllText(path), "")))
                         .ToList();

        var parameters = FindShownParameters([.. files.SelectMany(file => StringParameters(file.Code))]);
        return files.SelectMany(file => TextsInCode(file.Name, file.Code, parameters));
    }

    // Methods are told apart only by their names, so all that share one have to agree.
    private static HashSet<(string Method, int Place)> FindShownParameters(List<Parameter> all)
    {
        var shown = new HashSet<(string, int)>();
        for (var before = -1; before < shown.Count;)
        {
            before = shown.Count;
            shown.UnionWith(all.GroupBy(one => one.Where).Where(same => same.All(one => one.IsShown(shown))).Select(same => same.Key));
        }

        return shown;
    }

    private static IEnumerable<Parameter> StringParameters(string code) =>
        from method in Declaration().Matches(code)
        let parameters = method.Groups["parameters"].Value.Split(',').Where(parameter => !parameter.TrimStart().StartsWith("this "))
        from parameter in parameters.Index()
        where parameter.Item.Contains("string")
        let start = method.Index + method.Length
        let next = NextMember().Match(code, start)
        let body = code[start..(next.Success ? next.Index : code.Length)]
        select new Parameter((method.Groups["name"].Value, parameter.Index), parameter.Item, body);

    private static IEnumerable<ContentMistake> TextsInCode(string file, string code, HashSet<(string, int)> parameters)
    {
        var isServer = file.Contains("Servers");
        var bare = Literal().Replace(code, literal => new string('"', literal.Length));
        foreach (Match literal in Literal().Matches(code))
        {
            var line = code.AsSpan(0, literal.Index).Count('\n') + 1;
            foreach (Capture inner in literal.Groups["inner"].Captures) yield return new(file, line, inner.Value);

            var text = TextOfLiteral(literal);
            var statement = StatementBefore(code, bare, literal.Index);
            if (!(Translating().IsMatch(statement) ? Letters() : Words()).IsMatch(Hole().Replace(text, ""))) continue;

            var rest = code.AsSpan(literal.Index + literal.Length);
            var isShown = ShowingCall().IsMatch(statement) || parameters.Contains(CallAround(bare, literal.Index))
                || HelpLine().IsMatch(rest) && statement.EndsWith('(')
                || IconBeside().IsMatch(rest) && !NamedWidget().IsMatch(statement)
                || (!isServer || statement.EndsWith("return ")) && Sentence().IsMatch(text) && !ForDevelopers().IsMatch(statement);
            if (isShown && !Query().IsMatch(text)) yield return new(file, line, Regex.Unescape(text));
        }
    }

    private static string StatementBefore(string code, string bare, int index) =>
        code[(bare.LastIndexOfAny([';', '{'], index) + 1)..index];

    /// <summary>The holes of an interpolated text become {0}, {1} and so on.</summary>
    private static string TextOfLiteral(Match literal)
    {
        if (literal.Value[0] != '$') return string.Concat(literal.Groups["piece"].Captures.Select(piece => piece.Value));

        var holes = 0;
        return Hole().Replace(literal.Value[2..^1], _ => $"{{{holes++}}}");
    }

    /// <summary>The method that is called around this place in the code, and which argument the place is in.</summary>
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
    private static partial Regex IgnoredFolder();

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
        |\b(?:title|Title|text|Text|Hint|Caption|Description)\s=>?\s(?:[^()=]*[?:]\s*)?)$
        """, RegexOptions.IgnorePatternWhitespace | RegexOptions.RightToLeft)]
    private static partial Regex ShowingCall();

    [GeneratedRegex(@"\bTranslate\((?:[^()]|\([^()]*\))*$", RegexOptions.RightToLeft)]
    private static partial Regex Translating();

    // Names of one word, like "Add" or "Set", are mostly those of the engine, which is not read.
    [GeneratedRegex(
        @"\b(?:public|private|protected|internal) [^=;{]*?\b(?<name>[A-Z][a-z]+[A-Z]\w+|Show)(?:<\w+>)?\((?<parameters>[^()]*)\)")]
    private static partial Regex Declaration();

    [GeneratedRegex(@"\bstring\?? (?i:text|title|heading|caption|hint|note|about|deed|message|button|yes|no|success|english)\b")]
    private static partial Regex ShownParameter();

    // What follows the text in a line of the key help: its keys.
    [GeneratedRegex(@"^, \[""")]
    private static partial Regex HelpLine();

    // An entry of a menu or a tab: ("Hats", Icons.Hat).
    [GeneratedRegex(@"^, (State\.\w+, )?(Editor)?Icons\.")]
    private static partial Regex IconBeside();

    [GeneratedRegex(@"(Add\w*<\w+>|MessageCard\.\w+)\([^()]*$", RegexOptions.RightToLeft)]
    private static partial Regex NamedWidget();

    [GeneratedRegex(@"^    [^\s{}]", RegexOptions.Multiline)]
    private static partial Regex NextMember();

    [GeneratedRegex("""\{(?:"[^"\n]*"|[^}"])*\}""")]
    private static partial Regex Hole();

    [GeneratedRegex("^(SELECT|INSERT|UPDATE|DELETE) ")]
    private static partial Regex Query();

    [GeneratedRegex(@"\w+$", RegexOptions.RightToLeft)]
    private static partial Regex LastWord();

    [GeneratedRegex(@"Log\.|Logger|Exception|Warn|Named\(|SceneObject|AddWidget|GiveUp|Pressed\(|Held\(|LogAndRaise\(|Svg|\bIcon\b")]
    private static partial Regex ForDevelopers();

    [GeneratedRegex(@"^(?!Player )[A-Z{]\S*(( \S+){3,}| .*[.!?])$")]
    private static partial Regex Sentence();

    [GeneratedRegex(@"^[A-Z].*[a-zA-Z]{2}|^[A-Z][a-zA-Z]$|[a-z]{2} [a-z]{2}", RegexOptions.Singleline)]
    private static partial Regex Words();

    [GeneratedRegex("[a-zA-Z]{2}")]
    private static partial Regex Letters();

    /// <param name="Body">Of its method.</param>
    private sealed record Parameter((string Method, int Place) Where, string Declared, string Body)
    {
        private readonly string _bareBody = Literal().Replace(Body, literal => new string('"', literal.Length));

        /// <summary>Its name says so, or its method hands it on to be shown.</summary>
        public bool IsShown(HashSet<(string, int)> shown) => ShownParameter().IsMatch(Declared)
            || Regex.Matches(_bareBody, $@"\b{LastWord().Match(Declared.Split('=')[0].TrimEnd())}\b").Any(use =>
                ShowingCall().IsMatch(StatementBefore(Body, _bareBody, use.Index)) || shown.Contains(CallAround(_bareBody, use.Index)));
    }
}
