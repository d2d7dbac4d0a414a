/*
 * Plays small animation plans in a test world and reads the result from one number, the X of the
 * object 'Hand'. Each clip made by Hold keeps its bones at a fixed X, so the number tells which
 * state plays, and a value in between shows a blend. The constructor prepares a plan with idle,
 * walk, jump and craft; two tests replace it with their own. Time passes only when a test calls
 * Frame or Play on the world, or Move on the animator.
 */
using System.Numerics;
using Quorrin.Engine.Animation;

namespace Quorrin.Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    private readonly TestWorld _world = new();
    private readonly Animator _animator;
    private readonly SceneObject _hand;
    private readonly AnimationPlan _plan;

    /// <summary>
    /// Lets the tests see from outside whether Jump is playing, since that state sets and clears
    /// IsLocked.
    /// </summary>
    private sealed class Walker : Component
    {
        public bool IsLocked;
    }

    /// <summary>A figure whose hand tells which state plays: at rest x is 0, walking ahead 1, to the side 2, jumping 5, waving 9.</summary>
    public AnimatorTests()
    {
        _plan = new AnimationPlan().Flag("Move").Flag("Craft").Number("MoveX").Number("MoveZ", 1).Number("Pace", 1).Trigger("Jump");
        var body = _plan.AddLayer("Body");
        var idle = body.Add("Idle", Hold(0, loops: true));
        // Three points span the blend: standing gives 0, ahead 1 and sideways 2.
        var walk = body.Add("Walk",
            new WalkBlend("MoveX", "MoveZ").Add(0, 0, Hold(0, true)).Add(0, 1, Hold(1, true)).Add(1, 0, Hold(2, true))).SpeedFrom("Pace");
        var jump = body.Add("Jump", Hold(5)).Holds<Walker>((walker, on) => walker.IsLocked = on);
        var craft = body.Add("Craft", Hold(7));
        idle.ChangeTo(walk).When("Move");
        walk.ChangeTo(idle).Unless("Move");
        idle.ChangeTo(craft).When("Craft");
        // Craft may leave only when its flag is off and its clip has played through once.
        craft.ChangeTo(idle).Unless("Craft").After(1);
        body.ChangeFromAnyTo(jump).When("Jump");
        // Has no condition of its own: Jump still plays after half a second and has given way to
        // Idle a second later.
        jump.ChangeTo(idle);

        _animator = _world.Add<Animator>();
        _animator.Object.Add<Walker>();
        // The clips know this object only by its name, which must match the default bone in Hold.
        _hand = new SceneObject("Hand", _animator.Object);
        _animator.Plan = _plan;
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Flags_lead_into_a_state_and_out_again_without_a_jump()
    {
        _animator.Set("Move", true);
        _world.Frame();
        // The change has begun but is not over after 0.05 seconds, so the hand has to be between
        // both states.
        _world.Frame(0.05f);
        Assert.InRange(Hand, 0.01f, 0.99f);
        Assert.True(_animator.IsChanging(0));

        _world.Play(0.3f);
        Assert.Equal(1, Hand, 0.001f);

        _animator.Set("Move", false);
        _world.Play(0.3f);
        Assert.Equal(0, Hand, 0.001f);
    }

    /// <summary>
    /// Halfway ahead gives 0.5. The diagonal takes half of each direction, 0.5 * 1 + 0.5 * 2 = 1.5.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(1, 0, 2)]
    [InlineData(0, 0, 0)]
    [InlineData(0, 0.5f, 0.5f)]
    [InlineData(0.7071f, 0.7071f, 1.5f)]
    public void Walking_blends_by_direction(float x, float z, float hand)
    {
        _animator.Set("MoveX", x);
        _animator.Set("MoveZ", z);
        _animator.Play("Walk");
        // Without the flag, Walk would change back to Idle while the test is playing.
        _animator.Set("Move", true);
        _world.Play(0.3f);

        Assert.Equal(hand, Hand, 0.001f);
    }

    [Fact]
    public void A_trigger_waits_for_its_figure_and_works_once()
    {
        _animator.Object.SetActive(false);
        _animator.SetTrigger("Jump");
        _world.Play(0.1f);
        // An inactive figure does not use up the trigger; it is still set when the figure returns.
        Assert.True(_animator.IsSet("Jump"));

        _animator.Object.SetActive(true);
        _world.Play(0.5f);
        Assert.Equal(5, Hand, 0.001f);
        Assert.False(_animator.IsSet("Jump"));
        Assert.True(_animator.Get<Walker>()!.IsLocked);

        // A trigger that was still set would start the jump anew, and the hand would not come back
        // to 0.
        _world.Play(1f);
        Assert.Equal(0, Hand, 0.001f);
        Assert.False(_animator.Get<Walker>()!.IsLocked);
    }

    [Fact]
    public void A_trigger_on_a_flag_plays_its_state_once()
    {
        // Entering Craft clears the flag, which already allows the way back. The state still plays
        // to its end because of After(1), so the hand is at 7 after half a second.
        _animator.SetTrigger("Craft");
        _world.Play(0.5f);
        Assert.Equal(7, Hand, 0.001f);

        _world.Play(1f);
        Assert.Equal(0, Hand, 0.001f);
        Assert.False(_animator.IsSet("Craft"));
    }

    [Fact]
    public void Play_starts_a_finished_state_again_and_leaves_a_running_one_alone()
    {
        Assert.True(_animator.Play("Jump", time: 0.5f));
        _world.Play(0.2f);
        // Play fades over from Idle, so Jump is still the next state and not the current one: 0.5
        // + 0.2 = 0.7.
        Assert.Equal(0.7f, _animator.GetNextState(0).Time, 0.01f);

        _animator.Play(NameHash.Of("Jump"));
        _world.Frame();
        // Had the second call started Jump again, its time would be back near 0.
        Assert.True(_animator.GetNextState(0).Time > 0.7f);

        Assert.False(_animator.Play("Fly"));
    }

    [Fact]
    public void Off_the_pose_freezes_and_rebinding_returns_to_the_beginning()
    {
        _animator.Play("Craft", time: 0);
        _world.Play(0.3f);
        _animator.Enabled = false;
        // Two seconds would be enough for Craft to end and go back to Idle, if the animator still
        // ran.
        _world.Play(2f);
        Assert.Equal(7, Hand, 0.001f);

        _animator.Rebind();
        // Compared without a frame in between: Rebind itself has to put the hand back.
        Assert.Equal(0, Hand);
        Assert.Equal(NameHash.Of("Idle"), _animator.GetState(0).Hash);
    }

    [Fact]
    public void Marks_come_once_in_every_round()
    {
        var steps = 0;
        var clip = new Clip { Seconds = 0.5f, Loops = true, Marks = [new(0, "left"), new(0.25f, "right")], Tracks = [] };
        var plan = new AnimationPlan();
        plan.AddLayer("Body").Add("Walk", clip);
        _animator.Plan = plan;
        // Counts both marks in one number: lefts in the ones, rights in the hundreds.
        _animator.Marked.Add(_animator, name => steps += name == "left" ? 1 : 100);

        // In 1.99 seconds, rounds begin at 0, 0.5, 1 and 1.5, which makes four lefts and four
        // rights, 4 + 400 = 404. At 2 seconds a fifth left would be due.
        _world.Play(1.99f);

        Assert.Equal(404, steps);
    }

    [Fact]
    public void An_upper_layer_covers_only_its_bones_and_only_while_it_plays()
    {
        var plan = new AnimationPlan().Flag("Wave");
        plan.AddLayer("Body").Add("Stand", Hold(3, true, "Foot", "Hand"));
        var arms = plan.AddLayer("Arms", "Hand");
        // A state without a clip, which lets the layer below show through.
        var nothing = arms.Add("Nothing");
        // The clip moves the foot as well, but the layer is limited to 'Hand'. The foot staying at
        // 3 below proves that limit.
        var wave = arms.Add("Wave", Hold(9, true, "Foot", "Hand"));
        nothing.ChangeTo(wave).When("Wave");
        wave.ChangeTo(nothing).Unless("Wave");
        var foot = new SceneObject("Foot", _animator.Object);
        _animator.Plan = plan;

        _world.Play(0.2f);
        Assert.Equal((3, 3), (Hand, foot.Transform.LocalPosition.X));

        _animator.Set("Wave", true);
        _world.Play(0.3f);
        Assert.Equal((9, 3), (Hand, foot.Transform.LocalPosition.X));

        _animator.Set("Wave", false);
        _world.Play(0.3f);
        Assert.Equal(3, Hand, 0.001f);
    }

    [Fact]
    public void A_steady_crowd_makes_no_garbage()
    {
        _animator.Play("Walk");
        _animator.Set("Move", true);
        // Lets the change into Walk finish first, so that only steady playing is measured.
        _world.Play(1f);

        Assert.Equal(0, TestWorld.MeasureGarbage(() =>
        {
            // A hundred steps of 0.01 make one second, a whole round of the walking clips.
            for (var i = 0; i < 100; i++) _animator.Move(0.01f);
        }));
    }

    private float Hand => _hand.Transform.LocalPosition.X;

    /// <summary>
    /// A single key at time 0 keeps X the same for the whole second. Without named bones, only
    /// 'Hand' is moved.
    /// </summary>
    private static Clip Hold(float x, bool loops = false, params string[] bones) => new()
    {
        Seconds = 1f,
        Loops = loops,
        Tracks =
        [
            .. (bones.Length == 0 ? ["Hand"] : bones).Select(bone =>
                new BoneTrack { Bone = bone, PositionTimes = new KeyTimes([0f]), Positions = [new Vector3(x, 0, 0)] }),
        ],
    };
}
