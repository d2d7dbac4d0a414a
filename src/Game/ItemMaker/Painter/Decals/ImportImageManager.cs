using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>
/// Takes pictures from the player's files, as a brush or as the whole texture. The same picture twice in a row is taken once.
/// </summary>
public class ImportImageManager : PainterTool
{
    public ImageImport[] imageImportArray = [];

    /// <summary>What the next chosen file is for.</summary>
    public LoadTextureType LoadType;

    // The player's own brushes stay in their row from model to model.
    private static readonly List<Sprite> s_brushes = [];
    private static byte[]? s_currentDataDecal;
    private static int s_index;

    private byte[]? _currentDataEdit;
    private Picture? _editPicture;

    static ImportImageManager() => Statics.OnReset(ForgetBrushes);

    /// <summary>The slot that the next decal goes to.</summary>
    public int index => s_index;

    /// <summary>For when the player leaves the item maker.</summary>
    public static void ForgetBrushes()
    {
        s_brushes.Clear();
        s_currentDataDecal = null;
        s_index = 0;
    }

    protected override void OnCreate() => FileDialogs.Opened.Add(this, onOpenFilesComplete);

    protected override void OnFirstFrame()
    {
        foreach (var (slot, brush) in imageImportArray.Zip(s_brushes)) slot.Show(brush);
    }

    public void ImportTextureForDecal() => Import(LoadTextureType.Decal);

    public void ImportTextureEdit() => Import(LoadTextureType.Edit);

    public void onOpenFilesComplete(bool selected, string singleFile)
    {
        if (singleFile == "") return;

        if (FileDialogs.OpenedBytes is not { } LoadData) Refuse();
        else if (LoadType == LoadTextureType.Decal) StartImportDecal(LoadData);
        else StartImportTextureEdit(LoadData);
    }

    private static void Refuse()
    {
        GameSounds.Play("failure");
        Toasts.ShowBad("That file is no PNG or JPEG picture, or it is too large");
    }

    private void Import(LoadTextureType type)
    {
        LoadType = type;
        SaveSystem.PickPicture();
    }

    private void StartImportDecal(byte[] file)
    {
        if (s_currentDataDecal != null && file.AsSpan().SequenceEqual(s_currentDataDecal)) return;

        Decode(file, texture =>
        {
            var brush = new Sprite(texture);
            if (s_index < s_brushes.Count) s_brushes[s_index] = brush;
            else s_brushes.Add(brush);

            imageImportArray[s_index].SetSprite(brush);
            s_index = (s_index + 1) % imageImportArray.Length;
            s_currentDataDecal = file;
        });
    }

    // Once the picture has been painted over, importing it again is a way to start anew.
    private void StartImportTextureEdit(byte[] file)
    {
        if (liveryCreator.WorkingTexture.Picture == _editPicture && file.AsSpan().SequenceEqual(_currentDataEdit)) return;

        Decode(file, texture =>
        {
            _currentDataEdit = file;
            _editPicture = texture.Picture;
            liveryCreator.WorkingTexture = texture;
        });
    }

    private void Decode(byte[] file, Action<Texture> take) => StartRoutine(async () =>
    {
        if (await Task.Run(() => PictureFile.TryDecode(file, out var decoded) ? decoded : null) is { } picture) take(new Texture(picture));
        else Refuse();
    });
}

public enum LoadTextureType { Decal = 0, Edit = 1 }
