/*
 * Connects the event bus to the user interface, so that whoever raises an event need not know
 * which panel answers it. OnCreate registers a handler for each event type, and the handler
 * unpacks the event into a call. Calls to a panel go through ShowIn, which drops the event when
 * the scene lacks that panel.
 */
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Listens to the events of the world, and opens the panel or starts the effect that shows them.</summary>
public class WorldListener : Script
{
    protected override void OnCreate()
    {
        // The two take effects are static calls that need no panel, so they skip ShowIn.
        EventBus.Listen<ItemTaken>(this, taken => ItemTakeFX.DoTakeFX(taken.From, taken.Item, taken.Inventory, taken.Slot));
        EventBus.Listen<CoinsTaken>(this, taken => ItemTakeFX.DoCoinTakeFX(taken.From, taken.Item));
        EventBus.Listen<SelectionSpent>(this, _ => ShowIn(PlayerUI.Get(), display => display.CancelSelection()));
        // Texts and pictures have a ReadPanel each, told apart by id.
        EventBus.Listen<TextRead>(this, read => ShowIn(ReadPanel.Get(ReadPanel.TextId), panel => panel.ShowPanel(read.Title, read.Text)));
        EventBus.Listen<PictureRead>(this, read =>
            ShowIn(ReadPanel.Get(ReadPanel.PictureId), panel => panel.ShowPanel(read.Title, read.Picture)));
        EventBus.Listen<StorageOpened>(this, chest =>
            ShowIn(StoragePanel.Get(), panel => panel.ShowStorage(chest.Player, chest.Uid, chest.Size)));
        EventBus.Listen<ActionsOffered>(this, offer =>
            ShowIn(ActionSelector.Get(), menu => menu.Show(offer.Player, offer.Thing, offer.Position)));
        EventBus.Listen<MintAnswered>(this, answer =>
            ShowIn(LazyMintCanvas.Get(), canvas => canvas.ShowLazyMintPanel(answer.Message, answer.Button)));
    }

    // Not every scene has every panel.
    private static void ShowIn<T>(T? panel, Action<T> show) where T : Component
    {
        if (panel != null) show(panel);
    }
}
