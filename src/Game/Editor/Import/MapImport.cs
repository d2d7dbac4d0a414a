/*
 * Turns the sampled pixels of a map picture into terrain. CreateFromMap gives every cell a colour
 * class and a level, evens the levels out, then clears the objects, applies both values cell by
 * cell and reshapes the grid. Cells of the water class only get isDryBed; HasPendingWater looks
 * for that flag, and AddWaterToMap turns the flagged cells into water.
 */
using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// Makes an island of the picture that <see cref="ReadMap"/> has sampled. Its colours are those of the <see cref="MapPicture"/>.
/// </summary>
public static class MapImport
{
    private const float ColorTolerance = 0.1f;
    private const int HighestClass = 3;

    private static readonly (int X, int Z)[] s_around = [(-1, 0), (-1, 1), (0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1)];

    /// <summary>Water stays a dry bed until <see cref="AddWaterToMap"/>. Nothing is noted for the master server.</summary>
    public static void CreateFromMap(this MakeGrid grid)
    {
        var pixels = grid.Get<ReadMap>()!.rt;
        var classes = new int[grid.rows, grid.columns];
        var levels = new int[grid.rows, grid.columns];
        foreach (var cell in grid.cubeArray)
        {
            var found = Classify(pixels, cell.Row, cell.Column);
            classes[cell.Row, cell.Column] = found;
            // Only classes up to 3 count as levels. The others start at 0, but a higher neighbour
            // can still raise them.
            levels[cell.Row, cell.Column] = found <= HighestClass ? found : 0;
        }
        // This ends because a neighbour is raised only while it stays below the cell beside it, so
        // no level passes 3. A 0 next to a 3 becomes 1, then 2, and stops there.
        while (SmoothOnce(levels)) { }

        grid.ClearObjects();
        foreach (var cell in grid.cubeArray) Apply(cell, classes[cell.Row, cell.Column], levels[cell.Row, cell.Column]);
        grid.ReshapeAll();

        foreach (var cell in grid.cubeArray)
            if (classes[cell.Row, cell.Column] == MapPicture.Edge && grid.IsInSandBorder(cell.Row, cell.Column))
                grid.PaintMap(cell.Row, cell.Column, MapPicture.Edge);
        grid.PaintMapApply();
    }

    public static bool HasPendingWater(this MakeGrid grid)
    {
        foreach (var cell in grid.cubeArray)
            if (cell.isDryBed) return true;
        return false;
    }

    public static void AddWaterToMap(this MakeGrid grid)
    {
        foreach (var cell in grid.cubeArray)
        {
            if (!cell.isDryBed) continue;

            cell.SetCover(State.Water);
            cell.waterCorner = true;
        }
        grid.ReshapeAll();
    }

    /// <summary>True when they are closer than <paramref name="x"/>, whatever their alpha.</summary>
    public static bool DistanceBetweenColors(Color a, Color b, float x) => Vector3.Distance(new(a.R, a.G, a.B), new(b.R, b.G, b.B)) < x;

    private static int Classify(Picture pixels, int row, int column)
    {
        // A grid larger than the picture repeats the last pixel. The first colour within the
        // tolerance wins: 0.05 off in each channel is a distance of about 0.087 and matches, 0.06
        // is about 0.104 and doesn't.
        var pixel = pixels[Math.Min(row, pixels.Width - 1), Math.Min(column, pixels.Height - 1)];
        for (var i = 0; i < MapPicture.Colors.Length; i++)
            if (DistanceBetweenColors(pixel, MapPicture.Colors[i], ColorTolerance)) return i;
        return MapPicture.Ground;
    }

    /// <summary>Raises what lies more than a level below a neighbour. False when there was nothing to do.</summary>
    private static bool SmoothOnce(int[,] levels)
    {
        var hasRaised = false;
        // The outermost cells are no centres, so that row + x and column + z stay inside the
        // array.
        for (var row = 1; row < levels.GetLength(0) - 1; row++)
        {
            for (var column = 1; column < levels.GetLength(1) - 1; column++)
            {
                foreach (var (x, z) in s_around)
                {
                    if (levels[row + x, column + z] + 1 >= levels[row, column]) continue;

                    levels[row + x, column + z]++;
                    hasRaised = true;
                }
            }
        }
        return hasRaised;
    }

    private static void Apply(CubeInfoHolder cell, int found, int level)
    {
        var grid = cell.mg;
        cell.Flatten();
        // Levels 0 and 1 both lie at height 0, level 3 at height 2.
        cell.height = Math.Max(level - 1, 0);

        // With 128 rows, inland is rows 14 to 113 from column 11 on. Outside it a path becomes
        // sand; inside it the sand class changes nothing.
        var isInland = cell.Row >= 14 && cell.Column >= 11 && cell.Row <= grid.rows - 15;
        if (found == MapPicture.Water) cell.isDryBed = true;
        else if (found == MapPicture.Path && isInland) cell.SetCover(State.Path, 0);
        else if (found is MapPicture.Path or MapPicture.Sand && !isInland) grid.SetSand(cell.Row, cell.Column, true);
    }
}
