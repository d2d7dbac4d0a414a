/*
 * Shows the selected item beside the pointer, with the title of the action it would do there or
 * else its own name. OnLateFrame works at two speeds: the picture follows the pointer every frame,
 * while Refresh looks up the slot, the pointed thing and the text only now and then. Refresh also
 * decides whether the picture is active at all.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Beside the pointer: the item that was lifted out of its slot without dragging, and what a click would do with it.</summary>
public class ItemSelectedFX : Script
{
    public static readonly Template Template = new("ItemSelectedFX", root => AddTo(root.Add<Widget>().Fill()));

    /// <summary>
    /// Seconds between two refreshes, not a frequency: a larger value makes text and visibility
    /// react later.
    /// </summary>
    public float refresh_rate = 0.1f;

    private static readonly Vector2 s_offset = new(48, -48);
    private static ItemSelectedFX? s_instance;

    private Image _icon = null!;
    private Label _title = null!;
    private ItemSlot? _currentSlot;
    private Selectable? _currentSelect;
    private float _timer;

    public static ItemSelectedFX? Get() => s_instance == null ? null : s_instance;

    /// <summary>One for each scene, in a widget that fills the screen and lies over all item panels.</summary>
    public static ItemSelectedFX AddTo(Widget canvas)
    {
        var root = canvas.AddWidget<Widget>("Selected item").Fill();
        var picture = root.AddWidget<Image>("Picture").Sized(72, 72);
        var words = picture.AddPill("").At(Spot.Bottom, 0, -52).GetBelow<Label>()!;
        // Only the picture is switched off. The script sits on the root, which stays active so
        // that OnLateFrame can bring the picture back.
        picture.Object.SetActive(false);
        return root.Object.Add<ItemSelectedFX>(marker =>
        {
            marker._icon = picture;
            marker._title = words;
        });
    }

    protected override void OnCreate() => s_instance = this;

    protected override void OnLateFrame()
    {
        _timer += Time.UnscaledDelta;
        if (_timer > refresh_rate) Refresh();
        if (_icon.Object.IsActive) _icon.AnchoredPosition = _icon.Parent!.ToLocalPoint(Input.PointerPosition) + s_offset;
    }

    private void Refresh()
    {
        _timer = 0;
        _currentSlot = ItemSlotPanel.GetSelectedSlotInAllPanels();
        // A dragged item has its own picture in ItemDragFX, and a gamepad has no pointer to
        // follow.
        var isShown = _currentSlot != null && !_currentSlot.View.IsDragged && !Gamepad.IsInUse;
        _icon.Object.SetActive(isShown);
        if (!isShown) return;

        _currentSelect = PlayerControlsMouse.Get().IsAlive(out var mouse) ? mouse.GetPointedThing() : null;
        _icon.Sprite = _currentSlot!.View.Sprite;
        // Without a mouse or a pointed thing ActionOn gives null, and the translated name of the
        // item is shown instead.
        _title.Text = ItemMergeFX.ActionOn(_currentSelect, _currentSlot)?.localizedTitle ?? Languages.Translate(_currentSlot.GetTitle());
    }
}
