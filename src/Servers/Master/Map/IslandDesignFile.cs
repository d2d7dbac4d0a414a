/*
 * Turns the files of the content folder into the IslandDesign that the server plants. Read loads
 * the catalogues first, since both the drawing and the listed things look up names in them, then
 * the drawing, and then things.txt, whose lines give only X and Z and take their height from the
 * drawn ground. A mistake in a line ends the reading with an exception that names that line.
 */
namespace Quorrin.Servers.Master;

/// <summary>Reads the island from the folder island of the content: map.txt draws ground and plants, things.txt lists all else.</summary>
internal static class IslandDesignFile
{
    private static readonly string[] s_facings = ["north", "northeast", "east", "southeast", "south", "southwest", "west", "northwest"];

    /// <summary>Without the folder the sea is empty.</summary>
    public static IslandDesign Read(string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "island");
        var catalogues = new IslandCatalogues(Path.Combine(contentFolder, "catalogues.json"));
        if (!Directory.Exists(folder)) return new() { Catalogues = catalogues };

        string[] files = [Path.Combine(contentFolder, "catalogues.json"), Path.Combine(folder, "map.txt"),
            Path.Combine(folder, "things.txt")];
        if (Array.Find(files, file => !File.Exists(file)) is { } missing) throw new StartRefusedException($"The island needs {missing}.");

        var map = new IslandDrawing(IslandLine.ReadAll(files[1]), catalogues);
        // Lines that begin with 'start' are split off from the things; when there are several, the
        // last one counts.
        var things = IslandLine.ReadAll(files[2]).ToLookup(line => line.Words[0] == "start");
        var start = things[true].LastOrDefault()
            ?? throw new StartRefusedException($"{files[2]}: a line 'start X Z' must say where players arrive");
        List<PlacedObject> objects = [.. map.Things, .. things[false].Select(line => ReadThing(line, map, catalogues))];
        // X of the drawing runs along the rows and Z along the columns. Cells under a designed
        // object are taken out of the free ones, so they stay locked.
        return new()
        {
            Catalogues = catalogues,

            // this reader is part of the design
            Version = Ids.Of(string.Concat(files.Select(File.ReadAllText)) + typeof(IslandDesignFile).Module.ModuleVersionId),
            Rows = new(map.Width, map.ChunkSize),
            Columns = new(map.Depth, map.ChunkSize),
            Start = map.PlaceAt(start.Number(1), start.Number(2), start),
            Cells = map.GetCells(),
            FreeCells = map.GetFreeCells().Except(objects.SelectMany(thing => thing.Footprint.Cells)).ToHashSet(),
            Objects = objects,
        };
    }

    private static PlacedObject ReadThing(IslandLine line, IslandDrawing map, IslandCatalogues catalogues)
    {
        // The index in the list is the number of eighths, so 'east' gives 2. Without a fourth word
        // the thing faces north; an unknown word gives -1 and is refused.
        var facing = line.Words.Length > 3 ? Array.IndexOf(s_facings, line.Words[3]) : 0;
        if (facing < 0) throw line.Mistake($"'{line.Words[3]}' is no direction; there are {string.Join(", ", s_facings)}");

        return catalogues.Place(line.Words[0], map.PlaceAt(line.Number(1), line.Number(2), line), facing, line);
    }
}
