/*
 * Compares two values by their invariant texts. Compare first pairs off their runs of letters and
 * of digits, and the first unequal pair decides. When no pair does, or one text is a number or
 * date as a whole, CompareToken gets the full texts.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace KorvelEngine;

/// <summary>Orders texts as people do: item2 before item10, earlier dates before later ones.</summary>
public partial class NaturalSort : IComparer<object>
{
    /// <summary>With it, maps are compared by the value that they have under this key.</summary>
    public string? sortColumn;

    public Regex tokenize = Tokens();

    public NaturalSort() { }
    public NaturalSort(string newSortColumn) => sortColumn = newSortColumn;

    [GeneratedRegex(@"[a-zA-Z]+|[0-9\.-]+")]
    private static partial Regex Tokens();

    public int Compare(object? x, object? y)
    {
        var (a, b) = (TextOf(x), TextOf(y));
        return CompareInPieces(a, b) is var order and not 0 ? order : CompareToken(a, b);
    }

    private string TextOf(object? value)
    {
        // With a sortColumn, each value must be a map that has this key, or the comparison throws.
        if (sortColumn != null) value = ((IReadOnlyDictionary<string, object>)value!)[sortColumn];
        return Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
    }

    private int CompareInPieces(string a, string b)
    {
        // Cut up, 2/1/2021 would come before 10/1/2020, because 2 is less than 10.
        if (IsNumberOrDate(a) || IsNumberOrDate(b)) return 0;

        // Zip ends with the shorter text: item and item2 tie here, and Compare then decides by the
        // full texts.
        return tokenize.Matches(a).Zip(tokenize.Matches(b), (first, second) => CompareToken(first.Value, second.Value))
            .FirstOrDefault(order => order != 0);
    }

    private static bool IsNumberOrDate(string text) => NumberIn(text) != null || DateIn(text) != null;

    /// <summary>Numbers and dates by their value and before other texts. What begins with 0, like 007, is a text.</summary>
    public static int CompareToken(string a, string b)
    {
        var number1 = NumberIn(a);
        var number2 = NumberIn(b);
        // One leading 0 takes both texts out of the number comparison, even for 0 or 0.5; dates
        // such as 01/02/2020 still compare by value below.
        if ((number1 ?? number2) != null && !a.StartsWith('0') && !b.StartsWith('0')) return ValuesFirst(number1, number2);

        var date1 = DateIn(a);
        var date2 = DateIn(b);
        return (date1 ?? date2) != null ? ValuesFirst(date1, date2) : string.Compare(a, b, StringComparison.CurrentCulture);
    }

    /// <summary>
    /// At least one side must have a value, since two nulls would give 1 in either order.
    /// </summary>
    private static int ValuesFirst<T>(T? a, T? b) where T : struct, IComparable<T> =>
        a == null ? 1 : b == null ? -1 : a.Value.CompareTo(b.Value);

    private static decimal? NumberIn(string text) => decimal.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
    private static DateTime? DateIn(string text) => DateTime.TryParse(text, CultureInfo.InvariantCulture, out var date) ? date : null;
}
