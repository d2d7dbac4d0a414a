namespace KorvelEngine;

/// <summary>What content files can name by an id.</summary>
internal sealed class ContentIds
{
    private readonly Dictionary<string, (SData definition, ContentRow row)> _all = [];

    /// <summary>None, or where the id was used before.</summary>
    public ContentRow? Add(string id, SData definition, ContentRow row) => _all.TryAdd(id, (definition, row)) ? null : _all[id].row;

    public SData? Find(string id) => _all.GetValueOrDefault(id).definition;

    /// <summary>The id that somebody who wrote this one may have meant.</summary>
    public string? Nearest(string id, Type kind) =>
        Nearest(id, _all.Where(known => kind.IsInstanceOfType(known.Value.definition)).Select(known => known.Key));

    public static string? Nearest(string word, IEnumerable<string> known)
    {
        var nearest = known.MinBy(other => Distance(word, other));
        return nearest != null && Distance(word, nearest) <= (word.Length + 1) / 3 ? nearest : null;
    }

    // How many letters have to be added, dropped or changed.
    private static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0]++;
            for (var j = 1; j <= b.Length; j++)
            {
                var changed = diagonal + (a[i - 1] == b[j - 1] ? 0 : 1);
                diagonal = row[j];
                row[j] = Math.Min(changed, Math.Min(row[j], row[j - 1]) + 1);
            }
        }

        return row[^1];
    }
}
