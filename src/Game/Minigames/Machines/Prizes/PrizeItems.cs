using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Names and pictures of the items that the master server gives away, by the ids of their definitions.</summary>
internal static class PrizeItems
{
    public static string NameOf(string? definitionId) =>
        Languages.Translate(SingletonMasterClient.GetDefinitionFromDefinitionId(definitionId)?.name ?? "item");

    /// <summary>A wrapped present for what this game does not know.</summary>
    public static Sprite PictureOf(string? definitionId)
    {
        var id = SingletonMasterClient.GetDefinitionFromDefinitionId(definitionId)?.assetId;
        return ItemIcons.Get(ItemData.Get(id ?? "")) ?? ItemIcons.Get("gift");
    }

    /// <summary>Fetches the definitions when there are none. After a failure the names are plain.</summary>
    public static Task Fetch() => SingletonMasterClient.HasDefinitions ? Task.CompletedTask : SingletonMasterClient.InventoryDefinitions();
}
