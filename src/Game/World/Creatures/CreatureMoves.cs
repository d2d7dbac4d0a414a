/*
 * Builds one animation plan for each model and shares it among the animals that have that model. A
 * model not yet in the table goes through Compose, which lays out idle, the gaits, and then death
 * and the gestures, which can start from any state. A missing clip throws while the plan is being
 * built, not later in play.
 */
using System.Runtime.CompilerServices;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Which clip of an animal follows which. Its gait and the pace of its feet come from the number "Speed".</summary>
public static class CreatureMoves
{
    /// <summary>
    /// The keys are weak, so an entry does not keep its model in memory.
    /// </summary>
    private static readonly ConditionalWeakTable<Model, AnimationPlan> s_plans = [];

    private static readonly (string Trigger, string Clip)[] s_gestures =
        [("Eat", "eat"), ("Attack", "attack"), ("Damaged", "damaged"), ("Pet", "petted"), ("Dig", "dig")];

    /// <summary>Shared by all animals with this model.</summary>
    public static AnimationPlan For(Model model) => s_plans.GetValue(model, Compose);

    private static AnimationPlan Compose(Model model)
    {
        var plan = new AnimationPlan().Flag("Move").Flag("Run").Number("Speed").Trigger("Death");
        var body = plan.AddLayer("Body");
        var idle = body.Add("Idle", ClipOf(model, "idle"));
        var walk = AddGaits(body, model, idle);

        var death = body.Add("Death", ClipOf(model, "death"));
        body.ChangeFromAnyTo(death).When("Death");
        foreach (var (trigger, clip) in s_gestures)
        {
            plan.Trigger(trigger);
            var gesture = body.Add(trigger, ClipOf(model, clip));
            body.ChangeFromAnyTo(gesture).When(trigger).Taking(0.1f);
            // Setting off cuts a gesture short, a nibble sooner than the rest. It leads to the
            // walk whatever the speed, and the gaits climb from there.
            gesture.ChangeTo(walk).When("Move").After(trigger == "Eat" ? 0.1f : 0.6f);
            gesture.ChangeTo(idle).Taking(0.2f);
        }

        return plan;
    }

    /// <summary>Returns the slowest.</summary>
    private static AnimationState AddGaits(AnimationLayer body, Model model, AnimationState idle)
    {
        Clip[] clips = [ClipOf(model, "walk"), ClipOf(model, "run"), ClipOf(model, "gallop")];
        var gaits = Array.ConvertAll(clips, clip => body.Add(clip.Name, clip).SpeedFrom("Speed"));
        idle.ChangeTo(gaits[0]).When("Move").Taking(0.1f);
        for (var i = 0; i < gaits.Length; i++)
        {
            // Multiplied by "Speed", this matches feet to ground: a clip of speed 2 plays 1.5
            // times as fast at "Speed" 3.
            gaits[i].Speed = 1 / clips[i].Speed;
            gaits[i].ChangeTo(idle).Unless("Move").Taking(0.2f);
        }

        // The gap between up and down keeps it from flickering between two gaits.
        var trotsFrom = MathF.Sqrt(clips[0].Speed * clips[1].Speed);
        var gallopsFrom = MathF.Sqrt(clips[1].Speed * clips[2].Speed);
        // With clips of speed 1 and 4 the middle is 2: it trots above 2.2 and walks again below
        // 1.8.
        gaits[0].ChangeTo(gaits[1]).WhenAbove("Speed", trotsFrom * 1.1f);
        gaits[0].ChangeTo(gaits[1]).When("Run");
        // Without the check of "Run", a slow animal told to run would swing between the two gaits.
        gaits[1].ChangeTo(gaits[0]).WhenBelow("Speed", trotsFrom * 0.9f).Unless("Run");
        gaits[1].ChangeTo(gaits[2]).WhenAbove("Speed", gallopsFrom * 1.1f);
        gaits[2].ChangeTo(gaits[1]).WhenBelow("Speed", gallopsFrom * 0.9f);
        return gaits[0];
    }

    private static Clip ClipOf(Model model, string name) =>
        model.FindClip(name) ?? throw new InvalidOperationException($"'{model.Name}' has no clip '{name}'; make it in src/Art/Animals.");
}
