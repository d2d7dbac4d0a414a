using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Items as they lie on the ground. Every item has such a template, under the name in its <c>item_prefab</c>.</summary>
[Templates]
public static class ItemTemplates
{
    // A coin must be seen from the camera, and a moped must not block the way.
    private const float Smallest = 0.42f;
    private const float Largest = 0.95f;

    // Wide enough for a finger, and low enough to leave a click to whoever stands behind it.
    private static readonly Vector3 s_smallestTarget = new(0.7f, 0.4f, 0.7f);

    private const float Reach = 1f;
    private const float CoinsCollectFrom = 1.1f;

    static ItemTemplates()
    {
        var items = GameContent.Get().Items;
        foreach (var item in items) Of(item);
        _ = new Template("coins", root => ComposeCoins(root, items.Single(item => item.id == "coin")));
    }

    public static Template Of(ItemData data)
    {
        var name = data.item_prefab == "" ? data.id : data.item_prefab;
        return Template.Get(name) ?? new Template(name, root => Compose(root, ItemData.Get(data.id) ?? data, data.model));
    }

    /// <summary>A little heap that is gathered by walking over it.</summary>
    private static void ComposeCoins(SceneObject root, ItemData coin)
    {
        var heap = Compose(root, coin, "coins");
        heap.quantity = 10;
        heap.auto_collect_range = CoinsCollectFrom;
    }

    private static Item Compose(SceneObject root, ItemData data, string model)
    {
        root.Layer = Layers.Item;
        var size = Vector3.Max(AddLooks(root, model, data), s_smallestTarget);
        root.Add<BoxCollider>(box =>
        {
            box.Size = size;
            box.Center = Vector3.UnitY * size.Y / 2;
            box.IsTrigger = true;
        });
        root.Add<UniqueID>();
        root.Add<Selectable>(thing =>
        {
            thing.use_range = Reach;
            thing.generate_outline = true;
        });
        root.Add<TooltipTarget>();
        var item = root.Add<Item>(lying => lying.data = data);
        if (GroupData.Get("fodder") is { } fodder && data.HasGroup(fodder)) root.Add<AnimalFood>().food_group = fodder;
        if (!data.actions.Exists(action => action is ActionGoldCoin)) return item;

        item.take_audio = "coin";
        root.Add<GoldCoin>();
        return item;
    }

    /// <summary>Stands the model on the ground, or lays it there when it is tall and thin. Returns the room it takes.</summary>
    private static Vector3 AddLooks(SceneObject root, string name, ItemData data)
    {
        if (!GameModels.Has(name) || GameModels.Get(name) is not { } model) return Vector3.Zero;

        var upright = model.Outline(Matrix4x4.CreateFromQuaternion(data.GetModelTurn())).Size;
        var lies = data.type == ItemType.Equipment && data.equip_slot is not (EquipSlot.Pet or EquipSlot.Vehicle)
            && upright.Y > 1.7f * MathF.Min(upright.X, upright.Z) && data.model_turn.Count == 0;
        var laidDown = !lies ? Quaternion.Identity : upright.X < upright.Z ? Angles.FromEuler(0, 0, 90) : Angles.FromEuler(-90, 0, 0);
        var turn = Angles.FromEuler(0, 150, 0) * laidDown * data.GetModelTurn();
        var length = MathF.Max(upright.X, MathF.Max(upright.Y, upright.Z));
        var scale = Math.Clamp(length, Smallest, Largest) / length;
        var placed = model.Outline(Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(turn));

        var looks = model.AddTo(root).Transform;
        looks.SetLocalPose(-(placed.Center with { Y = placed.Min.Y }), turn);
        looks.LocalScale = new Vector3(scale);
        return placed.Size;
    }
}
