using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

public partial class LiveryCreator
{
    /// <summary>The PNG file of the last export.</summary>
    public byte[] bytes = [];

    private bool _isExporting;

    public void SaveLivery() => SaveImageImported(WorkingTexture);

    public void SaveTexReplay()
    {
        ConfirmWindow.SetActive(false);
        SaveLivery();
    }

    public void DontSaveTexReplay()
    {
        listTexReplay.SetActive(false);
        ConfirmWindow.SetActive(false);
    }

    public void SaveImageImported(Texture? texture) => StartRoutine(() => SaveTextureToFile(texture));

    /// <summary>Encodes on another thread, then asks where the file should go.</summary>
    public async Task SaveTextureToFile(Texture? savedTexture)
    {
        if (savedTexture == null || _isExporting || FileDialogs.IsOpen) return;

        _isExporting = true;
        HasUnsavedPaint = false;
        var picture = savedTexture.Picture!.Copy();
        bytes = await Task.Run(() => PictureFile.ToPng(picture));
        await Wait.Until(() => !FileDialogs.IsOpen);
        SaveSystem.PickSavePath(bytes);
    }

    /// <summary>Adds the exported texture to the model's list, also after a cancel.</summary>
    public void onSaveFileComplete(bool selected, string file)
    {
        if (!_isExporting) return;

        _isExporting = false;
        SaveModelSystem.SaveIndexModel(modelManager);
        modelManager.SetByteLoad(bytes, canvasMaterial.GetNumber(ModelHandle.Metallic), canvasMaterial.GetNumber(ModelHandle.Smoothness));
        var isStored = SaveModelSystem.SaveTexturesOfModelEditNew(
            canvasMaterial.Name, modelManager.bytesLoad, modelManager.metallicValues, modelManager.smoothValues);
        if (!isStored)
        {
            HasUnsavedPaint = true;
            return;
        }

        Model.LoadTexturesOfModel();
        listTexReplay.SetActive(false);
        Toasts.Show("It is in your wardrobe now", Model.iconModel);
    }

    public void AddSpriteToButton(ModelHandle template)
    {
        var list = listTexReplay.Get<ListTexReplaceHandle>()!;
        for (var i = 0; i < template.spritesOfTexModel.Count; i++) list.AddTexture(template.spritesOfTexModel[i], i);
    }
}
