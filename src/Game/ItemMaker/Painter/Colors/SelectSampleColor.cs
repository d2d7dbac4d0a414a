using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>A click on the current colour uses it: for the background on the body tab, else for the brush.</summary>
public class SelectSampleColor : PainterTool
{
    public CanvasAnimations canvasAnimations = null!;

    protected override void OnFirstFrame() => Get<Choice>()!.Color = Color.White;

    public void SelectSample()
    {
        if (canvasAnimations.isBodyPaintOn) sampleColor.PaintBody();
        else sampleColor.PaintDecal();
    }
}
