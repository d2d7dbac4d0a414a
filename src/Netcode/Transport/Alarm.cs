using System.Diagnostics;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Calls back at a time that may be set anew as often as one likes. All alarms of the process share one thread,
/// so that neither messages nor connections need timers of their own. Times are ticks of the stopwatch.
/// </summary>
internal sealed class Alarm(Func<long, long> ring)
{
    public const long Never = long.MaxValue;

    // Waking the thread takes longer than sending a message, and whoever sets an alarm would wait for it. So while alarms are set, the
    // thread looks by itself: often enough for all that lie a little ahead, such as the end of a batch that a flush is about to send.
    private const int LookMilliseconds = 10;
    private const int KeepLookingMilliseconds = 100;

    private const int LongestSleep = 60000;

    private static readonly PriorityQueue<Alarm, long> s_queue = new();
    private static readonly long s_ticksPerMillisecond = Stopwatch.Frequency / 1000;
    private static bool s_isRunning;
    private static long s_sleepsUntil;
    private static long s_lastSet;

    // Gets the current time and answers when to ring next.
    private volatile Func<long, long>? _ring = ring;
    private long _time = Never;

    public static long Now => Stopwatch.GetTimestamp();

    public static long Milliseconds(int count) => count * s_ticksPerMillisecond;

    /// <summary>
    /// Rings at that time at the latest. What the alarm will look at has to be written before with a full fence, such as the end of a
    /// lock: an alarm that is about to ring might else miss it and still look set from here.
    /// </summary>
    public void SetBy(long time)
    {
        if (Volatile.Read(ref _time) <= time) return;

        lock (s_queue)
        {
            if (_time <= time) return;

            _time = time;
            s_lastSet = Now;
            s_queue.Enqueue(this, time);
            if (!s_isRunning) Start();
            else if (time < s_sleepsUntil) Monitor.Pulse(s_queue);
        }
    }

    /// <summary>It never rings again. The queue keeps the alarm until its time, which may be a minute away, but not its owner.</summary>
    public void Stop() => _ring = null;

    private static void Start()
    {
        s_isRunning = true;
        new Thread(Run) { IsBackground = true, Name = "Netcode alarms" }.Start();
    }

    private static void Run()
    {
        while (true)
        {
            var alarm = WaitForNext();
            Interlocked.MemoryBarrier();   // the other half of the fence in SetBy
            var now = Now;
            var next = alarm._ring?.Invoke(now) ?? Never;
            alarm.SetBy(Math.Max(next, now));   // one that stayed in the past would always be first
        }
    }

    private static Alarm WaitForNext()
    {
        lock (s_queue)
        {
            while (true)
            {
                var now = Now;
                if (!s_queue.TryPeek(out var alarm, out var time)) time = Never;
                if (time > now) Sleep(now, time);
                else if (TryTake(alarm!, time)) return alarm!;
            }
        }
    }

    /// <summary>False for a time that was replaced by an earlier one.</summary>
    private static bool TryTake(Alarm alarm, long time)
    {
        s_queue.Dequeue();
        if (alarm._time != time) return false;

        alarm._time = Never;
        return true;
    }

    private static void Sleep(long now, long until)
    {
        if (now - s_lastSet < Milliseconds(KeepLookingMilliseconds)) until = Math.Min(until, now + Milliseconds(LookMilliseconds));

        s_sleepsUntil = until;
        Monitor.Wait(s_queue, (int)Math.Min((until - now) / s_ticksPerMillisecond + 1, LongestSleep));
        s_sleepsUntil = 0;
    }
}
