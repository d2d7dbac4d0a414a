/*
 * Gives painter tools their shared access to the colour tools, all through liveryCreator, which
 * must be set before use.
 */
using Quorrin.Engine;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>Something on the painter's screen that feeds the painter.</summary>
public abstract class PainterTool : Script
{
    public LiveryCreator liveryCreator = null!;

    protected SampleColor sampleColor => liveryCreator.sampleColor;

    protected BodyPaintPicker bodyPaintPicker => liveryCreator.bodyPaintPicker;

    protected void FillWith(Color color)
    {
        // Puts the colour into resultColor, so it must precede the fill.
        bodyPaintPicker.Take(color);
        liveryCreator.bodypaintFinal();
    }
}
