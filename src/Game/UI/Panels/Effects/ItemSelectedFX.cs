using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Beside the pointer: the item that was lifted out of its slot without dragging, and what a click would do with it.</summary>
public class ItemSelectedFX : Script
{
    public static readonly Template Template = new("ItemSelectedFX", root => AddTo(root.Add<Widget>().Fill()));

    public float refresh_rate = 0.1f;

    private static readonly Vector2 s_offset = new(48, -48);
    private static ItemSelectedFX? _instance;

    private Image icon = null!;
    private Label title = null!;
    private ItemSlot? current_slot;
    private Selectable? current_select;
    private float timer;

    public static ItemSelectedFX? Get() => _instance == null ? null : _instance;

    /// <summary>One for each scene, in a widget that fills the screen and lies over all item panels.</summary>
    public static ItemSelectedFX AddTo(Widget canvas)
    {
        var root = canvas.AddWidget<Widget>("Selected item").Fill();
        var picture = root.AddWidget<Image>("Picture").Sized(72, 72);
        var words = picture.AddPill("").At(Spot.Bottom, 0, -52).GetBelow<Label>()!;
        picture.Object.SetActive(false);
        return root.Object.Add<ItemSelectedFX>(marker =>
        {
            marker.icon = picture;
            marker.title = words;
        });
    }

    protected override void OnCreate() => _instance = this;

    protected override void OnLateFrame()
    {
        timer += Time.UnscaledDelta;
        if (timer > refresh_rate) Refresh();
        if (icon.Object.IsActive) icon.AnchoredPosition = icon.Parent!.ToLocalPoint(Input.PointerPosition) + s_offset;
    }

    private void Refresh()
    {
        timer = 0;
        current_slot = ItemSlotPanel.GetSelectedSlotInAllPanels();
        var isShown = current_slot != null && !current_slot.View.IsDragged && !Gamepad.IsInUse;
        icon.Object.SetActive(isShown);
        if (!isShown) return;

        current_select = PlayerControlsMouse.Get().IsAlive(out var mouse) ? mouse.GetPointedThing() : null;
        icon.Sprite = current_slot!.View.Sprite;
        title.Text = ItemMergeFX.ActionOn(current_select, current_slot)?.localizedTitle ?? Languages.Translate(current_slot.GetTitle());
    }
}
