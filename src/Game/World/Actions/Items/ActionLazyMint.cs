using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks the master server to make a token of a piece that may become one.</summary>
public class ActionLazyMint : SAction
{
    // The items whose request is under way.
    private static readonly List<string> s_minting = Statics.List<string>();

    public ActionLazyMint()
    {
        title = "Mint";
        iconAction = Icons.Spark;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetInventoryItem() is { nftConvertible: true } entry && string.IsNullOrEmpty(entry.nftitem_id)
        && !s_minting.Contains(entry.uid);

    public override void DoAction(PlayerCharacter character, ItemSlot slot) => character.StartRoutine(async () =>
    {
        var entry = slot.GetInventoryItem()!;
        if (s_minting.Contains(entry.uid)) return;

        // The callback comes also when the avatar is gone by then.
        s_minting.Add(entry.uid);
        var (reply, error) = await SingletonMasterClient.LazyMint(
            new() { inventoryItemId = entry.uid, itemDefinitionId = entry.itemDefinitionId }, (_, _) => s_minting.Remove(entry.uid));
        if (error != null) RaiseAnswer(MasterServerError.Explain(error), "Try Again");
        if (reply?.nftItemId is not { Length: > 0 } token) return;

        // A sync may have put a new entry in its place meanwhile.
        var entries = PlayerData.LoadLast().inventories.Values.SelectMany(inventory => inventory.items.Values);
        entries.FirstOrDefault(present => present.uid == entry.uid)?.SetNftitemId(token);
        RaiseAnswer("Mint successfully", "Okay");
    });

    private static void RaiseAnswer(string message, string button) => EventBus.Raise(new MintAnswered(message, button));
}
