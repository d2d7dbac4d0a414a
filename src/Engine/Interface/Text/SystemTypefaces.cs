/*
 * Looks a letter up in three steps, cheapest first: the system's own font match, the typefaces
 * opened so far, then the font files not yet tried. Each answer is kept by letter, and the opened
 * typefaces and the queue of files are shared by later searches, so a file leaves the queue once
 * and is not read again.
 */
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>Finds a typeface of the system for letters that ours lacks. Files are opened one by one until the letter is found.</summary>
internal static class SystemTypefaces
{
    /// <summary>
    /// Each of these words in a file name puts it one rank later, case-sensitively:
    /// "DejaVuSans.ttf" has rank 1, "DejaVuSansMono-Bold.ttf" rank 3.
    /// </summary>
    private static readonly string[] s_decorated = ["Bold", "Italic", "Oblique", "Light", "Thin", "Black", "Condensed",
        "Mono", "Serif", "Math"];
    private static readonly Dictionary<int, Typeface?> s_byLetter = [];
    private static readonly List<Typeface> s_opened = [];
    private static Queue<string>? s_unopened;

    /// <summary>Null when no typeface has the letter.</summary>
    public static Typeface? Find(int letter)
    {
        if (!s_byLetter.TryGetValue(letter, out var found))
        {
            found = Search(letter);
            // A null is kept too, so a letter that nothing has costs the full search only once.
            s_byLetter.Add(letter, found);
        }

        return found;
    }

    private static Typeface? Search(int letter)
    {
        // Asked again because Remember may return an earlier typeface of the same family and
        // weight, which can lack this letter.
        if (SKFontManager.Default.MatchCharacter(letter) is { GlyphCount: > 0 } match && Remember(match) is var remembered
            && remembered.Has(letter)) return remembered;

        foreach (var typeface in s_opened)
            if (typeface.Has(letter)) return typeface;

        // Folders are listed only when the first two steps fail for the first time; fonts
        // installed later are not in the queue.
        s_unopened ??= new Queue<string>(FontFiles());
        while (s_unopened.TryDequeue(out var file))
            if (TryOpen(file) is { } typeface && typeface.Has(letter)) return typeface;
        return null;
    }

    private static Typeface Remember(SKTypeface face)
    {
        // Slant is not compared, so upright and italic of one weight count as the same.
        foreach (var known in s_opened)
            if (known.Face.FamilyName == face.FamilyName && known.Face.FontWeight == face.FontWeight) return known;

        var typeface = new Typeface(face);
        s_opened.Add(typeface);
        return typeface;
    }

    private static Typeface? TryOpen(string file)
    {
        if (SKTypeface.FromFile(file) is not { GlyphCount: > 0 } face) return null;

        var typeface = new Typeface(face);
        // Kept even if it lacks the present letter, since a later one may be in it.
        s_opened.Add(typeface);
        return typeface;
    }

    // Coloured emoji come first, then plain upright letters.
    private static IEnumerable<string> FontFiles() =>
        Folders().Where(Directory.Exists)
            .SelectMany(static folder =>
                Directory.EnumerateFiles(folder, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true }))
            .Where(static file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .OrderBy(static file => Path.GetFileName(file).Contains("Emoji") ? 0 : 1 + s_decorated.Count(Path.GetFileName(file).Contains))
            .ThenBy(static file => Path.GetFileName(file).Contains("Sans") ? 0 : 1);

    private static IEnumerable<string> Folders()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        return
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            "/usr/share/fonts",
            "/usr/local/share/fonts",
            Path.Combine(home, ".local/share/fonts"),
            Path.Combine(home, ".fonts"),
            "/System/Library/Fonts",
        ];
    }
}
