using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The button of one model in "Model Selection".</summary>
public class SelectModel : Script
{
    /// <summary>The model's position in the catalogue.</summary>
    public int indexModel;

    /// <summary>The button's position in its row.</summary>
    public int indexButton;

    public Choice highLight = null!;
    public CanvasManager canvasManager = null!;

    public void CreateModelSelected() => canvasManager.Choose(indexButton);
}
