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

    private readonly List<StoredTexture> _textures = [];
    private readonly FormerLayout? _formerLayout = FormerLayout.Of(model);

    /// <summary>The one that it wears in the wardrobe.</summary>
    public int indexTextureOfModel;

    /// <summary>The list differs from the file.</summary>
    public bool HasUnsavedChanges { get; private set; }

    /// <summary>The list, the default texture first.</summary>
    public IReadOnlyList<StoredTexture> Textures => _textures;

    // Its columns, as the files have them.
    public List<Texture> texturesOfModel => _textures.ConvertAll(static stored => stored.Texture);
    public List<Sprite> spritesOfTexModel => _textures.ConvertAll(static stored => stored.Sprite);
    public List<byte[]> bytesLoad => _textures.ConvertAll(static stored => stored.Png);
    public List<float> metallicValues => _textures.ConvertAll(static stored => stored.Metallic);
    public List<float> smoothValues => _textures.ConvertAll(static stored => stored.Smoothness);

    /// <summary>In English.</summary>
    public string Title => title;

    public Texture defaultTexture => field ??= Texture.FromPngLazily(Assets.Get<byte[]>($"{model}_texture.png")!)!;

    public Sprite iconModel => ItemIcons.Get(model);

    public PaintableModel Shape => field ??= new PaintableModel(GameModels.Get(model)!, material);

    /// <summary>The texture that the model wears in the wardrobe, from its file. Null for what is no PNG file.</summary>
    public Texture? OpenWorn(byte[] png) =>
        IsFormerDefault(png) && !_textures.Skip(1).Any(painted => painted.Png.AsSpan().SequenceEqual(png)) ? defaultTexture : Open(png);

    /// <summary>A painting as a file that tells for which layout it was made. Any thread may ask.</summary>
    public byte[] ToPng(Picture painting) =>
        _formerLayout == null ? PictureFile.ToPng(painting) : FormerLayout.MarkPresent(PictureFile.ToPng(painting));

    public void LoadTexturesOfModel()
    {
        if (SaveModelSystem.LoadTexturesOfModelEditNew(material.Name) is { } record)
            Take(record.GetByteDataSave(), record.GetMatellicValues(), record.GetSmoothValues());
        else MakeMissingList();
    }

    /// <summary>Until its file can be read, the model has only its default texture.</summary>
    public void LoadWhatWasLocked()
    {
        if (SaveModelSystem.IsUnread(material.Name)) LoadTexturesOfModel();
    }

    /// <summary>Afterwards there is a file in the newer form.</summary>
    public void EnsureTextureList()
    {
        if (SaveModelSystem.LoadTexturesOfModelEditNew(material.Name) == null) MakeMissingList();
    }

    public void SaveTexturesNewGame()
    {
        if (_textures.Count > 0) return;

        SetByteLoad(defaultTexture.ToPng(), material.GetNumber(Metallic), material.GetNumber(Smoothness));
        SaveTextureOfModelAfterUpdate();
    }

    /// <summary>What is no PNG file is left out together with its values.</summary>
    public void SetByteLoad(byte[] png, float metallic, float smoothness)
    {
        if (Open(png) is not { } texture) return;

        _textures.Add(new StoredTexture(texture, metallic, smoothness));
        HasUnsavedChanges = true;
    }

    /// <summary>Adds a texture and stores the list. False when that failed; then the list is as it was.</summary>
    /// <param name="replaced">The position of a texture that makes way for it.</param>
    public bool SaveTexture(byte[] png, float metallic, float smoothness, int? replaced = null)
    {
        LoadWhatWasLocked();
        StoredTexture[] before = [.. _textures];
        SetByteLoad(png, metallic, smoothness);
        if (replaced is { } position)
        {
            _textures[position] = _textures[^1];
            _textures.RemoveAt(_textures.Count - 1);
        }

        SaveTextureOfModelAfterUpdate();
        if (!HasUnsavedChanges) return true;

        _textures.Clear();
        _textures.AddRange(before);
        return false;
    }

    public void SaveTextureOfModelAfterUpdate() =>
        HasUnsavedChanges = !SaveModelSystem.SaveTexturesOfModelEditNew(material.Name, bytesLoad, metallicValues, smoothValues);

    public void DeleteTextureOfModel(int position)
    {
        _textures.RemoveAt(position);
        HasUnsavedChanges = true;
    }

    public void SetMainTexForMaterial(int position) => material.MainTexture = _textures[position].Texture;

    public void AddDefaultTexForMaterialOfModel() => material.MainTexture = defaultTexture;

    public void ResetValuesOfMaterial() => SetValues(
        _textures.FirstOrDefault()?.Metallic ?? 0, _textures.FirstOrDefault()?.Smoothness ?? 0);

    public void SetValues(float metallic, float smoothness)
    {
        material.SetNumber(Metallic, metallic);
        material.SetNumber(Smoothness, smoothness);
    }

    public int GetLengthByteLoad() => _textures.Count;
    public float GetMetalicValue(int position) => _textures[position].Metallic;
    public float GetSmooValues(int position) => _textures[position].Smoothness;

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

        if (_textures.Count == 0) SaveTexturesNewGame();
        else SaveTextureOfModelAfterUpdate();
    }

    private void Take(IReadOnlyList<byte[]> pngs, IReadOnlyList<float> metallic, IReadOnlyList<float> smoothness)
    {
        _textures.Clear();
        for (var i = 0; i < pngs.Count; i++)
            SetByteLoad(i == 0 && IsFormerDefault(pngs[0]) ? defaultTexture.ToPng() : pngs[i], metallic[i], smoothness[i]);
        if (_textures.Count == 0) SetByteLoad(defaultTexture.ToPng(), 0, 0);
        indexTextureOfModel = SaveModelSystem.PositionWithin(indexTextureOfModel, _textures.Count);
        HasUnsavedChanges = false;
    }

    /// <summary>As it looks on the model. Null for what is no PNG file.</summary>
    private Texture? Open(byte[] png) =>
        _formerLayout == null || FormerLayout.IsPresent(png) || png.AsSpan().SequenceEqual(defaultTexture.ToPng())
            ? Texture.FromPngLazily(png)
            : Texture.FromPngLazily(png, _formerLayout.ToPresent);

    // It is of no use on the present shape. A player's picture may be as small, so the caller has to know where this one comes from.
    private bool IsFormerDefault(byte[] png) =>
        _formerLayout != null && !FormerLayout.IsPresent(png)
        && PictureFile.TryReadPngSize(png, out var width, out _) && width == defaultTexture.Width;
}
