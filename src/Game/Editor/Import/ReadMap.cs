using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Editor;

/// <summary>
/// Samples the picture of a map, one pixel for each cell. In a picture of 1280 x 720 a cell is 6 pixels wide, and cell (0, 0) begins 280
/// pixels from the left and 60 from the bottom.
/// </summary>
public class ReadMap : Script
{
    public const int FullWidth = 1280;

    private const int Side = 128;
    private const float CellPixels = 6, Left = 280, Bottom = 60;

    // In the second layout the map lies so many cells further to the right.
    private const float Scroll = 3.79f;

    /// <summary>The last picture.</summary>
    public Texture? map;

    /// <summary>Pixel (row, column) shows that cell.</summary>
    public readonly Picture rt = new(Side, Side);

    protected override void OnDestroy() => map?.Dispose();

    public void SetTexture(Texture tex, int layout)
    {
        map = tex;
        var picture = tex.Picture!;
        var scale = (float)picture.Width / FullWidth;
        for (var row = 0; row < Side; row++)
        {
            for (var column = 0; column < Side; column++)
            {
                var x = (int)((Left + (row + 0.5f + layout * Scroll) * CellPixels) * scale);
                var y = (int)((Bottom + (column + 0.5f) * CellPixels) * scale);
                rt[row, column] = picture[Math.Min(x, picture.Width - 1), Math.Min(y, picture.Height - 1)];
            }
        }
    }
}
