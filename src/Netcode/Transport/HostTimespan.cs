/*
 * Wraps a signed count of stopwatch ticks, so that adding and comparing spans is plain integer
 * work without rounding. How many ticks make a second depends on the system, so other units are
 * reached through Stopwatch.Frequency. Those conversions calculate in double, and the way back to
 * ticks cuts off the fraction. Text is made by way of TimeSpan.
 */
using System.Diagnostics;

namespace Corvane.Netcode.Transport;

/// <summary>A length of time in ticks of the stopwatch; it may be negative.</summary>
public readonly struct HostTimespan(long ticks) : IEquatable<HostTimespan>, IComparable<HostTimespan>, IComparable, IFormattable
{
    public static readonly HostTimespan Zero;

    public readonly long Ticks = ticks;

    /// <summary>
    /// A double, so that dividing by it keeps the fraction: 5 ticks at 10 a second are 0.5 seconds,
    /// where whole numbers would give 0.
    /// </summary>
    private static double Frequency => Stopwatch.Frequency;

    public double Days => Ticks / (Frequency * 86400);
    public double Hours => Ticks / (Frequency * 3600);
    public double Minutes => Ticks / (Frequency * 60);
    public double Seconds => Ticks / Frequency;
    /// <summary>
    /// At 10,000,000 ticks a second, 25,000 ticks give 2.5.
    /// </summary>
    public double Milliseconds => Ticks * 1000.0 / Frequency;

    /// <summary>
    /// The cast in these methods cuts toward zero: 1.9 ticks become 1, and -1.9 become -1.
    /// </summary>
    public static HostTimespan FromDays(double value) => new((long)(Frequency * value * 86400));
    public static HostTimespan FromHours(double value) => new((long)(Frequency * value * 3600));
    public static HostTimespan FromMinutes(double value) => new((long)(Frequency * value * 60));
    public static HostTimespan FromSeconds(double value) => new((long)(Frequency * value));
    public static HostTimespan FromMilliseconds(double value) => new((long)(Frequency / 1000 * value));
    /// <summary>
    /// A TimeSpan has 10,000,000 ticks a second. On a stopwatch with 1,000,000,000, one of them
    /// becomes 100.
    /// </summary>
    public static HostTimespan FromTimeSpan(TimeSpan span) => FromTicks(span.Ticks, TimeSpan.TicksPerSecond);
    public TimeSpan ToTimeSpan() => new(GetTicks(TimeSpan.TicksPerSecond));

    public static HostTimespan FromStopwatchTicks(long ticks) => new(ticks);
    public long GetStopwatchTicks() => Ticks;

    /// <summary>From a count that has so many ticks a second.</summary>
    public static HostTimespan FromTicks(long ticks, long frequency) => new(Convert(ticks, frequency, Stopwatch.Frequency));

    /// <summary>As a count that has so many ticks a second.</summary>
    public long GetTicks(long frequency) => Convert(Ticks, Stopwatch.Frequency, frequency);

    public static HostTimespan Abs(HostTimespan span) => span.Ticks < 0 ? -span : span;
    public static HostTimespan Min(HostTimespan a, HostTimespan b) => a < b ? a : b;
    public static HostTimespan Max(HostTimespan a, HostTimespan b) => a > b ? a : b;
    /// <summary>
    /// Nothing is thrown when min exceeds max: with min 10 and max 0, a value of 5 gives 10 and 20
    /// gives 0.
    /// </summary>
    public static HostTimespan Clamp(HostTimespan value, HostTimespan min, HostTimespan max) =>
        value < min ? min : value > max ? max : value;

    public static HostTimespan operator +(HostTimespan a, HostTimespan b) => new(a.Ticks + b.Ticks);
    public static HostTimespan operator -(HostTimespan a, HostTimespan b) => new(a.Ticks - b.Ticks);
    public static HostTimespan operator -(HostTimespan a) => new(-a.Ticks);
    /// <summary>
    /// A ratio without a unit: 3 ticks by 2 give 1.5. A divisor of zero gives infinity or NaN and
    /// no exception, because the division is done in double.
    /// </summary>
    public static double operator /(HostTimespan a, HostTimespan b) => (double)a.Ticks / b.Ticks;
    public static bool operator ==(HostTimespan a, HostTimespan b) => a.Ticks == b.Ticks;
    public static bool operator !=(HostTimespan a, HostTimespan b) => a.Ticks != b.Ticks;
    public static bool operator <(HostTimespan a, HostTimespan b) => a.Ticks < b.Ticks;
    public static bool operator >(HostTimespan a, HostTimespan b) => a.Ticks > b.Ticks;
    public static bool operator <=(HostTimespan a, HostTimespan b) => a.Ticks <= b.Ticks;
    public static bool operator >=(HostTimespan a, HostTimespan b) => a.Ticks >= b.Ticks;

    public bool Equals(HostTimespan other) => Ticks == other.Ticks;
    public override bool Equals(object? other) => other is HostTimespan span && Equals(span);
    public int CompareTo(HostTimespan other) => Ticks.CompareTo(other.Ticks);
    /// <summary>
    /// Null and objects of other types sort before every span; no exception is thrown for them.
    /// </summary>
    public int CompareTo(object? other) => other is HostTimespan span ? CompareTo(span) : 1;
    public override int GetHashCode() => Ticks.GetHashCode();
    public override string ToString() => ToTimeSpan().ToString();
    /// <summary>
    /// Takes the format strings of TimeSpan. What is finer than its 100 nanoseconds does not show.
    /// </summary>
    public string ToString(string? format, IFormatProvider? provider) => ToTimeSpan().ToString(format, provider);

    // Equal frequencies leave the count alone: a double holds only 53 of its bits.
    internal static long Convert(long ticks, long from, long to) => from == to ? ticks : (long)((double)to / from * ticks);
}
