/*
 * Springs on a fitting character that enters the trigger, or when Trigger is called, and stays
 * sprung until Activate sets it again. Both changes go through SetTriggered, which keeps the flag,
 * the time and the two models in step, while Trigger adds the wear, the sound and the damage.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Hurts the first animal that walks into its trigger, and then has to be set again.</summary>
public class Trap : Script
{
    public int damage = 50;

    /// <summary>Null catches any animal.</summary>
    public GroupData? target_group;

    public SceneObject? active_model;
    public SceneObject? triggered_model;

    private const float ArmSeconds = 2f;

    private bool _triggered;
    /// <summary>
    /// Time of the last change, either way. Trigger refuses until more than ArmSeconds have passed
    /// since: set at 10 s, it can first spring just after 12 s.
    /// </summary>
    private double _setAt;

    public bool IsActive() => !_triggered;

    protected override void OnCreate() => SetTriggered(false);

    protected override void OnTriggerBegin(Collider other)
    {
        var animal = other.Object.GetAbove<Character>();
        if (animal != null && (target_group == null || animal.HasGroup(target_group))) Trigger(animal);
    }

    public void Activate()
    {
        // An armed trap is left alone, since setting it again would restart its wait.
        if (_triggered) SetTriggered(false);
    }

    /// <summary>
    /// Null springs it too, with wear and sound but no victim.
    /// </summary>
    public void Trigger(Character? triggerer)
    {
        var buildable = Get<Buildable>();
        if (_triggered || Time.Now - _setAt <= ArmSeconds || (buildable != null && buildable.IsBuilding())) return;

        SetTriggered(true);
        Wear();
        TheAudio.SFX("destruct", GameSounds.Get("snap"));

        var victim = triggerer == null ? null : triggerer.Get<Destructible>();
        if (victim != null) victim.TakeDamage(damage);
    }

    private void SetTriggered(bool isSprung)
    {
        _triggered = isSprung;
        _setAt = Time.Now;
        if (active_model != null) active_model.SetActive(!isSprung);
        if (triggered_model != null) triggered_model.SetActive(isSprung);
    }

    private void Wear()
    {
        var construct = Get<Construction>();
        if (construct != null && construct.data?.durability_type == DurabilityType.UsageCount && construct.SaveData is { } saved)
            saved.durability--;
    }
}
