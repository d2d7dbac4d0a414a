/*
 * Lays children out in equal cells, row by row from the top left. Measuring and arranging both
 * take the cell from MeasureCells, so the size asked for matches the places given. Free children
 * get no cell and count in neither.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>Lays its children out in rows of equal cells.</summary>
public class Grid : Panel
{
    /// <summary>
    /// At least 1, because rows and places are found by dividing by it.
    /// </summary>
    public int Columns { get; set => SetLayout(ref field, Math.Max(1, value)); } = 4;

    /// <summary>A part that is 0 takes what its cells need.</summary>
    public Vector2 CellSize { get; set => SetLayout(ref field, value); }

    /// <summary>Free room between cells, across and down.</summary>
    public Vector2 Gap { get; set => SetLayout(ref field, value); }

    private protected sealed override bool ArrangesChildren => true;

    /// <summary>
    /// The room is ignored: a narrow parent does not make the columns wrap.
    /// </summary>
    protected override Vector2 OnMeasure(float room)
    {
        var (cell, count) = MeasureCells();
        var columns = Math.Min(count, Columns);
        // Rounds up: 9 cells in 4 columns give (9 + 3) / 4 = 3 rows.
        var rows = (count + Columns - 1) / Columns;
        // The last column and row have no gap behind them; without cells only the padding remains.
        return new Vector2(
            columns * (cell.X + Gap.X) - (columns > 0 ? Gap.X : 0) + Padding.Width,
            rows * (cell.Y + Gap.Y) - (rows > 0 ? Gap.Y : 0) + Padding.Height);
    }

    protected override void OnArrange()
    {
        var (cell, _) = MeasureCells();
        var index = 0;
        foreach (var child in Children)
        {
            if (child.IsFree)
            {
                child.PlaceFreely();
                continue;
            }

            // Whole-number division: index 5 of 4 columns is column 1, row 1.
            var corner = new Vector2(Padding.Left, Padding.Top) + (cell + Gap) * new Vector2(index % Columns, index / Columns);
            child.PlaceBy(this, new Rect(corner.X, corner.Y, cell.X, cell.Y));
            index++;
        }
    }

    private (Vector2 Cell, int Count) MeasureCells()
    {
        var largest = Vector2.Zero;
        var count = 0;
        foreach (var child in Children)
        {
            if (child.IsFree) continue;

            count++;
            // Width and height may come from different children.
            if (CellSize.X == 0 || CellSize.Y == 0) largest = Vector2.Max(largest, child.Measure(float.PositiveInfinity));
        }

        return (new Vector2(CellSize.X > 0 ? CellSize.X : largest.X, CellSize.Y > 0 ? CellSize.Y : largest.Y), count);
    }
}
