namespace Quorrin.Engine.Drawing;

/// <summary>
/// Switches effects of the whole picture for a scene. An effect that is missing here follows the quality level alone;
/// while the object is inactive, those that are present are off.
/// </summary>
public sealed class PostProcessing : Component
{
    private static readonly List<PostProcessing> s_all = Statics.List<PostProcessing>();

    public EffectSwitch? Occlusion { get; set; }
    public EffectSwitch? AutoExposure { get; set; }
    public EffectSwitch? Bloom { get; set; }
    public EffectSwitch? Grading { get; set; }

    protected internal override void OnCreate() => s_all.Add(this);

    protected internal override void OnDestroy() => s_all.Remove(this);

    internal static Quality Applied(Quality quality)
    {
        foreach (var effects in s_all)
        {
            quality.HasOcclusion &= effects.Allows(effects.Occlusion);
            quality.HasAutoExposure |= effects.AutoExposure != null && effects.Allows(effects.AutoExposure);
            quality.HasBloom &= effects.Allows(effects.Bloom);
            quality.HasGrading &= effects.Allows(effects.Grading);
        }
        return quality;
    }

    private bool Allows(EffectSwitch? effect) => effect == null || effect.IsOn && IsActiveAndEnabled;
}

/// <summary>One effect of a <see cref="PostProcessing"/>.</summary>
public sealed class EffectSwitch
{
    public bool IsOn { get; set; } = true;
}
