/*
 * Parses map.txt into a grid of ground and a list of things, and answers questions about places on
 * it. The constructor does all the reading in a fixed order: the legend, then the rows from south
 * to north, then the turning of fences, which needs every drawn thing in place. Afterwards
 * IslandDesignFile asks for cells, free cells and the ground height at a point. The lines of free
 * meadows are kept as text and their numbers are read only when the free cells are listed.
 */
using System.Numerics;
using KorvelEngine.Editor;

namespace Quorrin.Servers.Master;

/// <summary>
/// The drawn map: a legend, then a line for each z with north at the top.
/// A cell is two signs wide: its ground, and what grows or stands there.
/// </summary>
internal sealed class IslandDrawing
{
    /// <summary>
    /// Metres from one level to the next, so ground of level 2 lies at 3 metres.
    /// </summary>
    private const float LevelHeight = 1.5f;
    private const char Border = '|';

    private readonly IslandCatalogues _catalogues;
    private readonly Dictionary<char, Ground> _groundSigns = [];
    private readonly Dictionary<char, IslandLine> _thingSigns = [];
    private readonly List<IslandLine> _meadows = [];
    /// <summary>
    /// Indexed by x, then z; x becomes the row of a cell and z its column.
    /// </summary>
    private readonly Ground[,] _ground;
    /// <summary>
    /// Null without a 'free sea' line, and then no cell counts as open sea.
    /// </summary>
    private int? _seaDistance;

    public int ChunkSize { get; private set; } = 10;
    public int Width => _ground.GetLength(0);
    public int Depth => _ground.GetLength(1);
    public List<PlacedObject> Things { get; } = [];

    public IslandDrawing(List<IslandLine> lines, IslandCatalogues catalogues)
    {
        _catalogues = catalogues;
        // Any line with a border sign is a row of the map. Legend lines are all read first, so
        // they may stand below the drawing too.
        var isDrawn = lines.ToLookup(line => line.Text.Contains(Border));
        foreach (var line in isDrawn[false]) ReadLegend(line);

        // The lowest drawn line is z = 0, because north is at the top. That line also sets the
        // width which all others must match.
        var rows = isDrawn[true].Reverse().ToList();
        _ground = new Ground[rows.Count == 0 ? 0 : SignsOf(rows[0]).Length / 2, rows.Count];
        for (var z = 0; z < Depth; z++) ReadRow(rows[z], z);
        TurnFences();
    }

    /// <summary>The point on the ground, in metres.</summary>
    public Vector3 PlaceAt(float x, float z, IslandLine line)
    {
        // A cell reaches half a metre to each side of its whole number: 11.5 and 12.4 both fall
        // into cell 12, and 12.5 into 13.
        var (row, column) = ((int)MathF.Floor(x + 0.5f), (int)MathF.Floor(z + 0.5f));
        if (!Holds(row, column)) throw line.Mistake($"this place is outside of the map, which is {Width} by {Depth}");

        return new(x, _ground[row, column].Level * LevelHeight, z);
    }

    /// <summary>Every corner is rounded that can be.</summary>
    public Dictionary<(int Row, int Column), MapCell> GetCells() => Area(0, 0, Width - 1, Depth - 1).ToDictionary(at => at, at =>
    {
        var (kind, path, level) = _ground[at.X, at.Z];
        return new MapCell(kind, path, level, WaterCorner: true, IsCliffCorner(at.X, at.Z), PathCorner: true);
    });

    /// <summary>The meadows and the open sea.</summary>
    public IEnumerable<(int Row, int Column)> GetFreeCells() =>
        _meadows.SelectMany(ReadMeadow).Concat(Area(0, 0, Width - 1, Depth - 1).Where(at => IsOpenSea(at.X, at.Z)));

    /// <summary>
    /// The south-west corner must come first; with the corners swapped the area is empty.
    /// </summary>
    private IEnumerable<(int X, int Z)> ReadMeadow(IslandLine line) =>
        Area((int)line.Number(2), (int)line.Number(3), (int)line.Number(4), (int)line.Number(5));

    /// <summary>
    /// All cells in a square around this one must be water; a distance of 2 looks at 5 by 5 cells.
    /// What lies beyond the map is not looked at, so the edge itself does not end the open sea.
    /// </summary>
    private bool IsOpenSea(int x, int z) => _seaDistance is { } distance
        && Area(x - distance, z - distance, x + distance, z + distance).All(at => _ground[at.X, at.Z].Kind == State.Water);

    /// <summary>Both corners included, as far as it lies on the map.</summary>
    private IEnumerable<(int X, int Z)> Area(int west, int south, int east, int north)
    {
        for (var x = Math.Max(west, 0); x <= Math.Min(east, Width - 1); x++)
            for (var z = Math.Max(south, 0); z <= Math.Min(north, Depth - 1); z++) yield return (x, z);
    }

    private void ReadLegend(IslandLine line)
    {
        switch (line.Words)
        {
            case ["chunk", _]:
                // At least 1, because MapAxis divides by it.
                ChunkSize = Math.Max(1, (int)line.Number(1));
                break;
            case ["ground", [var sign], var name, .. var level]:
                _groundSigns[sign] = ReadGround(name, level.Length == 0 ? 0 : (int)line.Number(3), line);
                break;
            case ["thing", [var sign], _, ..]:
                // The whole line is kept: its words from the third on are the names to pick from,
                // and a wrong name is reported at the legend, not at the row.
                _thingSigns[sign] = line;
                break;
            case ["free", "meadow", _, _, _, _]:
                _meadows.Add(line);
                break;
            case ["free", "sea", _]:
                _seaDistance = Math.Max(0, (int)line.Number(2));
                break;
            default:
                throw line.Mistake(
                    "expected 'ground SIGN NAME [LEVEL]', 'thing SIGN NAME...', 'free meadow X Z X Z', 'free sea CELLS', 'chunk CELLS' "
                    + "or a row between two |");
        }
    }

    private Ground ReadGround(string name, int level, IslandLine line) => name switch
    {
        "lawn" => new(State.Ground, -1, level),
        "water" => new(State.Water, -1, level),
        _ => new(State.Path, _catalogues.FindPath(name, line), level),
    };

    /// <summary>
    /// What follows a second border sign is ignored, so a row can end in a note.
    /// </summary>
    private static string SignsOf(IslandLine row) => row.Text.Split(Border)[1];

    private void ReadRow(IslandLine row, int z)
    {
        var signs = SignsOf(row);
        if (signs.Length != Width * 2)
            throw row.Mistake($"this row has {signs.Length} signs, the last one {Width * 2}; each cell takes two");

        for (var x = 0; x < Width; x++)
        {
            // Cell x = 3 takes the signs 6 and 7. The ground goes straight into the grid, where
            // PlaceAt below reads its level for the thing on it.
            var ground = signs[x * 2];
            var thing = signs[x * 2 + 1];
            if (!_groundSigns.TryGetValue(ground, out _ground[x, z])) throw row.Mistake($"the legend has no ground '{ground}' (x = {x})");
            // A blank or the ground sign repeated means that nothing stands here.
            if (thing == ' ' || thing == ground) continue;
            if (!_thingSigns.TryGetValue(thing, out var legend)) throw row.Mistake($"the legend has no thing '{thing}' (x = {x})");

            // With one name after the sign that one is always taken; with three, the cell (0, 0)
            // gets the first and (1, 0) the second.
            Things.Add(_catalogues.Place(Pick(legend.Words[2..], x, z), PlaceAt(x, z, row), facing: 0, legend));
        }
    }

    /// <summary>A fence with one neighbour ends in a straight piece only if it runs towards that neighbour.</summary>
    private void TurnFences()
    {
        const int northward = 2, cell = PlacedObject.QuartersInMetre;
        // Positions are in quarters of a metre, so the next cell is one 'cell' away. Height is
        // left out, so fences on different levels still join, but only fences of the same
        // catalogue entry do.
        var fences = Things.Where(thing => thing.Kind == State.Fence).Select(thing => (thing.Entry, thing.X, thing.Z)).ToHashSet();
        for (var i = 0; i < Things.Count; i++)
        {
            // A neighbour to the north or south turns the fence, even if it has others to the east
            // or west. The rest keep the facing 0 from ReadRow.
            if (HasFence(Things[i], cell) || HasFence(Things[i], -cell))
                Things[i] = Things[i] with { Rotation = northward };
        }

        bool HasFence(PlacedObject beside, int away) => fences.Contains((beside.Entry, beside.X, beside.Z + away));
    }

    // By the place alone, so that a change elsewhere on the map leaves this tree the kind that it is.
    private static string Pick(string[] names, int x, int z) => names[(uint)(x * 73856093 ^ z * 19349663) / 16 % names.Length];

    private bool IsCliffCorner(int x, int z)
    {
        // Outside of the map counts as level 0. A corner needs exactly one lower side on each
        // axis: lower to the west and south only is a corner, while a ridge or a lone peak is
        // none.
        bool IsLower(int row, int column) => (Holds(row, column) ? _ground[row, column].Level : 0) < _ground[x, z].Level;
        return _ground[x, z].Kind != State.Water && IsLower(x - 1, z) != IsLower(x + 1, z) && IsLower(x, z - 1) != IsLower(x, z + 1);
    }

    /// <summary>
    /// As uint a negative number becomes huge, so one comparison checks both ends.
    /// </summary>
    private bool Holds(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth;

    private readonly record struct Ground(State Kind, int Path, int Level);
}
