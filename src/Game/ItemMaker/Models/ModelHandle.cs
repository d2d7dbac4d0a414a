using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>
/// A model of the catalogue with its list of textures: the default one, then those that the player painted. Its material is the item
/// maker's own, so nothing in the game changes with it.
/// </summary>
public sealed class ModelHandle(string model, string title, ModelType kind, bool hidesHair)
{
    public const string Metallic = "_Metallic";
    public const string Smoothness = "_Glossiness";

    public readonly ModelType modelType = kind;
    public readonly Material material = new(model);
    public readonly bool isDisableHair = hidesHair;

    // These five run in parallel.
    public readonly List<Texture> texturesOfModel = [];
    public readonly List<Sprite> spritesOfTexModel = [];
    public readonly List<byte[]> bytesLoad = [];
    public readonly List<float> metallicValues = [];
    public readonly List<float> smoothValues = [];

    /// <summary>The one that it wears in the wardrobe.</summary>
    public int indexTextureOfModel;

    /// <summary>The lists differ from the file.</summary>
    public bool HasUnsavedChanges { get; private set; }

    /// <summary>In English.</summary>
    public string Title => title;

    public Texture defaultTexture => field ??= Texture.FromPngLazily(Assets.Get<byte[]>($"{model}_texture.png")!)!;

    public Sprite iconModel => ItemIcons.Get(model);

    public PaintableModel Shape => field ??= new PaintableModel(GameModels.Get(model)!, material);

    public void LoadTexturesOfModel()
    {
        if (SaveModelSystem.LoadTexturesOfModelEditNew(material.Name) is { } record)
            Take(record.GetByteDataSave(), record.GetMatellicValues(), record.GetSmoothValues());
        else MakeMissingList();
    }

    /// <summary>Afterwards there is a file in the newer form.</summary>
    public void EnsureTextureList()
    {
        if (SaveModelSystem.LoadTexturesOfModelEditNew(material.Name) == null) MakeMissingList();
    }

    public void SaveTexturesNewGame()
    {
        if (bytesLoad.Count == 0) SaveTexture(defaultTexture.ToPng(), material.GetNumber(Metallic), material.GetNumber(Smoothness));
    }

    /// <summary>What is no PNG file is left out together with its values.</summary>
    public void SetByteLoad(byte[] png, float metallic, float smoothness)
    {
        if (Texture.FromPngLazily(png) is not { } texture) return;

        texturesOfModel.Add(texture);
        spritesOfTexModel.Add(new Sprite(texture));
        bytesLoad.Add(png);
        metallicValues.Add(metallic);
        smoothValues.Add(smoothness);
        HasUnsavedChanges = true;
    }

    public void SaveTexture(byte[] png, float metallic, float smoothness)
    {
        SetByteLoad(png, metallic, smoothness);
        SaveTextureOfModelAfterUpdate();
    }

    public void SaveTextureOfModelAfterUpdate() =>
        HasUnsavedChanges = !SaveModelSystem.SaveTexturesOfModelEditNew(material.Name, bytesLoad, metallicValues, smoothValues);

    public void DeleteTextureOfModel(int position)
    {
        texturesOfModel.RemoveAt(position);
        spritesOfTexModel.RemoveAt(position);
        bytesLoad.RemoveAt(position);
        HasUnsavedChanges = true;
    }

    public void RemoveMetallicAndSmooth(int position)
    {
        metallicValues.RemoveAt(position);
        smoothValues.RemoveAt(position);
    }

    public void SetMainTexForMaterial(int position) => material.MainTexture = texturesOfModel[position];

    public void AddDefaultTexForMaterialOfModel() => material.MainTexture = defaultTexture;

    public void ResetValuesOfMaterial() => SetValues(metallicValues.FirstOrDefault(), smoothValues.FirstOrDefault());

    public void SetValues(float metallic, float smoothness)
    {
        material.SetNumber(Metallic, metallic);
        material.SetNumber(Smoothness, smoothness);
    }

    public int GetLengthByteLoad() => bytesLoad.Count;
    public float GetMetalicValue(int position) => metallicValues[position];
    public float GetSmooValues(int position) => smoothValues[position];

    /// <summary>Rewrites a file of the older form in the newer one. False when there is none.</summary>
    public bool ReloadDataInOldFile()
    {
        if (SaveModelSystem.LoadTexturesOfModelEdit(material.Name) is not { } record) return false;

        Take(record.GetByteDataSave(), record.GetMatellicValues(), record.GetSmoothValues());
        SaveDataReloadForNewFile();
        return true;
    }

    public void SaveDataReloadForNewFile() => SaveTextureOfModelAfterUpdate();

    // An older file has the same path, so it must be converted before anything is written there.
    private void MakeMissingList()
    {
        if (ReloadDataInOldFile()) return;

        if (bytesLoad.Count == 0) SaveTexturesNewGame();
        else SaveTextureOfModelAfterUpdate();
    }

    private void Take(IReadOnlyList<byte[]> pngs, IReadOnlyList<float> metallic, IReadOnlyList<float> smoothness)
    {
        texturesOfModel.Clear();
        spritesOfTexModel.Clear();
        bytesLoad.Clear();
        metallicValues.Clear();
        smoothValues.Clear();

        for (var i = 0; i < pngs.Count; i++) SetByteLoad(pngs[i], metallic[i], smoothness[i]);
        if (bytesLoad.Count == 0) SetByteLoad(defaultTexture.ToPng(), 0, 0);
        indexTextureOfModel = SaveModelSystem.PositionWithin(indexTextureOfModel, bytesLoad.Count);
        HasUnsavedChanges = false;
    }
}
