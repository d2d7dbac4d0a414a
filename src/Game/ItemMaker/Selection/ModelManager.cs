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

    // The chosen model's textures.
    public List<byte[]> bytesLoad = [];
    public List<float> metallicValues = [];
    public List<float> smoothValues = [];
    public int indexTexture;
    public Texture? textureLoad;

    /// <summary>The texture that the player picked in the painter's list; -1 for none.</summary>
    public int indexReplay = -1;

    public int count;

    public int indexButtonSelected { get; set; }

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

    /// <summary>False, with empty lists, when the chosen model has no readable file.</summary>
    public bool LoadTexturesSaved()
    {
        var record = SaveModelSystem.LoadTexturesOfModelEditNew(modelPrefab.material.Name);
        bytesLoad = record?.GetByteDataSave() ?? [];
        metallicValues = record?.GetMatellicValues() ?? [];
        smoothValues = record?.GetSmoothValues() ?? [];
        return record != null;
    }

    public void SetByteLoad(byte[] png, float metallic, float smoothness)
    {
        bytesLoad.Add(png);
        metallicValues.Add(metallic);
        smoothValues.Add(smoothness);
    }

    /// <summary>The stored texture at <see cref="indexTexture"/>, or null. The one that it gave before is destroyed.</summary>
    public Texture? GetTexture()
    {
        if (!LoadTexturesSaved() || indexTexture >= bytesLoad.Count) return null;

        textureLoad?.Dispose();
        return textureLoad = Texture.FromPngLazily(bytesLoad[indexTexture]);
    }

    public void SetMaterialTexture(int position) => modelList[position].material.MainTexture = GetTexture();

    public void SetMaterialTexture2(Texture texture) => modelList[index].material.MainTexture = texture;

    /// <summary>To the next texture, and back to the first at the end or at an empty entry.</summary>
    public void SetIndexTexture()
    {
        if (indexTexture >= bytesLoad.Count) return;

        indexTexture++;
        if (indexTexture == bytesLoad.Count || bytesLoad[indexTexture].Length == 0) indexTexture = 0;
    }

    public void SetMaterialComponent(int position) =>
        modelList[position].SetValues(metallicValues.ElementAtOrDefault(indexTexture), smoothValues.ElementAtOrDefault(indexTexture));

    public void ResetDataSave()
    {
        bytesLoad = bytesLoad.ConvertAll(_ => Array.Empty<byte>());
        metallicValues = metallicValues.ConvertAll(_ => 0f);
        smoothValues = smoothValues.ConvertAll(_ => 0f);
    }

    public void CountByteNull() => count += bytesLoad.Count(png => png.Length > 0);

    public void ResetValuesOfMaterials() => modelList.ForEach(template => template.ResetValuesOfMaterial());

    public int LoadIndexModelBack() => SaveModelSystem.PositionWithin(LoadChoice()?.GetIndexData() ?? 1, modelList.Count);

    public string LoadModelTypeCurrentBack() => LoadChoice()?.GetModelTypeData() ?? modelType.ToString();

    private static ModelDataSave? LoadChoice() => SaveModelSystem.LoadIndexModel(SaveModelSystem.ChoiceFolder);
}
