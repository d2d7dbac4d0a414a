using Quorrin.Engine;

namespace Combat;

/// <summary>Holds a fighter's weapon, changes it and pulls its trigger.</summary>
public class WeaponHand : FighterAbility
{
    /// <summary>Has a <see cref="Weapon"/> at its root, like every weapon template.</summary>
    public Template? InitialWeapon;

    public int HandleWeaponID = 1;
    public bool CanPickUpWeapons = true;

    public Weapon? CurrentWeapon { get; private set; }

    // Not at creation: the event of the new fighter has to come before that of its weapon.
    protected override void OnFirstFrame()
    {
        if (CurrentWeapon == null && InitialWeapon != null) ChangeWeapon(InitialWeapon, InitialWeapon.Name);
    }

    public override void HandleInput()
    {
        if (Fighter.Input!.ShootButton.IsHeld) Shoot();
        if (Fighter.Input.ReloadButton.IsDown && IsNormal && CurrentWeapon != null) CurrentWeapon.Reload();
    }

    public override void ResetAbility()
    {
        if (CurrentWeapon != null) CurrentWeapon.Interrupt();
    }

    /// <summary>Starts an attack if the weapon is ready for one.</summary>
    public void Shoot()
    {
        if (IsPermitted && IsNormal && CurrentWeapon != null && CurrentWeapon.TryAttack()) StartFeedback?.Play(Position);
    }

    /// <summary>Null leaves the hand empty.</summary>
    public virtual void ChangeWeapon(Template? newWeapon, string weaponID)
    {
        if (CurrentWeapon != null) CurrentWeapon.Object.Destroy();
        CurrentWeapon = newWeapon?.MakeUnder(Fighter.Model).Get<Weapon>();
        if (CurrentWeapon == null) return;

        CurrentWeapon.WeaponID = weaponID;
        CurrentWeapon.SetOwner(Fighter, this);
        CurrentWeapon.SetSkillsOwner(Fighter);
    }
}
