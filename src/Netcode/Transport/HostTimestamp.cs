/*
 * Holds a moment as a raw stopwatch count, which setting the system clock does not disturb.
 * Subtracting two moments gives a HostTimespan, and adding a span to a moment gives another
 * moment. The stopwatch knows no date, so conversions read the wall clock and the stopwatch one
 * after the other and carry the distance from now across. The same moment may thus turn into
 * slightly different dates on two calls, and into a very different one after the wall clock was
 * set.
 */
using System.Diagnostics;

namespace Corvane.Netcode.Transport;

/// <summary>A moment on the stopwatch of this process; other processes count from another start.</summary>
public readonly struct HostTimestamp(long ticks) : IEquatable<HostTimestamp>, IComparable<HostTimestamp>, IComparable, IFormattable
{
    /// <summary>
    /// The default value, where the stopwatch count is zero.
    /// </summary>
    public static readonly HostTimestamp Start;

    // The difference of any two moments between these fits into a span.
    public static readonly HostTimestamp MinValue = new(-(1L << 62));
    /// <summary>
    /// MaxValue - MinValue is (2^62 - 1) + 2^62 = 2^63 - 1, exactly the largest long.
    /// </summary>
    public static readonly HostTimestamp MaxValue = new((1L << 62) - 1);

    public readonly long Ticks = ticks;

    public static HostTimestamp Now => new(Stopwatch.GetTimestamp());
    public static HostTimestamp Create() => Now;

    /// <summary>
    /// Measured anew at each reading; negative for a moment still to come.
    /// </summary>
    public HostTimespan Elapsed => Now - this;
    public HostTimespan GetElapsed() => Elapsed;

    public static HostTimestamp FromStopwatchTicks(long ticks) => new(ticks);
    public long GetStopwatchTicks() => Ticks;

    /// <inheritdoc cref="HostTimespan.FromTicks"/>
    public static HostTimestamp FromTicks(long ticks, long frequency) => new(HostTimespan.Convert(ticks, frequency, Stopwatch.Frequency));

    /// <inheritdoc cref="HostTimespan.GetTicks"/>
    public long GetTicks(long frequency) => HostTimespan.Convert(Ticks, Stopwatch.Frequency, frequency);

    /// <summary>Places a moment of the wall clock on the stopwatch. It has to be given in UTC.</summary>
    public static HostTimestamp FromDateTimeOffset(DateTimeOffset time)
    {
        // A time 5 seconds ahead of the wall clock lands 5 seconds after now. Ticks leaves out the
        // offset of the given time, so noon at +02:00 would land two hours late.
        var wall = DateTime.UtcNow.Ticks;
        var now = Now;
        return now + HostTimespan.FromTimeSpan(new TimeSpan(time.Ticks - wall));
    }

    /// <summary>The moment on the wall clock, held within what a date can say.</summary>
    public DateTimeOffset ToDateTimeOffset(TimeSpan offset)
    {
        var wall = DateTime.UtcNow.Ticks;
        var now = Now;
        // The 128-bit sum cannot wrap around, so a far-off moment meets the bounds below with its
        // right sign.
        var ticks = (Int128)wall + (this - now).GetTicks(TimeSpan.TicksPerSecond);
        if (ticks <= DateTime.MinValue.Ticks) return DateTimeOffset.MinValue;
        if (ticks >= DateTime.MaxValue.Ticks) return DateTimeOffset.MaxValue;
        return new DateTimeOffset((long)ticks, offset);
    }

    /// <summary>
    /// Sums are not held within MinValue and MaxValue; the promise about differences covers only
    /// moments between those.
    /// </summary>
    public static HostTimestamp operator +(HostTimestamp time, HostTimespan span) => new(time.Ticks + span.Ticks);
    public static HostTimestamp operator +(HostTimespan span, HostTimestamp time) => time + span;
    public static HostTimestamp operator -(HostTimestamp time, HostTimespan span) => new(time.Ticks - span.Ticks);
    /// <summary>
    /// Positive when a is the later one: 130 - 100 gives 30 ticks.
    /// </summary>
    public static HostTimespan operator -(HostTimestamp a, HostTimestamp b) => new(a.Ticks - b.Ticks);
    public static bool operator ==(HostTimestamp a, HostTimestamp b) => a.Ticks == b.Ticks;
    public static bool operator !=(HostTimestamp a, HostTimestamp b) => a.Ticks != b.Ticks;
    public static bool operator <(HostTimestamp a, HostTimestamp b) => a.Ticks < b.Ticks;
    public static bool operator >(HostTimestamp a, HostTimestamp b) => a.Ticks > b.Ticks;
    public static bool operator <=(HostTimestamp a, HostTimestamp b) => a.Ticks <= b.Ticks;
    public static bool operator >=(HostTimestamp a, HostTimestamp b) => a.Ticks >= b.Ticks;

    public bool Equals(HostTimestamp other) => Ticks == other.Ticks;
    public override bool Equals(object? other) => other is HostTimestamp time && Equals(time);
    public int CompareTo(HostTimestamp other) => Ticks.CompareTo(other.Ticks);
    public int CompareTo(object? other) => other is HostTimestamp time ? CompareTo(time) : 1;
    public override int GetHashCode() => Ticks.GetHashCode();
    public override string ToString() => ToString(null, null);

    /// <summary>
    /// Reads the moment as UTC and shows it in the local time zone, with the format strings of
    /// DateTime.
    /// </summary>
    public string ToString(string? format, IFormatProvider? provider) =>
        ToDateTimeOffset(TimeSpan.Zero).LocalDateTime.ToString(format, provider);
}
