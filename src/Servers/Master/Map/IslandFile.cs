namespace Quorrin.Servers.Master;

/// <summary>
/// Reads the island from island.json: the ground as a drawing with a line for each row (x) and a sign for each cell (z),
/// and a list of what stands on it.
/// </summary>
internal static class IslandFile
{
    private const float QuartersInMetre = 4;

    /// <summary>Without the file the sea is empty.</summary>
    public static Island Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "island.json");
        var file = ContentFile.Read<Design>(path);
        if (file == null) return new();

        return new()
        {
            Version = Ids.Of(File.ReadAllText(path) + typeof(IslandFile).Module.ModuleVersionId),   // this reader is part of the design
            Rows = new(file.ground.Count, file.chunk_size),
            Columns = new(file.ground[0].Length, file.chunk_size),
            Start = new(file.start.x, file.start.y, file.start.z),
            Cells = [.. file.ground.SelectMany((line, row) => line.Select((sign, column) => ReadCell(sign, row, column)))],
            Objects = file.objects.ConvertAll(ReadThing),
        };
    }

    private static MongoMapCube ReadCell(char sign, int row, int column)
    {
        var (kind, height) = sign switch
        {
            '~' => (MapKind.Water, 0),
            '#' => (MapKind.Path, 0),
            '.' => (MapKind.Ground, 0),
            >= '1' and <= '9' => (MapKind.Ground, sign - '0'),
            _ => throw new StartRefusedException($"island.json: row {row}, cell {column} is '{sign}'; there are ~ # . and 1 to 9"),
        };
        return new(
            $"Cube_{row}_{column}", pathType: kind == MapKind.Path ? 0 : -1, (int)kind, height,
            waterCorner: false, cliffCorner: false, pathCorner: false, canModify: true);
    }

    private static PlacedObject ReadThing(Thing thing) => new(
        _id: null, thing.asset, thing.kind, Quarters(thing.x), Quarters(thing.y), Quarters(thing.z),
        thing.rotation, thing.entry, isExisting: true, tableDesktopItems: null);

    private static int Quarters(float metres) => (int)(metres * QuartersInMetre);

    private sealed record Design(int chunk_size, Place start, List<string> ground, List<Thing> objects);

    private sealed record Place(float x, float y, float z);

    private sealed record Thing(string kind, string asset, int entry, float x, float y, float z, int rotation);
}
