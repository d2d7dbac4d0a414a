namespace Quorrin.ItemMaker;

/// <summary>Picks the colour of the brush.</summary>
public class DecalPaintPicker : ColorPicker
{
    protected override float Darkest => 0.05f;
}
