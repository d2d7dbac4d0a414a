/*
 * Checks the two compressors, deflate and LZF, against their own output and against data made
 * elsewhere. Bodies supplies noise, zeroes and repetitive text of a given length, and Expand
 * unpacks into a buffer that is too small and already partly used. Most round trips also pack at
 * an offset into a buffer of just the promised size, so a bound that is too low or an ignored
 * offset shows up. The remaining tests feed damaged or oversized data and pin down which errors
 * may come out.
 */
using System.IO.Compression;
using System.Text;
using Corvane.Netcode.Compress;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Maths;

namespace Quorrin.Netcode.Tests;

public class CompressorTests
{
    private readonly Allocator _allocator = new(new HostConfig());

    /// <summary>
    /// Holds the empty body, very short ones, and both sides of 4096, where an error at a boundary
    /// would show.
    /// </summary>
    public static TheoryData<int> Lengths => [0, 1, 3, 4, 64, 1306, 4096, 4097, 16384, 70000, 300000];

    [Theory]
    [MemberData(nameof(Lengths))]
    public void Whatever_is_packed_fits_its_bound_and_any_inflater_reads_it(int length)
    {
        var compressor = new CompressorDeflate(_allocator);
        foreach (var (name, plain) in Bodies(length))
        {
            // Seven bytes lie before the offset, which leaves exactly the promised maximum for the
            // packed data.
            var packed = new byte[compressor.MaxCompressedLength(length) + 7];
            var count = compressor.Compress(plain, packed, 7);
            using var theirs = new DeflateStream(new MemoryStream(packed, 7, count), CompressionMode.Decompress);
            var read = new MemoryStream();
            theirs.CopyTo(read);
            Assert.True(plain.AsSpan().SequenceEqual(read.ToArray()), $"{name} of {length} bytes came back different");
            // Noise has no repeats to save on, and short bodies may not win back the cost of the
            // format, so neither has to shrink.
            if (name != "noise" && length >= 64) Assert.True(count < length * 0.9, $"{name} of {length} bytes only shrank to {count}");

            var ours = Expand(compressor, new ArraySegment<byte>(packed, 7, count));
            Assert.True(plain.AsSpan().SequenceEqual(ours), $"{name} of {length} bytes expanded to something else");
        }
    }

    [Theory]
    [InlineData(CompressionLevel.SmallestSize)]
    [InlineData(CompressionLevel.Fastest)]
    [InlineData(CompressionLevel.NoCompression)]
    public void Data_that_others_packed_expands(CompressionLevel level)
    {
        // 50000 bytes are more than deflate's window of 32 KB, so the window has to move on while
        // expanding.
        foreach (var (name, plain) in Bodies(50000))
        {
            var packed = new MemoryStream();
            using (var theirs = new DeflateStream(packed, level, leaveOpen: true)) theirs.Write(plain);
            var ours = Expand(new CompressorDeflate(_allocator), packed.ToArray());
            Assert.True(plain.AsSpan().SequenceEqual(ours), name);
        }
    }

    /// <summary>
    /// Damage may go unnoticed, as raw deflate carries no checksum. InvalidDataException is the one
    /// error let through; another type, such as an index out of range, fails the test.
    /// </summary>
    [Fact]
    public void Damaged_data_ends_in_an_error_or_in_other_bytes_but_nowhere_else()
    {
        var packed = new MemoryStream();
        using (var theirs = new DeflateStream(packed, CompressionLevel.Optimal, leaveOpen: true)) theirs.Write(Words(3000));
        var chance = new Chance(5);
        for (var i = 0; i < 3000; i++)
        {
            var damaged = packed.ToArray();
            for (var j = 0; j < 3; j++) damaged[chance.Range(0, damaged.Length)] = (byte)chance.Range(0, 256);
            try { Expand(new CompressorDeflate(_allocator), damaged); }
            catch (InvalidDataException) { }
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(40)]
    [InlineData(33000)]
    public void The_simple_format_fits_its_bound_and_expands_again(int length)
    {
        var compressor = new CompressorLZF(_allocator);
        foreach (var (name, plain) in Bodies(length))
        {
            var packed = new byte[compressor.MaxCompressedLength(length) + 7];
            var count = compressor.Compress(plain, packed, 7);
            // 40 zeroes must pack into fewer than 10 bytes, and 33000 into fewer than 8250.
            if (name == "zeroes" && length >= 40) Assert.True(count < length / 4, $"{length} zeroes only shrank to {count}");
            Assert.True(plain.AsSpan().SequenceEqual(Expand(compressor, new ArraySegment<byte>(packed, 7, count))), name);
        }
    }

    /// <summary>
    /// Where a repeat is longer than its distance, it reads bytes that it has just written: "ab"
    /// and three from two back give "ababa". Such a copy has to go byte by byte; copying the block
    /// as it stood before would take bytes not yet filled in.
    /// </summary>
    [Theory]
    [InlineData("0161622003", null)]              // points before the start
    [InlineData("05616263", null)]                // ends within a run of letters
    [InlineData("016162E0", null)]                // ends within a repeat
    [InlineData("0161622001", "6162616261")]      // "ab", then three from two back
    [InlineData("0061E00300", "61616161616161616161616161")]
    public void The_simple_format_is_the_one_that_others_write(string packed, string? expected)
    {
        var compressor = new CompressorLZF(_allocator);
        if (expected == null) Assert.ThrowsAny<Exception>(() => Expand(compressor, Convert.FromHexString(packed)));
        else Assert.Equal(expected, Convert.ToHexString(Expand(compressor, Convert.FromHexString(packed))));
    }

    [Fact]
    public void Data_that_would_expand_without_end_is_refused()
    {
        // The body of 200000 bytes is twice what this allocator may hand out, so growing the
        // output has to fail before the end is reached.
        var allocator = new Allocator(new HostConfig { AllocatorMaxLength = 100000 });
        var packed = new MemoryStream();
        using (var theirs = new DeflateStream(packed, CompressionLevel.Optimal, leaveOpen: true)) theirs.Write(new byte[200000]);
        Assert.Throws<InvalidOperationException>(() => Expand(new CompressorDeflate(allocator), packed.ToArray()));
    }

    private static IEnumerable<(string, byte[])> Bodies(int length)
    {
        var noise = new byte[length];
        // Seeding with the length gives the same noise on each run, so a failure can be repeated.
        new Random(length).NextBytes(noise);
        yield return ("noise", noise);
        yield return ("zeroes", new byte[length]);
        yield return ("words", Words(length));
    }

    /// <summary>
    /// Appends whole records until there is enough text, then cuts at the length, so the last
    /// record may be incomplete.
    /// </summary>
    private static byte[] Words(int length)
    {
        var chance = new Chance(length);
        var text = new StringBuilder();
        while (text.Length < length)
            text.Append("{\"item\":\"").Append(chance.Range(0, 50)).Append("\",\"slot\":").Append(chance.Range(0, 9)).Append('}');
        return Encoding.ASCII.GetBytes(text.ToString(0, length));
    }

    private static byte[] Expand(ICompressor compressor, ArraySegment<byte> packed)
    {
        // Starts too short, and with three bytes in front that have to stay.
        byte[] output = [1, 2, 3, 0];
        // The array is passed by reference because a larger one has to take its place when it runs
        // out; the bytes before the offset must move along. The count leaves the offset out, hence
        // the slice from 3 to 3 + count.
        var count = compressor.Decompress(packed, ref output, 3);
        Assert.Equal([1, 2, 3], output[..3]);
        return output[3..(3 + count)];
    }
}
