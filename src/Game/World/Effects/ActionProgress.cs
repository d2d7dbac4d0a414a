/*
 * Builds and drives a progress bar that floats in the world. Compose makes the canvas and hands
 * its bar to the script as fill; from then on every late frame turns it with the camera and sets
 * its share. A timed bar takes that from _timer, which stands still during a pause, and destroys
 * its own object once past duration.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>A bar over somebody who is at work. It fills, and goes when it is full.</summary>
public class ActionProgress : Script
{
    public static readonly Template Template = new("ActionProgress", Compose);

    /// <summary>Seconds to fill.</summary>
    public float duration;

    /// <summary>Its owner sets <see cref="manual_value"/> and removes it.</summary>
    public bool manual;

    public float manual_value;
    public Bar fill = null!;

    private const float MetresPerUnit = 0.008f;

    private float _timer;

    protected override void OnLateFrame()
    {
        if (Cameras.Main.IsAlive(out var camera)) Rotation = camera.Rotation;

        if (!TheGame.IsPausedNow()) _timer += Time.Delta;
        // With a duration of 4, one second shows 0.25; a duration of 0 counts as full, which
        // avoids the division.
        fill.FillAmount = manual ? manual_value : duration > 0 ? _timer / duration : 1;
        if (!manual && _timer > duration) Object.Destroy();
    }

    private static void Compose(SceneObject root)
    {
        root.Layer = Layers.UI;
        var canvas = root.Add<Canvas>();
        canvas.Kind = CanvasKind.InWorld;
        canvas.Size = new Vector2(128, 24);
        root.Transform.LocalPosition = new Vector3(0, 2.1f, 0);
        root.Transform.LocalScale = new Vector3(MetresPerUnit);

        var frame = canvas.AddWidget<Panel>("Frame").Fill();
        frame.Look = Look.Glass;
        frame.Corner = 12;
        var bar = frame.AddWidget<Bar>().Fill(4);
        bar.Color = Palette.Sun;
        bar.FillAmount = 0;
        root.Add<ActionProgress>().fill = bar;
    }
}
