using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>Pictures that come from the player's own files, or go there.</summary>
public static class SaveSystem
{
    private static readonly FileFilter s_images = new("Image Files", "png", "jpg", "jpeg");

    /// <summary>A PNG or JPEG picture at its own size. Null without such a file.</summary>
    public static Texture? LoadPNG(string filePath)
    {
        if (!File.Exists(filePath) || new FileInfo(filePath).Length > PictureFile.MaxBytes) return null;

        return PictureFile.TryDecode(File.ReadAllBytes(filePath), out var picture) ? new Texture(picture) : null;
    }

    public static void PickPicture() => FileDialogs.Open("Open file", "", "", s_images);

    /// <summary>The bytes are written as they are, whichever ending the player types.</summary>
    public static void PickSavePath(byte[] png)
    {
        FileDialogs.BytesToSave = png;
        FileDialogs.Save("Save file", "", "MySaveFile", s_images);
    }
}
