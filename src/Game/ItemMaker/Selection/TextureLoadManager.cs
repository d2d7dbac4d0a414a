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

    protected override void OnCreate() => TextureView.SetActive(false);

    public void EnableTextureView() => TextureView.SetActive(!TextureView.IsActive);

    /// <summary>After a change of model. While nobody sees the thumbnails, nothing is decoded.</summary>
    public void Refresh()
    {
        if (TextureView.IsActive) SetTextureLoad();
    }

    public void SetTextureLoad()
    {
        ResetTextureArray();
        DestroyTextrueListElement();
        for (var i = 0; i < textureArrayButton.Length && GetTexture(i) is { } texture; i++)
        {
            textureList.Add(texture);
            textureArrayButton[i].ShowThumbnail(texture);
            textureArrayButton[i].IsLit = i == modelManager.indexTexture;
        }
    }

    /// <summary>Null for an empty entry and beyond the list.</summary>
    public Texture? GetTexture(int position) => Texture.FromPngLazily(modelManager.bytesLoad.ElementAtOrDefault(position) ?? []);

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

    public void DestroyTextrueListElement()
    {
        textureList.ForEach(texture => texture.Dispose());
        textureList.Clear();
    }
}
