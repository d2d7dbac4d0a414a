/*
 * Labels things in the world on which the selected item can be used. ItemMergeHints looks for such
 * things at intervals and adds one ItemMergeFX for each that lacks a hint. From then on each hint
 * looks after itself: every late frame it checks that its action still applies, follows its thing
 * on the screen, and destroys itself when the reason is gone. The static list of hints lets them
 * stack instead of overlapping.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Hangs over a thing on which the selected item can be used, and says what that would do.</summary>
public class ItemMergeFX : Script
{
    public static readonly Template Template = new("ItemMergeFX", Compose);

    public Selectable? target;

    private const float Above = 1.3f;
    private const float Gap = 6;

    /// <summary>
    /// Kept in order of creation, which AvoidOlderHints relies on to tell older hints from newer
    /// ones.
    /// </summary>
    private static readonly List<ItemMergeFX> s_all = Statics.List<ItemMergeFX>();

    private Row _iconGroup = null!;
    private Image _icon = null!;
    private Label _title = null!;

    /// <summary>Null when the item does nothing to the thing just now.</summary>
    public static MAction? ActionOn(Selectable? thing, ItemSlot slot) => thing != null && PlayerUI.FindLocalPlayer().IsAlive(out var player)
        && slot.GetItem()?.FindMergeAction(thing) is { } action && action.CanDoAction(player, slot, thing) ? action : null;

    public static ItemMergeFX AddTo(Widget layer, Selectable thing)
    {
        // A template from the asset data takes precedence over the one composed here.
        var hint = (AssetData.Get().item_merge_fx ?? Template).MakeUnder(layer.Object).Get<ItemMergeFX>()!;
        hint.target = thing;
        return hint;
    }

    private static void Compose(SceneObject root)
    {
        var pill = root.Add<Widget>().Fill().AddPill("").Named("Merge hint");
        // Makes room for the icon: it starts at 12 and is 38 wide, so it ends at 50 and leaves 6
        // before the text.
        pill.Padding = pill.Padding with { Left = 56 };
        root.Add<ItemMergeFX>(hint =>
        {
            hint._iconGroup = pill;
            hint._title = pill.GetBelow<Label>()!;
            hint._icon = pill.AddWidget<Image>().Sized(38, 38).At(Spot.Left, 12);
        });
    }

    protected override void OnCreate() => s_all.Add(this);

    protected override void OnDestroy() => s_all.Remove(this);

    protected override void OnLateFrame()
    {
        var slot = ItemSlotPanel.GetSelectedSlotInAllPanels();
        // Checked again each frame, because the selection, the thing or the player's ability to
        // act can change at any time. Nobody else has to remove a hint.
        if (target == null || slot == null || !target.IsActive() || ActionOn(target, slot) is not { } action || Cameras.Main == null)
        {
            Object.Destroy();
            return;
        }

        var pixel = Cameras.Main.ToScreen(target.Position + Vector3.UnitY * Above);
        // A point behind the camera still projects to a pixel, so the hint turns transparent
        // there; it is not destroyed and returns when the camera turns back.
        _iconGroup.Alpha = pixel.Z > 0 ? 1 : 0;
        _iconGroup.AnchoredPosition = AvoidOlderHints(_iconGroup.Parent!.ToLocalPoint(new Vector2(pixel.X, pixel.Y)));
        _icon.Sprite = slot.View.Sprite;
        _title.Text = action.localizedTitle;
    }

    // Over cows that stand together, one hint rises above the other.
    private Vector2 AvoidOlderHints(Vector2 place)
    {
        foreach (var other in s_all)
        {
            // Only older hints count. If two hints made way for each other, both would keep
            // moving.
            if (other == this) break;

            var taken = other._iconGroup.AnchoredPosition;
            var isBeside = MathF.Abs(taken.X - place.X) >= (other._iconGroup.Width + _iconGroup.Width) / 2 + Gap;
            var step = _iconGroup.Height + Gap;
            // With a height of 50 the step is 56: an older hint at 100 pushes one at 120 up to
            // 156. The raised place is then compared with the next older hint.
            if (!isBeside && MathF.Abs(taken.Y - place.Y) < step) place.Y = taken.Y + step;
        }

        return place;
    }
}

/// <summary>For fingers and gamepads, which point at nothing: puts a hint over each thing that takes the selected item.</summary>
public class ItemMergeHints : Script
{
    private const float LookSeconds = 0.2f;

    private readonly List<ItemMergeFX> _hints = [];

    /// <summary>
    /// A newly selected item can wait up to 0.2 seconds for its hints, which spares a search
    /// through all selectables in each frame.
    /// </summary>
    protected override void OnFirstFrame() => Repeat(LookSeconds, LookSeconds, Look);

    private void Look()
    {
        var slot = ItemSlotPanel.GetSelectedSlotInAllPanels();
        if (slot != null && (TheGame.IsMobile() || PlayerControls.IsAnyGamePad())) AddMissing(slot);
    }

    private void AddMissing(ItemSlot slot)
    {
        // Hints destroy themselves without telling this list, so dead entries have to go before
        // the search below reads their targets.
        _hints.RemoveAll(static hint => hint == null);
        foreach (var thing in Selectable.GetAllActive())
            if (ItemMergeFX.ActionOn(thing, slot) != null && !_hints.Exists(hint => hint.target == thing))
                _hints.Add(ItemMergeFX.AddTo(Get<Widget>()!, thing));
    }
}
