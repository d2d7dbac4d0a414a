/*
 * Builds the animation plan that fighters share. Plan makes it on first use from the model of
 * clips and then returns the same one. The constructor declares the triggers, then a Body layer
 * for standing, running and moves of the whole body, and an Arms layer from the spine on for blows
 * and flinches. FighterLook drives it by setting the parameters and firing a trigger named after
 * the FighterMove.
 */
using System.Runtime.CompilerServices;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Multiplayer;

/// <summary>The animation of fighters. Attacks and flinches move only the upper body, so that the legs run on.</summary>
public sealed class FighterMoves
{
    /// <summary>
    /// Keyed by the clip model, so another model gets its own plan, and an entry can go once its
    /// model is collected.
    /// </summary>
    private static readonly ConditionalWeakTable<Model, AnimationPlan> s_plans = [];

    private readonly AnimationPlan _plan = new AnimationPlan().Flag("Move").Number("MoveX").Number("MoveZ").Number("Pace", 1);
    private readonly Model _clips;

    public static AnimationPlan Plan => s_plans.GetValue(GameModels.Get("moves")!, static clips => new FighterMoves(clips)._plan);

    /// <summary>Metres a second at which the feet of the run do not slide.</summary>
    public static float RunSpeed => GameModels.Get("moves")!.FindClip("run")!.Speed;

    private FighterMoves(Model clips)
    {
        _clips = clips;
        foreach (var move in Enum.GetNames<FighterMove>()) _plan.Trigger(move);

        AddBody(_plan.AddLayer("Body"));
        AddArms(_plan.AddLayer("Arms", "Spine"));
    }

    private void AddBody(AnimationLayer body)
    {
        var ready = body.Add("Ready", ClipOf("ready"));
        var run = body.Add("Run", Runs()).SpeedFrom("Pace");
        ready.ChangeTo(run).When("Move").Taking(0.08f);
        run.ChangeTo(ready).Unless("Move").Taking(0.14f);

        // No way leads back to Ready, so the body stays down; FighterLook also refuses further
        // moves after a death.
        Add(body, FighterMove.Death, "death").Speed = 1.8f;
        var cheer = Add(body, FighterMove.Cheer, "happy");
        cheer.ChangeTo(cheer).Taking(0.1f);
        foreach (var move in (FighterMove[])[FighterMove.Dash, FighterMove.Spin, FighterMove.Slam, FighterMove.Lunge, FighterMove.Volley,
            FighterMove.Summon, FighterMove.Guard])
        {
            // The clip is named like the move in lower case, Slam to "slam"; a move added here
            // without such a clip makes ClipOf throw.
            Add(body, move, move.ToString().ToLowerInvariant()).ChangeTo(ready).Taking(0.1f);
        }
    }

    private void AddArms(AnimationLayer arms)
    {
        var free = arms.Add("Free");
        (FighterMove Move, string Clip)[] moves =
        [
            (FighterMove.Punch, "punch"), (FighterMove.Slash, "slash"), (FighterMove.Thrust, "thrust"), (FighterMove.Shoot, "quick_shot"),
            (FighterMove.Cast, "cast"),
        ];
        foreach (var (move, clip) in moves) Add(arms, move, clip).ChangeTo(free).Taking(0.12f);

        // A flinch never cuts a blow short.
        var hurt = arms.Add("Hurt", ClipOf("damaged"));
        hurt.Speed = 1.6f;
        // Entered from Free alone, unlike the moves, which start from any state. FighterLook
        // resets a waiting Hurt trigger when another move begins, so an older flinch does not
        // follow it.
        free.ChangeTo(hurt).When("Hurt").Taking(0.03f);
        hurt.ChangeTo(free).Taking(0.1f);
    }

    private WalkBlend Runs() => new WalkBlend("MoveX", "MoveZ")
        .Add(0, 1, ClipOf("run")).Add(0, -1, ClipOf("run_back")).Add(-1, 0, ClipOf("run_left")).Add(1, 0, ClipOf("run_right"));

    private AnimationState Add(AnimationLayer layer, FighterMove move, string clipName)
    {
        var clip = ClipOf(clipName);
        var state = layer.Add(move.ToString(), clip);
        layer.ChangeFromAnyTo(state).When(state.Name).Repeating().Taking(0.04f);
        // The mood shows on the face while the state is on and then gives way to the usual one.
        return clip.Mood is { } mood ? state.Holds<AvatarFace>((face, on) => face.Show(on ? mood : AvatarFace.Usual)) : state;
    }

    private Clip ClipOf(string name) => _clips.FindClip(name) ?? throw new InvalidOperationException($"People have no clip '{name}'.");
}

/// <summary>Each is the name of a trigger of the animation too.</summary>
public enum FighterMove { Punch, Slash, Thrust, Shoot, Cast, Dash, Spin, Slam, Lunge, Volley, Summon, Guard, Hurt, Death, Cheer }
