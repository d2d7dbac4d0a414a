using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Everything that the files of <c>content/</c> describe, checked and linked with each other.</summary>
public sealed class GameContent
{
    public required List<ItemData> Items { get; init; }
    public required List<ConstructionData> Constructions { get; init; }
    public required List<PlantData> Plants { get; init; }
    public required List<CharacterData> Characters { get; init; }
    public required List<SpawnData> Spawns { get; init; }
    public required List<GroupData> Groups { get; init; }
    public required List<BonusEffectData> Bonuses { get; init; }
    public required List<AttributeData> Attributes { get; init; }
    public required List<WeatherData> Weathers { get; init; }
    public required List<LootTable> Loot { get; init; }
    public required List<NoticeData> Notices { get; init; }
    public required List<SourceData> Sources { get; init; }
    public required List<ShopData> Shops { get; init; }
    public GameData Game { get; } = new();

    /// <summary>Whatever can stand in a craft menu.</summary>
    public IEnumerable<CraftData> Crafts => [.. Items, .. Constructions, .. Plants, .. Characters];

    /// <summary>Every definition with the file and the line where it stands, in the order in which they were read.</summary>
    internal List<(SData Definition, string File, int Line)> Origins { get; } = [];

    private static readonly Lazy<GameContent> s_ofThisGame = new(() => Load(Folder));

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>What came with the game, read once.</summary>
    public static GameContent Get() => s_ofThisGame.Value;

    /// <summary>The definitions of one class whose files lie in a folder of the content; "" is the whole content.</summary>
    public IEnumerable<T> FindInFolder<T>(string folder) where T : SData
    {
        var prefix = folder.Length == 0 ? "" : folder.TrimEnd('/') + "/";
        return Origins.Where(origin => origin.File.StartsWith(prefix, StringComparison.Ordinal))
            .Select(origin => origin.Definition).OfType<T>();
    }

    /// <summary>Reads the languages that came with the game and takes the one that the player chose last.</summary>
    public static void OpenLanguages()
    {
        Assets.Add(Bundle.Open(Folder));
        Languages.Load();
    }

    /// <summary>Reads a folder or a bundle. <see cref="ContentException"/> names every mistake in it with file, line and way out.</summary>
    /// <param name="path">Where the content files are.</param>
    /// <param name="works">The files of the workshop. With them, a model, picture or sound that nobody made is a mistake too.</param>
    /// <param name="templates">The names of all templates. With them, naming another one is a mistake too.</param>
    public static GameContent Load(string path, IEnumerable<string>? works = null, IReadOnlyCollection<string>? templates = null)
    {
        using var files = Bundle.Open(path);
        var reader = new ContentReader(files, works, templates);
        var content = reader.Read();
        if (reader.Mistakes.Count > 0) throw new ContentException(reader.Mistakes);

        return content;
    }
}

/// <summary>What is wrong in the content files, one line for each mistake.</summary>
public sealed class ContentException(IReadOnlyList<ContentMistake> mistakes) : Exception(string.Join('\n', mistakes))
{
    public IReadOnlyList<ContentMistake> Mistakes => mistakes;
}

/// <summary>One mistake and how to mend it.</summary>
public sealed record ContentMistake(string File, int Line, string Text)
{
    public override string ToString() => $"{File}:{Line}: {Text}";
}
