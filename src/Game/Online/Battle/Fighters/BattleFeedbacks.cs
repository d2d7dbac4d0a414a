using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>Dust at the place where a dash starts.</summary>
public class CustomDashParticles(Transform transform, Action<Vector3, Vector3> emit) : ParticleFeedback(emit)
{
    public override void Play(Vector3 position, float intensity) => Emit(transform.ToWorldPoint(Offset), transform.Forward);
}

/// <summary>An effect in front of a weapon's owner, pointing where they face.</summary>
public class CustomMeleeFeedbackParticles(Weapon weapon, Action<Vector3, Vector3> emit) : ParticleFeedback(emit)
{
    public override void Play(Vector3 position, float intensity)
    {
        var owner = weapon.Owner;
        if (owner != null) Emit(owner.Position + Vector3.Transform(Offset, Angles.Look(owner.Forward)), owner.Forward);
    }
}

/// <summary>Shows how much health a fighter was given.</summary>
public class FloatingTextHeal : FloatingTextFeedback
{
    public CustomHealth? TargetHealth;
    public float HealDirectionMultiplier = 0.5f;

    protected virtual float Amount => TargetHealth!.LastHeal;

    public override void Play(Vector3 position, float intensity)
    {
        if (TargetHealth == null) return;

        Direction = Vector3.UnitY * HealDirectionMultiplier;
        Show(position, Amount, intensity);
    }
}

/// <summary>Shows how much shield a fighter was given.</summary>
public class FloatingTextShield : FloatingTextHeal
{
    protected override float Amount => TargetHealth!.LastShield;
}
