/*
 * Starts the skill whose index the detection has written, turns the fighter to the target and
 * keeps the skill's execution time, which CustomAIBrain reads to hold back its decisions.
 */
namespace Combat.Addons;

/// <summary>Runs the skill that <see cref="CustomAIDetectTargetForUsingSkill"/> has chosen, facing the target.</summary>
public class CustomAIUseWeaponSkill : AIActionShootAimbot3D
{
    public float meleeToleranceDotProductAimbot = 1;

    /// <summary>1 or 2.</summary>
    public int skillIndexToUse = 1;

    private bool _isUsingSkill;

    public bool isMelee => TargetWeapon as MeleeWeapon != null;

    protected override float Tolerance => isMelee ? meleeToleranceDotProductAimbot : rangeToleranceDotProductAimbot;
    protected override float TransitionDelay => 1;

    public bool GetIsUsingSkill() => _isUsingSkill;
    public void SetIsUsingSkill(bool isUsingSkill) => _isUsingSkill = isUsingSkill;
    public float GetMeleeToleranceDotProductAimbot() => meleeToleranceDotProductAimbot;

    protected override void Shoot()
    {
        var skill = skillIndexToUse == 1 ? TargetWeapon!.FirstSkill : TargetWeapon!.SecondSkill;
        // A weapon may lack the chosen skill; then neither the execution time nor the transition
        // is touched.
        if (skill == null) return;

        timeExecute = skill.ExecutionTime;
        Fighter.GetAbility<CharacterUseWeaponSkill>()!.HandleUseWeaponSkill(skillIndexToUse);
        Facing.Face(ToTarget);
        // A skill of 2 seconds started 0.5 seconds into the state schedules nothing in this call;
        // one without execution time does so at once.
        if (timeExecute <= 0 || timeExecute <= Brain.TimeInState) ScheduleTransition();
    }
}
