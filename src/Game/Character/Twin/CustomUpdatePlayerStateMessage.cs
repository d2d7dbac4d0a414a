using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A fighter's answer to who it is and what it wears. Its list has no definition ids; the layout is the same.</summary>
public sealed class CustomUpdatePlayerStateMessage(string playerId, IEnumerable<InventoryItemData> worn)
    : UpdatePlayerStateMessage(MessageType.ResponseMessage, playerId, Json.Write(worn.Select(Piece.Of).ToList()))
{
    /// <summary>The fields and their order are those on the wire.</summary>
    private sealed class Piece
    {
        public string? item_id;
        public int quantity;
        public float durability;
        public string? uid;

        public static Piece Of(InventoryItemData entry) => new()
        {
            item_id = entry.item_id,
            quantity = entry.quantity,
            durability = entry.durability,
            uid = entry.uid,
        };
    }
}
