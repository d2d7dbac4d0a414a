using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The button of one model in the wardrobe.</summary>
public class ModelSelect : Script
{
    /// <summary>The model's position among those of its kind.</summary>
    public int index;

    public Choice highLight = null!;
    public ModelEditManager modelEditManager = null!;

    public void ModelSelectHandle() => modelEditManager.CreateModelSelectedFromButton(index);
}
