using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>Builds a row of model buttons, which becomes that of the <see cref="CanvasManager"/>.</summary>
public abstract class ModelButtonRow : Script
{
    public Func<Widget, Choice> buttonSelectPrefab = StudioScreen.AddModelChoice;
    public Widget contentSelectButton = null!;
    public CanvasManager canvasManager = null!;

    /// <summary>The position that the next button gets.</summary>
    public int indexCount => Buttons.Count;

    protected abstract List<SelectModel> Buttons { get; }

    public virtual void CreateButtonSelects(int count)
    {
        foreach (var button in Buttons) button.Object.Destroy();
        Buttons.Clear();
        canvasManager.RemoveButtonSelect();
        for (var i = 0; i < count; i++) AddElementForButtonSelects();
    }

    public virtual void AddElementForButtonSelects()
    {
        var choice = buttonSelectPrefab(contentSelectButton);
        var button = choice.Object.Add<SelectModel>();
        button.highLight = choice;
        button.canvasManager = canvasManager;
        button.indexButton = indexCount;
        choice.Clicked.Add(button.CreateModelSelected);
        Buttons.Add(button);
        canvasManager.AddElementsForButtonSelect(Buttons);
    }

    /// <summary>Shows the model of the first button.</summary>
    public void CreateModelAfterSwitchModelType() => canvasManager.Choose(0);
}
