/*
 * Draws the triangles of all given meshes into one grid of counters and returns how many pixels
 * were hit more than once. The meshes are counted together, so an overlap between two of them
 * shows as well.
 */
namespace Quorrin.Art.Tests;

/// <summary>Counts the pixels of a texture that belong to more than one triangle.</summary>
internal static class TextureOverlap
{
    private const int Size = 1024;

    public static int Of(IEnumerable<Mesh> meshes)
    {
        var counts = new byte[Size * Size];
        foreach (var mesh in meshes)
            for (var i = 0; i < mesh.Corners.Count; i += 3) Cover(counts, Pixel(mesh, i), Pixel(mesh, i + 1), Pixel(mesh, i + 2));
        return counts.Count(count => count > 1);
    }

    /// <summary>
    /// Texture coordinates have to lie between 0 and 1, as the grid covers no more.
    /// </summary>
    private static Vector2 Pixel(Mesh mesh, int corner) => mesh.Vertices[mesh.Corners[corner]].Texture * Size;

    private static void Cover(byte[] counts, Vector2 a, Vector2 b, Vector2 c)
    {
        // Gives every triangle the same winding, so that inside is the positive side of all three
        // edges.
        if (Cross(a, b, c) < 0) (b, c) = (c, b);
        var (low, high) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (var y = (int)low.Y; y <= high.Y; y++)
            for (var x = (int)low.X; x <= high.X; x++)
            {
                // Neighbours share their edges; only what lies clearly inside counts.
                var p = new Vector2(x + 0.5f, y + 0.5f);
                if (Inside(a, b, p) && Inside(b, c, p) && Inside(c, a, p)) counts[y * Size + x]++;
            }
    }

    /// <summary>
    /// Cross divided by the edge's length is the distance from the edge, so a pixel's centre must
    /// lie more than 0.05 pixels inside.
    /// </summary>
    private static bool Inside(Vector2 a, Vector2 b, Vector2 p) => Cross(a, b, p) > 0.05f * Vector2.Distance(a, b);

    private static float Cross(Vector2 a, Vector2 b, Vector2 p) => (b.X - a.X) * (p.Y - a.Y) - (b.Y - a.Y) * (p.X - a.X);
}
