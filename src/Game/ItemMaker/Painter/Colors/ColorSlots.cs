namespace Quorrin.ItemMaker;

/// <summary>A row of slots that remember colours, of which at most one is selected.</summary>
public abstract class ColorSlots : PainterTool
{
    public readonly List<SelectColorReUse> ListImage = [];

    /// <summary>The slot that was clicked last.</summary>
    public int index;

    /// <summary>Unselects the slot of before, unless it is the new one.</summary>
    public void DisableColorReUse(int newIndex)
    {
        if (newIndex != index) ListImage[index].isSetColor = false;
    }
}
