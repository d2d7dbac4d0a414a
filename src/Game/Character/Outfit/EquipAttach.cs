using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>The place on an avatar where the pieces of one slot and side are worn.</summary>
public class EquipAttach : Script
{
    public EquipSlot slot;
    public EquipSide side;

    /// <summary>Multiplies the size of what hangs here.</summary>
    public float scale = 1f;

    /// <summary>Shown while nothing is worn here, such as the avatar's own hair.</summary>
    public SceneObject? default_item;

    private Wearer _character = null!;
    private Outfit _inventory = null!;
    private Vector3 _startPosition;
    private Quaternion _startRotation;

    public Wearer GetCharacter() => _character;

    /// <summary>Where a pet waits in a menu, however the avatar is turned.</summary>
    public Vector3 GetPetStartPosition() => _startPosition;

    public Quaternion GetPetStartRotation() => _startRotation;

    /// <summary>Where a vehicle is parked in a menu: at this point's first child.</summary>
    public Vector3 GetVehicleStartPosition() => _startPosition;

    public Quaternion GetVehicleStartRotation() => _startRotation;

    protected override void OnCreate()
    {
        _character = GetAbove<Wearer>()!;
        _inventory = GetAbove<Outfit>()!;
        _inventory.onEquip.Add(OnEquip);
        _inventory.onUnequip.Add(OnUnequip);
    }

    // Whoever made the avatar has put it in its place by now.
    protected override void OnFirstFrame()
    {
        var start = slot == EquipSlot.Vehicle && Object.ChildCount > 0 ? Object.GetChild(0) : Object;
        _startPosition = start.Position;
        _startRotation = start.Rotation;
    }

    public void OnEquip(EquipItem eitem) => Refresh(eitem);
    public void OnUnequip(EquipItem eitem) => Refresh(eitem);

    // Looks at what is worn now, not at what came or went: the pieces of an exchange may arrive in any order.
    private void Refresh(EquipItem changed)
    {
        var changedSlot = changed.data!.equip_slot;
        if (changedSlot != slot && !(changedSlot == EquipSlot.Set && IsUnderSet)) return;

        var worn = _inventory.GetEquippedItemMesh(slot);
        if (default_item != null) default_item.SetActive(worn == null && !(IsUnderSet && _inventory.IsSlotEquipped(EquipSlot.Set)));
        if (slot == EquipSlot.Hair) ShowHair(worn);
        if (slot == EquipSlot.Vehicle && !TheGameplay.Get().isMenuScene) ShowRide(worn);
    }

    private bool IsUnderSet => slot is EquipSlot.Body or EquipSlot.Pants;

    private void ShowHair(EquipItem? worn)
    {
        var hair = worn == null ? null : worn.Get<HairManager>();
        _character.UpdateHairMeshes(hair == null ? _character.defaultHairMeshes : hair.hairMeshes);
    }

    protected virtual void ShowRide(EquipItem? worn)
    {
        if (_character.Get<PlayerCharacterRide>().IsAlive(out var ride)) ride.SetIsRiding(worn != null);

        var animator = GetAbove<Animator>(inactiveToo: true);
        if (animator == null) return;

        var vehicle = worn == null ? null : worn.Get<VehicleManager>();
        animator.Set("Ride", worn != null);
        animator.Set("RideScooter", vehicle != null && vehicle.vehicleType == VehicleType.Scooter);
        animator.Set("RideMoped", vehicle != null && vehicle.vehicleType == VehicleType.Moped);
    }
}
