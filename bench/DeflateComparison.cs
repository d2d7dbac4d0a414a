/*
 * Times the round trip of packing and unpacking with CompressorDeflate and with DeflateStream, on
 * the same made-up datagrams of three lengths. Run builds each datagram with Movements and hands
 * both ways to Measure, whose times and packed lengths become ratios. Both ways write to the same
 * two buffers, so they must run one after the other.
 */
using System.Diagnostics;
using System.IO.Compression;
using System.Runtime.InteropServices;
using Corvane.Netcode.Compress;
using Corvane.Netcode.Util;

namespace Quorrin.Bench;

/// <summary>Our Deflate beside the platform's, on datagrams full of movements. The platform's needs a new stream for each.</summary>
public sealed class DeflateComparison : Comparison
{
    private const int Count = 5000;

    private readonly CompressorDeflate _ours = new(new Allocator());
    private readonly byte[] _packed = new byte[4096];
    /// <summary>
    /// Not readonly, as Decompress takes it by ref and may put another array in its place.
    /// </summary>
    private byte[] _unpacked = new byte[4096];

    public override string Name => "deflate";
    public override string Summary => "packing and unpacking one datagram beside DeflateStream; below 1 we are ahead";

    public override void Run(Figures figures)
    {
        foreach (var length in new[] { 64, 320, 1280 })
        {
            var datagram = Movements(length);
            var ours = Measure(() => ByOurs(datagram));
            var theirs = Measure(() => ByPlatform(datagram));
            figures.Add($"{length} bytes, our time", ours.Microseconds, "us");
            figures.Add($"{length} bytes, time", ours.Microseconds / theirs.Microseconds, "x DeflateStream", aim: 1);
            figures.Add($"{length} bytes, packed length", (double)ours.Length / theirs.Length, "x DeflateStream");
        }
    }

    // Each message has a head like its neighbours', and a place and a heading that are like no other.
    private static byte[] Movements(int length)
    {
        var bytes = new byte[length];
        var random = new Random(1);
        // The length has to be a multiple of 32. Only the lowest byte tells the heads apart, as
        // 0x1000 plus at most 199 does not carry into the next; bytes 24 to 31 stay zero.
        for (var at = 0; at < length; at += 32)
        {
            MemoryMarshal.Write(bytes.AsSpan(at), 0x1E_0000_1000L + random.Next(200));
            for (var number = 8; number < 24; number += 4) MemoryMarshal.Write(bytes.AsSpan(at + number), random.NextSingle() * 100);
        }

        return bytes;
    }

    private static (double Microseconds, int Length) Measure(Func<int> packAndUnpack)
    {
        // Gives the length, and keeps the costs of a first call out of the timing.
        var length = packAndUnpack();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Count; i++) packAndUnpack();
        return (Stopwatch.GetElapsedTime(start).TotalMicroseconds / Count, length);
    }

    private int ByOurs(byte[] datagram)
    {
        var length = _ours.Compress(datagram, _packed, 0);
        _ours.Decompress(new ArraySegment<byte>(_packed, 0, length), ref _unpacked, 0);
        return length;
    }

    private int ByPlatform(byte[] datagram)
    {
        using var packed = new MemoryStream(_packed);
        using (var packer = new DeflateStream(packed, CompressionLevel.Fastest, leaveOpen: true)) packer.Write(datagram);

        // The packer writes its last block when it is disposed of, so the position is the packed
        // length only from here on; leaveOpen keeps the stream readable until then.
        var length = (int)packed.Position;
        using var unpacker = new DeflateStream(new MemoryStream(_packed, 0, length), CompressionMode.Decompress);
        unpacker.ReadExactly(_unpacked, 0, datagram.Length);
        return length;
    }
}
