using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>The two frames that screens are laid out in. They go into a canvas, or into a widget that fills one.</summary>
public static class Areas
{
    // On very wide screens the corners of the interface stay within reach of the eye.
    private const float WidestEdges = 2560;

    /// <summary>An area of 1920 x 1080 in the middle. Everything keeps its place in it on every screen.</summary>
    public static Widget AddStage(this Widget screen, string name = "Stage")
    {
        var stage = screen.AddWidget<Widget>(name);
        stage.Size = Canvas.ReferenceSize;
        return stage;
    }

    /// <summary>An area for what holds on to the sides of the screen.</summary>
    public static Widget AddEdges(this Widget screen, string name = "Edges")
    {
        var edges = screen.AddWidget<Edges>(name);
        edges.MinAnchor = new Vector2(0.5f, 0);
        edges.MaxAnchor = new Vector2(0.5f, 1);
        return edges;
    }

    private sealed class Edges : Widget
    {
        protected override Vector2 OnMeasure(float room) => new(MathF.Min(room, WidestEdges), 0);
    }
}
