/*
 * Checks the life of routines: when they start, how they end, who hears of their errors and which
 * clock their waits follow. StartRoutine and Delay bind the work to an owner, and it stops when
 * that owner is destroyed, while Routine.Start has no owner and ends with its world. Waits move on
 * as the test plays its world, so the order of Play, Stop and Destroy decides what is seen.
 */
namespace Quorrin.Engine.Tests;

public class RoutineTests
{
    private sealed class Owner : Script;

    [Fact]
    public void A_routine_runs_to_its_first_wait_at_once_and_ends_silently_with_its_owner()
    {
        using var world = new TestWorld();
        var owner = world.Add<Owner>();
        var started = false;
        var ticks = 0;
        owner.StartRoutine(async () =>
        {
            started = true;
            while (true)
            {
                await Wait.Seconds(0.5f);
                ticks++;
            }
        });
        Assert.True(started);

        owner.Object.SetActive(false);
        // Switching the owner off does not stop the routine: waits of 0.5 seconds end three times
        // within 1.6 seconds. After Destroy, two more seconds would have room for further ticks,
        // but none may come.
        world.Play(1.6f);
        Assert.Equal(3, ticks);

        owner.Object.Destroy();
        world.Play(2);
        Assert.Equal(3, ticks);
    }

    [Fact]
    public void Whoever_awaits_a_routine_can_tell_its_error_from_its_end()
    {
        using var world = new TestWorld();
        var owner = world.Add<Owner>();
        var heard = "";
        // Turns the way a routine ends into a word: a normal return gives "done", Stop arrives as
        // OperationCanceledException, and an error keeps its own type.
        async Task Listen(Routine routine)
        {
            try
            {
                await routine;
                heard += "done ";
            }
            catch (OperationCanceledException)
            {
                heard += "stopped ";
            }
            catch (FormatException)
            {
                heard += "failed ";
            }
        }

        var stopped = owner.StartRoutine(async () => await Wait.Seconds(9));
        owner.StartRoutine(() => Listen(owner.StartRoutine(async () => await Wait.NextFrame())));
        owner.StartRoutine(() => Listen(owner.StartRoutine(async () =>
        {
            await Wait.Seconds(0.1f);
            throw new FormatException();
        })));
        owner.StartRoutine(() => Listen(stopped));
        world.Play(0.2f);
        stopped.Stop();
        world.Play(0.1f);
        // The words come in order of time: the wait for a frame ends first, the error follows
        // after 0.1 seconds, and Stop is called after 0.2. The stopped routine would have waited 9
        // seconds, so nothing else can have ended it.
        Assert.Equal("done failed stopped ", heard);
    }

    [Fact]
    public void An_error_that_nobody_awaits_is_logged()
    {
        using var world = new TestWorld();
        world.ExpectError("the bridge fell");
        world.Add<Owner>().StartRoutine(async () =>
        {
            await Wait.NextFrame();
            throw new InvalidOperationException("the bridge fell");
        });
        world.Play(0.1f);
    }

    [Fact]
    public void A_repeated_call_comes_again_after_one_that_failed()
    {
        using var world = new TestWorld();
        world.ExpectError("the bell cracked");
        var rings = 0;
        world.Add<Owner>().Repeat(1, 0.5f, () =>
        {
            // The ring is counted before it throws. Calls fall due at 1, 1.5 and 2 seconds, so
            // three fit into 2.1 even though the first fails.
            if (++rings == 1) throw new InvalidOperationException("the bell cracked");
        });
        world.Play(2.1f);
        Assert.Equal(3, rings);
    }

    [Fact]
    public void Work_of_other_threads_comes_back_to_the_main_thread_and_not_to_the_dead()
    {
        using var world = new TestWorld();
        var alive = world.Add<Owner>();
        var dead = world.Add<Owner>();
        var onMain = false;
        var ofDead = false;
        var door = new TaskCompletionSource();
        alive.StartRoutine(async () =>
        {
            // The awaited task ends on a thread of the pool, but the line after it must run on the
            // main thread.
            await Task.Run(() => door.Task);
            onMain = MainThread.IsCurrent;
        });
        dead.StartRoutine(async () =>
        {
            await door.Task;
            ofDead = true;
        });
        // The owner is gone, and a frame has passed, before the door opens. Its routine is still
        // waiting then and must not go on.
        dead.Object.Destroy();
        world.Frame();
        door.SetResult();
        world.PlayUntil(() => onMain, "the answer on the main thread");
        Assert.False(ofDead);
    }

    [Fact]
    public void Replies_to_a_game_that_has_ended_are_not_heard_by_the_next()
    {
        var reply = new TaskCompletionSource();
        var isHeard = false;
        // Leaving this block ends the first world while the routine still waits. The reply arrives
        // when the second world is running and must not wake it there.
        using (new TestWorld())
        {
            Routine.Start(async () =>
            {
                await reply.Task;
                isHeard = true;
            });
        }

        using var world = new TestWorld();
        reply.SetResult();
        world.Play(0.1f);
        Assert.False(isHeard);
    }

    [Fact]
    public void Game_time_stands_still_at_scale_0_and_other_waits_go_on()
    {
        using var world = new TestWorld();
        var owner = world.Add<Owner>();
        var scaled = false;
        var unscaled = false;
        owner.Delay(0.1f, () => scaled = true);
        owner.StartRoutine(async () =>
        {
            await Wait.UnscaledSeconds(0.1f);
            unscaled = true;
        });
        Time.Scale = 0;
        // One second is ten times either wait, but at scale 0 no game time passes, so Delay has
        // not moved on. Once the scale is 1 again, 0.2 seconds are enough for it.
        world.Play(1);
        Assert.True(unscaled);
        Assert.False(scaled);
        Time.Scale = 1;
        world.Play(0.2f);
        Assert.True(scaled);
    }
}
