/*
 * Declares the fruit trees through one shared recipe, in which the fruit's name yields the
 * template name and the item, and the tree's own name yields the model.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Trees that can be picked. Every player has a crop of their own on them.</summary>
[Templates]
public static class FruitTreeTemplates
{
    public static readonly Template Apple = Bearing("apple", "Apple tree");
    public static readonly Template Orange = Bearing("orange", "Orange tree");

    private const int Bunches = 3;

    private static Template Bearing(string fruit, string title) => new($"{fruit}_tree", tree =>
    {
        var looks = GameModels.Get(tree.Name)!.AddTo(tree);
        tree.Add<TooltipTarget>(told =>
        {
            told.type = TooltipTargetType.Custom;
            told.title = title;
            told.text = "Pick some. They grow back.";
        });
        tree.Add<UniqueID>();
        tree.Add<Selectable>(thing =>
        {
            thing.use_range = 1.3f;
            thing.generate_outline = true;
        });
        tree.Add<ItemProvider>(crop =>
        {
            crop.items = [ItemData.Get(fruit)!];
            crop.nb_item = Bunches;
            crop.item_max = Bunches;
            // The f keeps this from being a division of whole numbers, which would give 0.
            crop.item_spawn_time = 2 / 60f;
            // The model must have children Fruit1 to Fruit3, one for each item of a full crop;
            // raising Bunches calls for more of them.
            crop.item_models = [.. Enumerable.Range(1, Bunches).Select(bunch => looks.FindChild($"Fruit{bunch}")!)];
        });
    });
}
