/*
 * Decides whether a fighter should use a weapon skill now, and which one. Once past the cooldown,
 * DetectTarget stores the distance and the target's health, works out both ranges and lets the
 * weapon's type pick a rule. The rule answers through Choose, which sets the result and also
 * writes the index into the skill action that fires later. The rules read those stored fields, so
 * they give a valid answer only after DetectTarget has filled them.
 */
namespace Combat.Addons;

/// <summary>
/// True when one of the weapon's skills is worth using: those with damage areas to finish a target off, others when ready.
/// </summary>
public class CustomAIDetectTargetForUsingSkill : CustomAIDecisionDetectTargetRadius3DWithCooldown
{
    public CustomAIUseWeaponSkill AIUsingSkill = null!;
    public CharacterUseWeaponSkill CharacterUseWeaponSkill = null!;
    public Exp characterExp = null!;

    private const float DefaultRange = 8;

    // The first skill is also started from a step away, and when it leaves this much health for the next blow.
    private const float RunUp = 2;
    private const float HealthLeftOver = 20;

    private WeaponHand _hand = null!;
    private float _firstSkillAttackRange;
    private float _secondSkillAttackRange;
    private float _distance;
    private float _targetHealth;
    private bool _canUsingSkill;

    private Weapon Weapon => _hand.CurrentWeapon!;
    private float FirstDamage => Weapon.FirstSkill!.totalDamge;
    private float SecondDamage => Weapon.SecondSkill!.totalDamge;

    /// <summary>
    /// The counter has to fall below zero; at exactly zero the skill still counts as waiting.
    /// </summary>
    private bool IsFirstReady => Weapon.GetDelayBetweenFirstSkillUsesCounter() < 0 && IsUnlocked(1) && !Weapon.IsFirstSkillRunning;

    private bool IsSecondReady =>
        Weapon.SecondSkill != null && Weapon.GetDelayBetweenSecondSkillUsesCounter() < 0 && IsUnlocked(2) && !Weapon.IsSecondSkillRunning;

    public void CalculateAttackRange()
    {
        var hasAreas = Weapon.WeaponType is WeaponTypes.Sword or WeaponTypes.Spear;
        _firstSkillAttackRange = hasAreas ? ReachOf(Weapon.FirstSkill!) : DefaultRange;
        _secondSkillAttackRange = hasAreas ? ReachOf(Weapon.SecondSkill!) : DefaultRange;
    }

    public void ShouldUsingSkill()
    {
        switch (Weapon.WeaponType)
        {
            case WeaponTypes.Bow: BowSkillOptions(); break;
            case WeaponTypes.Spear: SpearSkillOptions(); break;
            case WeaponTypes.Staff: StaffSkillOptions(); break;
            case WeaponTypes.Sword: SwordSkillOptions(); break;
        }
    }

    public void SwordSkillOptions() => ChooseFinisher(firstShare: 1);
    public void BowSkillOptions() => ChooseFinisher(firstShare: 1);

    /// <summary>It does not count on more than one of the lunge's hits.</summary>
    public void SpearSkillOptions() => ChooseFinisher(firstShare: 0.25f);

    /// <summary>
    /// Without damage, the first skill is judged by the second one's range: at the default of 8 it
    /// starts from less than 10 away. Unlike in ChooseFinisher, a harmless second skill has to be
    /// in range too.
    /// </summary>
    public void StaffSkillOptions()
    {
        if (IsFirstReady && (FirstDamage <= 0 ? _distance - RunUp < _secondSkillAttackRange : WouldFirstSkillKill(1))) Choose(1);
        else if (IsSecondReady && _distance < _secondSkillAttackRange && (SecondDamage <= 0 || SecondDamage >= _targetHealth)) Choose(2);
    }

    protected override void Initialize() => _hand = Fighter.GetAbility<WeaponHand>()!;

    protected override bool DetectTarget()
    {
        if (IsOnCooldown()) return false;

        // Cleared on each pass, because the rules only ever set it to true and an old choice would
        // otherwise be repeated.
        _canUsingSkill = false;
        var target = Brain.Target != null ? Brain.Target.Get<Fighter>() : null;
        if (target == null || _hand.CurrentWeapon == null || Weapon.FirstSkill == null) return false;

        _distance = ToTarget.Length();
        _targetHealth = target.Health.CurrentHealth;
        CalculateAttackRange();
        ShouldUsingSkill();
        return _canUsingSkill;
    }

    /// <summary>
    /// Measures the first damage area only; a shape for which no reach is known counts as 8.
    /// </summary>
    private static float ReachOf(WeaponSkill skill)
    {
        var area = skill.DamageAreaSetups[0].DamageArea;
        return AreaShapes.Reach(area.DamageAreaShape, area.AreaSize) ?? DefaultRange;
    }

    private bool IsUnlocked(int index) => characterExp.CurrentLevel >= CharacterUseWeaponSkill.GetLevelUnlockSkill(index);

    private void ChooseFinisher(float firstShare)
    {
        // A skill without damage is used as soon as it is ready, at any distance. The second is
        // considered only if the first was not chosen, and its damage must cover the target's
        // whole health.
        if (IsFirstReady && (FirstDamage <= 0 || WouldFirstSkillKill(firstShare))) Choose(1);
        else if (IsSecondReady && (SecondDamage <= 0 || _distance < _secondSkillAttackRange && SecondDamage >= _targetHealth)) Choose(2);
    }

    /// <summary>
    /// With a reach of 3 and 100 damage, a share of 1 strikes from less than 5 away at a target
    /// with up to 120 health; the spear's share of 0.25 lowers that to 45.
    /// </summary>
    private bool WouldFirstSkillKill(float share) =>
        _distance - RunUp < _firstSkillAttackRange && share * FirstDamage >= _targetHealth - HealthLeftOver;

    private void Choose(int index)
    {
        AIUsingSkill.skillIndexToUse = index;
        _canUsingSkill = true;
    }
}
