/*
 * Shows a key cap and a verb under the thing that the player's key would act on. A repeating look,
 * UpdateTarget, chooses the thing, the key and the words and stores them through Show, while
 * OnLateFrame only reads that choice and moves the pill each frame. _target links the two: while
 * it is null the pill is hidden. A left press on the pill feeds _key into the input, so a click
 * takes the same path as the keyboard. The nested Pill decides which pointer positions hit it, so
 * that building can go on behind the prompt.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// The action key and what it would do, under the nearest usable thing. Riders and sleepers read how to get off. A click on the prompt
/// presses that key.
/// </summary>
[HookOrder(20)]
public class UsePrompt : Script, IPointerListener
{
    private const float LookSeconds = 0.2f;
    private const float BelowThing = 4;
    private const float AboveItemBar = 212;
    private const float GlideRate = 14;

    // Metres. A pond or a long counter has no foot that one could stand before.
    private const float WidestFoot = 1.5f, PlayerHeight = 1.45f;

    private Pill _pill = null!;
    private KeyCap _cap = null!;
    private Key _key;
    private Label _verb = null!;
    private SceneObject? _target;
    /// <summary>
    /// How far the pill now hangs below its place at the thing's foot, to keep clear of the player.
    /// It glides from frame to frame and is not reset when the target changes.
    /// </summary>
    private float _drop;

    public static void AddTo(Widget display)
    {
        var layer = display.AddWidget<Widget>("Use prompt").Fill();
        var pill = layer.AddWidget<Pill>("Prompt").Tall(44);
        pill.Gap = 10;
        pill.Look = Look.Glass;
        pill.Corner = 22;
        pill.IsTarget = true;
        pill.IsSign = true;
        pill.Padding = new Sides(8, 0, 18, 0);
        // The pivot is the middle of the top edge, so the pill hangs down from the point it is
        // given, and its lower edge lies at that point's Y less its height.
        pill.Pivot = new Vector2(0.5f, 1);
        layer.Object.Add<UsePrompt>(prompt =>
        {
            prompt._pill = pill;
            prompt._cap = pill.AddKeyCap("");
            prompt._verb = pill.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold));
        });
        // The script sits on the layer and not on the pill, so switching the pill off does not
        // touch the object that has to switch it on again.
        pill.Object.SetActive(false);
    }

    protected override void OnFirstFrame() => Repeat(0, LookSeconds, UpdateTarget);

    protected override void OnLateFrame()
    {
        var camera = Cameras.Main;
        var isShown = _target != null && camera != null && !IsItemSelected;
        _pill.Object.SetActive(isShown);
        if (!isShown) return;

        var place = PlaceOf(FootOf(_target!, camera!), camera!);
        // Zero when nothing is in the way. If the place is at 100 and the player's feet are at 60,
        // the pill should drop by 40. Max keeps it from rising above its place when the feet are
        // higher.
        var drop = MathF.Max(0, place.Y - HighestClearOfPlayer(place, camera!));
        var isThere = MathF.Abs(_drop - drop) < 1;
        // Moves by a share of the remaining way, about 0.23 a frame at 60 frames a second, and
        // snaps once less than one unit is left. Min stops it from overshooting on frames longer
        // than 1/14 second.
        _drop = isThere ? drop : float.Lerp(_drop, drop, MathF.Min(1, GlideRate * Time.UnscaledDelta));

        // The height of pixel row 0 in the layer's own units, plus the room for the item bar. With
        // that row at -540, the pill's top edge goes no lower than -328.
        var lowest = _pill.Parent!.ToLocalPoint(Vector2.Zero).Y + AboveItemBar;
        _pill.AnchoredPosition = place with { Y = MathF.Max(place.Y - _drop, lowest) };
        // Made transparent rather than inactive, so it keeps its place and its area can be tested
        // against the tooltip again next frame. Pill.Hits turns the pointer away meanwhile.
        _pill.Alpha = IsUnderTooltip ? 0 : 1;
    }

    public bool Handles(PointerAct act) => act == PointerAct.Down;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Button != PointerButton.Left || happened.IsSecondHalf) return;

        // Press and release are fed together, so the key is not left held after the click.
        InputFeed.Press(_key);
        InputFeed.Release(_key);
    }

    // An item in the hand says beside the pointer what it would do to the thing.
    private static bool IsItemSelected => !Gamepad.IsInUse && ItemSlotPanel.GetSelectedSlotInAllPanels() != null;

    private bool IsUnderTooltip =>
        TooltipUI.Get().IsAlive(out var tooltip) && tooltip.IsVisible() && tooltip.canvas_group!.ScreenArea.Overlaps(_pill.ScreenArea);

    // On the side that the player sees, or the words would lie on a well instead of under it.
    private static Vector3 FootOf(SceneObject thing, Camera camera)
    {
        var foot = thing.Transform.Position;
        if (!thing.Get<Collider>().IsAlive(out var body)) return foot;

        var extents = body.Bounds.Extents;
        if (MathF.Max(extents.X, extents.Z) > WidestFoot) return foot;

        var towardsLens = (camera.Position - foot).Flat().Normalized();
        // The dot product is how far the bounding box reaches in this level direction. With half
        // sizes of 1 by 0.5 m and a direction of (0.6, 0, 0.8), that is 0.6 + 0.4 = 1 m from the
        // middle.
        return foot + towardsLens * Vector3.Dot(Vector3.Abs(towardsLens), extents);
    }

    private Vector2 PlaceOf(Vector3 foot, Camera camera)
    {
        // On whole pixels it is not painted anew while an animal only breathes.
        var pixel = camera.ToScreen(foot);
        var place = _pill.Parent!.ToLocalPoint(new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)));
        return place - Vector2.UnitY * BelowThing;
    }

    // Who stands before the thing sees the words below their own feet.
    private float HighestClearOfPlayer(Vector2 place, Camera camera)
    {
        if (!PlayerCharacter.GetFirst().IsAlive(out var player)) return place.Y;

        var feet = PlaceOf(player.Position, camera);
        var head = PlaceOf(player.Position + Vector3.UnitY * PlayerHeight, camera);
        // The player is taken to be half as wide as tall. A pill 200 wide and a player 120 tall on
        // the canvas are clear of each other when their middles are more than (200 + 60) / 2 = 130
        // apart.
        var isBeside = MathF.Abs(place.X - feet.X) > (_pill.Width + (head.Y - feet.Y) / 2) / 2;
        return isBeside || place.Y - _pill.Height > head.Y ? place.Y : feet.Y;
    }

    private void UpdateTarget()
    {
        // Cleared first, so that each early return below, and finding nothing at hand, hides the
        // prompt.
        _target = null;
        if (!PlayerCharacter.GetFirst().IsAlive(out var player) || !player.IsControlsEnabled()) return;
        if (Focus.IsInWindow || Focus.IsTyping || player.IsFishing() || !PlayerControls.Get().IsAlive(out var keys)) return;

        if (player.Riding != null && player.Riding.GetAnimal().IsAlive(out var animal))
            Show(animal.Object, keys.jump_key, "B", Languages.Translate("Get off"));
        else if (player.IsClimbing())
            Show(player.Object, keys.jump_key, "B", Languages.Translate("Let go"));
        else if (player.IsSleeping())
            Show(player.Object, keys.jump_key, "B", TellSleep(player));
        else if (!player.IsDoingAction() && WorldPress.FindAtHand(player).IsAlive(out var thing))
            Show(thing.Object, keys.action_key, "A", VerbFor(thing, player));
    }

    private static string TellSleep(PlayerCharacter player)
    {
        var minutes = (int)(player.GetHoursSlept() * 60);
        return $"{Languages.Translate("Get up")} · {string.Format(Languages.Translate("{0} min slept"), minutes)}";
    }

    private static string PrintOn(Key key) => key == Key.LeftControl ? "Ctrl" : $"{key}";

    private void Show(SceneObject target, Key key, string gamepadButton, string verb)
    {
        _target = target;
        _key = key;
        _cap.Text = PrintOn(key);
        _cap.GamepadText = gamepadButton;
        _verb.Text = verb;
    }

    private static string VerbFor(Selectable thing, PlayerCharacter player)
    {
        // Matters for the gamepad, since with a mouse a selected slot hides the prompt altogether.
        if (ItemSlotPanel.GetSelectedSlotInAllPanels().IsAlive(out var held) && ItemMergeFX.ActionOn(thing, held) is { } merge)
            return merge.localizedTitle;

        // An action with an empty title counts as none here, and the search goes on to the next
        // source of words.
        if (thing.FindAutoAction(player) is { title: not "" } auto) return auto.localizedTitle;
        if (FindOnlyAction(thing, player) is { title: not "" } only) return only.localizedTitle;

        if (thing.Object.Has<PlayerCharacter>()) return Languages.Translate("Greet");

        return Languages.Translate(PlainVerbFor(thing.Object));
    }

    private static string PlainVerbFor(SceneObject thing)
    {
        // The first match wins: an Item that is also a CraftStation reads "Take". The words are
        // keys that VerbFor translates.
        if (thing.Has<Item>() || thing.Has<ItemProvider>()) return "Take";
        if (thing.Has<Ladder>()) return "Climb";
        if (thing.Has<MixingPot>()) return "Cook";
        if (thing.Has<CraftStation>()) return "Craft";
        if (thing.Has<Door>()) return thing.Get<Door>()!.opened ? "Close" : "Open";
        return "Use";
    }

    // Null when its menu would have several rows, or none.
    private static SAction? FindOnlyAction(Selectable thing, PlayerCharacter player)
    {
        SAction? only = null;
        foreach (var action in thing.actions)
        {
            if (!action.CanDoAction(player, thing)) continue;
            // A second possible action ends the search, since no single title would then tell what
            // happens.
            if (only != null) return null;

            only = action;
        }

        return only;
    }

    private sealed class Pill : Row
    {
        // Who holds a button that went down elsewhere, or presses the right one, means the world behind it.
        protected override bool Hits(Vector2 point)
        {
            if (Alpha <= 0) return false;

            var builder = PlayerCharacter.GetFirst().IsAlive(out var player) && player.IsBuildMode() ? player : null;
            // A fresh left press hits the pill, except in build mode over a spot that the building
            // can take.
            if (Input.IsPressed(Key.Mouse0)) return builder == null || !IsFreeBehind(builder);
            return builder == null && !Input.IsHeld(Key.Mouse0) && !Input.IsHeld(Key.Mouse1);
        }

        // Whoever sows bed after bed finds the next one behind the prompt.
        private static bool IsFreeBehind(PlayerCharacter player)
        {
            if (!PlayerControlsMouse.Get().IsAlive(out var mouse)) return false;

            // The ray is cast before its point is read, so the spot is judged where the pointer is
            // now.
            mouse.RaycastFloorPos();
            return player.Crafting.TakesSpot(mouse.GetPointingPos());
        }
    }
}
