using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Finds the items that nobody can get: no shop, prize, recipe, animal or place offers them.</summary>
public static class SupplyCheck
{
    private const string RewardFile = "rewards.json";
    private const string CatalogueFile = "catalogues.json";
    private const string OutfitKey = "outfits";

    public static List<ContentMistake> FindMistakes(string contentFolder, GameContent content)
    {
        var placed = ContentFile.ReadNamedLists(CatalogueFile, Read(CatalogueFile))
            .Select(entry => entry.Values.GetValueOrDefault("template").Value).OfType<string>().ToHashSet();
        var built = content.Constructions.Select(building => building.construction_prefab);
        var things = placed.Concat(built).Select(Template.Get).OfType<Template>();

        // An item that lies on the island is a template under its own id.
        var offered = ListProducts(content).Concat(things.SelectMany(ListProducts)).OfType<IdData>().Select(item => item.id).ToHashSet();
        offered.UnionWith(placed);
        offered.UnionWith(ListRewards(ContentFile.ReadObject(RewardFile, Read(RewardFile))));

        return [.. content.Origins.Where(origin => origin.Definition is ItemData item && !offered.Contains(item.id))
            .Select(origin => new ContentMistake(origin.File, origin.Line, $"'{((ItemData)origin.Definition).id}': nobody can get this; "
                + $"offer it in shops.json, loot.json or {RewardFile}, make it craftable, or name it among the Products of an action"))];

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
        .. content.Items.SelectMany(item => item.actions).SelectMany(ProductsOf),
    ];

    /// <summary>What a thing gives whose template does more than the content files say: a fruit tree, a juice press.</summary>
    private static IEnumerable<IdData?> ListProducts(Template template) =>
    [
        .. template.Prototype.GetAllBelow<ItemProvider>(inactiveToo: true).SelectMany(provider => provider.items),
        .. template.Prototype.GetAllBelow<Selectable>(inactiveToo: true).SelectMany(thing => thing.actions).SelectMany(ProductsOf),
    ];

    private static IEnumerable<IdData?> ProductsOf(SAction action) => action.Products;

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
