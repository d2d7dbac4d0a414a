using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>Shows thumbnails of the first ten textures that are stored for the chosen model.</summary>
public class TextureLoadManager : Script
{
    public const int ThumbnailCount = 10;

    public Choice[] textureArrayButton = [];
    public SceneObject TextureView = null!;
    public ModelManager modelManager = null!;

    public readonly List<Texture> textureList = [];

    /// <summary>The thumbnails are not yet those of the chosen model.</summary>
    public bool isSwitch;

    /// <summary>Those of the model before are gone already.</summary>
    public bool isDestroyList;

    /// <summary>The entry that gets its thumbnail next.</summary>
    public int count => textureList.Count;

    protected override void OnCreate() => TextureView.SetActive(false);

    // While nobody sees the thumbnails, nothing is decoded.
    protected override void OnFrame()
    {
        if (isSwitch && TextureView.IsActive) LoadTextureToList();
    }

    public void EnableTextureView()
    {
        TextureView.SetActive(!TextureView.IsActive);
        if (isSwitch && TextureView.IsActive) SetTextureLoad();
    }

    /// <summary>After a change of model.</summary>
    public void MarkStale()
    {
        isSwitch = true;
        isDestroyList = false;
    }

    /// <summary>Makes all thumbnails anew at once.</summary>
    public void SetTextureLoad()
    {
        MarkStale();
        while (isSwitch) LoadTextureToList();
    }

    /// <summary>Makes the next thumbnail.</summary>
    public void LoadTextureToList()
    {
        if (!isDestroyList)
        {
            isDestroyList = true;
            ResetTextureArray();
            DestroyTextrueListElement();
        }

        if (!isSwitch) return;
        if (count == textureArrayButton.Length || GetTexture(count) is not { } tex)
        {
            isSwitch = false;
            return;
        }

        textureArrayButton[count].ShowThumbnail(tex);
        textureArrayButton[count].IsLit = count == modelManager.indexTexture;
        textureList.Add(tex);
    }

    /// <summary>Null beyond the list.</summary>
    public Texture? GetTexture(int position) => modelManager.modelPrefab.Textures.ElementAtOrDefault(position)?.Texture;

    /// <summary>Puts a stored texture on the model that is on show.</summary>
    public void SelectTexture(int position)
    {
        if (position >= textureList.Count) return;

        modelManager.indexTexture = position;
        modelManager.SetMaterialTexture(modelManager.index);
        modelManager.SetMaterialComponent(modelManager.index);
        for (var i = 0; i < textureArrayButton.Length; i++) textureArrayButton[i].IsLit = i == position;
    }

    public void ResetTextureArray()
    {
        foreach (var thumbnail in textureArrayButton)
        {
            thumbnail.IsLit = false;
            thumbnail.ShowThumbnail(null);
        }
    }

    /// <summary>The textures stay with their model.</summary>
    public void DestroyTextrueListElement() => textureList.Clear();
}
