using System.Globalization;
using System.Text;

namespace Quorrin.Maths;

/// <summary>
/// Text for a console or a log file. Names, addresses and messages of others may hold signs that move the cursor, turn the reading
/// direction or begin a line of their own.
/// </summary>
public static class PlainText
{
    /// <summary>A blank for each line break and tab, and nothing for every other control or format sign.</summary>
    public static string OneLine(string text)
    {
        var plain = new StringBuilder(text.Length);
        foreach (var sign in text.EnumerateRunes())
        {
            if (sign.Value is '\n' or '\t' or '\u2028' or '\u2029') plain.Append(' ');
            else if (Rune.GetUnicodeCategory(sign) is not (UnicodeCategory.Control or UnicodeCategory.Format)) plain.Append(sign);
        }
        return plain.ToString();
    }

    /// <summary>An error and what has caused it. Only our own stack traces begin new lines.</summary>
    public static string Describe(Exception error)
    {
        var text = new StringBuilder();
        for (var cause = error; cause != null; cause = cause.InnerException)
        {
            if (cause != error) text.AppendLine().Append(" ---> ");
            text.Append($"{cause.GetType()}: {OneLine(cause.Message)}");
            if (cause.StackTrace != null) text.AppendLine().Append(cause.StackTrace);
        }
        return text.ToString();
    }
}
