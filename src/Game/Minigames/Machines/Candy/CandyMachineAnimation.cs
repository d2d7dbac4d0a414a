/*
 * Moves the candy machine's parts by reading the animator's state each late frame. The clips
 * supply lengths and looping, while the motion itself is computed here. The On and Off methods set
 * flags or jump to a state; OnLateFrame then poses globe, bulbs, capsule or reveal to match. Those
 * four parts are handed in by the screen's composition.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Moves the parts of the candy machine by the state of its animator: mixing, the capsule's drop, and its opening.</summary>
public class CandyMachineAnimation : Script
{
    /// <summary>
    /// These names serve as flag and as state alike, and OnLateFrame compares their hashes, so both
    /// must keep the same spelling.
    /// </summary>
    private const string OnPlay = nameof(OnPlay);
    private const string ShowPrize = nameof(ShowPrize);
    private const string OpenPrize = nameof(OpenPrize);

    private static readonly AnimationPlan s_plan = MakePlan();

    public Animator animator = null!;
    public CandyGlobe globe = null!;
    public Bulbs bulbs = null!;
    public Widget capsule = null!;
    public Reveal reveal = null!;

    /// <summary>
    /// Starts at 0, so the first mixing frame sounds at once; what is left when mixing stops
    /// carries over to the next.
    /// </summary>
    private float _untilRattle;

    protected override void OnCreate()
    {
        animator = Get<Animator>()!;
        animator.Plan = s_plan;
    }

    protected override void OnLateFrame()
    {
        var (state, time) = animator.GetNextState(0);
        globe.IsMixing = state == NameHash.Of(OnPlay);
        bulbs.IsRunning = globe.IsMixing;

        // The time is capped at 1 in the two branches below, which holds the end pose for as long
        // as the state lasts.
        if (globe.IsMixing) PlayMixing();
        else if (state == NameHash.Of(ShowPrize)) Drop(MathF.Min(time, 1));
        else if (state == NameHash.Of(OpenPrize)) reveal.Pose(MathF.Min(time, 1));
    }

    public void OnPlayAni() => animator.Set(OnPlay, true);

    public void OffPlayAni() => animator.Set(OnPlay, false);

    /// <summary>
    /// Jumps there directly. The state has no way back to idle of its own; it lasts until opening
    /// or mixing takes over.
    /// </summary>
    public void OnShowPrize() => animator.Play(ShowPrize, time: 0);

    public void OffShowPrize() => animator.Set(ShowPrize, false);

    public void ONOpenPrizeAni()
    {
        // The flag has to be on, because this state changes to idle as soon as it is off.
        animator.Set(OpenPrize, true);
        animator.Play(OpenPrize, time: 0);
    }

    public void OffOpenPrizeAni() => animator.Set(OpenPrize, false);

    private static AnimationPlan MakePlan()
    {
        var plan = new AnimationPlan().Flag(OnPlay).Flag(ShowPrize).Flag(OpenPrize);
        var layer = plan.AddLayer("Machine");
        var idle = layer.Add("Idle", new Clip { Seconds = 1, Loops = true });
        var mixing = layer.Add(OnPlay, new Clip { Seconds = 1, Loops = true });
        layer.Add(ShowPrize, new Clip { Seconds = 0.9f });
        layer.Add(OpenPrize, new Clip { Seconds = Reveal.Seconds }).ChangeTo(idle).Unless(OpenPrize);
        // Applies from any state, so OnPlay must be off before a prize is shown or mixing would
        // take over again.
        layer.ChangeFromAnyTo(mixing).When(OnPlay);
        mixing.ChangeTo(idle).Unless(OnPlay);
        return plan;
    }

    private void PlayMixing()
    {
        _untilRattle -= Time.Delta;
        if (_untilRattle > 0) return;

        _untilRattle = 0.5f;
        GameSounds.Play("arcade_mix");
    }

    // It comes out of the chute small, and hops towards the player.
    private void Drop(float time)
    {
        // Three hops that get lower: near times 1/6, 1/2 and 5/6 they reach about 58, 35 and 12.
        var hop = MathF.Abs(MathF.Sin(time * MathF.PI * 3)) * (1 - time) * 70;
        capsule.AnchoredPosition = new Vector2(0, hop - 40 * time);
        capsule.Transform.LocalScale = new Vector3(0.45f + 0.55f * time);
        // The turn slows towards the end: 360 degrees at the start, 90 at half time, 0 when it
        // lies still.
        capsule.TurnTo(360 * (1 - time) * (1 - time));
    }
}
