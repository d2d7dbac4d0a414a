using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The slots for body colours.</summary>
public class ColorReUseManager : ColorSlots
{
    public void SetColorElement(Color color)
    {
        if (ListImage[index].isSetColor && !ListImage[index].isEmpty) ListImage[index].Remember(color);
    }

    /// <summary>Makes the picture at the painter's load path the working texture. Without one, nothing changes.</summary>
    public void LoadColorReUse()
    {
        if (SaveSystem.LoadPNG(liveryCreator.pathLoad) is { } loaded) liveryCreator.WorkingTexture = loaded;
    }
}
