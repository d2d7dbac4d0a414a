using System.Numerics;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>One step of a weapon skill.</summary>
public abstract class WeaponSkillSetup
{
    /// <summary>Seconds from the start of the skill.</summary>
    public float DelayBeforeExecution;

    public bool ShouldOverrideDamage;
    public int MinDamageCaused;
    public int MaxDamageCaused;

    public FeedbackList? ExecutionFeedback;
    public bool ShouldUseExecutionFeedbackDelay;
    public float ExecutionFeedbackDelay;
}

public class WeaponSkillDamageAreaSetup : WeaponSkillSetup
{
    public DamageArea DamageArea = null!;

    /// <summary>An impact that carries the owner forward with this step.</summary>
    public float OwnerImpact;
}

public class WeaponSkillProjectileSetup : WeaponSkillSetup
{
    public Template Projectile = null!;

    /// <summary>Seen from the owner's model.</summary>
    public Vector3 SpawnPosition;
    public Transform? SpawnTransform;

    /// <summary>Fires at a compass angle in degrees, wherever the owner faces.</summary>
    public bool ShouldModifySpawnDirectionByFloat;
    public float ProjectileRotation;

    /// <summary>Fires ahead, with the vector's y as the slope.</summary>
    public bool ShouldModifySpawnDirectionByVector;
    public Vector3 ProjectileRotationVector;

    public bool ShouldModifySpawnSpeed;
    public float ProjectileSpeed;
}
