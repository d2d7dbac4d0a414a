using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Builds the row of model buttons.</summary>
public class ButtonSelectManager2 : Script
{
    public Widget contentSelectButton = null!;
    public CanvasManager canvasManager = null!;

    public readonly List<SelectModel> selectModelButtons = [];

    /// <summary>The position that the next button gets.</summary>
    public int indexCount => selectModelButtons.Count;

    public void CreateButtonSelects(int count)
    {
        foreach (var button in selectModelButtons) button.Object.Destroy();
        selectModelButtons.Clear();

        for (var i = 0; i < count; i++) AddElementForButtonSelects();
        canvasManager.AddElementsForButtonSelect(selectModelButtons);
    }

    public void AddElementForButtonSelects()
    {
        var choice = contentSelectButton.AddModelChoice();
        var button = choice.Object.Add<SelectModel>();
        button.highLight = choice;
        button.canvasManager = canvasManager;
        button.indexButton = indexCount;
        choice.Clicked.Add(button.CreateModelSelected);
        selectModelButtons.Add(button);
    }

    public void CreateModelAfterSwitchModelType() => canvasManager.Choose(0);
}
