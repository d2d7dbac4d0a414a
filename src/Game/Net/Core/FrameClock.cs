using Corvane.Netcode.Transport;
using Quorrin.Engine;

namespace Corvane.Scene.Core;

/// <summary>
/// When this frame began. Hooks run at a slightly different moment in every frame; movement that is measured or shown by the plain clock
/// would jitter.
/// </summary>
internal static class FrameClock
{
    private const double LongestLag = 0.05;
    private const double FollowSeconds = 0.0001;

    private static long s_frame = -1;
    private static double s_start;

    /// <summary>The same for all who ask in one frame. On the main thread.</summary>
    public static HostTimestamp Now
    {
        get
        {
            Follow();
            return HostTimestamp.Start + HostTimespan.FromSeconds(s_start + Time.UnscaledNow);
        }
    }

    // Hooks run after the beginning of a frame and never before it, so the earliest estimate is the best.
    private static void Follow()
    {
        if (s_frame == Time.FrameCount) return;

        s_frame = Time.FrameCount;
        var start = (Host.Now - HostTimestamp.Start).Seconds - Time.UnscaledNow;
        s_start = start - s_start is >= 0 and < LongestLag ? Math.Min(start, s_start + FollowSeconds) : start;
    }
}
