namespace Combat.Addons;

/// <summary>Typed damage that may go on after the hit, and strengthen its knockback.</summary>
public class CustomTypedDamage : TypedDamage
{
    public bool ApplyDamageOverTime;
    public float DamageOverTime;
    public float DurationBetweenRepeats;
    public int AmountOfRepeats;
    public bool ApplyKnockbackMultiplier;
    public float KnockbackForceMultiplier = 1;

    public static List<CustomTypedDamage> ConvertList(List<TypedDamage> typedDamages) => [.. typedDamages.OfType<CustomTypedDamage>()];
}
