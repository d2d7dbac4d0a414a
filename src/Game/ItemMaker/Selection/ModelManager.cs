using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>Knows the chosen model and its stored textures, shows it in "Model Selection" and carries both into the painter.</summary>
[HookOrder(-2)]
public class ModelManager : Script
{
    /// <summary>The kind that a newcomer sees.</summary>
    public ModelType modelType = ModelType.Head;

    // These four are missing where the painter was started directly.
    public Transform? loactionCreateModel;
    public TextureLoadManager? textureLoadManager;
    public CanvasManager? canvasManager;
    public ButtonSelectManager2? buttonSelectManager2;

    public readonly List<ModelHandle> modelList = ModelCatalogue.Models;
    public readonly List<ModelHandle> modelsOfType = [];
    public ModelHandle modelPrefab = null!;
    public SceneObject? model;
    public string modelTypeCurrent = "";
    public int index;

    /// <summary>The chosen one of the model's stored textures. From any but the default one, painting goes on.</summary>
    public int indexTexture;

    /// <summary>The texture that the player picked in the painter's list, to be replaced; -1 for none.</summary>
    public int indexReplay = -1;

    public int count;

    public int indexButtonSelected { get; set; }

    // The chosen model's textures.
    public List<byte[]> bytesLoad => modelPrefab.bytesLoad;
    public List<float> metallicValues => modelPrefab.metallicValues;
    public List<float> smoothValues => modelPrefab.smoothValues;

    public Signal<ModelHandle> ModelShown { get; } = new();

    protected override void OnCreate()
    {
        Studio.KeepInside(this);
        foreach (var template in modelList)
        {
            template.EnsureTextureList();
            template.AddDefaultTexForMaterialOfModel();
        }

        // The stored model decides: its kind may differ from the stored kind after the position fell back to 0.
        index = LoadIndexModelBack();
        modelTypeCurrent = modelList[index].modelType.ToString();
        UpdateModelsOfType(modelTypeCurrent);
        indexButtonSelected = modelsOfType.IndexOf(modelList[index]);
    }

    protected override void OnFirstFrame() => CreateModelSelected(index);

    /// <summary>Shows the model at a position of <see cref="modelList"/>. The caller sets <see cref="index"/>.</summary>
    public void CreateModelSelected(int position)
    {
        indexTexture = 0;
        modelPrefab = modelList[position];
        modelPrefab.AddDefaultTexForMaterialOfModel();
        LoadTexturesSaved();
        SetMaterialComponent(position);

        if (loactionCreateModel != null) model = modelPrefab.Shape.Show(loactionCreateModel.Position);
        if (textureLoadManager != null) textureLoadManager.MarkStale();
        ModelShown.Raise(modelPrefab);
    }

    public void CreateModelAfterSwitch(int button) => CreateModelSelected(canvasManager!.SelectButton[button].indexModel);

    public void DestroyModel()
    {
        if (model != null) model.Destroy();
    }

    public void DestroyModelManager() => Object.Destroy();

    /// <summary>Builds the row of model buttons anew.</summary>
    public void UpdateModelsOfType(string kind)
    {
        modelsOfType.Clear();
        modelsOfType.AddRange(modelList.Where(template => template.modelType.ToString() == kind));
        if (buttonSelectManager2 == null || canvasManager == null) return;

        canvasManager.indexSelectButton = 0;
        buttonSelectManager2.CreateButtonSelects(modelsOfType.Count);
        foreach (var template in modelsOfType) canvasManager.SetModelSelectButton(modelList.IndexOf(template), template.iconModel);
    }

    public void LoadTexturesSaved() => modelPrefab.LoadTexturesOfModel();

    public void SetByteLoad(byte[] png, float metallic, float smoothness) => modelPrefab.SetByteLoad(png, metallic, smoothness);

    /// <summary>The stored texture at <see cref="indexTexture"/>, or null.</summary>
    public Texture? GetTexture() => modelPrefab.Textures.ElementAtOrDefault(indexTexture)?.Texture;

    public void SetMaterialTexture(int position) => modelList[position].material.MainTexture = GetTexture();

    public void SetMaterialTexture2(Texture texture) => modelList[index].material.MainTexture = texture;

    /// <summary>To the next texture, and back to the first at the end.</summary>
    public void SetIndexTexture() => indexTexture = (indexTexture + 1) % modelPrefab.Textures.Count;

    public void SetMaterialComponent(int position) => modelList[position].SetValues(
        metallicValues.ElementAtOrDefault(indexTexture), smoothValues.ElementAtOrDefault(indexTexture));

    public void CountByteNull() => count += modelPrefab.Textures.Count;

    public void ResetValuesOfMaterials() => modelList.ForEach(template => template.ResetValuesOfMaterial());

    public int LoadIndexModelBack() => SaveModelSystem.PositionWithin(LoadChoice()?.GetIndexData() ?? 1, modelList.Count);

    public string LoadModelTypeCurrentBack() => LoadChoice()?.GetModelTypeData() ?? modelType.ToString();

    private static ModelDataSave? LoadChoice() => SaveModelSystem.LoadIndexModel(SaveModelSystem.ChoiceFolder);
}
