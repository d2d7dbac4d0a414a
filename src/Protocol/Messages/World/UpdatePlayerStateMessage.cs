using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;

namespace KorvelEngine;

/// <summary>An avatar's copy asks who it shows, or its owner answers. A request is 9 bytes: 0 and two absent texts.</summary>
public class UpdatePlayerStateMessage(
    UpdatePlayerStateMessage.MessageType type, string? playerId = null, string? jsonPlayerEquippedItem = null) : ComponentMessage
{
    public enum MessageType : byte { RequestMessage = 0, ResponseMessage = 1 }

    public MessageType Type => type;

    /// <summary>The owner's account.</summary>
    public string? PlayerId => playerId;

    /// <summary>
    /// What the owner wears: a JSON list of <c>item_id</c>, <c>quantity</c>, <c>durability</c>, <c>uid</c> and <c>itemDefinitionId</c>.
    /// </summary>
    public string? JsonPlayerEquippedItem => jsonPlayerEquippedItem;

    public static UpdatePlayerStateMessage Read(Reader reader) =>
        new((MessageType)reader.ReadByte(), reader.ReadString(), reader.ReadString());

    public override void Write(Writer writer)
    {
        writer.Write((byte)type);
        writer.Write(playerId);
        writer.Write(jsonPlayerEquippedItem);
    }
}
