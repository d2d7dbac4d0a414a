/*
 * Shows a small text beside the pointer once it has rested on a thing in the world. Each frame
 * OnFrame finds the pointed thing and compares it with the one described: a change, a moving mouse
 * or a blocking state hides the tooltip, and a resting pointer brings it up through Describe and
 * Set. It relies on its object staying active while hidden, which is why AfterHide does nothing;
 * switched off, it would get no more frames to show itself again.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>Tells what the pointer rests on in the world.</summary>
public class TooltipUI : UIPanel
{
    private const float RestSeconds = 0.25f;
    /// <summary>
    /// Shorter than RestSeconds, so the tooltip goes sooner than it comes.
    /// </summary>
    private const float MovedSeconds = 0.1f;
    private const float RestPixels = 16;
    private const float AbovePointer = 28;

    private static TooltipUI? s_instance;

    private Image _icon = null!;
    private Label _title = null!;
    private Label _desc = null!;
    /// <summary>
    /// Null while hidden; Set fills it and Hide empties it.
    /// </summary>
    private Selectable? _target;

    // No tooltip on a thing that was just clicked: it would cover what happens there.
    private bool _restsOnClick;
    private Vector2 _clickedAt;

    public static TooltipUI? Get() => s_instance == null ? null : s_instance;

    /// <summary>One for each scene, in a widget that fills the screen.</summary>
    public static TooltipUI AddTo(Widget canvas) => Compose(() =>
    {
        var glass = canvas.AddTooltip("", "", ItemIcons.Get("")).Named("Tooltip");
        // The position is that of the middle of the lower edge, so the tooltip grows upwards from
        // the pointer.
        glass.Pivot = new Vector2(0.5f, 0);
        var labels = glass.Object.GetAllBelow<Label>(inactiveToo: true);
        return glass.Object.Add<TooltipUI>(tooltip =>
        {
            tooltip._icon = glass.GetBelow<Image>(true)!;
            // Title first, then description: this depends on the order in which AddTooltip makes
            // its labels.
            tooltip._title = labels[0];
            tooltip._desc = labels[1];
        });
    });

    public Selectable? GetTarget() => _target;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
    }

    // It watches the pointer itself, so that thousands of things need not.
    protected override void OnFrame()
    {
        base.OnFrame();
        if (!PlayerControlsMouse.Get().IsAlive(out var mouse)) return;

        FollowClicks();
        var mayShow = mouse.HasMouse() && !Focus.IsInWindow && !_restsOnClick && !IsPlayerBusy() && !IsEmoteWheelOpen();
        var pointed = mayShow ? mouse.GetPointedThing() : null;
        // Hiding comes first, so when another thing slides under a resting pointer, the text can
        // change within one frame.
        if (visible && (pointed == null || pointed != _target || mouse.IsMovingMouse(MovedSeconds))) Hide();
        if (!visible && pointed != null && !mouse.IsMovingMouse(RestSeconds)) Describe(pointed);
    }

    public void Set(Selectable target, CraftData data) => Set(target, data.title, data.desc, ItemIcons.Get(data));

    public void Set(Selectable target, string title, string desc, Sprite? icon)
    {
        _target = target;
        _title.Text = Languages.Translate(title);
        _desc.Text = Languages.Translate(desc);
        _icon.Sprite = icon;
        _icon.Object.SetActive(icon != null);
        _desc.Object.SetActive(desc != "");

        var glass = canvas_group!;
        var around = glass.Parent!;
        // Measured after the texts and the icon are set, because they decide the size.
        var size = glass.Measure(float.PositiveInfinity);
        // Keeps 16 units free at the sides and the top, counted from the middle of the surrounding
        // widget. In one of 1920 by 1080, a tooltip of 300 by 100 gets at most 794 and 424. The
        // zero keeps the limits in order when the tooltip is larger than its surroundings.
        var most = Vector2.Max(Vector2.Zero, around.Size / 2 - new Vector2(size.X / 2 + 16, size.Y + 16));
        glass.AnchoredPosition = Vector2.Clamp(
            around.ToLocalPoint(Input.PointerPosition) + Vector2.UnitY * AbovePointer, new Vector2(-most.X, -around.Height), most);
        Show();
    }

    public override void Hide(bool instant = false)
    {
        base.Hide(instant);
        _target = null;
    }

    /// <summary>Unseen, it stays awake.</summary>
    public override void AfterHide() { }

    private void FollowClicks()
    {
        // Press and release both move the point, so after a drag the place of release counts. From
        // a click at (100, 100), the pointer at (110, 110) is about 14 pixels away and still
        // blocked; at (112, 112) it is about 17 away and free.
        if (Input.IsPressed(Key.Mouse0) || Input.IsReleased(Key.Mouse0))
        {
            _restsOnClick = true;
            _clickedAt = Input.PointerPosition;
        }
        else if (Vector2.Distance(Input.PointerPosition, _clickedAt) > RestPixels)
        {
            _restsOnClick = false;
        }
    }

    private void Describe(Selectable pointed)
    {
        // A thing without a TooltipTarget shows nothing, and _target stays null.
        if (!pointed.Get<TooltipTarget>().IsAlive(out var told)) return;

        var (title, text, icon) = told.Describe();
        Set(pointed, title, text, icon);
    }

    private static bool IsEmoteWheelOpen() => EmotionSelector.Get().IsAlive(out var wheel) && wheel.Object.IsActive;

    /// <summary>
    /// Without a living player nobody is busy, and tooltips may show.
    /// </summary>
    private static bool IsPlayerBusy() => PlayerCharacter.GetFirst().IsAlive(out var player)
        && (player.IsDoingAction() || player.IsAutoMove() || player.IsFishing() || player.GetAutoAttackTarget() != null);
}
