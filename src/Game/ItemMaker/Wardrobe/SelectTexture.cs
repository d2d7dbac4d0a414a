using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The button of one texture in the wardrobe.</summary>
public class SelectTexture : Script
{
    public int index;
    public Choice modelSkin = null!;
    public ListTextureManager listTextureManager = null!;

    public void SendTextureSelect2() => listTextureManager.Wear(index);
}
