/*
 * Strews small pieces over a rectangle of map cells and writes them into the given MeshWriter. Add
 * hands each cell to a method chosen by its cover; AddGrass is a separate pass with more tufts on
 * lawns that are not mown, which GroundMesher keeps in a mesh of its own. Amounts, places, turns
 * and shades come from Roll, called with a place and a number. IsWithin keeps stones and cobbles
 * on their cover, and IsAllAround keeps cushions on even lawn.
 */
using System.Numerics;
using static KorvelEngine.Editor.PlaceDice;

namespace KorvelEngine.Editor;

/// <summary>
/// Lays flat stones on paths, ridges on fields, cobbles on squares, boards on decks, and cushions and tufts on lawns. From afar they are in
/// the same places with fewer triangles, so that nothing changes on the way there.
/// </summary>
internal sealed class GroundDetails(GroundMap map, MeshWriter mesh, bool isFar)
{
    /// <summary>
    /// Has to equal LevelHeight in GroundMesher, or the pieces would float above the ground or sink
    /// into it.
    /// </summary>
    private const float LevelHeight = 1.5f;

    private static readonly DetailPieces s_near = new(isFar: false), s_far = new(isFar: true);

    // Mostly pale, with a warmer stone here and there.
    private static readonly Vector3[] s_cobbleShades =
        [new(1, 0.99f, 0.96f), new(1, 0.99f, 0.96f), new(0.96f, 0.95f, 0.93f), new(0.97f, 0.94f, 0.88f), new(1.02f, 1.02f, 1),
            new(0.99f, 0.91f, 0.83f)];

    private readonly DetailPieces _pieces = isFar ? s_far : s_near;

    public void Add(int firstRow, int firstColumn, int endRow, int endColumn)
    {
        for (var row = firstRow; row < endRow; row++)
        {
            for (var column = firstColumn; column < endColumn; column++)
            {
                var cell = map[row, column];
                var place = new Vector3(row, cell.Height * LevelHeight, column);
                if (cell.Cover == GroundCover.Grass) AddGreen(place, cell);
                else if (cell.Cover == GroundCover.Earth) AddStones(place, cell);
                else if (cell.Cover == GroundCover.Soil) AddRidges(place);
                else if (cell.Cover == GroundCover.Paving) AddCobbles(place, cell);
                else if (cell.Cover == GroundCover.Boards) AddBoards(place);
            }
        }
    }

    /// <summary>Denser tufts, for those whose graphics card draws them with ease.</summary>
    public void AddGrass(int firstRow, int firstColumn, int endRow, int endColumn)
    {
        for (var row = firstRow; row < endRow; row++)
        {
            for (var column = firstColumn; column < endColumn; column++)
            {
                var cell = map[row, column];
                if (cell is { Cover: GroundCover.Grass, IsMown: false })
                    AddTufts(new Vector3(row, cell.Height * LevelHeight, column), cell.Height);
            }
        }
    }

    private void AddTufts(Vector3 place, int level)
    {
        var lawn = GroundPaint.Grass(place.X, place.Z, level);
        // The cast drops the fraction: a roll of 0.5 and a patch value of 0.5 give 1.4 + 1.8 - 0.8
        // = 2.4, so 2 tufts, and a sum below 1 gives none. X and z are swapped and scaled, so
        // dense spots do not follow the colour patches of the lawn.
        var count = (int)(Roll(place, 30) * 2.8f + GroundPaint.Patches(place.Z * 2.3f, place.X * 2.3f) * 3.6f - 0.8f);
        for (var i = 0; i < count; i++)
        {
            // A tuft uses four numbers in a row, 31 to 34, then 35 to 38, so the step of 4 has to
            // grow if a tuft needs another roll.
            var off = new Vector3(Roll(place, 31 + i * 4) - 0.5f, 0, Roll(place, 32 + i * 4) - 0.5f) * 0.8f;
            var shade = 1.06f + 0.2f * Roll(place, 33 + i * 4);
            mesh.AddPainted(_pieces.Tuft, place + off, off.X * 40, 0.9f + 0.8f * Roll(place, 34 + i * 4), lawn * shade);
        }
    }

    private void AddGreen(Vector3 place, GroundCell cell)
    {
        var lawn = GroundPaint.Grass(place.X, place.Z, cell.Height);
        if (Roll(place, 0) < 0.075f && IsAllAround(place, cell))
        {
            var shade = Roll(place, 1) < 0.55f ? new Vector3(1.09f, 1.055f, 1.07f) : new Vector3(0.9f, 0.945f, 0.95f);
            mesh.AddPainted(_pieces.Cushion, place + Vector3.UnitY * 0.008f * Roll(place, 4), Roll(place, 2) * MathF.Tau,
                0.55f + 0.6f * Roll(place, 3), lawn * shade);
        }

        if (cell.IsWild && !isFar) AddFlowers(place);

        // Tufts stand in loose groups with bare lawn between them.
        var tufts = isFar || cell.IsMown ? 0 : (int)(Roll(place, 5) + GroundPaint.Patches(place.Z * 3.1f, place.X * 3.1f) * 1.3f - 0.38f);
        // For rolls from 0 to 1 the sum above stays below 2, so tufts is 0 or 1, and this roll
        // makes one or two of it.
        for (var i = 0; i < tufts * (Roll(place, 6) < 0.5f ? 1 : 2); i++)
        {
            var off = new Vector3(Roll(place, 7 + i * 3) - 0.5f, 0, Roll(place, 8 + i * 3) - 0.5f) * 0.62f;
            mesh.AddPainted(_pieces.Tuft, place + off, off.X * 40, 1.05f + 0.65f * Roll(place, 9 + i * 3), lawn * 1.25f);
        }
    }

    /// <summary>A patch of the meadow has mostly one kind.</summary>
    private void AddFlowers(Vector3 place)
    {
        var flowers = (int)(Roll(place, 40) * 1.6f + GroundPaint.Patches(place.X * 4.3f, place.Z * 4.3f) * 2.6f - 1.1f);
        var kind = GroundPaint.Patches(place.Z * 1.7f, place.X * 1.7f) + (Roll(place, 41) - 0.5f) * 0.3f;
        // The roll shifts kind by up to 0.15 either way, which can take it out of the range from 0
        // to 1, so the index is clamped to the list.
        var flower = _pieces.Flowers[Math.Clamp((int)(kind * _pieces.Flowers.Length), 0, _pieces.Flowers.Length - 1)];
        for (var i = 0; i < flowers; i++)
        {
            var off = new Vector3(Roll(place, 42 + i * 3) - 0.5f, 0, Roll(place, 43 + i * 3) - 0.5f) * 0.85f;
            mesh.AddPainted(flower, place + off, off.Z * 40, 0.8f + 0.45f * Roll(place, 44 + i * 3));
        }
    }

    /// <summary>
    /// Asks for nine equal cells, so that a cushion does not hang over the edge of a lawn. At the
    /// end of the map the neighbours are sea, which rules it out.
    /// </summary>
    private bool IsAllAround(Vector3 place, GroundCell cell)
    {
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                if (map.At(place.X + x, place.Z + z) != cell) return false;
        return true;
    }

    private void AddStones(Vector3 place, GroundCell cell)
    {
        for (var i = 0; i < 2; i++)
        {
            if (Roll(place, 20 + i) < 0.22f) continue;

            // The stones lie in opposite quarters of the cell, and the shift below adds at most
            // 0.06, so their middles stay at least 0.27 apart in x.
            var off = i == 0 ? new Vector3(-0.19f, 0.02f, -0.22f) : new Vector3(0.14f, 0.02f, 0.16f);
            off += new Vector3(Roll(place, i * 5), 0, Roll(place, i * 5 + 1)) * 0.06f;
            if (!IsWithin(cell, place + off, new(0.08f, 0.08f))) continue;

            // 2.99 instead of 3 keeps the index at 2 even for a roll of 1.
            var stone = _pieces.Stones[(int)(Roll(place, i * 5 + 2) * 2.99f)];
            mesh.AddPainted(stone, place + off, Roll(place, i * 5 + 3) * MathF.Tau, 0.7f + 0.35f * Roll(place, i * 5 + 4));
        }
    }

    private void AddRidges(Vector3 place)
    {
        // The two ridges are 0.5 apart, and so are those on both sides of a cell border, so the
        // rows run on evenly.
        foreach (var z in (ReadOnlySpan<float>)[-0.25f, 0.25f]) mesh.AddPainted(_pieces.Ridge, place + new Vector3(0, 0.03f, z));
    }

    /// <summary>Every second row is shifted by half a stone; at the kerb the stones that would stick out are left away.</summary>
    private void AddCobbles(Vector3 place, GroundCell cell)
    {
        var bottom = CoverHeights.Of(GroundCover.Paving) - DetailPieces.CobbleThickness;
        for (var i = 0; i < 4; i++)
        {
            // For i from 0 to 3, x is 0, 0.5, -0.25 and 0.25. The second stone lies across the
            // border to the next cell, whose own first stone follows 0.5 further on.
            var spot = place + new Vector3(i % 2 * 0.5f - i / 2 * 0.25f, bottom, i / 2 * 0.5f - 0.25f);
            if (!IsWithin(cell, spot, new(0.3f, 0.1f))) continue;

            // Rolled at the stone and not at the cell, so that the four stones can differ though
            // they use the same numbers.
            var shade = s_cobbleShades[(int)(Roll(spot, 2) * (s_cobbleShades.Length - 0.01f))];
            mesh.AddPainted(_pieces.Cobble, spot, (Roll(spot, 1) - 0.5f) * 0.12f, 0.94f + 0.06f * Roll(spot, 3), shade);
        }
    }

    /// <summary>All of a rectangle lies on the cover of this cell, which may end before the cell or reach into the next.</summary>
    private bool IsWithin(GroundCell cell, Vector3 spot, Vector2 reach)
    {
        var outline = new RegionOutline<GroundCell>(map, cell, static (other, cell) => other.Carries(cell.Cover, cell.Height));
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, -1), (1, 1)])
        {
            var point = new Vector2(spot.X + x * reach.X, spot.Z + z * reach.Y);
            // Finds the crossing whose square holds the point: 3.2 belongs to row 3, whose
            // crossing lies at 3.5, so the point is at -0.3 from it.
            var (row, column) = ((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y));
            if (!outline.FindSoft(row, column, cell.Height).Contains(point.X - row - 0.5f, point.Y - column - 0.5f)) return false;
        }
        return true;
    }

    private void AddBoards(Vector3 place)
    {
        var bottom = CoverHeights.Of(GroundCover.Boards) - DetailPieces.BoardThickness;
        for (var i = 0; i < 4; i++)
        {
            var spot = place + new Vector3(0, bottom, (i - 1.5f) * 0.25f);
            mesh.AddPainted(_pieces.Board, spot, 0, 1, new Vector3(0.92f + 0.12f * Roll(spot, 1)));
        }
    }
}
