using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>
/// Brings paintings onto a model whose shape, and with it the layout of its texture, has changed since. They stay stored as they were
/// painted and are converted when they are shown, so that no number of visits wears them out. Later paintings carry a note in their PNG
/// file and are left as they are.
/// </summary>
public sealed class FormerLayout
{
    private const string Keyword = "Texture layout";
    private const string Present = "2";

    // The table's spots are counted in so many steps from edge to edge. Neighbours that lie further apart belong to two pieces.
    private const int Steps = 4096;
    private const int MaxStepsApart = 24;

    private readonly Lazy<Picture> _table;

    private FormerLayout(string path) => _table = new(() => Texture.FromPngLazily(Assets.Get<byte[]>(path)!)!.Picture!);

    /// <summary>Null for a model that always had the same layout.</summary>
    public static FormerLayout? Of(string model) =>
        Assets.Has($"{model}_former_layout.png") ? new FormerLayout($"{model}_former_layout.png") : null;

    public static bool IsPresent(byte[] png) => PngText.Find(png, Keyword) == Present;

    public static byte[] MarkPresent(byte[] png) => PngText.Add(png, Keyword, Present);

    /// <summary>Where the model has no surface, it gets the colour of the corner, which a fill takes for the background.</summary>
    public Picture ToPresent(Picture painted)
    {
        var table = _table.Value;
        var result = new Picture(painted.Width, painted.Height, painted[0, 0]);
        Parallel.For(0, painted.Height, y =>
        {
            var from = painted.Pixels;
            var row = result.Pixels.Slice(y * painted.Width, painted.Width);
            for (var x = 0; x < row.Length; x++)
                if (TryFind(table, (x + 0.5f) / painted.Width, (y + 0.5f) / painted.Height, out var u, out var v))
                    row[x] = from[(int)(v * painted.Height) * painted.Width + (int)(u * painted.Width)];
        });
        return result;
    }

    /// <summary>Turns a texture coordinate into the former one, blended from the four nearest pixels unless a seam divides them.</summary>
    private static bool TryFind(Picture table, float u, float v, out float formerU, out float formerV)
    {
        var x = Math.Clamp(u * table.Width - 0.5f, 0, table.Width - 1.001f);
        var y = Math.Clamp(v * table.Height - 0.5f, 0, table.Height - 1.001f);
        var corner = (int)y * table.Width + (int)x;
        var right = x - (int)x;
        var up = y - (int)y;
        var pixels = table.Pixels;
        var nearest = pixels[corner + (right < 0.5f ? 0 : 1) + (up < 0.5f ? 0 : table.Width)];
        formerU = (U(nearest) + 0.5f) / Steps;
        formerV = (V(nearest) + 0.5f) / Steps;
        if (nearest == 0) return false;

        var a = pixels[corner];
        var b = pixels[corner + 1];
        var c = pixels[corner + table.Width];
        var d = pixels[corner + table.Width + 1];
        if (!AreNear(nearest, a) || !AreNear(nearest, b) || !AreNear(nearest, c) || !AreNear(nearest, d)) return true;

        formerU = (Blend(U(a), U(b), U(c), U(d)) + 0.5f) / Steps;
        formerV = (Blend(V(a), V(b), V(c), V(d)) + 0.5f) / Steps;
        return true;

        float Blend(int a, int b, int c, int d) => (a + (b - a) * right) * (1 - up) + (c + (d - c) * right) * up;
    }

    private static bool AreNear(uint a, uint b) =>
        b != 0 && Math.Abs(U(a) - U(b)) <= MaxStepsApart && Math.Abs(V(a) - V(b)) <= MaxStepsApart;

    // Red and the upper half of green; the lower half of green and blue.
    private static int U(uint pixel) => (int)((pixel & 0xFF) << 4 | pixel >> 12 & 0xF);
    private static int V(uint pixel) => (int)((pixel >> 8 & 0xF) << 8 | pixel >> 16 & 0xFF);
}
