using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// A panel for one of the three inventories that every player has. It binds itself as soon as the player stands, and follows their id.
/// </summary>
public abstract class OwnItemsPanel : ItemSlotPanel
{
    private string? _boundTo;

    /// <summary>Whether it opens by being bound, or waits for somebody to show it.</summary>
    protected virtual bool ShowsWhenBound => true;

    protected abstract InventoryData InventoryOf(PlayerCharacter player);

    protected override void OnFrame()
    {
        // Until it is bound it stays awake, unseen.
        if (IsInventorySet() || visible) base.OnFrame();
        else InitPanel();
    }

    public override void InitPanel()
    {
        base.InitPanel();
        if (GetPlayerID() != _boundTo) Bind(show: !IsInventorySet());
    }

    /// <summary>Null changes nothing.</summary>
    public void InitPanel(PlayerCharacter? player)
    {
        if (player == null) return;

        SetPlayer(player);
        Bind(show: true);
    }

    private void Bind(bool show)
    {
        if (!GetPlayer().IsAlive(out var player) || !InventoryData.Exists(player.player_id)) return;

        var inventory = InventoryOf(player);
        SetInventory(inventory.type, inventory.uid, inventory.size);
        _boundTo = player.player_id;
        if (show && ShowsWhenBound) Show(instant: true);
    }
}
