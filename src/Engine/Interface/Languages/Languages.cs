using System.Text.RegularExpressions;

namespace Quorrin.Engine.Interface;

/// <summary>
/// The languages of the game. English is in the code and the definitions and needs no file; every other one has files below the folder
/// "languages" of a bundle. Files with the same code are one language.
/// </summary>
public static class Languages
{
    internal const string InterfaceTable = "interface";

    private const string ComposedTable = "composed";
    private const string Folder = "languages";
    private const string Setting = "language";

    private static readonly Language s_english = new() { code = "en", name = "English" };
    private static readonly List<Language> s_all = [s_english];
    private static Language s_selected = s_english;

    static Languages() => Statics.OnReset(static () =>
    {
        Changed.Clear();
        s_all.Clear();
        s_all.Add(s_english);
        s_selected = s_english;
        IsReady = false;
    });

    /// <summary>In the order in which players choose from them; English first.</summary>
    public static IReadOnlyList<Language> All => s_all;

    /// <summary>All files are read: <c>await Wait.Until(() => Languages.IsReady)</c>.</summary>
    public static bool IsReady { get; private set; }

    /// <summary>Texts that follow the language have changed already.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>Kept in the settings.</summary>
    public static Language Selected
    {
        get => s_selected;
        set
        {
            if (s_selected == value) return;

            s_selected = value;
            Settings.Set(Setting, value.code);
            Changed.Raise();
        }
    }

    /// <summary>Reads the files of all bundles and takes the language that was chosen last.</summary>
    public static void Load()
    {
        s_all.Clear();
        s_all.Add(s_english);
        foreach (var path in Assets.List(Folder))
            if (Assets.Get<Language>(path) is { } language) Add(language);

        IsReady = true;
        var code = Settings.GetText(Setting);
        s_selected = s_all.Find(language => language.code == code) ?? s_english;
        Changed.Raise();
    }

    /// <summary>
    /// A text of the interface in the chosen language. Its English wording is its key, and stands in where the language lacks it.
    /// One that arrives with its numbers and names filled in, like a server's refusal, is found in the table "composed".
    /// </summary>
    public static string Translate(string english) =>
        Find(new TextKey(InterfaceTable, english)) ?? FindComposed(english) ?? english;

    private static string? FindComposed(string english)
    {
        if (!s_selected.texts.TryGetValue(ComposedTable, out var table)) return null;

        foreach (var (pattern, text) in table)
        {
            // Most texts are told apart by their first words, without garbage.
            var start = pattern.AsSpan(0, Math.Max(0, pattern.IndexOf('{')));
            if (!english.AsSpan().StartsWith(start) || !english.EndsWith(pattern[^1]) && pattern[^1] != '}') continue;

            var found = Regex.Match(english, $"^{Regex.Replace(Regex.Escape(pattern), @"\\\{\d}", "(.+?)")}$");
            if (found.Success) return string.Format(text, [.. found.Groups.Values.Skip(1).Select(hole => TranslateHole(hole.Value))]);
        }

        return null;
    }

    // A reason that ends with a full stop is one of our texts; names and numbers stay.
    private static string TranslateHole(string hole) => hole.EndsWith('.') ? Find(new TextKey(InterfaceTable, hole)) ?? hole : hole;

    private static void Add(Language file)
    {
        var language = s_all.Find(known => known.code == file.code);
        if (language == null)
        {
            language = new Language { code = file.code };
            s_all.Add(language);
        }

        if (file.name != "") language.name = file.name;
        foreach (var (table, texts) in file.texts)
        {
            language.texts.TryAdd(table, []);
            foreach (var (key, text) in texts) language.texts[table][key] = text;
        }
    }

    internal static string? Find(TextKey text) =>
        !text.IsEmpty && s_selected.texts.TryGetValue(text.table ?? "", out var table) ? table.GetValueOrDefault(text.key) : null;
}
