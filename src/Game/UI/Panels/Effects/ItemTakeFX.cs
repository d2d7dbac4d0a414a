/*
 * Flies an item's picture from a place in the world to a widget on the screen, then removes it.
 * The static DoTakeFX and DoCoinTakeFX create a flight and store what it carries; OnFirstFrame
 * turns that into a target once, and OnLateFrame moves the picture until Arrive. A flight whose
 * target cannot be found or disappears destroys itself.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The picture of something that was taken, on its way from the world into its slot or to the gold.</summary>
public class ItemTakeFX : Script
{
    public static readonly Template Template = new("Taken item", root =>
        root.Add<ItemTakeFX>()._icon = root.Add<Image>().Sized(Size, Size));

    /// <summary>Hundreds of canvas units a second.</summary>
    public float fx_speed = 10f;

    /// <summary>
    /// With the default fx_speed of 10 this makes 1000 canvas units a second.
    /// </summary>
    private const float UnitsOfSpeed = 100;
    private const float LongestSeconds = 2f;
    private const float Size = 96;
    private const float ArcHeight = 150;
    private const float SizeAtArrival = 0.6f;

    /// <summary>What a slot that nobody can see stands for: the button that opens the backpack.</summary>
    private const string BackpackButton = "Backpack";

    private Image _icon = null!;
    private InventoryType _inventoryTarget;
    /// <summary>
    /// A negative index means no slot; unless it is a coin, the flight then finds no target and
    /// ends at its first late frame.
    /// </summary>
    private int _slotTarget = -1;
    private bool _isCoin;
    private Vector2 _startPos;
    private float _timer;
    private Widget? _target;
    private ItemSlot? _slot;

    public static void DoTakeFX(Vector3 pos, ItemData? item, InventoryType inventory, int target_slot)
    {
        // The item has to be set straight after creation, because OnFirstFrame picks the target
        // from these fields.
        if (item != null && MakeAt(pos).IsAlive(out var flight)) flight.SetItem(item, inventory, target_slot);
    }

    public static void DoCoinTakeFX(Vector3 pos, ItemData? item)
    {
        if (item != null && MakeAt(pos).IsAlive(out var flight)) flight.SetCoin(item);
    }

    protected override void OnFirstFrame()
    {
        // An item whose slot is not on show goes to the backpack button, and _slot then has
        // nothing to gain on arrival.
        if (_isCoin) _target = FindWidget("Gold");
        else if (_slotTarget >= 0) _target = FindSlot().IsAlive(out _slot) ? _slot.View : FindWidget(BackpackButton);
    }

    protected override void OnLateFrame()
    {
        // Also ends the flight when the slot has been emptied meanwhile, so no picture lands in an
        // empty slot.
        if (_target == null || (_slot != null && _slot.GetInventoryItem() == null))
        {
            Object.Destroy();
            return;
        }

        // The hop counts as part of the way, so no flight has the length 0.
        var end = _icon.Parent!.ToLocalPoint(_target.ScreenArea.Center);
        // 850 units of distance and 150 of hop take 1 second at the default speed; from 1850 units
        // on, the limit of 2 applies. The end is read anew each frame, so a moving target is
        // followed.
        var seconds = MathF.Min((Vector2.Distance(_startPos, end) + ArcHeight) / (fx_speed * UnitsOfSpeed), LongestSeconds);
        _timer += Time.UnscaledDelta;
        if (_timer < seconds) Fly(end, _timer / seconds);
        else Arrive();
    }

    public void SetItem(ItemData item, InventoryType inventory, int slot)
    {
        _icon.Sprite = ItemIcons.Get(item);
        _inventoryTarget = inventory;
        _slotTarget = slot;
        _isCoin = false;
    }

    public void SetCoin(ItemData item)
    {
        _icon.Sprite = ItemIcons.Get(item);
        _isCoin = true;
    }

    private static ItemTakeFX? MakeAt(Vector3 pos)
    {
        // Without an interface or a main camera there is no canvas position to start from, and the
        // effect is silently left out.
        if (!TheUI.Get().IsAlive(out var ui) || Cameras.Main == null) return null;

        var flight = (AssetData.Get().item_take_fx ?? Template).MakeUnder(ui.canvas.Object).Get<ItemTakeFX>()!;
        flight._startPos = ui.WorldToCanvasPos(pos);
        flight._icon.AnchoredPosition = flight._startPos;
        return flight;
    }

    private static Widget? FindWidget(string name) => Find.Object(name).IsAlive(out var found) ? found.Get<Widget>() : null;

    private ItemSlot? FindSlot()
    {
        // When several visible panels show this type of inventory, the last in the list wins.
        var panel = ItemSlotPanel.GetAll()
            .FindLast(panel => panel.IsVisible() && panel.IsActiveAndEnabled && panel.GetInventory()?.type == _inventoryTarget);
        return panel == null ? null : panel.GetSlotByIndex(_slotTarget);
    }

    // It hops up first and then falls home, faster and faster.
    private void Fly(Vector2 end, float share)
    {
        // Halfway through the time the picture has covered a quarter of the way and is at the top
        // of its hop.
        _icon.AnchoredPosition = Vector2.Lerp(_startPos, end, share * share) + Vector2.UnitY * (ArcHeight * MathF.Sin(share * MathF.PI));
        // Grows quickly from 0.5 to about 1.15 at a fifth of the time, where the two curves meet,
        // then shrinks to 0.6.
        Transform.LocalScale = new Vector3(MathF.Min(0.5f + share * 3, float.Lerp(1.3f, SizeAtArrival, share)));
    }

    private void Arrive()
    {
        if (_slot != null) _slot.View.Gain();
        Object.Destroy();
    }
}
