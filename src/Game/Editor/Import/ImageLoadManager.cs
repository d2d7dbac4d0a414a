using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Editor;

/// <summary>Lets the player pick a picture of a map.</summary>
public static class ImageLoadManager
{
    public const string WrongSize = "File must be 1280 x 720. Please make sure you are using a screenshot of your full map.";

    /// <summary>The picture that comes with the game. It is laid into the player's folder, where the dialog opens.</summary>
    public const string Sample = "sample_island.png";

    private static readonly FileFilter s_filter = new("Image Files", "png", "jpg", "jpeg", "jfif");

    public static bool IsMapSize(int width, int height) => (width, height) is (1280, 720) or (680, 383);

    /// <summary>Null when none was picked, or when it was refused with a message.</summary>
    public static async Task<Texture?> OpenTexture()
    {
        LaySample();
        return await FileChoice.Pick(s_filter) is { } file ? Read(file.Path, file.Bytes) : null;
    }

    public static Texture? Read(string path, byte[]? bytes)
    {
        if (bytes == null) return Refuse(Languages.Translate("Could not find file at ") + path);
        if (!s_filter.Endings.Any(ending => path.EndsWith($".{ending}", StringComparison.Ordinal)))
            return Refuse("File must be a jpg, jpeg, png, or jfif");

        return Decode(bytes);
    }

    /// <summary>Null, with a message, for what is no picture of a map.</summary>
    public static Texture? Decode(byte[] bytes)
    {
        // The header tells the size; a small file may unpack to a huge picture.
        var size = bytes.Length == 0 ? default : SkiaSharp.SKBitmap.DecodeBounds(bytes);
        return IsMapSize(size.Width, size.Height) && PictureFile.TryDecode(bytes, out var picture) ? new(picture) : Refuse(WrongSize);
    }

    private static Texture? Refuse(string why)
    {
        ControlManager.current.SendPlayerMessage(why);
        return null;
    }

    private static void LaySample()
    {
        var path = Path.Combine(SavedIsland.Folder, Sample);
        try
        {
            Directory.CreateDirectory(SavedIsland.Folder);
            if (!File.Exists(path) && Assets.Get<Texture>(Sample) is { } sample) Files.Replace(path, sample.ToPng());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The sample map cannot be written: {error.Message}");
        }
    }
}
