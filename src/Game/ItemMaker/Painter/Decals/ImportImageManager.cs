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

    /// <summary>The slot that the next decal goes to.</summary>
    public int index;

    private byte[]? _currentDataDecal;
    private byte[]? _currentDataEdit;
    private Texture? _editTexture;

    protected override void OnCreate() => FileDialogs.Opened.Add(this, onOpenFilesComplete);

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
        if (_currentDataDecal != null && file.AsSpan().SequenceEqual(_currentDataDecal)) return;

        Decode(file, texture =>
        {
            _currentDataDecal = file;
            imageImportArray[index].SetSprite(new Sprite(texture));
            index = (index + 1) % imageImportArray.Length;
        });
    }

    // Once the picture has been painted over, importing it again is a way to start anew.
    private void StartImportTextureEdit(byte[] file)
    {
        if (liveryCreator.WorkingTexture == _editTexture && file.AsSpan().SequenceEqual(_currentDataEdit)) return;

        Decode(file, texture =>
        {
            _currentDataEdit = file;
            _editTexture = texture;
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
