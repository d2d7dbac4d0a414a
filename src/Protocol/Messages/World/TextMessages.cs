using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using KorvelEngine.Game;

namespace KorvelEngine;

/// <summary>The first word of a game to a region server: the token of its session. Nobody else gets it.</summary>
public sealed class ClientAuthenticationRequestMessage(string? token) : ComponentMessage
{
    public readonly string? token = token;

    public static ClientAuthenticationRequestMessage Read(Reader reader) => new(reader.ReadString());

    public override void Write(Writer writer) => writer.Write(token);
}

/// <summary>
/// Somebody puts on or takes off an item, as one text of JSON. The game fills in <c>_id</c>, <c>equipped</c> and <c>slot</c>; the region
/// server passes it on with <c>ownerAccountId</c> and <c>itemDefinitionId</c>.
/// </summary>
public sealed class InventoryUpdateMessage(MongoInventoryItem? item) : ComponentMessage
{
    public readonly MongoInventoryItem? updatedInventoryItem = item;

    public static InventoryUpdateMessage Read(Reader reader) =>
        new(reader.ReadJson(static text => JsonSerializer.Deserialize(text, MessageJson.Default.MongoInventoryItem)));

    public override void Write(Writer writer) =>
        writer.Write(JsonSerializer.Serialize(updatedInventoryItem!, MessageJson.Default.MongoInventoryItem));
}

/// <summary>Something on the island was placed, changed or removed: the whole record as JSON, from region servers only.</summary>
public sealed class MapUpdateMessage(MongoMapObject? mapObject) : ComponentMessage
{
    public readonly MongoMapObject? updatedMapObject = mapObject;

    public static MapUpdateMessage Read(Reader reader) =>
        new(reader.ReadJson(static text => JsonSerializer.Deserialize(text, MessageJson.Default.MongoMapObject)));

    public override void Write(Writer writer) =>
        writer.Write(JsonSerializer.Serialize(updatedMapObject!, MessageJson.Default.MongoMapObject));
}

/// <summary>Generated at build time: reflection would cost a frame at the first change of clothes.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(MongoInventoryItem))]
[JsonSerializable(typeof(MongoMapObject))]
internal sealed partial class MessageJson : JsonSerializerContext;
