using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Something that is worn, as it is seen. Before it is first drawn it takes its place: clothes on the avatar's bones, stiff things on their
/// point, a vehicle under the rider and a pet at the heels.
/// </summary>
public class EquipItem : Script
{
    public ItemData? data;

    /// <summary>Animator triggers of attacks with this item; empty for the player's own.</summary>
    public string attack_melee_anim = "Attack";

    public string attack_ranged_anim = "Shoot";

    /// <summary>The next two replace the player's seconds before and after a hit.</summary>
    public bool override_timing;

    public float attack_windup = 0.7f;
    public float attack_windout = 0.4f;

    /// <summary>The halves of a pair, each of which goes to the point of its side.</summary>
    public SceneObject? child_left, child_right;

    /// <summary>It is skinned and bends with the avatar's bones.</summary>
    public bool use;

    /// <summary>Set by the inventory.</summary>
    public EquipAttach? target, target_left, target_right;

    /// <summary>Who wears it, or null.</summary>
    public Wearer? GetCharacter() => target == null ? null : target.GetCharacter();

    protected override void OnCreate() => Enabled = !TheGameplay.Get().isBattleRoyaleScene;

    protected override void OnLateFrame()
    {
        Enabled = false;

        // Without a point it is the networked piece of another player, which its owner moves.
        if (target == null) return;

        Object.SetLayerOfAll(target.Object.Layer);
        if (target.slot == EquipSlot.Pet) Release(target);
        else if (target.slot == EquipSlot.Vehicle) Park(target);
        else if (use) Bind(target);
        else Attach(target);

        var optimization = target.GetAbove<CharacterOptimization>();
        if (optimization != null) optimization.TakeOverNewRenderers();
    }

    protected override void OnDestroy()
    {
        if (child_left != null) child_left.Destroy();
        if (child_right != null) child_right.Destroy();
    }

    private void Release(EquipAttach point)
    {
        var isMenu = TheGameplay.Get().isMenuScene;
        Transform.SetPose(isMenu ? point.GetPetStartPosition() : point.Position, isMenu ? point.GetPetStartRotation() : point.Rotation);

        var pet = Get<Pet>();
        if (pet != null) pet.TamePet(point.GetAbove<PlayerCharacter>()!);
    }

    private void Park(EquipAttach point)
    {
        if (TheGameplay.Get().isMenuScene)
        {
            Transform.SetPose(point.GetVehicleStartPosition(), point.GetVehicleStartRotation());
            return;
        }

        AttachTo(point, Object, Transform.LocalScale);
        var vehicle = Get<VehicleManager>();
        if (vehicle != null)
            Transform.LocalPosition = -Transform.ToLocalPoint(vehicle.GetRideRootTransform().Position) * Transform.LocalScale;
    }

    private void Bind(EquipAttach point)
    {
        AttachTo(point, Object, Transform.LocalScale);
        var model = Get<MeshModel>();
        var optimization = point.GetAbove<CharacterOptimization>();
        if (model == null || optimization == null) return;

        model.rootBone = point.GetCharacter().rootBone;
        optimization.EnableMeshAssembler();
        optimization.DisableMeshAssembler();
    }

    private void Attach(EquipAttach point)
    {
        var start_scale = Transform.LocalScale;
        AttachTo(point, Object, start_scale);
        if (child_right != null && target_right != null) AttachTo(target_right, child_right, start_scale);
        if (child_left != null && target_left != null) AttachTo(target_left, child_left, start_scale);
    }

    private static void AttachTo(EquipAttach point, SceneObject piece, Vector3 scale)
    {
        piece.SetParent(point.Object, keepWorldPose: false);
        piece.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        piece.Transform.LocalScale = scale * point.scale;
    }
}
