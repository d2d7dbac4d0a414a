using System.Globalization;

namespace Quorrin.Art.Sounds;

/// <summary>Reads notes and chords as musicians write them. A key counts half tones; middle C is 60.</summary>
internal static class Notes
{
    private const string Letters = "C D EF G A B";

    private static readonly Dictionary<string, int[]> s_chords = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["m6"] = [0, 3, 7, 9],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
    };

    public static float PitchOf(int key) => 440 * MathF.Pow(2, (key - 69) / 12f);

    /// <summary>Of a note such as "F#5".</summary>
    public static float PitchOf(string note) => PitchOf(KeyOf(note));

    /// <summary>
    /// The tones of a chord such as "Bbmaj7", the root first, each the first of its name from the key <paramref name="lowest"/> up.
    /// </summary>
    public static int[] KeysOf(string chord, int lowest)
    {
        var root = ReadName(chord, out var kind);
        if (!s_chords.TryGetValue(kind, out var steps)) throw new ArgumentException($"'{chord}' is no known chord. Add its kind to Notes.");

        return [.. steps.Select(step => lowest + (root + step - lowest + 120) % 12)];
    }

    /// <summary>The nearest tone of a chord that lies at least a third below a key.</summary>
    public static int Below(int key, string chord) => KeysOf(chord, key - 14).Max();

    /// <summary>The notes of a bar such as "E5:1.5 G5:.5 - E5": a name or a rest, and its beats unless it has one.</summary>
    public static List<(float Beat, int Key, float Beats)> ReadBar(string bar, int beatsInBar)
    {
        var notes = new List<(float, int, float)>();
        var beat = 0f;
        foreach (var word in bar.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var halves = word.Split(':');
            var beats = halves.Length > 1 ? float.Parse(halves[1], CultureInfo.InvariantCulture) : 1;
            if (halves[0] != "-") notes.Add((beat, KeyOf(halves[0]), beats));
            beat += beats;
        }

        return beat == beatsInBar ? notes : throw new ArgumentException($"The bar '{bar}' has {beat} beats; it must have {beatsInBar}.");
    }

    private static int KeyOf(string note) => ReadName(note, out var octave) + 12 * (int.Parse(octave, CultureInfo.InvariantCulture) + 1);

    private static int ReadName(string text, out string rest)
    {
        var shift = text is [_, '#', ..] ? 1 : text is [_, 'b', ..] ? -1 : 0;
        rest = text[(shift == 0 ? 1 : 2)..];
        return Letters.IndexOf(text[0]) + shift;
    }
}
