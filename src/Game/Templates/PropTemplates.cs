/*
 * Builds the chests and the notices that can be clicked on the island. The static constructor
 * registers two chests, which differ only in their starting items, and one template for each
 * notice in the game's content. Both kinds go through AddUsable for collider, selection, tooltip
 * and model, then add what is their own: storage and a lid, or a text and perhaps a link.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Things on the island that are opened or read.</summary>
[Templates]
public static class PropTemplates
{
    private const float Reach = 1.4f;

    static PropTemplates()
    {
        _ = new Template("welcome_chest", root => AddChest(root).starting_items = [.. LootTable.Get("welcome_chest")]);
        _ = new Template("treasure_chest", root => AddChest(root).starting_items = [.. LootTable.Get("treasure_chest")]);

        foreach (var notice in GameContent.Get().Notices) _ = new Template(notice.id, root => AddNotice(root, notice));
    }

    /// <summary>
    /// Returns the storage so that each template can put its own starting items in.
    /// </summary>
    private static Storage AddChest(SceneObject root)
    {
        var looks = AddUsable(root, "chest", "Chest", "Keeps everything except secrets.", new ActionStorage());
        root.Add<UniqueID>();
        // Without a model there is no lid to move, but the chest still stores things.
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
        // Only a notice that names a setting, and whose setting holds some text, gets the link and
        // its second action. The others can just be read.
        if (notice.link_setting == "" || Settings.GetText(notice.link_setting) is not { Length: > 0 } link) return;

        root.Add<ExternalBrowserOpener>().linkToOpen = link;
        root.Get<Selectable>()!.actions.Add(new ActionGoToWebsite());
    }

    /// <summary>Returns the copy of the model; null where the workshop's works are not open.</summary>
    private static SceneObject? AddUsable(SceneObject root, string modelName, string title, string about, SAction action)
    {
        // Collider, selection and tooltip are added with or without the model; only the returned
        // copy depends on it.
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
