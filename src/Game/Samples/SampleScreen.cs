using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>The canvas of a sample.</summary>
internal static class SampleScreen
{
    /// <param name="accent">Of everything on it.</param>
    /// <param name="ground">Fills the window, for a scene without a world.</param>
    public static Widget Add(Accent accent, Color? ground = null)
    {
        var canvas = new SceneObject("Canvas") { Layer = Layers.UI }.Add<Canvas>();
        canvas.Accent = accent;
        canvas.Object.Add<Translation>();

        var screen = canvas.AddWidget<Panel>("Screen").Fill();
        if (ground is { } color) screen.Look = new Look(color, default, 0);
        return screen;
    }
}
