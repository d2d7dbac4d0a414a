using System.Globalization;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Shows the smoothed frame time in the top left corner of the screen.</summary>
public class FrameRate : Script
{
    private const float Smoothing = 0.2f;

    // A number that changes in every frame cannot be read, and would cost what it measures.
    private const float ShowSeconds = 0.25f;

    private Label _label = null!;
    private float _averageDelta;

    public static FrameRate Add(SceneObject? parent = null)
    {
        var canvas = new SceneObject("Frame rate", parent) { Layer = Layers.UI }.Add<Canvas>();
        canvas.Order = 900;
        var label = canvas.AddLabel("", TextStyle.Label.WithSize((int)Canvas.ReferenceSize.Y / 50)).At(8, 2);
        label.Color = new Color(0, 0, 0.4f);
        label.OutlineColor = Color.White;
        label.Outline = 4;
        return canvas.Object.Add<FrameRate>(rate => rate._label = label);
    }

    protected override void OnFirstFrame() => Repeat(ShowSeconds, ShowSeconds,
        () => _label.Text = string.Create(CultureInfo.InvariantCulture, $"{_averageDelta * 1000:0.0} ms ({1 / _averageDelta:0} fps)"));

    protected override void OnFrame() => _averageDelta += (Time.UnscaledDelta - _averageDelta) * Smoothing;
}
