using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>
/// The models that can be painted, from <c>content/item-maker.json</c>. Files know a model by its position, so the list only grows at its
/// end. Entry 1 is what a newcomer sees first.
/// </summary>
public static class ModelCatalogue
{
    private static List<ModelHandle>? s_models;

    static ModelCatalogue() => Statics.OnReset(Release);

    public static List<ModelHandle> Models => s_models ??= Load();

    /// <summary>Lets go of all textures, for when the player leaves the item maker.</summary>
    public static void Release() => s_models = null;

    private static List<ModelHandle> Load()
    {
        var entries = Assets.Get<Entry[]>("item-maker.json") ?? [];

        // The name is that of the model's file of textures; two lists of one name would overwrite each other.
        if (entries.GroupBy(entry => entry.model).FirstOrDefault(same => same.Count() > 1) is { } twice)
            throw new InvalidDataException($"item-maker.json lists '{twice.Key}' twice; take the later one out.");

        return [.. entries.Select(entry => new ModelHandle(entry.model, entry.name, Enum.Parse<ModelType>(entry.kind), entry.hides_hair))];
    }

    /// <summary>A line of the file.</summary>
    public sealed class Entry
    {
        public string model = "";
        public string kind = "";
        public string name = "";
        public bool hides_hair;
    }
}
