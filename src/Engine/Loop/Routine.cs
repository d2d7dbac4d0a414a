using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Quorrin.Engine;

/// <summary>
/// A running async method that belongs to a component. Whatever it awaits, it goes on on the main thread after the frame hooks, and not at
/// all once it was stopped or its component has gone. Who awaits a routine gets its error, or a cancellation when it was stopped.
/// </summary>
public sealed class Routine
{
    private static readonly ConcurrentQueue<(Context? Context, SendOrPostCallback Call, object? State)> s_answers = new();

    // A reply may come in when the game that asked for it has ended, as in tests.
    private static volatile int s_game;

    private readonly Context _context;
    private TaskCompletionSource? _end;
    private Task _task = Task.CompletedTask;

    private Routine(Component? owner) => _context = new Context(this, owner);

    public bool IsRunning => !_context.HasEnded;

    /// <summary>Starts one that belongs to nobody and lasts until it is done.</summary>
    public static Routine Start(Func<Task> body) => Start(null, body);

    public TaskAwaiter GetAwaiter() => AsTask().GetAwaiter();

    public Task AsTask()
    {
        if (_end != null) return _end.Task;
        if (_task.IsCompleted) return _task;
        if (_context.HasEnded) return Task.FromCanceled(new CancellationToken(true));

        _end = new TaskCompletionSource();
        return _end.Task;
    }

    /// <summary>What follows the present wait never runs.</summary>
    public void Stop()
    {
        if (_context.HasEnded) return;

        Leave();
        _end?.TrySetCanceled();
    }

    internal static Routine Start(Component? owner, Func<Task> body)
    {
        var routine = new Routine(owner);
        if (owner is not null) (owner.Routines ??= []).Add(routine);

        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(routine._context);
        try
        {
            routine._task = body();
        }
        catch (Exception error)
        {
            routine._task = Task.FromException(error);
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }

        if (routine._task.IsCompleted) routine.Finish();
        else
            routine._task.ContinueWith(
                static (_, state) => ((Routine)state!).Finish(), routine, TaskContinuationOptions.ExecuteSynchronously);
        return routine;
    }

    internal static void Continue(Context? context, Action continuation) =>
        Continue(context, static state => ((Action)state!)(), continuation);

    /// <summary>Runs what was awaited and has come in: replies, results of files, ends of other routines.</summary>
    internal static void RunAnswers()
    {
        for (var count = s_answers.Count; count > 0 && s_answers.TryDequeue(out var answer); count--)
            Continue(answer.Context, answer.Call, answer.State);
    }

    internal static void Clear()
    {
        s_answers.Clear();
        s_game++;
    }

    private static void Continue(Context? context, SendOrPostCallback call, object? state)
    {
        if (context is { HasEnded: true }) return;

        var before = SynchronizationContext.Current;
        if (context != null) SynchronizationContext.SetSynchronizationContext(context);
        try
        {
            call(state);
        }
        catch (Exception error)
        {
            Log.Exception(error, context?.Owner);
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    private void Finish()
    {
        if (_context.HasEnded) return;

        Leave();
        if (_end != null) _end.TrySetFromTask(_task);
        else if (_task.IsFaulted) Log.Exception(_task.Exception!.InnerException!, _context.Owner);
    }

    private void Leave()
    {
        _context.HasEnded = true;
        if (_context.Owner is { Routines: { } routines }) routines.Remove(this);
    }

    /// <summary>Brings everything that a routine awaits back to the main thread, and drops it when the routine has ended.</summary>
    internal sealed class Context(Routine? routine, Component? owner) : SynchronizationContext
    {
        private readonly int _game = s_game;
        private volatile bool _hasEnded;

        public bool HasEnded
        {
            get => _hasEnded || _game != s_game;
            set => _hasEnded = value;
        }

        public Component? Owner => owner;

        public void Stop() => routine?.Stop();

        public override void Post(SendOrPostCallback call, object? state) => s_answers.Enqueue((this, call, state));

        public override SynchronizationContext CreateCopy() => this;
    }
}
