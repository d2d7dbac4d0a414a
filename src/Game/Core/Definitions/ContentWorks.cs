/*
 * Finds models, pictures, sounds and music that content names but the workshop's file list lacks.
 * The constructor sorts the files into one set of names for each ending. FindMissing then runs
 * lazily: NamedBy pairs each name of a definition with its kind and the set to search, catalogue
 * rows join as models, and what is left after the filter becomes a mistake with a suggestion.
 * Empty names are passed over, so a definition may leave them out.
 */
namespace KorvelEngine;

/// <summary>Compares what definitions name with what the workshop made. A name is that of a file without its folder and ending.</summary>
internal sealed class ContentWorks(IEnumerable<string> files)
{
    private readonly HashSet<string> _models = NamesOf(files, ".glb");
    private readonly HashSet<string> _pictures = NamesOf(files, ".png");
    private readonly HashSet<string> _sounds = NamesOf(files, ".wav");
    private readonly HashSet<string> _music = NamesOf(files, ".ogg");

    /// <summary>
    /// Case is ignored in the ending but counts in the name: "art/Tree.GLB" gives "Tree", which
    /// "tree" does not match.
    /// </summary>
    private static HashSet<string> NamesOf(IEnumerable<string> files, string ending) =>
        [.. files.Where(file => file.EndsWith(ending, StringComparison.OrdinalIgnoreCase))
            .Select(file => Path.GetFileNameWithoutExtension(file))];

    /// <summary>What nobody made, each once, where it is named first.</summary>
    public IEnumerable<ContentMistake> FindMissing(
        IEnumerable<(SData definition, ContentRow row)> definitions, List<ContentRow> catalogued) => definitions
        .SelectMany(found => NamedBy(found.definition).Select(named => (found.row, named.work, named.kind, named.known)))
        .Concat(catalogued.Select(row => (row, work: ModelOf(row), kind: "model", known: _models)))
        .Where(named => named.work != "" && !named.known.Contains(named.work))
        .DistinctBy(named => (named.work, named.kind))
        .Select(named =>
            named.row.Mistake(named.row.Line, $"The workshop has no {named.kind} '{named.work}'{Suggest(named.work, named.known)}"));

    /// <summary>
    /// Plants and animals are crafts too, so their cases must come before the general one. A plant
    /// is checked by its growth stages, not by its model.
    /// </summary>
    private IEnumerable<(string work, string kind, HashSet<string> known)> NamedBy(SData definition) => definition switch
    {
        PlantData plant => [.. plant.growth_stage_prefabs.Select(Model), Icon(plant.icon), Sound(plant.craft_sound)],
        CharacterData animal => [Model(animal.model), Icon(animal.icon), Sound(animal.craft_sound), Sound(animal.voice)],
        CraftData craft => [Model(craft.model), Icon(craft.icon), Sound(craft.craft_sound)],
        SpawnData spawn => [Model(spawn.prefab)],
        SourceData source => [Model(source.model)],
        ShopData shop => [Model(shop.model), Model(shop.interior), .. shop.keeper_looks.Skip(3).Select(Model)],
        NoticeData notice => [Model(notice.model)],
        GroupData group => [Icon(group.icon)],
        GameData game => game.music_playlist.Select(Music),
        _ => [],
    };

    // Of the island's catalogues; paths have no model, and a template brings its own.
    private static string ModelOf(ContentRow entry) => entry.Values.ContainsKey("cover") || entry.Values.ContainsKey("template")
        ? ""
        : entry.Values.GetValueOrDefault("model", entry.Values.GetValueOrDefault("name")).Value as string ?? "";

    private (string, string, HashSet<string>) Model(string name) => (name, "model", _models);
    private (string, string, HashSet<string>) Sound(string name) => (name, "sound", _sounds);
    private (string, string, HashSet<string>) Music(string name) => (name, "piece of music", _music);
    /// <summary>
    /// An icon without a picture is looked for as a model. If "cart" is missing as both model and
    /// icon, the two share name and kind, and DistinctBy leaves one mistake.
    /// </summary>
    private (string, string, HashSet<string>) Icon(string name) => _pictures.Contains(name) ? (name, "picture", _pictures) : Model(name);

    /// <summary>
    /// Nearest allows a third of the letters to differ, rounded: for "barel" (5 + 1) / 3 = 2
    /// changes, so "barrel" is suggested at one.
    /// </summary>
    private static string Suggest(string name, HashSet<string> known) =>
        ContentIds.Nearest(name, known) is { } near ? $"; did you mean '{near}'?" : "; make it in src/Art, or name another one.";
}
