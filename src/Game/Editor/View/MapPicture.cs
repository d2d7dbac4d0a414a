using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The island from above, a pixel for each cell.</summary>
public sealed class MapPicture : IDisposable
{
    // The picture has a margin to the left and below.
    public const int Left = 72, Bottom = 87;

    // Places in the palette. Ground takes one colour further for each level.
    public const int Water = 0, Ground = 1, HighestGround = 4, Path = 5, Sand = 8, Edge = 9;

    public static readonly Color[] Colors =
        [.. "43BFC4 6CA85A 8ABF63 BBD884 E4EDB8 CDA873 86614B DD8670 FFEFC8 3A2A30".Split(' ').Select(color => Color.Parse(color))];

    public MapPicture(int rows, int columns) =>
        Texture = new(new Picture(rows + Left, columns + Bottom, Colors[Water])) { Name = "Map", IsSmooth = false };

    public Texture Texture { get; }

    public void Paint(int row, int column, int color) => Texture.Picture![row + Left, column + Bottom] = Colors[color];

    public void Paint(CubeInfoHolder cell) => Paint(cell.Row, cell.Column, cell.state switch
    {
        _ when cell.state == State.Water || cell.isDryBed => Water,
        _ when cell.IsBeach => Sand,
        State.Path => Path,
        _ => Math.Min(Ground + cell.height, HighestGround),
    });

    public void Dispose() => Texture.Dispose();
}
