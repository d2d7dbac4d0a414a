/*
 * Grows a bounding rectangle by chaining With from None and keeping each result.
 */
namespace KorvelEngine.Editor;

/// <summary>A rectangle of cells, both ends included.</summary>
public readonly record struct CellArea(int FirstRow, int LastRow, int FirstColumn, int LastColumn)
{
    /// <summary>
    /// Reversed extremes make the first With(3, 5) yield rows 3 to 3, columns 5 to 5.
    /// </summary>
    public static readonly CellArea None = new(int.MaxValue, int.MinValue, int.MaxValue, int.MinValue);

    /// <summary>
    /// Rows suffice for areas grown from None, as With widens both axes.
    /// </summary>
    public bool IsEmpty => FirstRow > LastRow;

    public CellArea With(int row, int column) =>
        new(Math.Min(FirstRow, row), Math.Max(LastRow, row), Math.Min(FirstColumn, column), Math.Max(LastColumn, column));
}
