using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The panels that things in the world need, from the bottom to the top.</summary>
public static class WorldPanels
{
    /// <summary>Those that belong to the display, and go when a screen replaces it.</summary>
    /// <returns>The layer for the <see cref="ActionSelector"/>.</returns>
    public static Widget AddToDisplay(Widget display)
    {
        TooltipUI.AddTo(display);
        display.AddWidget<Widget>("Merge hints").Fill().Object.Add<ItemMergeHints>();
        CraftPanel.AddTo(display);
        var menuLayer = display.AddWidget<Widget>("Menu layer").Fill();
        StoragePanel.AddTo(display);
        MixingPanel.AddTo(display);
        return menuLayer;
    }

    /// <summary>Those that lie over every screen with item slots, in the hub too.</summary>
    public static void AddOnTop(Widget canvas)
    {
        var layer = canvas.AddWidget<Widget>("Over the items").Fill();
        layer.Object.Add<ItemIcons>();
        layer.Object.Add<WorldListener>();
        ActionSelectorUI.AddTo(layer);
        (AssetData.Get().item_drag_fx ?? ItemDragFX.Template).MakeUnder(layer.Object);
        if (!TheGame.IsMobile()) (AssetData.Get().item_select_fx ?? ItemSelectedFX.Template).MakeUnder(layer.Object);
        ReadPanel.AddTo(layer, ReadPanel.TextId);
        ReadPanel.AddTo(layer, ReadPanel.PictureId);
    }
}
