/*
 * Walks through a text once, copies what is plain and drops the tags it knows, noting each change
 * of colour as a Turn. A stack keeps the outer colours so that tags can be nested. Places count in
 * the returned text, so "a<color=red>b</color>c" gives "abc" with red from 1 and null from 2.
 */
using System.Text;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>
/// Reads the tags that our own texts may hold: &lt;color=name&gt;, &lt;color=#rrggbb&gt;, &lt;/color&gt; and &lt;br&gt;.
/// Anything else stays text.
/// </summary>
internal static class TextTags
{
    /// <summary>
    /// Keys must be in small letters, because TryReadColor lowers a name before it looks here.
    /// </summary>
    private static readonly Dictionary<string, Color> s_names = new()
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["grey"] = Color.Parse("#808080"),
        ["gray"] = Color.Parse("#808080"),
        ["red"] = Palette.Bad,
        ["green"] = Palette.Good,
        ["blue"] = Palette.Focus,
        ["yellow"] = Palette.Sun,
        ["orange"] = Palette.Warn,
        ["purple"] = Accent.Play.Base,
    };

    /// <summary>From this character on the text has this colour; null is the label's own.</summary>
    public readonly record struct Turn(int Start, Color? Color);

    /// <summary>
    /// Turns are added behind what the list already holds, so the caller empties it first.
    /// </summary>
    public static string Read(string text, List<Turn> turns)
    {
        if (!text.Contains('<')) return text;

        var plain = new StringBuilder(text.Length);
        var before = new Stack<Color?>();
        var color = (Color?)null;
        for (var at = 0; at < text.Length;)
        {
            var end = text[at] == '<' ? text.IndexOf('>', at) : -1;
            var tag = end < 0 ? "" : text[(at + 1)..end];
            if (tag == "br")
            {
                plain.Append('\n');
            }
            else if (tag.StartsWith("color=") && TryReadColor(tag[6..], out var next))
            {
                before.Push(color);
                color = next;
                turns.Add(new Turn(plain.Length, color));
            }
            else if (tag == "/color" && before.Count > 0)
            {
                color = before.Pop();
                turns.Add(new Turn(plain.Length, color));
            }
            else
            {
                // Just one character is copied, not all up to the '>', so the break in "a < b<br>"
                // is still found.
                plain.Append(text[at++]);
                continue;
            }

            at = end + 1;
        }

        return plain.ToString();
    }

    /// <summary>
    /// Quotes are stripped from names but not from a value with '#'.
    /// </summary>
    private static bool TryReadColor(string name, out Color color) =>
        name.StartsWith('#') ? Color.TryParse(name, out color) : s_names.TryGetValue(name.Trim('"').ToLowerInvariant(), out color);
}
