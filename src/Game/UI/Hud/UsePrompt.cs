using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The action key and what it would do, under the nearest usable thing. Riders and sleepers read how to get off.</summary>
[HookOrder(20)]
public class UsePrompt : Script
{
    // Nearer than the key reaches, or a walk through the village would never be without one.
    private const float Range = 2.5f;
    private const float LookSeconds = 0.2f;
    private const float BelowThing = 24;
    private const float AboveItemBar = 212;

    private Row _pill = null!;
    private KeyCap _key = null!;
    private Label _verb = null!;
    private Transform? _target;

    public static void AddTo(Widget display)
    {
        var layer = display.AddWidget<Widget>("Use prompt").Fill();
        var pill = layer.AddRow(10).Named("Prompt").Tall(44);
        pill.Look = Look.Glass;
        pill.Corner = 22;
        pill.Padding = new Sides(8, 0, 18, 0);
        pill.Pivot = new Vector2(0.5f, 1);
        layer.Object.Add<UsePrompt>(prompt =>
        {
            prompt._pill = pill;
            prompt._key = pill.AddKeyCap("");
            prompt._verb = pill.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold));
        });
        pill.Object.SetActive(false);
    }

    protected override void OnFirstFrame() => Repeat(0, LookSeconds, LookAround);

    protected override void OnLateFrame()
    {
        var camera = Cameras.Main;
        _pill.Object.SetActive(_target != null && camera != null);
        if (_target == null || camera == null) return;

        var pixel = camera.ToScreen(_target.Position);
        var place = _pill.Parent!.ToLocalPoint(new Vector2(pixel.X, pixel.Y));
        var lowest = _pill.Parent.ToLocalPoint(Vector2.Zero).Y + AboveItemBar;
        _pill.AnchoredPosition = place with { Y = MathF.Max(place.Y - BelowThing, lowest) };
    }

    private void LookAround()
    {
        _target = null;
        if (!PlayerCharacter.GetFirst().IsAlive(out var player) || !player.IsControlsEnabled()) return;
        if (Focus.IsInWindow || Focus.IsTyping || player.IsBuildMode() || player.IsFishing()) return;

        if (player.Riding != null && player.Riding.GetAnimal().IsAlive(out var animal))
            Show(animal.Transform, "Space", "B", Languages.Translate("Get off"));
        else if (player.IsClimbing())
            Show(player.Transform, "Space", "B", Languages.Translate("Let go"));
        else if (player.IsSleeping())
            Show(player.Transform, "Space", "B", Languages.Translate("Get up"));
        else if (!player.IsDoingAction() && Selectable.GetNearestAutoInteract(player.Position, Range).IsAlive(out var thing))
            Show(thing.Transform, "Ctrl", "A", VerbFor(thing, player));
    }

    private void Show(Transform target, string key, string gamepadButton, string verb)
    {
        _target = target;
        _key.Text = key;
        _key.GamepadText = gamepadButton;
        _verb.Text = verb;
    }

    private static string VerbFor(Selectable thing, PlayerCharacter player)
    {
        if (thing.FindAutoAction(player) is { title: not "" } auto) return auto.localizedTitle;
        if (FindOnlyAction(thing, player) is { title: not "" } only) return only.localizedTitle;

        if (thing.Object.Has<PlayerCharacter>()) return Languages.Translate("Greet");

        return Languages.Translate(PlainVerbFor(thing.Object));
    }

    private static string PlainVerbFor(SceneObject thing)
    {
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
            if (only != null) return null;

            only = action;
        }

        return only;
    }
}
