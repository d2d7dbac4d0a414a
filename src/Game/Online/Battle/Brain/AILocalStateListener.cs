/*
 * Answers level events by drawing a random passive skill from the database and handing its
 * modifier to the fighter's CharacterSkill ability, only where the match rules run.
 */
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Takes a random passive skill for a computer fighter at every new level.</summary>
public class AILocalStateListener : Script
{
    private Fighter _character = null!;
    private int _currentLevel = 1;

    protected override void OnCreate() => _character = GetAbove<Fighter>()!;
    protected override void OnEnable() => EventBus.Listen<CharacterLevelEvent>(OnLevel);
    protected override void OnDisable() => EventBus.StopListening<CharacterLevelEvent>(OnLevel);

    public void AddSkill(SkillData? skill) => _character.GetAbility<CharacterSkill>()!.AddSkill(skill?.GetSkillModifier());

    private void OnLevel(CharacterLevelEvent level)
    {
        // The last handled level starts at 1, so level 1 or a repeated event grants nothing, and a
        // jump from 2 to 4 grants one skill, not two.
        if (level.Owner != _character.Object || level.CurrentLevel == _currentLevel || !Match.RunsRules) return;

        _currentLevel = level.CurrentLevel;
        if (SkillDatabase.Instance != null) AddSkill(SkillDatabase.Instance.GetRandomPassiveSkill());
    }
}
