using System.Runtime.CompilerServices;

namespace Quorrin.Engine;

/// <summary>
/// What a routine can await. Every wait takes at least one frame and goes on on the main thread, wherever it was started. With a token, a
/// wait that is cancelled throws <see cref="OperationCanceledException"/>.
/// </summary>
public static class Wait
{
    /// <summary>Game time.</summary>
    public static Waiting Seconds(float seconds, CancellationToken token = default) => new(Waits.Kind.Scaled, seconds, null, token);

    /// <summary>Game time in whole milliseconds; fractions are cut.</summary>
    public static Waiting Milliseconds(double milliseconds, CancellationToken token = default) =>
        new(Waits.Kind.Scaled, (long)milliseconds / 1000.0, null, token);

    /// <summary>Time that goes on while the game stands still.</summary>
    public static Waiting UnscaledSeconds(float seconds, CancellationToken token = default) =>
        new(Waits.Kind.Unscaled, seconds, null, token);

    public static Waiting NextFrame(CancellationToken token = default) => new(Waits.Kind.Scaled, 0, null, token);

    /// <summary>When this frame is drawn; comes also when the object was switched off in this frame.</summary>
    public static Waiting EndOfFrame(CancellationToken token = default) => new(Waits.Kind.EndOfFrame, 0, null, token);

    /// <summary>Until a condition holds, tested once a frame.</summary>
    public static Waiting Until(Func<bool> condition, CancellationToken token = default) => new(Waits.Kind.Condition, 0, condition, token);
}

/// <summary>One wait; <c>await</c> it.</summary>
public readonly struct Waiting : ICriticalNotifyCompletion
{
    private readonly Waits.Kind _kind;
    private readonly double _seconds;
    private readonly Func<bool>? _condition;
    private readonly CancellationToken _token;

    internal Waiting(Waits.Kind kind, double seconds, Func<bool>? condition, CancellationToken token)
    {
        _kind = kind;
        _seconds = seconds;
        _condition = condition;
        _token = token;
    }

    public bool IsCompleted => false;
    public Waiting GetAwaiter() => this;
    public void GetResult() => _token.ThrowIfCancellationRequested();
    public void OnCompleted(Action continuation) => UnsafeOnCompleted(continuation);

    public void UnsafeOnCompleted(Action continuation) =>
        Waits.Add(new Waits.Entry(_kind, _seconds, _condition, continuation, _token, SynchronizationContext.Current as Routine.Context));
}

/// <summary>Everybody who waits for a moment of the game.</summary>
internal static class Waits
{
    private static readonly List<Entry> s_waiting = [];
    private static readonly List<Entry> s_endOfFrame = [];
    private static readonly List<Entry> s_due = [];
    private static readonly List<Entry> s_fromOutside = [];

    static Waits() => Statics.OnSceneEnd(static () => s_waiting.RemoveAll(HasEnded));

    public enum Kind { Scaled, Unscaled, Condition, EndOfFrame }

    public record struct Entry(
        Kind Kind, double Seconds, Func<bool>? Condition, Action Continue, CancellationToken Token, Routine.Context? Context);

    public static void Add(Entry entry)
    {
        if (!MainThread.IsCurrent)
        {
            lock (s_fromOutside) s_fromOutside.Add(entry);
            return;
        }

        if (entry.Kind == Kind.Scaled) entry.Seconds += Time.Now;
        if (entry.Kind == Kind.Unscaled) entry.Seconds += Time.UnscaledNow;
        (entry.Kind == Kind.EndOfFrame ? s_endOfFrame : s_waiting).Add(entry);
    }

    public static void RunDue()
    {
        TakeThoseFromOutside();
        var kept = 0;
        for (var i = 0; i < s_waiting.Count; i++)
        {
            if (IsDue(s_waiting[i])) s_due.Add(s_waiting[i]);
            else s_waiting[kept++] = s_waiting[i];
        }

        s_waiting.RemoveRange(kept, s_waiting.Count - kept);
        RunAll();
    }

    public static void RunEndOfFrame()
    {
        s_due.AddRange(s_endOfFrame);
        s_endOfFrame.Clear();
        RunAll();
    }

    public static void Clear()
    {
        s_waiting.Clear();
        s_endOfFrame.Clear();
        lock (s_fromOutside) s_fromOutside.Clear();
    }

    private static bool HasEnded(Entry entry) => entry.Context is { HasEnded: true } or { Owner.IsDestroyed: true };

    private static bool IsDue(in Entry entry)
    {
        if (entry.Context is { HasEnded: true } || entry.Token.IsCancellationRequested) return true;
        try
        {
            return entry.Kind switch
            {
                // Half a microsecond forgives that sums of frame times are never quite round.
                Kind.Scaled => Time.Now >= entry.Seconds - 5e-7,
                Kind.Unscaled => Time.UnscaledNow >= entry.Seconds - 5e-7,
                _ => entry.Condition!(),
            };
        }
        catch (Exception error)
        {
            Log.Exception(error, entry.Context?.Owner);
            entry.Context?.Stop();
            return true;
        }
    }

    private static void RunAll()
    {
        for (var i = 0; i < s_due.Count; i++) Routine.Continue(s_due[i].Context, s_due[i].Continue);
        s_due.Clear();
    }

    private static void TakeThoseFromOutside()
    {
        lock (s_fromOutside)
        {
            foreach (var entry in s_fromOutside) Add(entry);
            s_fromOutside.Clear();
        }
    }
}
