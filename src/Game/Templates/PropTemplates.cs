using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Things on the island that are opened or read, and what a player sows or tills there.</summary>
public static class PropTemplates
{
    private const float Reach = 1.4f;

    /// <summary>Makes the templates known by their names, for catalogues and saved games.</summary>
    public static void Register()
    {
        if (Template.Get("chest") != null) return;

        _ = new Template("chest", root => AddChest(root).Object.Add<Construction>().data = ConstructionData.Get("chest"));
        _ = new Template("welcome_chest", root => AddChest(root).starting_items = [.. LootTable.Get("welcome_chest")]);
        _ = new Template("treasure_chest", root => AddChest(root).starting_items = [.. LootTable.Get("treasure_chest")]);

        var content = GameContent.Get();
        foreach (var notice in content.Notices) _ = new Template(notice.id, root => AddNotice(root, notice));
        foreach (var stage in content.Plants.SelectMany(plant => plant.growth_stage_prefabs)) RegisterPlain<Plant>(stage, stage);
        foreach (var built in content.Constructions) RegisterPlain<Construction>(built.construction_prefab, built.model);
        foreach (var animal in content.Characters) RegisterPlain<Character>(animal.character_prefab, animal.model);
        foreach (var grown in content.Spawns) RegisterPlain<Spawnable>(grown.prefab, grown.prefab);
    }

    /// <summary>A definition without a template of its own gets one that only shows its model and is saved.</summary>
    private static void RegisterPlain<T>(string name, string model) where T : SObject, new()
    {
        if (Template.Get(name) != null) return;

        _ = new Template(name, root =>
        {
            if (GameModels.Has(model)) GameModels.Get(model)?.AddTo(root);
            root.Add<UniqueID>();
            root.Add<T>();
        });
    }

    private static Storage AddChest(SceneObject root)
    {
        var looks = AddUsable(root, "chest", "Chest", "Keeps everything except secrets.", new ActionStorage());
        root.Add<UniqueID>();
        if (looks != null) root.Add<ChestAnim>().chest_lid = looks.FindChild("Root/Lid")!.Transform;
        return root.Add<Storage>(chest => chest.storage_size = 15);
    }

    private static void AddNotice(SceneObject root, NoticeData notice)
    {
        AddUsable(root, notice.model, notice.title, notice.desc, new ActionRead());
        root.Add<ReadObject>(written =>
        {
            written.title = notice.title;
            written.text = string.Join("\n\n", notice.paragraphs);
        });
    }

    /// <summary>Returns the copy of the model; null where the workshop's works are not open.</summary>
    private static SceneObject? AddUsable(SceneObject root, string modelName, string title, string about, SAction action)
    {
        var model = GameModels.Has(modelName) ? GameModels.Get(modelName) : null;
        var outline = model?.Outline(Matrix4x4.Identity) ?? new Bounds(Vector3.Zero, Vector3.One);
        root.Add<BoxCollider>(box =>
        {
            box.Size = outline.Size;
            box.Center = outline.Center;
        });
        root.Add<Selectable>(thing =>
        {
            thing.type = SelectableType.InteractBound;
            thing.use_range = Reach;
            thing.generate_outline = true;
            thing.actions = [action];
        });
        root.Add<TooltipTarget>(told =>
        {
            told.type = TooltipTargetType.Custom;
            told.title = title;
            told.text = about;
        });
        return model?.AddTo(root);
    }
}
