using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Items as they lie on the ground. Every item has such a template, under the name in its <c>item_prefab</c>.</summary>
public static class ItemTemplates
{
    // A coin must be seen from the camera, and a moped must not block the way.
    private const float Smallest = 0.42f;
    private const float Largest = 0.95f;
    private const float SmallestTarget = 0.7f;

    public static Template Of(ItemData data)
    {
        var name = data.item_prefab == "" ? data.id : data.item_prefab;
        return Template.Get(name) ?? new Template(name, root => Compose(root, ItemData.Get(data.id) ?? data));
    }

    private static void Compose(SceneObject root, ItemData data)
    {
        root.Layer = Layers.Item;
        var size = Vector3.Max(AddLooks(root, data), new Vector3(SmallestTarget));
        root.Add<BoxCollider>(box => (box.Size, box.Center, box.IsTrigger) = (size, Vector3.UnitY * size.Y / 2, true));
        root.Add<UniqueID>();
        root.Add<Selectable>();
        root.Add<Item>().data = data;
    }

    /// <summary>Stands the model on the ground, or lays it there when it is tall and thin. Returns the room it takes.</summary>
    private static Vector3 AddLooks(SceneObject root, ItemData data)
    {
        if (!GameModels.Has(data.model) || GameModels.Get(data.model) is not { } model) return Vector3.Zero;

        var upright = model.Outline(Matrix4x4.Identity).Size;
        var lies = upright.Y > 1.7f * MathF.Min(upright.X, upright.Z) && data.type == ItemType.Equipment;
        var turn = Angles.FromEuler(lies ? -90 : 0, 150, 0);
        var length = MathF.Max(upright.X, MathF.Max(upright.Y, upright.Z));
        var scale = Math.Clamp(length, Smallest, Largest) / length;
        var placed = model.Outline(Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(turn));

        var looks = model.AddTo(root).Transform;
        looks.SetLocalPose(-(placed.Center with { Y = placed.Min.Y }), turn);
        looks.LocalScale = new Vector3(scale);
        return placed.Size;
    }
}
