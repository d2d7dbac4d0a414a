/*
 * Ground loot that swaps the weapon in a fighter's hand. CheckIfPickable finds the hand and
 * remembers it, and Pick then changes the weapon of that remembered hand, so the check has to run
 * first.
 */
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>A weapon on the ground. It replaces the one in the hand, which must not be busy.</summary>
public class CustomPickableWeapon : CustomPickableItem
{
    public Template WeaponToGive = null!;
    public int HandleWeaponID = 1;

    private static readonly List<WeaponHand> s_hands = [];

    private WeaponHand? _characterHandleWeapon;

    private bool IsHandFree =>
        _characterHandleWeapon != null && _characterHandleWeapon.CurrentWeapon != null && _characterHandleWeapon.CurrentWeapon.IsIdle;

    public override bool CheckIfPickable()
    {
        if (!base.CheckIfPickable()) return false;

        // Forgets the hand of an earlier toucher. If several hands match, the last one counts.
        _characterHandleWeapon = null;
        Toucher!.GetAllBelow(s_hands);
        foreach (var hand in s_hands)
            if (hand.HandleWeaponID == HandleWeaponID && hand.CanPickUpWeapons) _characterHandleWeapon = hand;
        // The list is shared by all these weapons, so it keeps no hands between checks.
        s_hands.Clear();
        return IsHandFree;
    }

    protected override void Pick(SceneObject? picker)
    {
        if (picker != null && IsHandFree) _characterHandleWeapon!.ChangeWeapon(WeaponToGive, WeaponToGive.Name);
    }
}
