namespace KorvelEngine;

/// <summary>
/// One piece of the list that an owner sends in an <see cref="UpdatePlayerStateMessage"/>.
/// The fields and their order are those on the wire.
/// </summary>
public sealed class WornItem
{
    private const int MostShown = 32;

    public string? item_id;
    public int quantity;
    public float durability;
    public string? uid;
    public string? itemDefinitionId;

    /// <summary>What a server passes on of such a list.</summary>
    /// <param name="isForeign">Whether an item is a prize that the owner of the list does not own.</param>
    public static IEnumerable<WornItem> FindShown(IEnumerable<WornItem?>? worn, Func<string, bool> isForeign) =>
        (worn ?? []).OfType<WornItem>()
            .Where(item => item.item_id is { } id && !isForeign(id) && float.IsFinite(item.durability)).Take(MostShown);
}
