namespace Combat.Addons;

/// <summary>Attacks like its base, but with a melee weapon only when the target is within reach.</summary>
public class CustomAIActionShootAimbot3D : AIActionShootAimbot3D
{
    public float meleeToleranceDotProductAimbot = 1;

    public bool isMelee => TargetWeapon as MeleeWeapon != null;

    protected override float Tolerance => isMelee ? meleeToleranceDotProductAimbot : rangeToleranceDotProductAimbot;
    protected override float TransitionDelay => 0.5f;

    protected override void Shoot()
    {
        var melee = TargetWeapon as MeleeWeapon;
        if (melee == null || ToTarget.Length() <= (AreaShapes.Reach(melee.DamageAreaShape, melee.AreaSize) ?? 0)) base.Shoot();
        ScheduleTransition();
    }
}
