using System.Text.Json.Nodes;

namespace Quorrin.Servers.Master;

/// <summary>
/// The items that only this server gives out. What a player can also craft, buy on the island or find is in their saved game, where no
/// server sees it.
/// </summary>
internal sealed class ExclusivePrizes
{
    private static readonly string[] s_otherSources = ["shops.json", "loot.json"];

    private readonly List<ClientResponseInventoryDefinition> _prizes;

    public ExclusivePrizes(string contentFolder, ItemCatalogue items, Rewards rewards)
    {
        var elsewhere = s_otherSources.SelectMany(file => TextsIn(ContentFile.Read<JsonNode>(Path.Combine(contentFolder, file))));
        _prizes = [.. rewards.Prizes.Except(elsewhere).Except(items.Craftable).Select(item => items.FindItem(item)!)];
    }

    /// <summary>The ids of those that an account does not own.</summary>
    public List<string> FindForeign(DatabaseConnection data, string account)
    {
        var owned = data.All("SELECT DISTINCT definition_id FROM items WHERE account_id = ?1", row => row.GetString(0), account);
        return [.. _prizes.Where(prize => !owned.Contains(prize._id!)).Select(prize => prize.itemId!)];
    }

    private static IEnumerable<string> TextsIn(JsonNode? node) => node switch
    {
        JsonArray list => list.SelectMany(TextsIn),
        JsonObject fields => fields.SelectMany(field => TextsIn(field.Value)),
        JsonValue value when value.TryGetValue(out string? text) => [text],
        _ => [],
    };
}
