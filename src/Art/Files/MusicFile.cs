/*
 * Encodes a sound with Opus and wraps the packets in Ogg pages. Write puts out a page with the
 * head, a page with the tags and then pages of up to 50 packets; FillFrame supplies the samples of
 * each packet and WritePage adds lengths, position and checksum. Encoding starts some frames
 * before the sound, and the head tells the player how many samples to skip.
 */
using System.Buffers.Binary;
using Concentus;
using Concentus.Enums;

namespace Quorrin.Art.Files;

/// <summary>Writes a sound as an .ogg file in Opus, a tenth of the size of a .wav.</summary>
public static class MusicFile
{
    private const int BitsASecond = 96_000;
    private const int FrameLength = Sound.Rate / 50;
    /// <summary>
    /// About a second of sound. At this bit rate a packet has 240 bytes on average, which leaves
    /// room below MostSegments for larger ones.
    /// </summary>
    private const int PacketsInPage = 50;
    private const int MostSegments = 255;

    // The coder is set up by what comes before the beginning: the end of a loop, and silence elsewhere.
    private const int RunUpFrames = 4;

    private static readonly uint[] s_checks = [.. Enumerable.Range(0, 256).Select(MakeCheck)];

    // A native coder would write other files on the machines that have one.
    static MusicFile() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public static byte[] Write(Sound sound)
    {
        using var encoder = OpusCodecFactory.CreateEncoder(Sound.Rate, sound.Channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = BitsASecond;
        encoder.Complexity = 0;
        encoder.UseVBR = true;
        encoder.SignalType = OpusSignal.OPUS_SIGNAL_MUSIC;

        var length = sound.Samples.Length / sound.Channels;
        // The player drops the run-up and also the encoder's own delay, so the first sample heard
        // is the first of the sound.
        var skipped = RunUpFrames * FrameLength + encoder.Lookahead;
        var file = new MemoryStream();
        WritePage(file, 0, position: 0, isFirst: true, isLast: false, [WriteHead(sound.Channels, skipped)]);
        WritePage(file, 1, position: 0, isFirst: false, isLast: false, [WriteTags()]);

        var packets = new List<byte[]>();
        var frame = new float[FrameLength * sound.Channels];
        var packet = new byte[4000];
        // The delay counts here as well: encoding goes on past the last sample until the coder has
        // given it out.
        var end = skipped + length;
        for (int at = 0, page = 2; at < end;)
        {
            FillFrame(frame, sound, at - RunUpFrames * FrameLength);
            // The range copies the bytes into a new array, which is needed because the buffer is
            // used again for the next packet.
            packets.Add(packet[..encoder.Encode(frame, FrameLength, packet, packet.Length)]);
            at += FrameLength;
            if (packets.Count < PacketsInPage && at < end) continue;

            // The last frame usually reaches beyond the end. Giving the true end as position makes
            // the player cut off the rest.
            WritePage(file, page++, Math.Min(at, end), isFirst: false, isLast: at >= end, packets);
            packets.Clear();
        }

        return file.ToArray();
    }

    private static void FillFrame(float[] frame, Sound sound, int start)
    {
        var length = sound.Samples.Length;
        for (var i = 0; i < frame.Length; i++)
        {
            var at = start * sound.Channels + i;
            // In a loop of 1000 samples, -1 becomes 999 and 1000 becomes 0. The length is added
            // because % keeps the minus sign.
            frame[i] = at >= 0 && at < length ? sound.Samples[at] : sound.Loops ? sound.Samples[(at % length + length) % length] : 0;
        }
    }

    private static byte[] WriteHead(int channels, int skipped)
    {
        // The bytes from 16 on stay zero: no gain, and the plain channel layout for mono or
        // stereo.
        var head = new byte[19];
        "OpusHead"u8.CopyTo(head);
        head[8] = 1;                                                          // version
        head[9] = (byte)channels;
        BinaryPrimitives.WriteUInt16LittleEndian(head.AsSpan(10), (ushort)skipped);
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(12), Sound.Rate);
        return head;
    }

    /// <summary>
    /// The 7 is the length of the name behind it and must change with it; the last four bytes say
    /// that no comments follow.
    /// </summary>
    private static byte[] WriteTags() => [.. "OpusTags"u8, 7, 0, 0, 0, .. "Quorrin"u8, 0, 0, 0, 0];

    /// <param name="position">How many samples of each channel have been written with this page.</param>
    private static void WritePage(MemoryStream file, int number, long position, bool isFirst, bool isLast, List<byte[]> packets)
    {
        // A packet's length is a row of bytes that are added up; the first below 255 ends it.
        var segments = packets.SelectMany(packet => Enumerable.Repeat((byte)255, packet.Length / 255).Append((byte)(packet.Length % 255)))
            .ToArray();
        // The number of segments has to fit into the single byte at 26.
        if (segments.Length > MostSegments) throw new ArgumentException($"{packets.Count} packets do not fit into one page.");

        var page = new byte[27 + segments.Length + packets.Sum(packet => packet.Length)];
        "OggS"u8.CopyTo(page);
        page[5] = (byte)((isFirst ? 2 : 0) | (isLast ? 4 : 0));
        BinaryPrimitives.WriteInt64LittleEndian(page.AsSpan(6), position);
        BinaryPrimitives.WriteInt32LittleEndian(page.AsSpan(14), 1);          // the only stream of the file
        BinaryPrimitives.WriteInt32LittleEndian(page.AsSpan(18), number);
        page[26] = (byte)segments.Length;
        segments.CopyTo(page, 27);
        var at = 27 + segments.Length;
        foreach (var packet in packets)
        {
            packet.CopyTo(page, at);
            at += packet.Length;
        }

        // Computed while the checksum's own four bytes are still zero, as the format demands, and
        // so written in last.
        var check = 0u;
        foreach (var value in page) check = check << 8 ^ s_checks[check >> 24 ^ value];
        BinaryPrimitives.WriteUInt32LittleEndian(page.AsSpan(22), check);
        file.Write(page);
    }

    private static uint MakeCheck(int value)
    {
        var check = (uint)value << 24;
        // Shifts one bit out and mixes in the constant if that bit was set. The value 1 reaches
        // the top after seven shifts, so its entry is the constant itself.
        for (var bit = 0; bit < 8; bit++) check = check << 1 ^ (check >> 31) * 0x04C11DB7u;
        return check;
    }
}
