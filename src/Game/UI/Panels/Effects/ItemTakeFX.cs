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

    private const float FlightSeconds = 0.55f;
    private const float Size = 96;
    private const float ArcHeight = 150;
    private const float SizeAtArrival = 0.6f;

    /// <summary>What a slot that nobody can see stands for: the button that opens the backpack.</summary>
    private const string BackpackButton = "Backpack";

    private Image _icon = null!;
    private Func<Widget?> _target = null!;
    private Vector2 _start;
    private float _flown;

    public static void DoTakeFX(Vector3 pos, ItemData? item, InventoryType inventory, int target_slot)
    {
        if (item == null || target_slot < 0) return;

        var panel = ItemSlotPanel.GetAll()
            .FindLast(panel => panel.IsVisible() && panel.IsActiveAndEnabled && panel.GetInventory()?.type == inventory);
        var slot = panel == null ? null : panel.GetSlotByIndex(target_slot);
        if (slot != null) Launch(pos, item, () => slot != null && slot.GetInventoryItem() != null ? slot.View : null);
        else LaunchAt(pos, item, BackpackButton);
    }

    public static void DoCoinTakeFX(Vector3 pos, ItemData? item)
    {
        if (item != null) LaunchAt(pos, item, "Gold");
    }

    protected override void OnLateFrame()
    {
        _flown += Time.UnscaledDelta / FlightSeconds;
        var target = _target();
        if (target == null || _flown >= 1)
        {
            if (target is Slot slot) slot.Gain();
            Object.Destroy();
            return;
        }

        // It hops up first and then falls home, faster and faster.
        var end = _icon.Parent!.ToLocalPoint(target.ScreenArea.Center);
        _icon.AnchoredPosition = Vector2.Lerp(_start, end, _flown * _flown) + Vector2.UnitY * (ArcHeight * MathF.Sin(_flown * MathF.PI));
        Transform.LocalScale = new Vector3(MathF.Min(0.5f + _flown * 3, float.Lerp(1.3f, SizeAtArrival, _flown)));
    }

    private static void LaunchAt(Vector3 pos, ItemData item, string name)
    {
        var target = Find.Object(name).IsAlive(out var found) ? found.Get<Widget>() : null;
        if (target != null) Launch(pos, item, () => target);
    }

    private static void Launch(Vector3 pos, ItemData item, Func<Widget?> target)
    {
        if (!TheUI.Get().IsAlive(out var ui) || Cameras.Main == null) return;

        var flight = (AssetData.Get().item_take_fx ?? Template).MakeUnder(ui.canvas.Object).Get<ItemTakeFX>()!;
        flight._icon.Sprite = ItemIcons.Get(item);
        flight._icon.AnchoredPosition = flight._start = ui.WorldToCanvasPos(pos);
        flight._target = target;
    }
}
