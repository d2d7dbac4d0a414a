using System.Runtime.CompilerServices;
using System.Text.Json;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Everything that a person can be seen doing, and what leads from one movement to the next.</summary>
public sealed class AvatarMoves
{
    private static readonly ConditionalWeakTable<Model, AnimationPlan> s_plans = [];

    // Each is on for as long as the avatar does that.
    private static readonly string[] s_flags =
        ["Ride", "RideMoped", "RideScooter", "RideAnimal", "Swim", "Climb", "Air", "Sleep", "Fish", "Craft"];

    private const float LieDownSeconds = 0.4f, GetUpSeconds = 0.35f;

    private readonly Model _clips;
    private readonly AnimationPlan _plan = new AnimationPlan().Flag("Move").Number("MoveX").Number("MoveZ").Number("AttackSpeed", 1);
    private readonly AnimationLayer _body;
    private readonly AnimationState _idle, _walk;

    // All idle states, from which every other movement starts.
    private readonly List<AnimationState> _atLeisure = [];

    // The float is in the water.
    private AnimationState _fishing = null!;

    /// <summary>Metres a second at which the feet of the run do not slide: 1 in "MoveX" and "MoveZ".</summary>
    public static float RunSpeed => GameModels.Get("moves")!.FindClip("run")!.Speed;

    /// <summary>Shared by all people.</summary>
    public static AnimationPlan Plan => s_plans.GetValue(GameModels.Get("moves")!, static clips => new AvatarMoves(clips)._plan);

    private AvatarMoves(Model clips)
    {
        _clips = clips;
        foreach (var flag in s_flags) _plan.Flag(flag);
        _body = _plan.AddLayer("Body");
        _idle = Add("Idle", "idle");
        _walk = _body.Add("Walk", Gaits());

        AddGestures();
        AddFlagStates();
        AddWalking();
        AddWork();
        AddEmotes();
        AddSocialMoves();
        AddDeath();
    }

    // Each gait stands where its feet do not slide, as a share of the speed of the run.
    private WalkBlend Gaits()
    {
        var blend = new WalkBlend("MoveX", "MoveZ");
        (string Way, float X, float Z)[] ways = [("", 0, 1), ("_back", 0, -1), ("_left", -1, 0), ("_right", 1, 0)];
        foreach (var (way, x, z) in ways)
            foreach (var gait in (Clip[])[ClipOf("walk" + way), ClipOf("run" + way)])
                blend.Add(x * gait.Speed / ClipOf("run").Speed, z * gait.Speed / ClipOf("run").Speed, gait);

        return blend;
    }

    private void AddGestures()
    {
        AnimationState[] gestures = [Add("Idle_00", "idle_look"), Add("Idle_01", "idle_stretch"), Add("Idle_02", "idle_scratch")];
        _atLeisure.AddRange([_idle, .. gestures]);
        foreach (var gesture in gestures)
        {
            _plan.Trigger(gesture.Name);
            foreach (var from in _atLeisure) from.ChangeTo(gesture).When(gesture.Name).Taking(0.25f);
            gesture.ChangeTo(_idle).Taking(0.25f);
        }
    }

    private void AddFlagStates()
    {
        AddSwimming();
        AddClimbing();
        var asleep = AddSleeping();
        var landing = AddJumping(AddFlagState("RideAnimal", "ride_animal"), asleep);
        AnimationState[] onFoot = [asleep, AddFishing(), AddFlagState("Craft", "craft")];
        landing.ChangeTo(_fishing).When("Fish").After(0.7f);
        var standing = AddFlagState("RideScooter", "ride_scooter");
        var seated = Add("Ride", "ride");
        foreach (var from in _atLeisure.Append(_walk)) from.ChangeTo(seated).When("Ride");
        seated.ChangeTo(_idle).Unless("Ride");
        seated.ChangeTo(_idle).When("RideScooter");
        foreach (var other in (string[])["Swim", "Climb", "RideAnimal"])
        {
            seated.ChangeTo(_idle).When(other);
            standing.ChangeTo(_idle).When(other);
        }

        var pushing = Add("PushScooter", "push_scooter");
        standing.ChangeTo(pushing).When("Move").Taking(0.2f);
        pushing.ChangeTo(standing).Unless("Move").Taking(0.25f);
        pushing.ChangeTo(standing).Unless("RideScooter");
        foreach (var other in (string[])["Swim", "Climb", "RideAnimal", "Sleep", "Fish", "Craft"]) pushing.ChangeTo(standing).When(other);

        foreach (var state in onFoot)
        {
            var flag = state.Name == "CastLine" ? "Fish" : state.Name;
            seated.ChangeTo(state).When(flag);
            standing.ChangeTo(state).When(flag);
        }
    }

    private void AddSwimming()
    {
        // As long as the water takes to carry the body, or to let it go.
        const float Seconds = 0.3f;
        var stroke = Add("SwimAhead", "swim");
        _walk.ChangeTo(stroke).When("Swim").When("Move").Taking(Seconds);
        stroke.ChangeTo(_walk).Unless("Swim").When("Move").Taking(Seconds);
        var treading = AddFlagState("Swim", "swim_idle");
        treading.ChangeTo(stroke).When("Move").Taking(0.25f);
        stroke.ChangeTo(_idle).Unless("Swim");
        stroke.ChangeTo(treading).Unless("Move").Taking(0.35f);
    }

    // As long as it takes to lie down or to get up, so that nobody snaps upright.
    private AnimationState AddSleeping()
    {
        var asleep = Add("Sleep", "sleep");
        foreach (var from in _atLeisure.Append(_walk)) from.ChangeTo(asleep).When("Sleep").Taking(LieDownSeconds);
        asleep.ChangeTo(_walk).Unless("Sleep").When("Move").Taking(GetUpSeconds);
        asleep.ChangeTo(_idle).Unless("Sleep").Taking(GetUpSeconds);
        return asleep;
    }

    // The air ends when the feet touch the ground, however deep that is. Whoever runs on does not stop to crouch.
    private AnimationState AddJumping(AnimationState onHorse, AnimationState asleep)
    {
        _plan.Trigger("Jump");
        var up = Add("Jump", "jump");
        var air = Add("Fall", "fall");
        var land = Add("Land", "land");
        _body.ChangeFromAnyTo(up).When("Jump").Repeating().Taking(0.06f);
        foreach (var from in _atLeisure.Append(_walk)) from.ChangeTo(air).When("Air");
        foreach (var state in (AnimationState[])[up, air])
        {
            // On other players' screens the flag may come later than the jump.
            var earliest = state == up ? 0.3f : 0;
            state.ChangeTo(onHorse).When("RideAnimal").Taking(0.12f);
            state.ChangeTo(_idle).When("Swim");
            state.ChangeTo(asleep).Unless("Air").When("Sleep").After(earliest).Taking(LieDownSeconds);
            state.ChangeTo(_walk).Unless("Air").When("Move").After(earliest).Taking(0.1f);
            state.ChangeTo(land).Unless("Air").After(earliest).Taking(0.05f);
        }

        up.ChangeTo(air).Taking(0.15f);
        land.ChangeTo(_walk).When("Move").Taking(0.1f);
        land.ChangeTo(_idle).Taking(0.15f);
        return land;
    }

    private AnimationState AddFishing()
    {
        var casting = Add("CastLine", "cast_line");
        var waiting = Add("Fish", "fish");
        _fishing = waiting;
        var pulling = Add("PullLine", "pull_line");
        foreach (var from in _atLeisure.Append(_walk)) from.ChangeTo(casting).When("Fish").Taking(0.1f);
        foreach (var state in (AnimationState[])[casting, waiting])
        {
            state.ChangeTo(_walk).When("Move").Taking(0.1f);
            state.ChangeTo(pulling).Unless("Fish").Taking(0.08f);
        }

        casting.ChangeTo(waiting);
        pulling.ChangeTo(_walk).When("Move").Taking(0.1f);
        pulling.ChangeTo(_idle).Taking(0.2f);
        return casting;
    }

    // Hands and feet keep pace with the rungs, and rest when the climber does.
    private void AddClimbing()
    {
        _plan.Number("ClimbSpeed");
        AddFlagState("Climb", "climb").SpeedFrom("ClimbSpeed").Speed = 1 / ClipOf("climb").Speed;
    }

    private void AddWalking()
    {
        foreach (var from in _atLeisure) from.ChangeTo(_walk).When("Move").Taking(0.1f);
        _walk.ChangeTo(_idle).Unless("Move").Taking(0.18f);
    }

    private void AddWork()
    {
        foreach (var name in (string[])["Take", "Build", "Dig", "Water", "Hoe", "Damaged"]) AddTriggerState(name, leavesAfter: 0.4f);
        foreach (var name in (string[])["Eat", "Drink"])
            AddTriggerState(name, leavesAfter: 0.4f).Holds<AvatarHands>((hands, on) => hands.ShowMeal(on ? name : null));

        AddTriggerState("Attack", leavesAfter: 0.7f).SpeedFrom("AttackSpeed");
        AddTriggerState("Shoot", leavesAfter: 0.7f).SpeedFrom("AttackSpeed");
    }

    private void AddEmotes()
    {
        foreach (var emotion in Enum.GetValues<EmotionType>())
            if (emotion != EmotionType.None) AddEmote(emotion.ToString());

        AddEmote("Wave");
    }

    // An angler goes on waiting for a bite after it.
    private void AddEmote(string name)
    {
        var emote = AddTriggerState(name, leavesAfter: 0.15f);
        emote.ChangeTo(_fishing).When("Fish").After(0.9f);
    }

    // Movements with a partner, who plays the other half. Walking does not cut them short.
    private void AddSocialMoves()
    {
        string[] names =
        [
            "HighFive", "Hug", "HandshakeGive", "HandshakeTake", "ChestBump", "GiftGive", "GiftTake", "Console",
            "BeConsoled", "Push", "Pushed",
        ];
        foreach (var name in names)
        {
            _plan.Trigger(name);
            var state = Add(name, JsonNamingPolicy.SnakeCaseLower.ConvertName(name))
                .Holds<AvatarPresent>((present, _) => present.PutAway());
            _body.ChangeFromAnyTo(state).When(name).Repeating().Taking(0.12f);
            state.ChangeTo(_idle).Taking(0.15f);
        }
    }

    private void AddDeath()
    {
        _plan.Trigger("Death");
        var death = Add("Death", "death").Holds<PlayerCharacterAnimationCondition>((condition, on) => condition.controlLocked = on);
        _body.ChangeFromAnyTo(death).When("Death");
    }

    /// <summary>Plays for as long as the flag of its name is on.</summary>
    private AnimationState AddFlagState(string name, string clip)
    {
        var state = Add(name, clip);
        foreach (var from in _atLeisure.Append(_walk)) from.ChangeTo(state).When(name);
        state.ChangeTo(_idle).Unless(name).Taking(0.25f);
        return state;
    }

    /// <summary>Plays at the trigger of its name. Whoever walks on cuts it short, once so much of it has been seen.</summary>
    private AnimationState AddTriggerState(string name, float leavesAfter)
    {
        _plan.Trigger(name);
        var state = Add(name, name.ToLowerInvariant());
        _body.ChangeFromAnyTo(state).When(name).Repeating().Taking(0.12f);
        state.ChangeTo(_walk).When("Move").After(leavesAfter);
        state.ChangeTo(_idle).Taking(0.2f);
        return state;
    }

    private AnimationState Add(string name, string clipName)
    {
        var clip = ClipOf(clipName);
        var state = _body.Add(name, clip);
        return clip.Mood is { } mood ? state.Holds<AvatarFace>((face, on) => face.Show(on ? mood : AvatarFace.Usual)) : state;
    }

    private Clip ClipOf(string name) =>
        _clips.FindClip(name) ?? throw new InvalidOperationException($"People have no clip '{name}'; make it in src/Art/People.");
}
