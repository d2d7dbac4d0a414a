/*
 * Joins the catalogue's models to the files that tell what each one wears: a PNG with its metallic
 * and smoothness, and the position of its chosen texture. Lists and files alike go by the model's
 * position in the catalogue. On creation the files are read and put on the materials; the setters
 * then change memory only, and the save methods write it back. ReplaceWorn works on the file
 * alone.
 */
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>
/// Keeps the texture that each model wears on its material, from the menu into the wardrobe and from one run to the next.
/// </summary>
public class MaterialManager : Script
{
    private const string MainFolder = "maintextures";
    private const string IndexFolder = "IndexTextureOfModels";

    public readonly List<ModelHandle> models = ModelCatalogue.Models;

    // One entry for each model.
    public List<Material> materials = [];
    public List<Texture> mainTextures = [];
    public List<byte[]> bytesSave = [];
    public List<float> metallicValues = [];
    public List<float> smoothValues = [];
    public int[] indexTextureOfModels = [];

    /// <summary>A model that wears a texture goes on with the one that takes its place.</summary>
    /// <param name="model">Its position in the catalogue.</param>
    public static void ReplaceWorn(int model, StoredTexture before, StoredTexture now)
    {
        if (SaveModelSystem.LoadMainTexsOfModelsNew(MainFolder) is not { } record) return;
        // Only an exact match of the PNG bytes counts as wearing the old texture; a position
        // beyond the end of the file counts as no match.
        if (record.bytesDataSave.ElementAtOrDefault(model) is not { } worn || !worn.AsSpan().SequenceEqual(before.Png)) return;

        // Loading has fitted both value lists to the number of PNGs, so this position exists in
        // them too.
        record.bytesDataSave[model] = now.Png;
        record.metallicData[model] = now.Metallic;
        record.smoothData[model] = now.Smoothness;
        SaveModelSystem.SaveMainTexturesOfModelsNew(MainFolder, record);
    }

    protected override void OnCreate()
    {
        Studio.KeepInside(this);
        materials = models.ConvertAll(model => model.material);
        // Has to precede LoadMainTextures: the older record lies at the same path, and that method
        // would write over it. Texture lists come next, because worn textures are compared with
        // them and stored positions are checked against their length.
        if (SaveModelSystem.LoadCheckReload() == null) ConvertOlderMainTextures();
        foreach (var model in models) model.LoadTexturesOfModel();

        LoadMainTextures();
        LoadIndexTextureOfModels();
    }

    public void SetmainTextures(string materialName, Texture texture)
    {
        for (var i = 0; i < materials.Count; i++)
        {
            if (materials[i].Name != materialName) continue;

            mainTextures[i] = texture;
            materials[i].MainTexture = texture;
        }
    }

    /// <summary>
    /// The position counts within currentModel's own list and must exist there.
    /// </summary>
    public void SetFloatValuesForMaterial(string materialName, ModelHandle currentModel, int position)
    {
        for (var i = 0; i < materials.Count; i++)
        {
            if (materials[i].Name != materialName) continue;

            metallicValues[i] = currentModel.GetMetalicValue(position);
            smoothValues[i] = currentModel.GetSmooValues(position);
            models[i].SetValues(metallicValues[i], smoothValues[i]);
        }
    }

    public bool AddValuesForIndexTextureOfModels()
    {
        indexTextureOfModels = [.. models.Select(model => model.indexTextureOfModel)];
        return SaveModelSystem.SaveIndexTextureOfModels(IndexFolder, this);
    }

    public bool SaveMainTextures()
    {
        // The record takes its lists from this manager, so the PNGs must be renewed before it is
        // made.
        bytesSave = mainTextures.ConvertAll(texture => texture.ToPng());
        return SaveModelSystem.SaveMainTexturesOfModelsNew(MainFolder, this);
    }

    /// <summary>Lists that are on the disk as they are, are not written again.</summary>
    public bool SaveAllTextureOfModels()
    {
        foreach (var model in models)
            if (model.HasUnsavedChanges) model.SaveTextureOfModelAfterUpdate();
        // A failed write leaves its model marked as changed, which makes the result false.
        return !models.Exists(model => model.HasUnsavedChanges);
    }

    /// <summary>A model that the file lacks wears its default texture, and is added to the file.</summary>
    public void LoadMainTextures()
    {
        var record = SaveModelSystem.LoadMainTexsOfModelsNew(MainFolder) ?? new MainTexsOfModelsDataNew();
        Wear(record.GetBytesData(), record.GetMetallicData(), record.GetSmoothData());
        // With 3 entries for 5 models, the last two get defaults and the file is written with 5. A
        // locked file also gives 0 entries, but Write refuses to replace it.
        if (record.GetBytesData().Count != models.Count) SaveMainTextures();
    }

    public void LoadIndexTextureOfModels()
    {
        var stored = SaveModelSystem.LoadIndexTextureOfModels(IndexFolder)?.GetIndexTextureOfModelData() ?? [];
        // A stored 4 in a list of 3 textures becomes 0, as does a missing entry.
        indexTextureOfModels =
            [.. models.Select((model, i) => SaveModelSystem.PositionWithin(stored.ElementAtOrDefault(i), model.GetLengthByteLoad()))];
        for (var i = 0; i < models.Count; i++) models[i].indexTextureOfModel = indexTextureOfModels[i];
    }

    public void ResetValuesOfMaterials() => models.ForEach(model => model.ResetValuesOfMaterial());

    public void DestroyMaterialManager() => Object.Destroy();

    private void ConvertOlderMainTextures()
    {
        if (SaveModelSystem.LoadMainTexsOfModels(MainFolder) is not { } older) return;

        Wear(older.GetBytesData(), [], []);
        // The marker follows only a successful write; otherwise the next creation tries the
        // conversion again.
        if (SaveMainTextures()) SaveModelSystem.SaveCheckReload(true);
    }

    /// <summary>
    /// Shorter lists are allowed: a missing PNG leads to the default texture, a missing number to
    /// 0. The materials list must be filled beforehand.
    /// </summary>
    private void Wear(IReadOnlyList<byte[]> pngs, List<float> metallic, List<float> smoothness)
    {
        mainTextures = [.. models.Select((model, i) => model.OpenWorn(pngs.ElementAtOrDefault(i) ?? []) ?? model.defaultTexture)];
        bytesSave = mainTextures.ConvertAll(texture => texture.ToPng());
        metallicValues = [.. models.Select((_, i) => metallic.ElementAtOrDefault(i))];
        smoothValues = [.. models.Select((_, i) => smoothness.ElementAtOrDefault(i))];

        for (var i = 0; i < models.Count; i++)
        {
            materials[i].MainTexture = mainTextures[i];
            models[i].SetValues(metallicValues[i], smoothValues[i]);
        }
    }
}
