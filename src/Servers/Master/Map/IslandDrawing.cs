using System.Numerics;

namespace Quorrin.Servers.Master;

/// <summary>
/// The drawn map: a legend, then a line for each z with north at the top.
/// A cell is two signs wide: its ground, and what grows or stands there.
/// </summary>
internal sealed class IslandDrawing
{
    private const float LevelHeight = 1.5f;
    private const char Border = '|';

    private readonly IslandCatalogues _catalogues;
    private readonly Dictionary<char, Ground> _groundSigns = [];
    private readonly Dictionary<char, IslandLine> _thingSigns = [];
    private readonly Ground[,] _ground;

    public int ChunkSize { get; private set; } = 10;
    public int Width => _ground.GetLength(0);
    public int Depth => _ground.GetLength(1);
    public List<PlacedObject> Things { get; } = [];

    public IslandDrawing(List<IslandLine> lines, IslandCatalogues catalogues)
    {
        _catalogues = catalogues;
        var isDrawn = lines.ToLookup(line => line.Text.Contains(Border));
        foreach (var line in isDrawn[false]) ReadLegend(line);

        var rows = isDrawn[true].Reverse().ToList();
        _ground = new Ground[rows.Count == 0 ? 0 : SignsOf(rows[0]).Length / 2, rows.Count];
        for (var z = 0; z < Depth; z++) ReadRow(rows[z], z);
    }

    /// <summary>The point on the ground, in metres.</summary>
    public Vector3 PlaceAt(float x, float z, IslandLine line)
    {
        var (row, column) = ((int)MathF.Floor(x + 0.5f), (int)MathF.Floor(z + 0.5f));
        if (!Holds(row, column)) throw line.Mistake($"this place is outside of the map, which is {Width} by {Depth}");

        return new(x, _ground[row, column].Level * LevelHeight, z);
    }

    /// <summary>Every corner is rounded that can be.</summary>
    public IEnumerable<MongoMapCube> GetCells()
    {
        for (var x = 0; x < Width; x++)
        {
            for (var z = 0; z < Depth; z++)
            {
                var (kind, path, level) = _ground[x, z];
                yield return new(
                    $"Cube_{x}_{z}", path, (int)kind, level, waterCorner: true, IsCliffCorner(x, z), pathCorner: true, canModify: true);
            }
        }
    }

    private void ReadLegend(IslandLine line)
    {
        switch (line.Words)
        {
            case ["chunk", _]:
                ChunkSize = Math.Max(1, (int)line.Number(1));
                break;
            case ["ground", [var sign], var name, .. var level]:
                _groundSigns[sign] = ReadGround(name, level.Length == 0 ? 0 : (int)line.Number(3), line);
                break;
            case ["thing", [var sign], _, ..]:
                _thingSigns[sign] = line;
                break;
            default:
                throw line.Mistake("expected 'ground SIGN NAME [LEVEL]', 'thing SIGN NAME...', 'chunk CELLS' or a row between two |");
        }
    }

    private Ground ReadGround(string name, int level, IslandLine line) => name switch
    {
        "lawn" => new(MapKind.Ground, -1, level),
        "water" => new(MapKind.Water, -1, level),
        _ => new(MapKind.Path, _catalogues.FindPath(name, line), level),
    };

    private static string SignsOf(IslandLine row) => row.Text.Split(Border)[1];

    private void ReadRow(IslandLine row, int z)
    {
        var signs = SignsOf(row);
        if (signs.Length != Width * 2)
            throw row.Mistake($"this row has {signs.Length} signs, the last one {Width * 2}; each cell takes two");

        for (var x = 0; x < Width; x++)
        {
            var ground = signs[x * 2];
            var thing = signs[x * 2 + 1];
            if (!_groundSigns.TryGetValue(ground, out _ground[x, z])) throw row.Mistake($"the legend has no ground '{ground}' (x = {x})");
            if (thing == ' ' || thing == ground) continue;
            if (!_thingSigns.TryGetValue(thing, out var legend)) throw row.Mistake($"the legend has no thing '{thing}' (x = {x})");

            Things.Add(_catalogues.Place(Pick(legend.Words[2..], x, z), PlaceAt(x, z, row), facing: 0, legend));
        }
    }

    // By the place alone, so that a change elsewhere on the map leaves this tree the kind that it is.
    private static string Pick(string[] names, int x, int z) => names[(uint)(x * 73856093 ^ z * 19349663) / 16 % names.Length];

    private bool IsCliffCorner(int x, int z)
    {
        bool IsLower(int row, int column) => (Holds(row, column) ? _ground[row, column].Level : 0) < _ground[x, z].Level;
        return _ground[x, z].Kind != MapKind.Water && IsLower(x - 1, z) != IsLower(x + 1, z) && IsLower(x, z - 1) != IsLower(x, z + 1);
    }

    private bool Holds(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth;

    private readonly record struct Ground(MapKind Kind, int Path, int Level);
}
