using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace KorvelEngine;

/// <summary>A message that is one text.</summary>
public abstract class TextMessage(string? text) : ComponentMessage
{
    public override void Write(Writer writer) => writer.Write(text);
}

/// <summary>The first word of a game to a region server: the token of its session. Nobody else gets it.</summary>
public sealed class ClientAuthenticationRequestMessage(string? token) : TextMessage(token);

/// <summary>
/// Somebody puts on or takes off an item, as JSON. The game fills in <c>_id</c>, <c>equipped</c> and <c>slot</c>; the region server passes
/// it on with <c>ownerAccountId</c> and <c>itemDefinitionId</c>.
/// </summary>
public sealed class InventoryUpdateMessage(string json) : TextMessage(json);

/// <summary>Something on the island was placed, changed or removed: the whole record as JSON, from region servers only.</summary>
public sealed class MapUpdateMessage(string json) : TextMessage(json);
