/*
 * Fills the wardrobe's list with one button for each model of a kind. Show does the whole change
 * of kind: it sets the title, builds the buttons, gives them pictures and names, and lights that
 * of the worn model. A click goes through ModelSelect to ModelEditManager, which then moves the
 * light by ResetHighLightButton and EnableHightLightAfterSwitchModelType.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The wardrobe's list of the models of one kind.</summary>
public class ModelCanvasManager : Script
{
    public SceneObject ModelsList = null!;
    public Func<Widget, Choice> ModelSelectButtonPrefab = StudioScreen.AddModelChoice;
    public Widget contentModelSelectButton = null!;
    public Label title = null!;
    public ModelEditManager modelEditManager = null!;

    public readonly List<ModelSelect> ListButtonSelect = [];
    public string modelTypeCurrent = nameof(ModelType.Head);

    public void ModelsListHandle(bool state) => ModelsList.SetActive(state);

    /// <summary>
    /// The kind must be the exact name of a ModelType, or the parse throws.
    /// </summary>
    public void Show(string kind)
    {
        modelTypeCurrent = kind;
        title.Text = Languages.Translate(StudioScreen.NameOf(Enum.Parse<ModelType>(kind)));
        // The buttons have to exist first, as the next two steps only change what is in
        // ListButtonSelect.
        CreateModelSelectButton(modelEditManager.GetModelList(kind)!.Count);
        AddSpiteToButton();
        EnableHightLightAfterSwitchModelType(modelEditManager.GetIndexModelOfTypeModels(kind));
    }

    public void CreateModelSelectButton(int count)
    {
        foreach (var button in ListButtonSelect) button.Object.Destroy();
        ListButtonSelect.Clear();

        for (var i = 0; i < count; i++)
        {
            var choice = ModelSelectButtonPrefab(contentModelSelectButton);
            var button = choice.Object.Add<ModelSelect>();
            // Position in the list, position in the kind and index are the same number, which is
            // why the old buttons are cleared before.
            button.index = i;
            button.highLight = choice;
            button.modelEditManager = modelEditManager;
            choice.Clicked.Add(button.ModelSelectHandle);
            ListButtonSelect.Add(button);
        }
    }

    public void AddSpiteToButton()
    {
        foreach (var (button, model) in ListButtonSelect.Zip(modelEditManager.GetModelList(modelTypeCurrent)!))
        {
            button.highLight.Sprite = model.iconModel;
            button.highLight.Caption = model.Title;
        }
    }

    public void ResetHighLightButton() => ListButtonSelect.ForEach(button => button.highLight.IsLit = false);

    public void EnableHightLightAfterSwitchModelType(int position)
    {
        ListButtonSelect[position].highLight.IsLit = true;
        modelEditManager.listTextureManager.indexTextureDelete = position;
    }
}
