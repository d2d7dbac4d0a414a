using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// What the gamepad does in slot panels beyond the ring of <see cref="Focus"/>: the way into the item bar, links between slots, and the
/// use and attack buttons. It stands on the widget around the panels, and handles the keys that they leave.
/// </summary>
public class KeyControlsUI : Script, IKeyListener
{
    /// <summary>Gets the focus when that direction is pressed while nothing has it.</summary>
    public UISlotPanel? default_top, default_down, default_left, default_right;

    private const float Tipped = 0.1f;

    private static readonly List<KeyControlsUI> s_controlsUiList = Statics.List<KeyControlsUI>();

    /// <summary>A panel over the world that takes the keys like a window for as long as the gamepad is in it.</summary>
    private UISlotPanel? _entered;

    private bool _hasOpenedMenu;

    public static KeyControlsUI? Get() => s_controlsUiList.Count > 0 ? s_controlsUiList[0] : null;
    public static List<KeyControlsUI> GetAll() => s_controlsUiList;

    public static bool IsLeft(Vector2 dir) => dir.X < -Tipped;
    public static bool IsRight(Vector2 dir) => dir.X > Tipped;
    public static bool IsUp(Vector2 dir) => dir.Y > Tipped;
    public static bool IsDown(Vector2 dir) => dir.Y < -Tipped;

    /// <summary>The gamepad walks in a panel over the world, such as the item bar.</summary>
    public bool IsInBar => _entered != null && Focus.IsIn(_entered.canvas_group!);

    public bool IsGamePad() => PlayerControls.Get().IsAlive(out var controls) && controls.IsGamePad();
    public UISlotPanel? GetFocusedPanel() => GetSelectedSlot().IsAlive(out var slot) ? slot.GetParent() : null;
    public UISlot? GetSelectedSlot() => Focus.Current.IsAlive(out var focused) ? focused.Get<UISlot>() : null;
    public int GetSelectedIndex() => GetSelectedSlot().IsAlive(out var slot) ? slot.index : -1;
    public bool IsPanelFocus() => GetFocusedPanel() != null || IsActionSelector();
    public bool IsPanelFocusItem() => GetSelectedSlot() is ItemSlot slot && slot.GetItem() != null;

    public bool IsActionSelector() =>
        ActionSelector.Get().IsAlive(out var worldMenu) && !worldMenu.IsFullyHidden()
        || ActionSelectorUI.Get().IsAlive(out var itemMenu) && !itemMenu.IsFullyHidden();

    protected override void OnCreate() => s_controlsUiList.Add(this);

    protected override void OnFrame()
    {
        if (_entered != null) LeaveWhenDone();
        if (!IsGamePad()) return;

        // In a window the engine moves the ring.
        var controls = PlayerControls.Get()!;
        if (controls.IsUIPressAny() && !Focus.IsInWindow && MayEnter) Navigate(null, controls.GetUIMove());
        if (!GetSelectedSlot().IsAlive(out var slot) || !slot.GetParent().IsAlive(out var panel)) return;

        panel.selection_index = slot.index;
        if (!slot.IsVisible()) StopNavigate();
        else if (controls.IsPressUIUse()) slot.KeyPressUse();
        else if (controls.IsPressAttack() && panel is InventoryPanel or EquipPanel) OnPressAttack();
    }

    protected override void OnDestroy() => s_controlsUiList.Remove(this);

    public bool OnKey(Key key)
    {
        if (!IsGamePad() || !GetFocusedPanel().IsAlive(out var panel)) return false;

        if (key == Key.Escape && panel == _entered) StopNavigate();
        else if (Focus.DirectionOf(key) is var dir && dir != Vector2.Zero) Navigate(panel, dir);
        else return false;
        return true;
    }

    public void Navigate(Vector2 dir) => Navigate(GetFocusedPanel(), dir);

    public void Navigate(UISlotPanel? panel, Vector2 dir)
    {
        if (panel == null || !SelectedIn(panel).IsAlive(out var slot))
            Enter(Toward(dir, default_left, default_right, default_top, default_down));
        else if (slot.LinkToward(dir).IsAlive(out var linked)) NavigateTo(linked, dir);
        else NavigateAuto(panel, dir);
    }

    /// <summary>From a slot of a hidden panel the move goes on along the links, through each panel once.</summary>
    public void NavigateTo(UISlot slot, Vector2 dir)
    {
        HashSet<UISlotPanel> passed = [];
        for (var at = slot; at != null && at.GetParent().IsAlive(out var panel) && passed.Add(panel);)
        {
            if (panel.IsVisible())
            {
                Focus.Show(at.GetRect());
                return;
            }

            at = panel.GetSelectSlot().IsAlive(out var own) ? own.LinkToward(dir) : null;
        }
    }

    /// <summary>To what lies next on the screen.</summary>
    public void NavigateAuto(UISlotPanel? panel, Vector2 dir)
    {
        if (panel == null || !SelectedIn(panel).IsAlive(out var slot)) return;

        var straight = IsLeft(dir) || IsRight(dir) ? new Vector2(MathF.Sign(dir.X), 0) : new Vector2(0, MathF.Sign(dir.Y));
        if (Focus.FindNeighbour(slot.GetRect(), straight).IsAlive(out var next)) Focus.Show(next);
        else if (panel.unfocus_when_out) UISlotPanel.UnfocusAll();
    }

    public void StopNavigate()
    {
        if (ActionSelector.Get().IsAlive(out var worldMenu)) worldMenu.Hide();
        if (ActionSelectorUI.Get().IsAlive(out var itemMenu)) itemMenu.Hide();
        UISlotPanel.UnfocusAll();
    }

    /// <summary>Of several directions that hold, the first of left, right, up and down.</summary>
    internal static T? Toward<T>(Vector2 dir, T? left, T? right, T? up, T? down) where T : Component =>
        IsLeft(dir) ? left : IsRight(dir) ? right : IsUp(dir) ? up : IsDown(dir) ? down : null;

    private static bool MayEnter =>
        PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsControlsEnabled() && !player.IsBuildMode();

    private static void OnPressAttack()
    {
        ItemSlotPanel.CancelSelectionAll();
        UISlotPanel.UnfocusAll();
    }

    private static void SetReachable(UISlotPanel panel, bool isEntered)
    {
        panel.canvas_group!.TakesKeys = isEntered;
        foreach (var slot in panel.slots)
            if (slot.GetRect() is Slot view) view.IsReachable = isEntered;
    }

    private UISlot? SelectedIn(UISlotPanel panel) => GetFocusedPanel() == panel ? GetSelectedSlot() : panel.GetSelectSlot();

    private void Enter(UISlotPanel? panel)
    {
        if (panel == null || !panel.IsVisible()) return;

        if (!panel.canvas_group!.TakesKeys)
        {
            _entered = panel;
            SetReachable(panel, true);
        }

        _hasOpenedMenu = false;
        panel.Focus();
    }

    // After one item has been used the stick walks again, without another press.
    private void LeaveWhenDone()
    {
        var isInMenu = ActionSelectorUI.Get().IsAlive(out var menu) && menu.IsVisible();
        _hasOpenedMenu |= isInMenu;
        if (IsGamePad() && (isInMenu || !_hasOpenedMenu && _entered!.focused)) return;

        if (_entered!.focused) Focus.Clear();
        if (!isInMenu) ItemSlotPanel.CancelSelectionAll();
        SetReachable(_entered, false);
        _entered = null;
    }
}
