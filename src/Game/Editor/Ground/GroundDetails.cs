/*
 * Puts small raised pieces on the ground cells of a given range, chosen by the cover of each cell.
 * The pieces are built once around the origin, as static fields, and Add passes them to the mesh
 * with a place and slight variations. Those come from Dice, a hash of the place, so that building
 * the same cells again gives the same look. MakeStone and MakeSlab only work out an outline, which
 * MakePlate turns into a bevelled plate, while MakeRidge builds its own arch.
 */
using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Lays flat stones on paths, ridges on fields, slabs on squares and boards on decks.</summary>
internal sealed class GroundDetails(GroundMap map, MeshWriter mesh)
{
    /// <summary>
    /// A cell of height 2 has its pieces start from y = 3.
    /// </summary>
    private const float LevelHeight = 1.5f;

    private static readonly GroundPiece[] s_stones = [MakeStone(0, "#E9DDC9"), MakeStone(1, "#DCCBB5"), MakeStone(2, "#F1E6D4")];
    private static readonly GroundPiece s_ridge = MakeRidge();
    /// <summary>
    /// Slabs lie 0.5 apart, so a width of 0.455 leaves a joint of 0.045 between them.
    /// </summary>
    private static readonly GroundPiece s_slab = MakeSlab(0.455f, 0.455f, 0.035f, GroundPaint.StoneMiddle, GroundPaint.StoneLight);
    private static readonly GroundPiece s_board = MakeSlab(0.98f, 0.225f, 0.03f, GroundPaint.Wood, GroundPaint.WoodLight);

    /// <summary>
    /// The end row and end column are not included. Cells with any other cover get nothing.
    /// </summary>
    public void Add(int firstRow, int firstColumn, int endRow, int endColumn)
    {
        for (var row = firstRow; row < endRow; row++)
        {
            for (var column = firstColumn; column < endColumn; column++)
            {
                var cell = map[row, column];
                var place = new Vector3(row, cell.Height * LevelHeight, column);
                if (cell.Cover == GroundCover.Earth) AddStones(place);
                else if (cell.Cover == GroundCover.Soil) AddRidges(place);
                else if (cell.Cover == GroundCover.Paving) AddSlabs(place);
                else if (cell.Cover == GroundCover.Boards) AddBoards(place);
            }
        }
    }

    /// <summary>Between 0 and 1, always the same for the same place.</summary>
    private static float Dice(Vector3 place, int roll)
    {
        // Places are told apart by quarters of a unit in X and Z, and Y does not count. The slabs
        // and boards of one cell still differ, as their spots fall into different quarters. Going
        // through int first lets negative coordinates wrap around.
        var hash = (uint)(int)(place.X * 4) * 374761393u + (uint)(int)(place.Z * 4) * 668265263u + (uint)roll * 2246822519u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return ((hash ^ hash >> 16) & 0xFFFF) / 65535f;
    }

    private void AddStones(Vector3 place)
    {
        for (var i = 0; i < 2; i++)
        {
            var off = i == 0 ? new Vector3(-0.19f, 0.03f, -0.22f) : new Vector3(0.20f, 0.03f, 0.20f);
            // Each stone uses five rolls of its own, 0 to 4 and 5 to 9, so that the second does
            // not copy the first.
            off += new Vector3(Dice(place, i * 5), 0, Dice(place, i * 5 + 1)) * 0.06f;
            // Dice can return exactly 1; a factor of 3 would then give index 3, past the end of
            // the array.
            var stone = s_stones[(int)(Dice(place, i * 5 + 2) * 2.99f)];
            mesh.AddPainted(stone, place + off, Dice(place, i * 5 + 3) * MathF.Tau, 0.85f + 0.25f * Dice(place, i * 5 + 4));
        }
    }

    private void AddRidges(Vector3 place)
    {
        // Ridges at a quarter either side of the middle stay 0.5 apart across the border of two
        // cells as well.
        foreach (var z in (ReadOnlySpan<float>)[-0.25f, 0.25f]) mesh.AddPainted(s_ridge, place + new Vector3(0, 0.03f, z));
    }

    private void AddSlabs(Vector3 place)
    {
        for (var i = 0; i < 4; i++)
        {
            // i % 2 picks the side in X and i / 2 the side in Z: 0 to 3 give (-, -), (+, -), (-,
            // +) and (+, +). Dice below takes the spot and not the cell's place, or all four slabs
            // would look alike.
            var spot = place + new Vector3(i % 2 * 0.5f - 0.25f, 0.045f, i / 2 * 0.5f - 0.25f);
            mesh.AddPainted(s_slab, spot, (Dice(spot, 1) - 0.5f) * 0.06f, 1, 0.93f + 0.09f * Dice(spot, 2));
        }
    }

    private void AddBoards(Vector3 place)
    {
        for (var i = 0; i < 4; i++)
        {
            // The offsets are -0.375, -0.125, 0.125 and 0.375, so four boards fill the cell.
            var spot = place + new Vector3(0, 0.06f, (i - 1.5f) * 0.25f);
            mesh.AddPainted(s_board, spot, 0, 1, 0.92f + 0.12f * Dice(spot, 1));
        }
    }

    /// <summary>Seven uneven corners with a bevel.</summary>
    private static GroundPiece MakeStone(int kind, string color)
    {
        const int corners = 7;
        var paint = Color.Parse(color);
        var top = new Vector3(paint.R, paint.G, paint.B);
        var around = new Vector2[corners];
        for (var i = 0; i < corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / corners);
            // The radius varies from 0.20 to 0.25, and X is stretched by 1.15. The kind goes into
            // the roll, so each of the three stones has its own outline.
            around[i] = new Vector2(cos * 1.15f, sin) * (0.20f + 0.05f * Dice(new(kind, 0, i), 3));
        }
        return MakePlate(around, 0.03f, 0.016f, top * 0.9f, top);
    }

    private static GroundPiece MakeSlab(float width, float depth, float height, Vector3 side, Vector3 top)
    {
        var half = new Vector2(width, depth) / 2;
        // The corners go round from +X towards +Z, as in MakeStone. The other direction would
        // reverse the winding of all triangles in MakePlate.
        return MakePlate([-half, new(half.X, -half.Y), half, new(-half.X, half.Y)], height, 0.014f, side, top);
    }

    /// <summary>
    /// Expects an outline around the origin, since the top is a fan from there and each corner's
    /// direction serves as its normal. Each corner adds five vertices: top, both ends of the bevel,
    /// both ends of the wall. Some share a position but not a normal, which keeps the edges crisp.
    /// </summary>
    private static GroundPiece MakePlate(Vector2[] around, float height, float bevel, Vector3 side, Vector3 top)
    {
        var piece = new GroundPiece();
        var middle = piece.Add(new(new(0, height, 0), Vector3.UnitY, top, 1));
        foreach (var corner in around)
        {
            var way = corner.Normalized();
            var inner = corner - way * bevel * 1.4f;
            piece.Add(new(new(inner.X, height, inner.Y), Vector3.UnitY, top, 1));
            piece.Add(new(new(inner.X, height, inner.Y), new Vector3(way.X, 1, way.Y).Normalized(), top, 1));
            piece.Add(new(new(corner.X, height - bevel, corner.Y), new Vector3(way.X, 1, way.Y).Normalized(), side, 1));
            piece.Add(new(new(corner.X, height - bevel, corner.Y), new(way.X, 0, way.Y), side, 1));
            piece.Add(new(new(corner.X, -0.01f, corner.Y), new(way.X, 0, way.Y), side * 0.9f, 0.8f));
        }
        for (var i = 0; i < around.Length; i++)
        {
            // Skips the middle and then five vertices for each corner. The remainder closes the
            // ring: with 7 corners, i = 6 has b back at the first corner.
            var (a, b) = (middle + 1 + i * 5, middle + 1 + (i + 1) % around.Length * 5);
            piece.AddTriangle(middle, a, b);
            // a + 1 and a + 2 span the bevel, a + 3 and a + 4 the wall.
            AddSide(piece, a + 1, b + 1);
            AddSide(piece, a + 3, b + 3);
        }
        return piece;
    }

    private static void AddSide(GroundPiece piece, int a, int b)
    {
        piece.AddTriangle(a, b, b + 1);
        piece.AddTriangle(a, b + 1, a + 1);
    }

    private static GroundPiece MakeRidge()
    {
        const int sides = 5;
        var piece = new GroundPiece();
        for (var i = 0; i <= 4; i++)
        {
            var x = i / 4f - 0.5f;
            for (var j = 0; j <= sides; j++)
            {
                var (sin, cos) = MathF.SinCos(j * MathF.PI / sides);
                var width = 0.19f * (1 + 0.05f * MathF.Sin(x * 14));
                // Runs from -0.02 at both feet to about 0.08 at the crest, where the colour nears
                // that of the ridge.
                var height = sin * 0.105f - 0.02f;
                var color = Vector3.Lerp(GroundPaint.Furrow, GroundPaint.Ridge, Vectors.SmoothStep(0, 0.09f, height));
                // The normal of an ellipse takes the half axes crosswise: 0.19, the half width,
                // goes with the height, and 0.105 with the width.
                piece.Add(new(new(x, height, cos * width), new Vector3(0, sin * 0.19f, cos * 0.105f).Normalized(), color, 0.75f + 0.25f * sin));
            }
        }
        for (var i = 0; i < 4; i++)
            for (var j = 0; j < sides; j++) AddQuad(i * (sides + 1) + j);
        return piece;

        // A ring has sides + 1 = 6 vertices, so a + 6 is the same spot on the next ring. For a = 0
        // the triangles are 0, 1, 7 and 0, 7, 6.
        void AddQuad(int a)
        {
            piece.AddTriangle(a, a + 1, a + sides + 2);
            piece.AddTriangle(a, a + sides + 2, a + sides + 1);
        }
    }
}
