/*
 * Checks that names of types and members in the docs pages still occur in the code. All .cs files
 * under three folders are read as text and gathered by file name, by word and by declared type;
 * each name in backquotes on a page is then looked up there. Nothing is compiled, so a word in a
 * comment counts as well.
 */
using System.Text.RegularExpressions;

namespace KorvelEngine;

public partial class DocsTests
{
    private static readonly string s_project = Path.Combine(AppContext.BaseDirectory, "../../../..");

    [Fact]
    public void The_pages_name_only_what_the_code_has()
    {
        // A lookup and not a dictionary, because files in different folders may share a name.
        var sources = new[] { "src", "tests", "bench" }
            .SelectMany(folder => Directory.EnumerateFiles(Path.Combine(s_project, folder), "*.cs", SearchOption.AllDirectories))
            .ToLookup(file => Path.GetFileName(file), File.ReadAllText);
        var texts = sources.SelectMany(file => file).ToList();
        var words = texts.SelectMany(text => Word().Matches(text).Select(word => word.Value)).ToHashSet();
        var types = texts.SelectMany(text => Declaration().Matches(text).Select(type => (Name: type.Groups[1].Value, Text: text)))
            .ToLookup(type => type.Name, type => type.Text);

        // A type passes if it occurs as a word or as a file name. Its member is checked only if
        // the type is declared in our code, and must then be a word in a file declaring it or name
        // a file such as Type.Member.cs.
        Assert.Empty(
            from page in Directory.EnumerateFiles(Path.Combine(s_project, "docs"), "*.md")
            from name in CodeName().Matches(File.ReadAllText(page))
            let type = name.Groups[1].Value
            let member = name.Groups[2].Value
            where !words.Contains(type) && !sources.Contains($"{type}.cs") || member != "" && types.Contains(type)
                && !sources.Contains($"{type}.{member}.cs") && !types[type].Any(text => Regex.IsMatch(text, $@"\b{member}\b"))
            select $"{Path.GetFileName(page)}: {name.Value}");
    }

    // A class, or one of its members or files; one word alone may be a folder, a key or a menu.
    [GeneratedRegex(@"`([A-Z][a-z]+[A-Z]\w*|[A-Z][a-z]+(?=\.[A-Z]))(?:\.([A-Z]\w+))?[`(]")]
    private static partial Regex CodeName();

    [GeneratedRegex(@"\b(?:class|struct|record|interface|enum) ([A-Z]\w+)")]
    private static partial Regex Declaration();

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();
}
