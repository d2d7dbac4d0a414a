/*
 * Exports a texture as PNG bytes and puts those same bytes into the model's list of textures.
 * SaveTextureToFile copies the picture, encodes it on another thread and opens the save dialog;
 * the answer arrives in onSaveFileComplete, which the painter registers in its first frame.
 * Between the two, _isExporting, _exportedStep and _replaced carry what the second half needs, so
 * a new export is turned away until the first is answered.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

public partial class LiveryCreator
{
    /// <summary>The PNG file of the last export.</summary>
    public byte[] bytes = [];

    private bool _isExporting;
    /// <summary>
    /// The step at the moment of the copy. If step 7 is exported and a stroke makes step 8
    /// meanwhile, 7 becomes the stored step and 8 still counts as unsaved.
    /// </summary>
    private int _exportedStep;

    /// <summary>The position of the stored texture that makes way for the exported one; null when the list grows.</summary>
    private int? _replaced;

    public void SaveLivery() => SaveImageImported(WorkingTexture);

    public void SaveTexReplay()
    {
        ConfirmWindow.SetActive(false);
        StartRoutine(() => SaveTextureToFile(WorkingTexture, modelManager.indexReplay));
    }

    public void DontSaveTexReplay()
    {
        listTexReplay.SetActive(false);
        ConfirmWindow.SetActive(false);
    }

    public void SaveImageImported(Texture? texture) => StartRoutine(() => SaveTextureToFile(texture));

    /// <summary>Encodes on another thread, then asks where the file should go.</summary>
    public async Task SaveTextureToFile(Texture? savedTexture, int? replaced = null)
    {
        if (savedTexture == null || _isExporting || FileDialogs.IsOpen) return;

        _isExporting = true;
        _exportedStep = _step;
        _replaced = replaced;
        // With its own copy, the other thread isn't disturbed by strokes made while it encodes.
        var picture = savedTexture.Picture!.Copy();
        var model = Model;
        bytes = await Task.Run(() => model.ToPng(picture));
        await Wait.Until(() => !FileDialogs.IsOpen);
        SaveSystem.PickSavePath(bytes);
    }

    /// <summary>Puts the exported texture into the model's list, also after a cancel.</summary>
    public void onSaveFileComplete(bool selected, string file)
    {
        if (!_isExporting) return;

        _isExporting = false;
        SaveModelSystem.SaveIndexModel(modelManager);
        // Has to be read before SaveTexture, which gets the same position for the new texture;
        // ReplaceWorn needs the old one.
        var before = _replaced is { } position ? Model.Textures[position] : null;
        var metallic = canvasMaterial.GetNumber(ModelHandle.Metallic);
        // On false, _storedStep stays as it was, so the paint still counts as unsaved.
        if (!Model.SaveTexture(bytes, metallic, canvasMaterial.GetNumber(ModelHandle.Smoothness), _replaced)) return;

        if (before != null) MaterialManager.ReplaceWorn(indexModel, before, Model.Textures[_replaced!.Value]);
        _storedStep = _exportedStep;
        listTexReplay.SetActive(false);
        var news = _replaced != null ? "It has replaced the old one in your wardrobe."
            : file == "" ? "No file was saved, but it is in your wardrobe now."
            : "It is in your wardrobe now.";
        var use = "What you paint shows in your photos, not on the island.";
        Toasts.Show($"{Languages.Translate(news)} {Languages.Translate(use)}", Model.iconModel);
    }

    public void AddSpriteToButton(ModelHandle template)
    {
        var list = listTexReplay.Get<ListTexReplaceHandle>()!;
        for (var i = 0; i < template.spritesOfTexModel.Count; i++) list.AddTexture(template.spritesOfTexModel[i], i);
    }
}
