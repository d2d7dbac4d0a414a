/*
 * Pins how the spans and moments of the host convert to seconds, days, other tick rates and dates
 * of the wall clock.
 */
using System.Diagnostics;
using Corvane.Netcode.Transport;

namespace Quorrin.Netcode.Tests;

public class TimeTests
{
    [Fact]
    public void Spans_convert_with_the_real_frequency_of_the_clock()
    {
        Assert.Equal(Stopwatch.Frequency / 2, HostTimespan.FromSeconds(0.5).Ticks);
        Assert.Equal(1500, HostTimespan.FromSeconds(1.5).GetTicks(1000));
        // The fraction is cut toward zero: -1.5 gives -1, not -2.
        Assert.Equal(-1, HostTimespan.FromMilliseconds(-1.5).GetTicks(1000));
        Assert.Equal(-1.0, HostTimespan.FromDays(-1).Days);
        Assert.Equal("00:00:01.5000000", HostTimespan.FromSeconds(1.5).ToString());
        // This number needs 61 bits and a double holds 53, so a detour through floating point
        // would lose the final 1.
        Assert.Equal((1L << 60) + 1, HostTimespan.FromTicks((1L << 60) + 1, Stopwatch.Frequency).Ticks);
    }

    [Fact]
    public void Moments_keep_their_place_on_the_wall_clock()
    {
        var launch = DateTimeOffset.UtcNow.AddHours(-3);
        var there = HostTimestamp.FromDateTimeOffset(launch);
        Assert.InRange(there.Elapsed.Hours, 2.999, 3.001);
        Assert.InRange((there.ToDateTimeOffset(TimeSpan.Zero) - launch).TotalMilliseconds, -100, 100);
        Assert.True((HostTimestamp.Now - HostTimestamp.MinValue).Days > 365);
    }
}
