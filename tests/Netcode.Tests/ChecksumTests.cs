/*
 * Compares checksums with known CRC-32C values; the brackets around the text would spoil the
 * result if offset or length were ignored.
 */
using System.Text;
using Corvane.Netcode.Util;

namespace Quorrin.Netcode.Tests;

public class ChecksumTests
{
    [Theory]
    [InlineData("123456789", 0xE3069283)]
    [InlineData("abc", 0x364B3FB7)]
    [InlineData("", 0)]
    public void Checksums_are_those_of_the_standard(string text, uint expected)
    {
        var bytes = Encoding.ASCII.GetBytes($"<{text}>");
        Assert.Equal(expected, CRC32.Compute(bytes, 1, text.Length));
    }
}
