using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.UI;

/// <summary>The player's photos on the disk.</summary>
public static class PhotoAlbum
{
    public static string Folder => Path.Combine(App.DataFolder, "Screenshot");

    /// <summary>Writes a JPEG named after its moment in universal time and returns the path. A name that is taken gets a number.</summary>
    public static string Save(string folder, Picture picture, DateTime moment)
    {
        var bytes = PictureFile.ToJpeg(picture);
        var name = $"{moment.Hour}{moment.Minute}{moment.Second}{moment.Day}{moment.Month}{moment.Year}";
        Directory.CreateDirectory(folder);

        var path = Path.Combine(folder, name + ".jpg");
        for (var number = 2; File.Exists(path); number++) path = Path.Combine(folder, $"{name}-{number}.jpg");
        Files.Replace(path, bytes);
        return path;
    }
}
