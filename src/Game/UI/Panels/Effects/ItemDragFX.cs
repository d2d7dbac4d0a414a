/*
 * Follows the pointer with the picture of a dragged item and handles its release over the world.
 * Carry wakes the object for one slot; from then on OnLateFrame moves the picture, marks the slot
 * under the pointer as offered and writes the hint, until the drag ends and it puts itself to
 * sleep. ReleaseOverWorld passes the click to the mouse controls and keeps the selection alive
 * while the avatar walks. Hint and release both use ActionOn, so they agree on which action
 * applies.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The picture of a dragged item under the pointer, with what would happen if it were let go there.</summary>
public class ItemDragFX : Script
{
    public static readonly Template Template = new("ItemDragFX", root => AddTo(root.Add<Widget>().Fill()));

    /// <summary>
    /// Comes to 0.88 of the slot's size.
    /// </summary>
    private const float Enlarged = 1.1f * 0.8f;

    private static ItemDragFX? s_instance;

    private Image _icon = null!;
    private Row _hint = null!;
    private Label _title = null!;
    private ItemSlot? _currentSlot;
    private Slot? _offered;

    public static ItemDragFX? Get() => s_instance == null ? null : s_instance;

    /// <summary>One for each scene, in a widget that fills the screen and lies over all item panels.</summary>
    public static ItemDragFX AddTo(Widget canvas)
    {
        var picture = canvas.AddWidget<Image>("Dragged item");
        var hint = picture.AddPill("").At(Spot.Bottom, 0, -52);
        return picture.Object.Add<ItemDragFX>(marker =>
        {
            marker._icon = picture;
            marker._hint = hint;
            marker._title = hint.GetBelow<Label>()!;
        });
    }

    protected override void OnCreate()
    {
        s_instance = this;
        // Asleep until Carry; the instance is set before that, so Get finds it while it is
        // inactive.
        Object.SetActive(false);
    }

    protected override void OnLateFrame()
    {
        if (_currentSlot == null || !_currentSlot.View.IsDragged)
        {
            // The offer has to be withdrawn before the object goes inactive, or the last slot
            // would keep its mark.
            Offer(null);
            Object.SetActive(false);
            return;
        }

        _icon.AnchoredPosition = _icon.Parent!.ToLocalPoint(Input.PointerPosition);
        var target = Pointer.FindTarget(Input.PointerPosition);
        // The slot that the item came from is not offered as a place to put it.
        Offer(target is Slot slot && slot != _currentSlot.View ? slot : null);
        // Over any interface target the text is empty, which hides the pill in the next step; only
        // the open world gets a description.
        _title.Text = target == null ? DescribeWorldAction(_currentSlot) : "";
        _hint.Object.SetActive(_title.Text != "");
    }

    public void Carry(ItemSlot slot)
    {
        _currentSlot = slot;
        _icon.Sprite = slot.View.Sprite;
        _icon.Size = slot.View.Size * Enlarged;
        Object.MoveToLast();
        Object.SetActive(true);
    }

    /// <summary>Clicks the world there while the slot is selected. False when that starts nothing, so that the selection can end.</summary>
    public bool ReleaseOverWorld(ItemSlot slot)
    {
        if (!PlayerControlsMouse.Get().IsAlive(out var mouse) || !AvatarInWorld().IsAlive(out var player)) return false;

        // Both raycasts come before GetPointedThing, so that the answer fits where the pointer is
        // at release.
        mouse.RaycastFloorPos();
        mouse.RaycastSelectables();
        var thing = mouse.GetPointedThing();
        // Refused before the click, so the avatar does not set off to drop something that has to
        // stay.
        if (thing == null && slot.GetInventoryItem() is { } entry && entry.IsKnownToServer())
        {
            Toasts.ShowBad("This belongs to your account and stays with you");
            return false;
        }

        // A walk to a place remembers what to drop there; a thing asks for the selection when the avatar arrives.
        mouse.ClickAtPointer();
        // The click has already gone out here: false ends only the selection, not the walk or drop
        // that the click began.
        if (ActionOn(thing, slot, player) == null) return false;

        StartRoutine(() => KeepSelectedUntilArrival(player, thing!));
        return true;
    }

    private static async Task KeepSelectedUntilArrival(PlayerCharacter player, Selectable thing)
    {
        // Ends when the avatar is gone, stops walking by itself or heads for another target, so a
        // cancelled walk does not leave the item selected.
        await Wait.Until(() => player == null || !player.IsAutoMove() || player.GetAutoSelectTarget() != thing);
        ItemSlotPanel.CancelSelectionAll();
    }

    private static string DescribeWorldAction(ItemSlot slot)
    {
        if (!PlayerControlsMouse.Get().IsAlive(out var mouse) || !AvatarInWorld().IsAlive(out var player)) return "";

        var thing = mouse.GetPointedThing();
        if (thing != null) return ActionOn(thing, slot, player)?.localizedTitle ?? "";
        // The comparison with false also rules out a slot without an entry, where the call gives
        // null.
        return slot.GetItem() is { } item && item.CanBeDropped() && slot.GetInventoryItem()?.IsKnownToServer() == false
            ? Languages.Translate("Drop")
            : "";
    }

    /// <summary>
    /// With nothing pointed at, thing is null and is still handed to FindMergeAction; CanDoAction
    /// runs only if an action was found.
    /// </summary>
    private static MAction? ActionOn(Selectable? thing, ItemSlot slot, PlayerCharacter player) =>
        slot.GetItem()?.FindMergeAction(thing) is { } action && action.CanDoAction(player, slot, thing!) ? action : null;

    /// <summary>
    /// Null in menu scenes, without a living first player or while controls are off; callers then
    /// show no hint and start nothing.
    /// </summary>
    private static PlayerCharacter? AvatarInWorld() =>
        !TheGameplay.Get().isMenuScene && PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsControlsEnabled()
            ? player
            : null;

    private void Offer(Slot? slot)
    {
        // At most one slot carries the mark: the old one loses it before the new one gets it, and
        // null just clears it.
        if (_offered != null && _offered != slot) _offered.IsOffered = false;
        _offered = slot;
        if (_offered != null) _offered.IsOffered = true;
    }
}
