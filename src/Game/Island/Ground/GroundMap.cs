namespace KorvelEngine.Editor;

/// <summary>The cells of the island at one moment, for those who draw them on other threads.</summary>
public sealed class GroundMap(int rows, int columns)
{
    private readonly GroundCell[] _cells = new GroundCell[rows * columns];

    public int Rows => rows;
    public int Columns => columns;

    /// <summary>Outside of the map is the sea.</summary>
    public GroundCell this[int row, int column]
    {
        get => (uint)row < (uint)rows && (uint)column < (uint)columns ? _cells[row * columns + column] : GroundCell.Sea;
        set => _cells[row * columns + column] = value;
    }

    public GroundCell At(float x, float z) => this[CellOf(x), CellOf(z)];

    /// <summary>A cell reaches half a metre to each side of its place.</summary>
    public static int CellOf(float place) => (int)MathF.Floor(place + 0.5f);

    public GroundMap Copy()
    {
        var copy = new GroundMap(rows, columns);
        _cells.CopyTo(copy._cells, 0);
        return copy;
    }
}
