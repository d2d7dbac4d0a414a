/*
 * Gathers mistakes in two passes over the same rows: first each entry's index is compared with its
 * place in its list, then ContentFields, given the same list of mistakes, fills a Catalogues that
 * is thrown away.
 */
namespace KorvelEngine.Editor;

/// <summary>Finds what is wrong in catalogues.json, which game and master server both read without looking so closely.</summary>
public static class CatalogueCheck
{
    private const string FileName = "catalogues.json";
    private const string IndexKey = "index";

    public static List<ContentMistake> FindMistakes(string contentFolder, IReadOnlyCollection<string> templates)
    {
        var mistakes = new List<ContentMistake>();
        var lists = ContentFile.ReadObject(FileName, File.ReadAllBytes(Path.Combine(contentFolder, FileName)));
        // Places count from 0, so the third entry needs index 2; a missing index or one that is no
        // number is a mistake too. Remove also takes the key out of the entry, so that Fill does
        // not meet it.
        foreach (var list in lists.Values.Values)
            foreach (var (place, entry) in ContentFile.RowsOf(list).Index())
                if (!entry.Values.Remove(IndexKey, out var index) || index.Value as double? != place)
                    mistakes.Add(entry.Mistake(entry.Line, WrongIndex(index.Value, place)));

        new ContentFields(mistakes, new(), new(), new()) { Templates = templates }.Fill(new Catalogues(), lists);
        return mistakes;
    }

    private static string WrongIndex(object? index, int place) =>
        $"{IndexKey} is {index ?? "missing"}, but this is entry {place} of its list. Stored records name entries by it: "
        + "leave old lines in their place, and give a new one the next number at the end.";
}
