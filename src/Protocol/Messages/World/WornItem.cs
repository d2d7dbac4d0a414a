namespace KorvelEngine;

/// <summary>
/// One piece of the list that an owner sends in an <see cref="UpdatePlayerStateMessage"/>.
/// The fields and their order are those on the wire.
/// </summary>
public sealed class WornItem
{
    public string? item_id;
    public int quantity;
    public float durability;
    public string? uid;
    public string? itemDefinitionId;
}
