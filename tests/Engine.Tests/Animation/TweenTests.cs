/*
 * Checks that tweens and sequences bring a transform to the right place at the right time. The
 * tests start a tween on the door, or on its object, move time on through the world and compare
 * what they find with numbers worked out by hand. Reading once on the way and once past the end
 * tells a wrong curve from a wrong finish. xUnit makes a new instance for each test and each row
 * of data, so world and door are not shared between them.
 */
using System.Numerics;
using Quorrin.Engine.Animation;

namespace Quorrin.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    private readonly TestWorld _world = new();
    private readonly Transform _door = new SceneObject("door").Transform;

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(Easing.Linear, 0.5f)]
    [InlineData(Easing.QuadraticOut, 0.75f)]
    [InlineData(Easing.CubicIn, 0.125f)]
    [InlineData(Easing.CubicOut, 0.875f)]
    [InlineData(Easing.QuarticInOut, 0.5f)]
    public void Easings_shape_the_way_and_reach_its_end(Easing easing, float half)
    {
        // A way of 1 in 1 second makes X equal to the eased share. At half time QuadraticOut gives
        // 1 - 0.5 * 0.5 = 0.75, and CubicIn 0.5 to the third power = 0.125.
        Tween.MoveLocalX(_door, 1, 1).With(easing);

        _world.Play(0.5f);
        Assert.Equal(half, _door.LocalPosition.X, 0.001f);

        // This goes 0.1 seconds past the end. The end must be met exactly, hence no tolerance.
        _world.Play(0.6f);
        Assert.Equal(1, _door.LocalPosition.X);
    }

    [Theory]
    [InlineData(LoopKind.Restart, 0.5f, 1)]
    [InlineData(LoopKind.BackAndForth, 0.5f, 0)]
    [InlineData(LoopKind.GoOn, 1.5f, 2)]
    public void Loops_restart_return_or_go_on(LoopKind kind, float inSecondWay, float atEnd)
    {
        // After 1.5 of 2 seconds, Restart and BackAndForth both stand at 0.5, one going up and one
        // coming back. Only the end tells them apart.
        Tween.MoveLocalX(_door, 1, 1).With(Easing.Linear).Loop(2, kind);

        _world.Play(1.5f);
        Assert.Equal(inSecondWay, _door.LocalPosition.X, 0.001f);

        _world.Play(1f);
        Assert.Equal(atEnd, _door.LocalPosition.X, 0.001f);
    }

    [Fact]
    public void A_sequence_reads_each_start_when_its_turn_comes()
    {
        var calls = 0;
        // The first move takes 1 second and the wait 0.5, so the call comes at 1.5. At 2.0 the
        // last move is half way from 2 to 3. Had it read its start when it was made, it would
        // stand at 1.5, not 2.5.
        new Sequence().Then(Tween.MoveLocalX(_door, 2, 1)).Wait(0.5f).Call(() => calls++)
            .Then(Tween.MoveLocalX(_door, 3, 1).With(Easing.Linear));

        _world.Play(1.4f);
        Assert.Equal((2, 0), (_door.LocalPosition.X, calls));

        _world.Play(0.6f);
        Assert.Equal((2.5f, 1), (MathF.Round(_door.LocalPosition.X, 3), calls));
    }

    [Fact]
    public void A_looped_sequence_makes_its_calls_in_every_round()
    {
        var calls = 0;
        // Adding 100 and 1 counts both calls in one number: three rounds give 3 * 100 + 3 * 1.
        new Sequence().Call(() => calls += 100).Then(Tween.MoveLocalX(_door, 1, 0.5f)).Call(() => calls++).Loop(3);

        _world.Play(2f);

        Assert.Equal(303, calls);
        Assert.Equal(1, _door.LocalPosition.X);
    }

    [Fact]
    public void Awaiting_code_goes_on_at_once_when_a_tween_is_completed()
    {
        var opened = false;
        var tween = Tween.MoveLocalX(_door, 1, 10);
        async Task Open()
        {
            await tween;
            opened = true;
        }
        _door.Object.Add<Opener>().StartRoutine(Open);
        _world.Play(0.1f);
        Assert.False(opened);

        // No frame is played after this, so the awaiting code must run within this call.
        tween.Complete();

        Assert.True(opened);
        Assert.Equal(1, _door.LocalPosition.X);
    }

    [Fact]
    public void Tweens_pause_wait_and_run_on_their_own_clock()
    {
        // Half speed slows the delay as well: 2 seconds of play are 1 on the tween's clock, and
        // the delay takes 0.5 of it.
        var tween = Tween.MoveLocalX(_door, 1, 1).With(Easing.Linear).Delayed(0.5f).At(0.5f).Pause();
        _world.Play(1f);
        Assert.Equal(0, _door.LocalPosition.X);

        tween.Play();
        _world.Play(2f);
        Assert.Equal(0.5f, _door.LocalPosition.X, 0.001f);

        Time.Scale = 0;
        _world.Play(1f);
        Assert.Equal(0.5f, _door.LocalPosition.X, 0.001f);
    }

    [Fact]
    public void Ending_one_owners_tweens_leaves_the_others_alone()
    {
        var first = _door.Object.Add<Opener>();
        var second = _door.Object.Add<Opener>();
        Tween.MoveLocalX(_door, 1, 1).For(first);
        Tween.MoveLocalY(_door, 1, 1).For(second);
        _world.Play(0.5f);

        Tween.RewindAll(first);
        _world.Play(1f);

        Assert.Equal(new Vector3(0, 1, 0), _door.LocalPosition);
    }

    [Fact]
    public void A_tween_ends_with_what_it_moves()
    {
        var seen = 0;
        Tween.Count(0, 1, 5, _ => seen++, _door.Object);
        _world.Play(0.1f);
        _door.Object.DestroyNow();
        // Read after the destruction, so that a last call made during it would not fail the test.
        var before = seen;

        _world.Play(0.1f);

        Assert.Equal(before, seen);
    }

    [Fact]
    public void A_punch_returns_to_the_size_it_began_with_and_turns_count_full_circles()
    {
        _door.LocalScale = new Vector3(2);
        var most = 0f;
        Tween.PunchScale(_door, Vector3.One, 0.5f, vibrato: 4);
        Tween.Turn(_door, 720 + 90, 1).With(Easing.Linear);

        for (var i = 0; i < 29; i++)
        {
            _world.Frame();
            most = MathF.Max(most, _door.LocalScale.X);
        }
        Assert.True(most > 2.4f);
        // 810 degrees per second for 29 frames of 1/60 second are 391.5, which read as 31.5 after
        // one full circle.
        Assert.Equal(810 * 29 / 60f - 360, _door.LocalEuler.Z, 0.1f);

        _world.Play(0.6f);
        Assert.Equal(new Vector3(2), _door.LocalScale);
        Assert.Equal(90, _door.LocalEuler.Z, 0.01f);
    }

    private sealed class Opener : Component;
}
