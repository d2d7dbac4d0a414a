using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>The skills that a level-up can offer in this scene, and its kinds of damage.</summary>
public class SkillDatabase : SceneSingleton<SkillDatabase>
{
    public List<SkillData> activeSkills = [];
    public List<SkillData> passiveSkills = [];
    public CustomDamageType[] damageTypes = [];

    public Dictionary<string, CustomDamageType> damageTypesData { get; private set; } = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        damageTypesData = damageTypes.ToDictionary(type => type.id);
    }

    /// <summary>Null from an empty list, as with the next.</summary>
    public SkillData? GetRandomPassiveSkill() => Draw(passiveSkills);

    public SkillData? GetRandomActiveSkill() => Draw(activeSkills);

    private static SkillData? Draw(List<SkillData> skills) => skills.Count > 0 ? Chance.Shared.Pick(skills) : null;
}
