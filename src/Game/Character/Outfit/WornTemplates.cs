using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// The templates of everything that is worn. Each is made from its item's model, whose notes say how it sits and what it hides.
/// </summary>
public static class WornTemplates
{
    /// <summary>Null for an item with nothing to show. A template that was written by hand under the item's name comes first.</summary>
    public static Template? For(ItemData item) => For<EquipItem>(item, item.equipped_prefab);

    /// <summary>The same piece for the avatar of the battle scene.</summary>
    public static Template? ForTwin(ItemData item) => For<CustomEquipItem>(item, item.equipped_prefab + "_twin");

    private static Template? For<T>(ItemData item, string name) where T : EquipItem, new()
    {
        if (item.equipped_prefab == "") return null;
        if (!GameModels.Has(item.model)) return Template.Get(name);

        var model = GameModels.Get(item.model)!;
        if (item.headParts.Count == 0) item.headParts = GetVisibleParts(AvatarOutfit.HairParts, model);
        if (item.bodyParts.Count == 0) item.bodyParts = GetVisibleParts(AvatarOutfit.BodyParts, model);
        return Template.Get(name) ?? new Template(name, worn => Compose(worn.Add<T>(), item.equip_slot, model));
    }

    private static List<bool> GetVisibleParts(string[] parts, Model model)
    {
        var hidden = model.Notes["hides"]?.AsArray().GetValues<string>() ?? [];
        return [.. parts.Select(part => !hidden.Contains(part))];
    }

    private static void Compose(EquipItem piece, EquipSlot slot, Model model)
    {
        var worn = piece.Object;
        switch (slot)
        {
            case EquipSlot.Body or EquipSlot.Pants or EquipSlot.Set or EquipSlot.Feet or EquipSlot.Hair:
                piece.use = true;
                worn.Add<MeshModel>().modelType = slot.ToString();
                AddSkinnedParts(worn, model);
                if (slot == EquipSlot.Hair) worn.Add<HairManager>().hairMeshes = AvatarOutfit.PartsOf(worn, AvatarOutfit.HairParts);
                break;
            case EquipSlot.Vehicle:
                var vehicle = worn.Add<VehicleManager>();
                vehicle.vehicleType = Enum.Parse<VehicleType>((string)model.Notes["kind"]!);
                vehicle.rideRoot = model.AddTo(worn).FindChild("Seat")!.Transform;
                break;
            case EquipSlot.Pet:
                CreatureParts.ComposeWornPet(worn, model);
                break;
            default:
                var looks = model.AddTo(worn);
                Ornaments.Add(looks);
                Pouring.AddTo(worn, looks);
                break;
        }
    }

    /// <summary>The meshes without the model's skeleton: they get the bones of whoever wears them.</summary>
    internal static void AddSkinnedParts(SceneObject parent, Model model)
    {
        foreach (var node in model.Nodes.Where(node => node.Mesh != null))
            new SceneObject(node.Name, parent).Add<SkinnedRenderer>(part =>
            {
                part.Mesh = node.Mesh;
                part.Material = node.Material!;
            });
    }
}
