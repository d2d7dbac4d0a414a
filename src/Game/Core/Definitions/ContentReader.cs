/*
 * Builds a GameContent from a bundle in two passes, because definitions name each other by id.
 * Read first has ReadAll make a bare definition for each row with an id and remember the pair in
 * _found; once the id tables are full, ContentFields goes through _found and fills the fields.
 * Default names and the comparison with the workshop come last, since they look at filled fields.
 * Mistakes are gathered instead of thrown, so the caller has to check Mistakes before it uses the
 * content.
 */
using System.Text.Json;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Turns content files into definitions: first all of them with their ids, then their fields, since they refer to each other.
/// </summary>
internal sealed class ContentReader(Bundle files, IEnumerable<string>? works, IReadOnlyCollection<string>? templates)
{
    public readonly List<ContentMistake> Mistakes = [];

    private readonly List<(SData definition, ContentRow row)> _found = [];

    // Saves and servers know a thing by its id alone, so items, buildings, animals and trees share one set of ids.
    private readonly ContentIds _things = new();
    private readonly ContentIds _groups = new();
    private readonly ContentIds _bonuses = new();

    public GameContent Read()
    {
        // These run from top to bottom, which fixes the order of _found and decides who came first
        // when an id is taken twice: the item keeps "pot", and a plant "pot" is reported. Lists
        // with a new() table are compared only within themselves.
        var content = new GameContent
        {
            Items = ReadAll("items", _things, id => new ItemData { id = id, model = id, item_prefab = id, isNFT = false }),
            Constructions = ReadAll(
                "constructions.json", _things, id => new ConstructionData { id = id, model = id, construction_prefab = id }),
            Plants = ReadAll("plants.json", _things, id => new PlantData { id = id, model = id, plant_prefab = id }),
            Characters = ReadAll("creatures.json", _things, id => new CharacterData { id = id, model = id, character_prefab = id }),
            Spawns = ReadAll("resources.json", _things, id => new SpawnData { id = id, prefab = id }),
            Groups = ReadAll("groups.json", _groups, id => new GroupData { group_id = id }, "group_id"),
            Bonuses = ReadAll("bonuses.json", _bonuses, id => new BonusEffectData { effect_id = id }, "effect_id"),
            Attributes = ReadAll("attributes.json", new(), _ => new AttributeData(), "type"),
            Weathers = ReadAll("weathers.json", new(), id => new WeatherData { id = id }),
            Loot = ReadAll("loot.json", new(), id => new LootTable { id = id }),
            Notices = ReadAll("notices.json", _things, id => new NoticeData { id = id }),
            Sources = ReadAll("sources.json", _things, id => new SourceData { id = id, model = id }),
            Shops = ReadAll("shops.json", _things, id => new ShopData { id = id, model = id }),
        };
        // Needs no id: its rows go to the one GameData that the content already holds.
        foreach (var row in ReadRows("game.json")) _found.Add((content.Game, row));

        var fields = new ContentFields(Mistakes, _things, _groups, _bonuses) { Templates = templates };
        foreach (var (definition, row) in _found) fields.Fill(definition, row);
        content.Origins.AddRange(_found.Select(found => (found.definition, found.row.File, found.row.Line)));
        new ContentActions(fields, Mistakes).Give(content.Items, ReadRows("actions"));
        // Must stand before the comparison below, so that an icon derived here is looked for in
        // the workshop too.
        foreach (var craft in content.Crafts) FillDefaultNames(craft);
        if (works != null)
            Mistakes.AddRange(new ContentWorks(works).FindMissing(_found, ReadRows("catalogues.json", ContentFile.ReadNamedLists)));
        return content;
    }

    private List<T> ReadAll<T>(string path, ContentIds ids, Func<string, T> make, string idName = "id") where T : SData
    {
        var definitions = new List<T>();
        foreach (var row in ReadRows(path))
        {
            // A missing, empty or non-text id drops the row, and its other fields are not looked
            // at.
            if (!row.Values.TryGetValue(idName, out var value) || value.Value is not string { Length: > 0 } id)
            {
                Mistakes.Add(row.Mistake(row.Line, $"This has no {idName}; give it one that nothing else has."));
                continue;
            }

            var definition = make(id);
            // The table keeps the first definition, but the second still goes into both lists, so
            // its fields are filled as well.
            if (ids.Add(id, definition, row) is { } first)
                Mistakes.Add(row.Mistake(
                    value.Line, $"There is a second '{id}', the first is in {first.File}:{first.Line}; give this one another {idName}."));

            definitions.Add(definition);
            _found.Add((definition, row));
        }

        return definitions;
    }

    /// <summary>Of one file, or of all in a folder.</summary>
    private List<ContentRow> ReadRows(string path, Func<string, byte[], List<ContentRow>>? read = null)
    {
        var rows = new List<ContentRow>();
        // The slash lets "items" take items/food.json but not items_old.json. No match gives an
        // empty list and no mistake.
        foreach (var file in files.Files.Where(file => file == path || file.StartsWith(path + "/", StringComparison.Ordinal))
            .Order(StringComparer.Ordinal))
        {
            try
            {
                rows.AddRange((read ?? ContentFile.ReadRows)(file, files.Read(file)!));
            }
            catch (JsonException error)
            {
                // JsonException counts lines from 0, a mistake from 1. The broken file adds no
                // rows, and the next ones are still read.
                Mistakes.Add(new(file, (int)(error.LineNumber ?? 0) + 1, error.Message));
            }
        }

        return rows;
    }

    private static void FillDefaultNames(CraftData craft)
    {
        // Goes before the icon, which copies the model: plant "corn" with stages "corn_1" and
        // "corn_2" gets "corn_2" for both.
        if (craft is PlantData { growth_stage_prefabs: [.., var ripe] } && craft.model == craft.id) craft.model = ripe;
        if (craft.icon == "") craft.icon = craft.model;
        if (craft is ItemData { type: ItemType.Equipment, equipped_prefab: "" } item) item.equipped_prefab = item.id + "_worn";
    }
}
