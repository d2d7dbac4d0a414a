namespace KorvelEngine;

/// <summary>Finds the items that nobody can get: no shop, prize, recipe, animal or place offers them.</summary>
public static class SupplyCheck
{
    private const string RewardFile = "rewards.json";
    private const string CatalogueFile = "catalogues.json";
    private const string OutfitKey = "outfits";

    public static List<ContentMistake> FindMistakes(string contentFolder, GameContent content)
    {
        var offered = ListProducts(content).OfType<IdData>().Select(item => item.id).ToHashSet();
        offered.UnionWith(FruitTreeTemplates.Fruits);
        offered.UnionWith(ListRewards(ContentFile.ReadObject(RewardFile, Read(RewardFile))));
        offered.UnionWith(ContentFile.ReadNamedLists(CatalogueFile, Read(CatalogueFile))
            .Select(entry => entry.Values.GetValueOrDefault("template").Value).OfType<string>());

        return [.. content.Origins.Where(origin => origin.Definition is ItemData item && !offered.Contains(item.id))
            .Select(origin => new ContentMistake(origin.File, origin.Line, $"'{((ItemData)origin.Definition).id}': nobody can get this; "
                + $"offer it in shops.json, loot.json or {RewardFile}, or make it craftable"))];

        byte[] Read(string file) => File.ReadAllBytes(Path.Combine(contentFolder, file));
    }

    // What goes into a recipe is an item too, and is looked for by itself.
    private static IEnumerable<IdData?> ListProducts(GameContent content) =>
    [
        .. content.Shops.SelectMany(shop => shop.items),
        .. content.Sources.SelectMany(source => source.items),
        .. content.Loot.SelectMany(table => table.loot).Select(loot => loot.item),
        .. content.Plants.Select(plant => plant.fruit),
        .. content.Characters.SelectMany(animal => (ItemData?[])[animal.take_item_data, animal.livestock?.item_produce]),
        .. content.Constructions.SelectMany(building => (ItemData?[])[building.take_item_data, .. building.recipes]),
        .. content.Items.Where(item => item.craftable),
        .. content.Items.Select(item => item.container_data),
        .. content.Items.SelectMany(item => item.actions).SelectMany(ListResults),
    ];

    private static IEnumerable<IdData?> ListResults(SAction action) => action switch
    {
        ActionCook cook => [cook.cooked_item],
        ActionFill fill => [fill.filled_item],
        ActionCut cut => [cut.cut_item],
        ActionFurnace smelt => [smelt.melt_item],
        ActionLearn book => [.. book.learn_list],
        _ => [],
    };

    // Only one of the outfits comes with an account, so only what is in all of them is sure.
    private static IEnumerable<string> ListRewards(ContentRow rewards)
    {
        var outfits = (rewards.Values.GetValueOrDefault(OutfitKey).Value as List<ContentValue> ?? []).ConvertAll(TextsIn);
        var others = rewards.Values.Where(list => list.Key != OutfitKey).SelectMany(list => TextsIn(list.Value));
        return outfits.Count == 0 ? others : others.Concat(outfits.Aggregate((all, outfit) => all.Intersect(outfit)));
    }

    private static IEnumerable<string> TextsIn(ContentValue value) => value.Value switch
    {
        string text => [text],
        List<ContentValue> list => list.SelectMany(TextsIn),
        ContentRow row => row.Values.Values.SelectMany(TextsIn),
        _ => [],
    };
}
