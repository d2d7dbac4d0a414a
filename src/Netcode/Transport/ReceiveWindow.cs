namespace Corvane.Netcode.Transport;

/// <summary>
/// Remembers which numbers of a channel have arrived, as far back as 16 bits can tell old from new. The bits lie in pages that know in
/// which round of the numbers they were written, so a jump clears one page at most, however far it goes.
/// </summary>
internal sealed class ReceiveWindow
{
    private const int PageBits = 12;
    private const int PageCount = 1 << (16 - PageBits);
    private const int WordsInPage = (1 << PageBits) / 64;

    private readonly ulong[]?[] _pages = new ulong[PageCount][];
    private readonly long[] _pageNumbers = new long[PageCount];
    private long _highest;

    /// <summary>How far one number lies behind another; negative when it lies before it.</summary>
    public static int Distance(ushort from, ushort to) => (short)(to - from);

    /// <summary>The number as it would be had it never wrapped around.</summary>
    public long Unwrap(ushort number) => _highest + Distance((ushort)_highest, number);

    /// <summary>False for a number that was here before.</summary>
    public bool Add(ushort number)
    {
        if (Has(number)) return false;

        var unwrapped = Unwrap(number);
        var index = number >> PageBits;
        var page = _pages[index] ??= new ulong[WordsInPage];
        if (_pageNumbers[index] != unwrapped >> PageBits) Array.Clear(page);

        _pageNumbers[index] = unwrapped >> PageBits;
        page[(number >> 6) % WordsInPage] |= 1UL << (number & 63);
        _highest = Math.Max(_highest, unwrapped);
        return true;
    }

    public bool Has(ushort number) =>
        _pages[number >> PageBits] is { } page
        && _pageNumbers[number >> PageBits] == Unwrap(number) >> PageBits
        && (page[(number >> 6) % WordsInPage] & 1UL << (number & 63)) != 0;
}
