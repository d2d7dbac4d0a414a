/*
 * Turns a line of names into a PNG. Semicolons split it into rows and commas into actors; Film
 * expands an actor with a star into several moments of its clip. Each row becomes one scene with
 * its own camera and Photo, and the finished rows are stacked on one sheet. One Wardrobe serves
 * all rows, so a repeated model is built once.
 */
using System.Globalization;
using SkiaSharp;

namespace Quorrin.Art.Preview;

/// <summary>Draws models side by side, in one row or several, or a single one from four sides.</summary>
internal static class PreviewCommand
{
    private const int Width = 1600;

    private static readonly string[] s_sides = ["/0", "/40", "/90", "/180"];

    public static void Run(string names, string file)
    {
        var wardrobe = new Wardrobe();
        var rows = names.Split(';').Select(row => TakePhoto(row, wardrobe, names.Contains(';') ? 380 : 900)).ToList();

        using var sheet = SKSurface.Create(new SKImageInfo(Width, rows.Sum(row => row.Height)));
        var top = 0;
        foreach (var row in rows)
        {
            sheet.Canvas.DrawBitmap(row, 0, top, SKSamplingOptions.Default);
            top += row.Height;
        }

        using var picture = sheet.Snapshot();
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    private static SKBitmap TakePhoto(string names, Wardrobe wardrobe, int height)
    {
        string[] texts = [.. names.Split(',', StringSplitOptions.TrimEntries).SelectMany(Film)];
        // A film always carries a turn, so even "female@walk*1" doesn't get the four sides.
        if (texts is [var single] && !single.Contains('/')) texts = [.. s_sides.Select(side => single + side)];

        var scene = InRow([.. texts.Select(text => new Actor(text, wardrobe).ToMesh())]);
        var bounds = scene.GetBounds();

        const float Degrees = 20;
        var half = MathF.Tan(Degrees / 2 * Angles.ToRadians);
        // At this distance the view is 1.2 times as high and at least 1.1 times as wide as the
        // row, whichever needs more room; the depth is added for what stands nearer.
        var distance = MathF.Max(bounds.Size.Y * 0.6f, bounds.Size.X * 0.55f * height / Width) / half + bounds.Extents.Z;
        // Flat things, such as paths, are looked at from above.
        var rise = bounds.Size.Y < bounds.Size.Z * 0.5f ? 0.9f : 0.16f;
        var eye = new Vector3(0, bounds.Center.Y + distance * rise, -distance);
        return new Photo(scene, Width, height, eye, new Vector3(0, bounds.Center.Y, 0), Degrees).Develop();
    }

    /// <summary>"female@walk*8" becomes eight moments of the walk.</summary>
    private static IEnumerable<string> Film(string text)
    {
        if (text.Split('*') is not [var actor, var rest]) return [text];

        // "female@walk*8/90" gives "female@walk:0%/90", then 12%, 25% and so on to 87%, as the
        // division drops fractions.
        var turn = rest.Split('/') is [_, var degrees] ? "/" + degrees : "/0";
        var count = int.Parse(rest.Split('/')[0], CultureInfo.InvariantCulture);
        return Enumerable.Range(0, count).Select(i => string.Create(CultureInfo.InvariantCulture, $"{actor}:{100 * i / count}%{turn}"));
    }

    private static Mesh InRow(List<Mesh> meshes)
    {
        var gap = 0.06f + 0.08f * meshes.Max(mesh => mesh.GetBounds().Size.X);
        var x = 0f;
        foreach (var mesh in meshes)
        {
            var bounds = mesh.GetBounds();
            mesh.Move(x - bounds.Min.X, 0, 0);
            x += bounds.Size.X + gap;
        }

        // x has run one gap past the last mesh. Two meshes 1 wide have a gap of 0.14 and end at x
        // = 2.28, so the row moves by -1.07 and is centred before the camera.
        return Mesh.Of(meshes).Move((gap - x) / 2, 0, 0);
    }
}
