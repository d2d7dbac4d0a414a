/*
 * Builds three meshes for a chunk: the near one, the far one and the extra grass, the latter two
 * attached to the first. For each ground mesh the details go into the writer first, then the
 * covers, levels and pond beds around every crossing, then the beach. The surfaces at a crossing
 * are copies of ready-made pieces, chosen by which of its four cells belong to them. The writer,
 * the piece set and the four cells are fields that change during a build, so one instance must not
 * build on two threads at once, and each mesh is finished before the writer is taken again.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// Makes the mesh of a chunk of ground: lawns with their cliffs and banks, paths, fields, beach and sea bed. Works on any thread.
/// </summary>
public sealed class GroundMesher(GroundMap map, Coast coast)
{
    private const float FarFrom = 34f;
    private const float LevelHeight = 1.5f;

    /// <summary>Each cover with its edge, and how far its bed lies below what one walks on. The topmost comes first.</summary>
    private static readonly (GroundCover Cover, EdgeStyle Style, float Depth)[] s_covers =
    [
        (GroundCover.Boards, EdgeStyle.Deck, 0.023f),
        (GroundCover.Soil, EdgeStyle.Field, 0.04f),
        (GroundCover.Paving, EdgeStyle.Kerb, 0.02f),
        (GroundCover.Earth, EdgeStyle.Path, 0),
        (GroundCover.Sand, EdgeStyle.Path, 0),
    ];

    /// <summary>
    /// Made once and shared by all meshers. Looking up a piece may add a new one from several
    /// threads, which the concurrent dictionary in GroundPieces allows.
    /// </summary>
    private static readonly Dictionary<EdgeStyle, GroundPieces> s_near = MakePieces(isFar: false), s_far = MakePieces(isFar: true);

    /// <summary>
    /// One delegate for each level, so that AddLevels need not make one per crossing. A cell that
    /// reaches above HighestLevel would lead outside of the array.
    /// </summary>
    private static readonly Func<float, float, Vector3>[] s_grassOfLevel = [.. Enumerable.Range(0, CubeInfoHolder.HighestLevel + 1)
        .Select(level => new Func<float, float, Vector3>((x, z) => GroundPaint.Grass(x, z, level)))];

    private readonly GroundCell[] _cells = new GroundCell[4];
    private MeshWriter _mesh = null!;
    private Dictionary<EdgeStyle, GroundPieces> _pieces = s_near;

    public Mesh Build(int firstRow, int firstColumn, int size)
    {
        var mesh = Build(firstRow, firstColumn, size, isFar: false);
        mesh.FarMesh = Build(firstRow, firstColumn, size, isFar: true);
        mesh.FarFrom = FarFrom;
        mesh.Extra = BuildGrass(firstRow, firstColumn, size);
        return mesh;
    }

    private Mesh? BuildGrass(int firstRow, int firstColumn, int size)
    {
        _mesh = MeshWriter.Reuse();
        new GroundDetails(map, _mesh, isFar: false)
            .AddGrass(firstRow, firstColumn, Math.Min(firstRow + size, map.Rows), Math.Min(firstColumn + size, map.Columns));
        return _mesh.Count > 0 ? _mesh.ToMesh($"grass {firstRow} {firstColumn}") : null;
    }

    private Mesh Build(int firstRow, int firstColumn, int size, bool isFar)
    {
        _mesh = MeshWriter.Reuse();
        _pieces = isFar ? s_far : s_near;
        var lastRow = Math.Min(firstRow + size, map.Rows);
        var lastColumn = Math.Min(firstColumn + size, map.Columns);

        // What lies on top comes first: of what it hides only the depth is compared then.
        new GroundDetails(map, _mesh, isFar).Add(firstRow, firstColumn, lastRow, lastColumn);

        // The crossing of a cell is its corner towards larger x and z; those before the first cells belong to the first chunks.
        for (var row = firstRow == 0 ? -1 : firstRow; row < lastRow; row++)
            for (var column = firstColumn == 0 ? -1 : firstColumn; column < lastColumn; column++) AddCrossing(row, column);

        new BeachMesher(map, coast, isFar ? 1f : 0.5f).Add(_mesh, firstRow, firstColumn, lastRow - firstRow, lastColumn - firstColumn);
        return _mesh.ToMesh($"ground {firstRow} {firstColumn}");
    }

    /// <summary>
    /// A style that is used in this class but missing from this list makes the lookup in Add throw.
    /// </summary>
    private static Dictionary<EdgeStyle, GroundPieces> MakePieces(bool isFar) =>
        new[] { EdgeStyle.Cliff, EdgeStyle.Bank, EdgeStyle.Fascia, EdgeStyle.Footing, EdgeStyle.Basin, EdgeStyle.Path, EdgeStyle.Field,
            EdgeStyle.Kerb, EdgeStyle.Deck }
            .ToDictionary(style => style, style => new GroundPieces(style, isFar));

    private void AddCrossing(int row, int column)
    {
        // The order is that of the bits in GroundPieces, going around the crossing. Outside of the
        // map the cells are sea, so row -1 and the last row need no special case.
        _cells[0] = map[row, column];
        _cells[1] = map[row + 1, column];
        _cells[2] = map[row + 1, column + 1];
        _cells[3] = map[row, column + 1];
        var place = new Vector3(row + 0.5f, 0, column + 0.5f);

        foreach (var (cover, style, depth) in s_covers)
            if (HasCover(cover)) AddCover(place, cover, style, CoverHeights.Of(cover) - depth);
        AddLevels(place);
        if (Array.Exists(_cells, cell => cell is { IsWater: true, Height: > 0 })) AddPondBed(place);
    }

    /// <summary>
    /// Beach cells do not call for a cover here, though AddCover counts them for the height once
    /// another cell does.
    /// </summary>
    private bool HasCover(GroundCover cover)
    {
        foreach (var cell in _cells)
            if (cell.Cover == cover && !cell.IsBeach) return true;
        return false;
    }

    private void AddLevels(Vector3 place)
    {
        var here = FindCells(0, Reaches);
        // Climbs until no cell reaches the level. If all four cells reach level 0 but only cells 0
        // and 1 reach level 1, level 0 is added, then level 1 for the mask 3, and the loop ends.
        // Where all four reach the next level, this one is hidden and left out.
        for (var level = 0; here != 0; level++)
        {
            var above = FindCells(level + 1, Reaches);
            // Water on the next level counts only for the choice of the style, not for leaving the
            // level out.
            var covered = above | FindCells(level + 1, IsWaterAt);
            var isDeck = level == 0 && AreBoards(here);
            var style = isDeck ? EdgeStyle.Fascia : StyleOf(level, here == covered);
            var paint = isDeck ? PaintOf(GroundCover.Boards) : s_grassOfLevel[level];
            if (above != GroundPieces.All) Add(style, level, Reaches, place with { Y = level * LevelHeight }, paint, level);
            here = above;
        }
    }

    private bool AreBoards(int cells)
    {
        for (var i = 0; i < _cells.Length; i++)
            if ((cells & 1 << i) != 0 && _cells[i] is not { Cover: GroundCover.Boards, Height: 0 }) return false;
        return true;
    }

    private static EdgeStyle StyleOf(int level, bool isCovered) =>
        level > 0 ? EdgeStyle.Cliff : isCovered ? EdgeStyle.Footing : EdgeStyle.Bank;

    private void AddPondBed(Vector3 place)
    {
        var height = _cells.Max(cell => cell.IsWater ? cell.Height : 0);
        var bed = place with { Y = Waters.HeightOf(height) - Coast.StreamDepth };
        Add(EdgeStyle.Basin, height, IsWaterAt, bed, (_, _) => GroundPaint.PondBed, height);
    }

    private void AddCover(Vector3 place, GroundCover cover, EdgeStyle style, float lift)
    {
        // The highest cell with the cover sets the level, and Carries then tells which cells
        // belong to the surface at that height.
        var height = 0;
        foreach (var cell in _cells)
            if (cell.Cover == cover) height = Math.Max(height, cell.Height);

        // The wanted pair is handed in as a value, so the lambda captures nothing and need not be
        // made anew for each crossing.
        Add(style, (cover, height), static (cell, at) => cell.Carries(at.cover, at.height),
            place with { Y = height * LevelHeight + lift }, PaintOf(cover), height);
    }

    /// <summary>
    /// Sand is painted as if 1 metre inland, which is past the wet strip, so it is dry. Boards take
    /// the last case.
    /// </summary>
    private static Func<float, float, Vector3> PaintOf(GroundCover cover) => cover switch
    {
        GroundCover.Sand => (x, z) => GroundPaint.Sand(x, z, 1),
        GroundCover.Soil => (_, _) => GroundPaint.Soil,
        GroundCover.Earth => GroundPaint.Earth,
        GroundCover.Paving => (_, _) => GroundPaint.Grout,
        _ => (_, _) => GroundPaint.WoodDark,
    };

    private static bool Reaches(GroundCell cell, int level) => cell.Reaches(level);
    private static bool IsWaterAt(GroundCell cell, int level) => cell.IsWater && cell.Height == level;

    private int FindCells<T>(T wanted, Func<GroundCell, T, bool> belongs)
    {
        var found = 0;
        for (var i = 0; i < _cells.Length; i++)
            if (belongs(_cells[i], wanted)) found |= 1 << i;
        return found;
    }

    private void Add<T>(
        EdgeStyle style, T wanted, Func<GroundCell, T, bool> belongs, Vector3 place, Func<float, float, Vector3> paint, int level)
    {
        // Floor takes the crossing at -0.5 back to row -1, where a plain cast would give 0.
        var (row, column) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Z));
        var outline = new RegionOutline<T>(map, wanted, belongs);
        var piece = _pieces[style].Get(style.IsStepped ? outline.Find(row, column) : outline.FindSoft(row, column, level));
        // Asked once for the whole piece, so that corners far from higher ground skip the search
        // in GetOpenness.
        var isNearCliff = IsNearHigher(place, level);
        // The triangles of a piece count from its own first corner, so the writer has to know
        // where that one lands.
        var first = _mesh.Count;
        foreach (var corner in piece.Corners)
        {
            var point = place + corner.Place;
            var openness = isNearCliff && corner.Paint == null ? corner.Openness * GetOpenness(point, level) : corner.Openness;
            _mesh.Add(point, corner.Normal, GroundPaint.Pack(corner.Paint ?? paint(point.X, point.Z), openness));
        }
        _mesh.AddTriangles(piece.Triangles, first);
    }

    private bool IsNearHigher(Vector3 place, int level)
    {
        var (row, column) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Z));
        // These 16 cells are the ones that GetOpenness can look at for corners within half a metre
        // of the crossing.
        for (var i = row - 1; i <= row + 2; i++)
            for (var j = column - 1; j <= column + 2; j++)
                if (map[i, j].Height > level) return true;
        return false;
    }

    /// <summary>It gets darker towards the foot of a cliff.</summary>
    private float GetOpenness(Vector3 point, int level)
    {
        // Nothing beyond 0.75 darkens, so 1 will do as a start. The nine cells around the point
        // are enough for the same reason: those further out are at least 1 away.
        var nearest = 1f;
        var (row, column) = (GroundMap.CellOf(point.X), GroundMap.CellOf(point.Z));
        for (var i = row - 1; i <= row + 1; i++)
        {
            for (var j = column - 1; j <= column + 1; j++)
            {
                if (map[i, j].Height <= level) continue;

                // Distance to the square of the cell, 0 inside of it: from x 4.3 to the cell at 5
                // it is 0.7 - 0.5 = 0.2.
                var way = new Vector2(MathF.Max(MathF.Abs(point.X - i) - 0.5f, 0), MathF.Max(MathF.Abs(point.Z - j) - 0.5f, 0));
                nearest = MathF.Min(nearest, way.Length());
            }
        }
        return float.Lerp(0.62f, 1, Vectors.SmoothStep(0, 0.75f, nearest));
    }
}
