using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Makes every template known that content, catalogues and saved games may name.</summary>
public static class GameTemplates
{
    public static void Register()
    {
        Template.AddAll(typeof(GameTemplates).Assembly);

        var content = GameContent.Get();
        foreach (var stage in content.Plants.SelectMany(plant => plant.growth_stage_prefabs)) AddPlain<Plant>(stage, stage);
    }

    /// <summary>A definition that names no template, and has none under its id, gets one that shows its model and is saved.</summary>
    private static void AddPlain<T>(string name, string model) where T : SObject, new()
    {
        if (Template.Get(name) != null) return;

        _ = new Template(name, root =>
        {
            if (GameModels.Has(model)) GameModels.Get(model)?.AddTo(root);
            root.Add<UniqueID>();
            root.Add<Buildable>();
            root.Add<T>();
        });
    }
}
