using System.Diagnostics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// The part of each frame that putting up the island may take. Routines share it: <c>while (budget.IsSpent) await Wait.NextFrame();</c>
/// </summary>
public sealed class FrameBudget
{
    private const double DefaultSeconds = 0.0015;
    private const double ArrivalSeconds = 0.08;

    // Frames that are slow anyway give a share, or a slow machine would take minutes.
    private const double SlowFrameSeconds = 0.034;
    private const double ShareOfSlowFrame = 0.25;

    private long _frame = -1;
    private long _reservedFrame = -1;
    private long _began;

    /// <summary>Until then, in unscaled time, the player has only just arrived: having the island counts more than even frames.</summary>
    public double HurryUntil { get; set; }

    /// <summary>Whether a routine has worked in this frame.</summary>
    public bool IsInUse => _frame == Time.FrameCount;

    public bool IsSpent
    {
        get
        {
            if (_reservedFrame == Time.FrameCount) return true;

            if (_frame != Time.FrameCount)
            {
                _frame = Time.FrameCount;
                _began = Stopwatch.GetTimestamp();
            }
            return Stopwatch.GetElapsedTime(_began).TotalSeconds > Seconds;
        }
    }

    /// <summary>Keeps the routines out of the next frame, for a job that cannot be split.</summary>
    public void ReserveNextFrame() => _reservedFrame = Time.FrameCount + 1;

    private double Seconds => Time.UnscaledNow < HurryUntil ? ArrivalSeconds
        : Time.UnscaledDelta > SlowFrameSeconds ? Math.Min(Time.UnscaledDelta * ShareOfSlowFrame, ArrivalSeconds)
        : DefaultSeconds;
}
