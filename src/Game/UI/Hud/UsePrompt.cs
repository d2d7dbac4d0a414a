using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The action key and what it would do, under the nearest thing that can be used.</summary>
[HookOrder(20)]
public class UsePrompt : Script
{
    // Nearer than the key reaches, or a walk through the village would never be without one.
    private const float Range = 2.5f;
    private const float LookSeconds = 0.2f;
    private const float BelowThing = 24;

    private Row _pill = null!;
    private Label _verb = null!;
    private Selectable? _thing;

    public static void AddTo(Widget display)
    {
        var layer = display.AddWidget<Widget>("Use prompt").Fill();
        var pill = layer.AddRow(10).Named("Prompt").Tall(44);
        pill.Look = Look.Glass;
        pill.Corner = 22;
        pill.Padding = new Sides(8, 0, 18, 0);
        pill.Pivot = new Vector2(0.5f, 1);
        pill.AddKeyCap("Ctrl").GamepadText = "A";
        layer.Object.Add<UsePrompt>(prompt =>
        {
            prompt._pill = pill;
            prompt._verb = pill.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold));
        });
        pill.Object.SetActive(false);
    }

    protected override void OnFirstFrame() => Repeat(0, LookSeconds, LookAround);

    protected override void OnLateFrame()
    {
        var camera = Cameras.Main;
        _pill.Object.SetActive(_thing != null && camera != null);
        if (_thing == null || camera == null) return;

        var pixel = camera.ToScreen(_thing.Position);
        _pill.AnchoredPosition = _pill.Parent!.ToLocalPoint(new Vector2(pixel.X, pixel.Y)) - Vector2.UnitY * BelowThing;
    }

    private void LookAround()
    {
        _thing = null;
        if (!PlayerCharacter.GetFirst().IsAlive(out var player) || !player.IsControlsEnabled() || player.IsDoingAction()) return;
        if (Focus.IsInWindow || Focus.IsTyping) return;

        _thing = Selectable.GetNearestAutoInteract(player.Position, Range);
        if (_thing != null) _verb.Text = VerbFor(_thing, player);
    }

    private static string VerbFor(Selectable thing, PlayerCharacter player)
    {
        if (thing.FindAutoAction(player) is { title: not "" } auto) return auto.localizedTitle;
        if (thing.actions is [{ title: not "" } only]) return only.localizedTitle;

        return Languages.Translate(thing.Object.Has<Item>() || thing.Object.Has<ItemProvider>() ? "Take" : "Use");
    }
}
