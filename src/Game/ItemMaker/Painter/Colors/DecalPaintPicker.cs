/*
 * Feeds the dragged colour to brush and swatch, then to the lit slot.
 */
namespace Quorrin.ItemMaker;

/// <summary>Picks the colour of the brush.</summary>
public class DecalPaintPicker : ColorPicker
{
    protected override float Darkest => 0.05f;

    protected override void OnPicking()
    {
        liveryCreator.SetBrushColor(resultColor.WithAlpha(0.5f));
        sampleColor.saveColor1.Color = resultColor;
    }

    protected override void OnPicked()
    {
        // The frame of the release moves the colour once more without calling this.
        OnPicking();
        liveryCreator.decalColorReUse.SetColorElementDecal(resultColor);
    }
}
