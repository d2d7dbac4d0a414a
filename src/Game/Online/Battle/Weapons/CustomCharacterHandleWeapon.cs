using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>A weapon hand that announces every change of weapon.</summary>
public class CustomCharacterHandleWeapon : WeaponHand
{
    public override void ChangeWeapon(Template? newWeapon, string weaponID)
    {
        base.ChangeWeapon(newWeapon, weaponID);
        CharacterChangeWeaponEvent.Trigger(CurrentWeapon, Fighter);
    }
}
