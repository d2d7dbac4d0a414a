using Quorrin.Art.Workshop;

namespace Quorrin.Art.Preview;

/// <summary>Hands out finished models by name and makes each one only once.</summary>
internal sealed class Wardrobe
{
    private readonly List<ModelDesign> _designs = [.. Family.All().SelectMany(family => family.Designs).OfType<ModelDesign>()];
    private readonly Dictionary<string, Model> _models = [];

    /// <summary>A model by its name, or its far version by the name with ".far" behind.</summary>
    public Model Get(string name)
    {
        if (_models.TryGetValue(name, out var model)) return model;

        var (near, far) = Find(name.Replace(".far", "")).Build();
        Console.WriteLine($"{name}: {near.Triangles} triangles{(far == null ? "" : $", far {far.Triangles}")}");
        return _models[name] = name.EndsWith(".far") && far != null ? far : near;
    }

    public ModelDesign Find(string name) =>
        _designs.Find(design =>
        design.Name == name) ?? throw new ArgumentException($"There is no model '{name}'; 'Art list' names them all.");
}
