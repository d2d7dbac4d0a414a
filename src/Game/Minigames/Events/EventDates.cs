using System.Globalization;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The time in which an event runs.</summary>
internal readonly record struct EventDates(DateTime Start, DateTime End)
{
    /// <summary>Both ends count.</summary>
    public bool IsRunning => Time.Universal >= Start && Time.Universal <= End;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Start:dd/MM/yy} - {End:dd/MM/yy}");
}
