using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The button of one kind in the wardrobe. It opens the kind's models and the textures of the one that is worn.</summary>
public class SelectTypeEquip : Script
{
    public ModelType modelType;
    public Choice highLight = null!;
    public ModelEditManager modelEditManager = null!;
    public ModelSwitchManager modelSwitchManager = null!;

    /// <summary>The model of this kind that is worn.</summary>
    public ModelHandle currentEquip = null!;

    /// <summary>The list of models shows those of this kind.</summary>
    public bool onModelsList;

    public int indexButton => (int)modelType;

    public void SetCurrentEquip(ModelHandle model) => currentEquip = model;

    public void OnLoadTextureOfType()
    {
        var kind = modelType.ToString();
        modelEditManager.indexModel = modelEditManager.GetIndexModelOfTypeModels(kind);
        modelEditManager.currentModel = currentEquip;
        modelEditManager.materialNameBefore = currentEquip.material.Name;
        if (modelType == ModelType.Set) modelEditManager.DisableShirtAndPants();
        if (modelType is ModelType.Body or ModelType.Pants) modelEditManager.EnableShirtAndPants();

        modelEditManager.listTextureManager.ResetOnModelList();
        onModelsList = true;
        modelEditManager.modelCanvasManager.Show(kind);
        modelEditManager.listTextureManager.typeModelEquip = kind;
        modelEditManager.listTextureManager.ShowCurrentModel();
        modelEditManager.listTextureManager.EnableTextureView();

        modelSwitchManager.DisableHighLightCurrent();
        modelSwitchManager.indexButtonCurrent = indexButton;
        highLight.IsLit = true;
    }
}
