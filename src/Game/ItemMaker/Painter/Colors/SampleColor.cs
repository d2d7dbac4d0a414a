using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The eyedropper, and the swatch that shows the current colour.</summary>
public class SampleColor : PainterTool
{
    public Choice sampleColorHighLight = null!;
    public Choice saveColor1 = null!;
    public bool isSampleColor;

    public Color Current => saveColor1.Color ?? Color.White;

    public void OnSampleColor()
    {
        isSampleColor = !isSampleColor;
        sampleColorHighLight.IsLit = isSampleColor;
    }

    // An unpainted place is clear, but one sees white there.
    public void GetSampleColor(Vector2 point, Material material) =>
        Take(material.MainTexture!.Picture!.Sample(point.X, point.Y).WithAlpha(1));

    /// <summary>Gives a colour to the swatch and the brush.</summary>
    public void Take(Color color)
    {
        saveColor1.Color = color;
        liveryCreator.ChooseBrushColor(color);
    }

    public void PaintBody() => FillWith(Current);

    public void PaintDecal()
    {
        liveryCreator.ChooseBrushColor(Current);
        TurnOff();
    }

    public void TurnOff()
    {
        isSampleColor = false;
        DisableHighLight();
    }

    public void DisableHighLight() => sampleColorHighLight.IsLit = false;
}
