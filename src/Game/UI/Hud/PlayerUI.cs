using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The display of the player who sits at this screen. It also knows which of their slots is selected.</summary>
public class PlayerUI : UIPanel
{
    private const float FlashSeconds = 1f, FlashPauseSeconds = 3f;
    private const float WarningPauseSeconds = 60f;

    /// <summary>Follows the local player's id, which the server gives only after the avatar stands.</summary>
    public string player_id = "";

    public Label? gold_value;
    public UIPanel? damage_fx;

    /// <summary>Shown while a building is placed.</summary>
    public Widget? build_mode_text;

    /// <summary>The ring that one aims with while the camera is locked.</summary>
    public Widget? tps_cursor;

    /// <summary>After every selection has ended.</summary>
    public Signal onCancelSelection { get; } = new();

    private static readonly List<PlayerUI> s_uiList = Statics.List<PlayerUI>();

    private PlayerCharacter? _watched;
    private Routine? _flash;
    private float _damageFxTimer;
    private int? _goldShown;
    private AttributeData? _lastWarning;
    private double _warnedAt = double.NegativeInfinity;

    public static List<PlayerUI> GetAll() => s_uiList;
    public static PlayerUI? Get() => s_uiList.Count > 0 ? s_uiList[0] : null;

    /// <summary>Null until the local player has an avatar.</summary>
    public static PlayerUI? GetFirst() => FindLocalPlayer() != null ? Get() : null;

    /// <summary>In a menu that is the figure on the stage, elsewhere the avatar that this program plays.</summary>
    public static PlayerCharacter? FindLocalPlayer() =>
        TheGameplay.Get().isMenuScene ? PlayerCharacter.GetFirstLocal() : PlayerCharacter.GetFirst();

    public static bool IsUIVisible() => s_uiList.Count > 0 && s_uiList[0].IsVisible();
    public static void ShowUI() => s_uiList.ForEach(display => display.Show());
    public static void HideUI() => s_uiList.ForEach(display => display.Hide());

    /// <summary>With nothing on it yet.</summary>
    public static PlayerUI AddTo(Widget screen) => screen.AddWidget<Widget>("Player display").Fill().Object.Add<PlayerUI>();

    public PlayerCharacter? GetPlayer() => FindLocalPlayer();

    public bool IsBuildMode() => GetPlayer().IsAlive(out var player) && player.IsBuildMode();

    public ItemSlot? GetSelectedSlot()
    {
        var player = GetPlayer();
        foreach (var panel in ItemSlotPanel.GetAll())
            if (player != null && panel.GetPlayerID() == player.player_id && panel.GetSelectedSlot().IsAlive(out var slot)) return slot;
        return null;
    }

    /// <summary>In the panels of any player; -1 for none.</summary>
    public int GetSelectedSlotIndex() => ItemSlotPanel.GetSelectedSlotInAllPanels().IsAlive(out var slot) ? slot.index : -1;

    public InventoryData? GetSelectedSlotInventory() =>
        ItemSlotPanel.GetSelectedSlotInAllPanels().IsAlive(out var slot) ? slot.GetInventory() : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_uiList.Add(this);
        if (!TheGameplay.Get().isMenuScene) Show(instant: true);
    }

    protected override void OnFirstFrame()
    {
        var mouse = PlayerControlsMouse.Get();
        if (mouse != null) mouse.onRightClick.Add(this, _ => CancelSelection());
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _damageFxTimer += Time.Delta;
        var player = GetPlayer();
        var camera = TheCamera.Get();
        if (tps_cursor != null) tps_cursor.Enabled = camera != null && camera.IsLocked();
        ShowGold(player == null ? 0 : player.Data.gold);
        if (build_mode_text != null) build_mode_text.Object.SetActive(IsBuildMode());
        if (player == null) return;

        Watch(player);
        if (PlayerControls.Get().IsAlive(out var keys) && keys.IsPressCraft() && visible) OnClickCraft();
    }

    protected override void OnDestroy() => s_uiList.Remove(this);

    public void OnClickCraft()
    {
        TheLogger.Log($"Player {player_id} clicks Craft button");
        if (!CraftPanel.Get().IsAlive(out var crafting) || !(crafting.IsVisible() || TheUI.MayOpenScreen())) return;

        CancelSelection();
        crafting.Toggle();
    }

    public void CancelSelection()
    {
        ItemSlotPanel.CancelSelectionAll();
        if (ActionSelectorUI.Get().IsAlive(out var itemMenu)) itemMenu.Hide();
        if (ActionSelector.Get().IsAlive(out var worldMenu)) worldMenu.Hide();
        if (CraftPanel.Get().IsAlive(out var crafting)) crafting.CancelSelection();
        if (_watched != null && _watched.IsBuildMode()) _watched.Crafting.CancelBuilding();
        onCancelSelection.Raise();
    }

    public void DoDamageFX()
    {
        if (damage_fx == null) return;

        _damageFxTimer = -FlashPauseSeconds;
        damage_fx.Show();
        _flash?.Stop();
        _flash = Delay(FlashSeconds, () => damage_fx.Hide());
    }

    /// <summary>For harm that goes on and on: at most one flash in three seconds.</summary>
    public void DoDamageFXInterval()
    {
        if (_damageFxTimer > 0) DoDamageFX();
    }

    private void ShowGold(int gold)
    {
        if (gold_value == null || _goldShown == gold) return;

        _goldShown = gold;
        gold_value.Text = $"{gold}";
    }

    private void Watch(PlayerCharacter player)
    {
        player_id = player.player_id;
        if (_watched != player) ListenTo(player);
        _watched = player;
        if (player.IsDead() || player.Attributes == null || !player.Attributes.IsDepletingHP()) return;

        DoDamageFXInterval();
        if (Time.Now >= _warnedAt + WarningPauseSeconds) WarnOfHarm(player.Attributes);
    }

    private void ListenTo(PlayerCharacter player)
    {
        if (player.Combat != null) player.Combat.onDamaged.Add(this, DoDamageFX);
        if (player.Attributes != null) player.Attributes.onDepleted.Add(this, Warn);
        if (player.Crafting != null)
            player.Crafting.onSpotRefused.Add(this, () => Toasts.ShowBad(player.Crafting.GetCurrentBuildable()!.refusal));
    }

    // Fainting takes minutes, and the red frame does not tell what is missing.
    private void WarnOfHarm(PlayerCharacterAttribute needs)
    {
        foreach (var need in needs.attributes)
            if (need.deplete_hp_loss < 0 && needs.IsUsedUp(need)) Warn(need);
    }

    // Energy runs out again with every swing of somebody who works on, so the same warning is not repeated at once.
    private void Warn(AttributeData need)
    {
        if (need.warning == "" || (need == _lastWarning && Time.Now < _warnedAt + WarningPauseSeconds)) return;

        _lastWarning = need;
        _warnedAt = Time.Now;
        Toasts.ShowBad(need.warning).Seconds = 5;
    }
}
