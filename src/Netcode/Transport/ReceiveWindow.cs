namespace Corvane.Netcode.Transport;

/// <summary>Remembers which numbers of a channel have arrived, as far back as 16 bits can tell old from new.</summary>
internal sealed class ReceiveWindow
{
    private readonly ulong[] _arrived = new ulong[(ushort.MaxValue + 1) / 64];
    private ushort _highest;

    /// <summary>How far one number lies behind another; negative when it lies before it.</summary>
    public static int Distance(ushort from, ushort to) => (short)(to - from);

    /// <summary>False for a number that was here before.</summary>
    public bool Add(ushort number)
    {
        if (Has(number)) return false;

        // What lies between the highest number and a new one is left over from the last time around.
        while (Distance(_highest, number) > 0)
        {
            _highest++;
            _arrived[_highest >> 6] &= ~(1UL << (_highest & 63));
        }

        _arrived[number >> 6] |= 1UL << (number & 63);
        return true;
    }

    public bool Has(ushort number) =>
        Distance(_highest, number) <= 0 && (_arrived[number >> 6] & 1UL << (number & 63)) != 0;
}
