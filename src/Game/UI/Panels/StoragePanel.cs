/*
 * Puts the slots of one chest beside the player's inventory and bag. AddTo builds the windows
 * once, hidden; ShowStorage then binds them to a chest by its uid and opens them, and Hide unbinds
 * them again. In between, the slot panel's timer calls RefreshPanel, which closes the panel once
 * the player has walked away. Storage.OpenUid names the chest for as long as the panel is open, so
 * each way of closing has to empty it.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Keys = Quorrin.Engine.Interface.Focus;

namespace KorvelEngine;

/// <summary>An open chest on the left and the player's backpack on the right, with the avatar between them.</summary>
public class StoragePanel : ItemSlotPanel, IKeyListener
{
    private const int Columns = 5;
    private const int MaxSlots = 30;
    /// <summary>
    /// The panel closes beyond 1.2 times the chest's use range, so one small step at the edge does
    /// not shut it: a range of 2 gives 2.4.
    /// </summary>
    private const float Leeway = 1.2f;

    private static readonly List<StoragePanel> s_panelList = Statics.List<StoragePanel>();

    private WindowPanel _window = null!;
    private BagPanel _bag = null!;

    public static StoragePanel? Get() => s_panelList.Count > 0 ? s_panelList[0] : null;
    public static new List<StoragePanel> GetAll() => s_panelList;

    public static bool IsAnyVisible()
    {
        foreach (var panel in s_panelList)
            if (panel.visible) return true;
        return false;
    }

    /// <summary>
    /// Compose holds back OnCreate until AddChest has filled the slots, since the base class
    /// numbers and wires them there.
    /// </summary>
    public static StoragePanel AddTo(Widget canvas) => Compose(() =>
    {
        // One ring of keys runs through both windows.
        var stage = canvas.AddStage("Storage");
        stage.Accent = Accent.Goods;
        stage.TakesKeys = true;
        var panel = stage.Object.Add<StoragePanel>();
        panel.pops_from = stage.Size / 2;
        panel.AddChest(stage);
        InventoryPanel.AddWindow(stage, () => panel.Hide());
        panel._bag = BagPanel.AddBelowInventory(stage);
        return panel;
    });

    public string GetStorageUID() => inventory_uid;
    public override bool CanCancel() => true;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_panelList.Add(this);
        onPressCancel.Add(this, _ => Hide());
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_panelList.Remove(this);
        // Destroyed while open, the panel has not been through Hide, so the uid is emptied here as
        // well.
        Storage.OpenUid = "";
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Backspace or Key.Escape)) return false;

        Hide();
        return true;
    }

    public void ShowStorage(PlayerCharacter player, string uid, int max)
    {
        if (string.IsNullOrEmpty(uid)) return;

        // AddChest makes 30 slots, so a larger chest is cut to that number.
        SetInventory(InventoryType.Storage, uid, Math.Min(max, MaxSlots));
        SetPlayer(player);
        Storage.OpenUid = uid;
        // Rows are rounded up, and the last one has no gap below it: 12 slots in 5 columns give 3
        // rows with 2 gaps. Without the cast, 12 / 5 would drop the third row.
        _window.Height = _window.Padding.Height + 8 + MathF.Ceiling(
            inventory_size / (float)Columns) * (SlotGrid.SlotSize + SlotGrid.GapDown) - SlotGrid.GapDown;
        if (CraftPanel.Get().IsAlive(out var crafting)) crafting.SetVisible(false);
        Show();
        _bag.ShowWornBy(player);
        Keys.Set(slots[0].GetRect());
        TheAudio.SFX("UI", GameSounds.Get("chest_open"));
    }

    public override void Hide(bool instant = false)
    {
        // Hide can also be called on a closed panel, which then stays silent.
        if (visible) TheAudio.SFX("UI", GameSounds.Get("chest_close"));
        CancelSelectionAll();
        _bag.HideBag();
        base.Hide(instant);
        Storage.OpenUid = "";
        SetInventory(InventoryType.Storage, "", 0);
    }

    public override void RefreshPanel()
    {
        base.RefreshPanel();
        // Without a living player or chest there is no distance to measure, and the panel stays as
        // it is.
        if (!visible || !GetPlayer().IsAlive(out var player) || !Selectable.GetByUID(inventory_uid).IsAlive(out var chest)) return;

        if (Vector3.Distance(player.Position, chest.GetClosestInteractPoint(player.Position)) > chest.use_range * Leeway) Hide();
    }

    private void AddChest(Widget stage)
    {
        _window = stage.AddWindow("Chest", Icons.Crate, SlotGrid.WidthOf(Columns), 320, close: () => Hide())
            .At(208, InventoryPanel.WindowTop);
        // The stage around it takes the keys for both windows.
        _window.TakesKeys = false;
        slots = SlotGrid.AddSlots(SlotGrid.Add(_window, Columns), MaxSlots, "Chest slot");
    }
}
