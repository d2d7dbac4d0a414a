using System.Buffers.Binary;
using System.Text;

namespace Quorrin.Engine.Pictures;

/// <summary>Short texts within a PNG file, each with a keyword. Other programs show them or pass over them.</summary>
public static class PngText
{
    private const int SignatureBytes = 8;

    // Length, type and checksum.
    private const int FrameBytes = 12;

    // The header chunk always comes first and has 13 bytes.
    private const int AfterHeader = SignatureBytes + FrameBytes + 13;

    /// <summary>A copy of the file with one more text, in Latin letters.</summary>
    public static byte[] Add(byte[] png, string keyword, string text)
    {
        var content = Encoding.Latin1.GetBytes($"tEXt{keyword}\0{text}");
        var chunk = new byte[content.Length + 8];
        BinaryPrimitives.WriteInt32BigEndian(chunk, content.Length - 4);
        content.CopyTo(chunk, 4);
        BinaryPrimitives.WriteUInt32BigEndian(chunk.AsSpan(^4), Checksum(content));
        return [.. png[..AfterHeader], .. chunk, .. png[AfterHeader..]];
    }

    /// <summary>Null without such a keyword, and for what is no PNG file.</summary>
    public static string? Find(ReadOnlySpan<byte> png, string keyword)
    {
        if (!PictureFile.TryReadPngSize(png, out _, out _)) return null;

        var start = Encoding.Latin1.GetBytes($"tEXt{keyword}\0");
        for (var rest = png[SignatureBytes..]; rest.Length >= FrameBytes;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(rest);
            if (length < 0 || length > rest.Length - FrameBytes) return null;

            var content = rest.Slice(4, length + 4);
            if (content.StartsWith(start)) return Encoding.Latin1.GetString(content[start.Length..]);

            rest = rest[(length + FrameBytes)..];
        }

        return null;
    }

    /// <summary>CRC-32 as PNG wants it, bit by bit: the texts are short.</summary>
    private static uint Checksum(ReadOnlySpan<byte> bytes)
    {
        var crc = uint.MaxValue;
        foreach (var part in bytes)
        {
            crc ^= part;
            for (var bit = 0; bit < 8; bit++) crc = (crc & 1) == 0 ? crc >> 1 : crc >> 1 ^ 0xEDB88320;
        }

        return ~crc;
    }
}
