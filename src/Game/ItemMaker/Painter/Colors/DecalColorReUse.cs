/*
 * Overwrites the slot clicked last, even an empty one, while it is lit.
 */
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The slots for brush colours.</summary>
public class DecalColorReUse : ColorSlots
{
    public void SetColorElementDecal(Color color)
    {
        if (ListImage[index].isSetColor) ListImage[index].Remember(color);
    }
}
