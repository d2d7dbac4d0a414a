using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>The arrows and the ways out of "Model Selection". In the painter it only remembers which button was chosen.</summary>
public class CanvasManager : Script
{
    private const float KindPanelWay = 300;

    public ModelManager modelManager = null!;
    public Widget? ListModelTypeCanvas;

    public List<SelectModel> SelectButton = [];
    public int indexButton;

    /// <summary>The next button that gets a model while the row is filled.</summary>
    public int indexSelectButton;

    public bool isOnListModelType;

    private Drawer? _kinds;

    protected override void OnFirstFrame()
    {
        indexButton = modelManager.indexButtonSelected;
        indexSelectButton = 0;
        LightOnly(indexButton);
    }

    protected override void OnQuit() => SaveChoice();

    public void SwitchModelLeftButton() => Choose((indexButton + SelectButton.Count - 1) % SelectButton.Count);

    public void SwitchModelRightButton() => Choose((indexButton + 1) % SelectButton.Count);

    /// <summary>Shows the model of a button; nothing for a button beyond the row.</summary>
    public void Choose(int button)
    {
        if (button >= modelManager.modelsOfType.Count) return;

        indexButton = button;
        modelManager.index = SelectButton[button].indexModel;
        modelManager.DestroyModel();
        modelManager.CreateModelAfterSwitch(button);
        LightOnly(button);
    }

    public void LoadScene() => Leave(SceneNameConfig.ITEM_MAKER);

    public void LoadWardrobeScene() => Leave(SceneNameConfig.WARDROBE_SCENE);

    public void LoadMenuScene() => Leave(SceneNameConfig.ITEM_MAKER_MENU);

    public void SaveChoice()
    {
        modelManager.indexButtonSelected = indexButton;
        SaveModelSystem.SaveIndexModel(modelManager);
    }

    public void OnListModelTypeAnimation()
    {
        isOnListModelType = !isOnListModelType;
        _kinds ??= new Drawer(ListModelTypeCanvas!, KindPanelWay);
        _kinds.Slide(isOnListModelType, seconds: 0.32f, Curve.Move);
    }

    public void SetModelSelectButton(int position, Sprite icon)
    {
        var button = SelectButton[indexSelectButton++];
        button.indexModel = position;
        button.highLight.Sprite = icon;
        button.highLight.Caption = modelManager.modelList[position].Title;
    }

    public void ResetSpriteOfModelSelectButton() => SelectButton.ForEach(button => button.highLight.Sprite = null);

    public void AddElementsForButtonSelect(List<SelectModel> buttons) => SelectButton = buttons;
    public void RemoveButtonSelect() => SelectButton = [];

    private void LightOnly(int button)
    {
        foreach (var other in SelectButton) other.highLight.IsLit = other.indexButton == button;
    }

    // Only the painter needs the manager; anywhere else it would meet the next visit's own.
    private void Leave(string scene)
    {
        SaveChoice();
        if (scene != SceneNameConfig.ITEM_MAKER) modelManager.DestroyModelManager();
        SceneNav.Leave(scene);
    }
}
