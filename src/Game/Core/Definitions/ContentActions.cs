using System.Reflection;

namespace KorvelEngine;

/// <summary>
/// Reads what can be done with items. An action names its class and the items that offer it: by id, by group or by type, or all when it
/// names none. Menus show actions in the order of the files' names, then of their lines.
/// </summary>
internal sealed class ContentActions(ContentFields fields, List<ContentMistake> mistakes)
{
    private const string ClassKey = "class";
    private const string ItemsKey = "items";

    // Tests bring actions of their own.
    private readonly Type[] _classes =
    [
        .. new[] { typeof(SAction).Assembly, Assembly.GetEntryAssembly() }.OfType<Assembly>().Distinct()
            .SelectMany(assembly => assembly.GetTypes()).Where(type => type.IsSubclassOf(typeof(SAction)) && !type.IsAbstract),
    ];

    public void Give(List<ItemData> items, List<ContentRow> rows)
    {
        foreach (var row in rows)
        {
            if (!row.Values.Remove(ClassKey, out var name)
                || Array.Find(_classes, type => type.Name == name.Value as string) is not { } type)
            {
                mistakes.Add(
                    row.Mistake(
                        row.Line,
                        $"There is no action '{name.Value}'; {ClassKey} must be one of "
                        + $"{string.Join(", ", _classes.Select(known => known.Name))}."));
                continue;
            }

            row.Values.Remove(ItemsKey, out var wanted);
            var action = (SAction)Activator.CreateInstance(type)!;
            fields.Fill(action, row);
            foreach (var item in Choose(items, wanted, row)) item.actions.Add(action);
        }
    }

    private IEnumerable<ItemData> Choose(List<ItemData> items, ContentValue wanted, ContentRow row)
    {
        if (wanted.Value is not List<ContentValue> names) return items;

        foreach (var name in names)
            if (!items.Exists(item => Answers(item, name)))
                mistakes.Add(row.Mistake(name.Line, $"No item has the id, group or type '{name.Value}'; mend the name or take it out."));

        return items.Where(item => names.Exists(name => Answers(item, name)));
    }

    private static bool Answers(ItemData item, ContentValue name) =>
        name.Value is string word
        && (word == item.id || word == item.type.ToString() || item.groups.Exists(group => group.group_id == word));
}
