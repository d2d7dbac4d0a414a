/*
 * Pins the byte format of messages and the limits of the writer, the reader and the pool beneath
 * them. Fixed samples compare the bytes themselves, and a round trip shows that the reader takes
 * back what the writer put down, in the same order. The other tests feed broken or overlong data
 * and check that a refused call leaves the position as it was, so that the caller can go on.
 */
using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Maths;

namespace Quorrin.Netcode.Tests;

public class WriterTests
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so every case starts with a pool of its own.
    /// </summary>
    private readonly Allocator _allocator = new(new HostConfig());

    /// <summary>
    /// Numbers are little-endian: the int 0x1234 is 34120000. Text has its length in UTF-8 bytes
    /// ahead, so "é" is 2 and then C3A9, and null is -1 to tell it from the empty text's 0. For
    /// -1.5m the words are 15, 0, 0 and then the flags with scale 1 and the sign bit.
    /// </summary>
    public static TheoryData<string, Action<Writer>> WireSamples => new()
    {
        { "FFFFFFFF", w => w.Write((string?)null) },
        { "00000000", w => w.Write("") },
        { "02000000C3A9", w => w.Write("é") },
        { "01", w => w.Write(true) },
        { "81", w => w.Write(true, false, false, false, false, false, false, true) },
        { "0000803F", w => w.Write(1.0f) },
        { "0000000000000080", w => w.Write(-0.0) },
        { "E90034120000FEFF", w => { w.Write('é'); w.Write(0x1234); w.Write((short)-2); } },
        { "0F000000000000000000000000000180", w => w.Write(-1.5m) },
        { "FEFF", w => w.WriteEnum(Small.MinusTwo) },
        { "FFFFFFFF02000000", w => w.Write(new Vector2Int(-1, 2)) },
        { "0A141EFF", w => w.Write(new Color32(10, 20, 30)) },
        { "0000803F000000400000404000008040", w => w.Write(new Plane(1, 2, 3, 4)) },
    };

    private enum Small : short { MinusTwo = -2 }

    private enum Huge : long { One = 1 }

    [Theory]
    [MemberData(nameof(WireSamples))]
    public void Values_have_the_bytes_that_other_programs_expect(string expected, Action<Writer> write)
    {
        using var writer = new Writer(_allocator);
        write(writer);
        // The buffer may be longer than the message, so Position says where the written bytes end.
        Assert.Equal(expected, Convert.ToHexString(writer.Buffer, 0, writer.Position));
    }

    [Fact]
    public void A_reader_gives_back_what_was_written()
    {
        var matrix = new Matrix4x4(1, 5, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16);
        // Starting at 13 shows that neither side relies on a message that begins at zero or at a
        // multiple of four.
        using var writer = new Writer(_allocator, position: 13);
        writer.Write("grüße");
        writer.Write(-79228162514264337593543950335m);
        writer.WriteEnum(Small.MinusTwo);
        writer.Write(new Vector3(1, float.NaN, -0f));
        writer.Write(new Ray(new Vector3(1, 2, 3), new Vector3(0, 0, 2)));
        writer.Write(new Ray(default, default));
        writer.Write(matrix);
        writer.Write(new Rect(1, 2, 3, 4));
        writer.Write(new Vector3Int(int.MinValue, 0, int.MaxValue));
        writer.Write(ulong.MaxValue);

        using var reader = new Reader(writer.Buffer, 13, writer.Position - 13);
        Assert.Equal("grüße", reader.ReadString());
        Assert.Equal(-79228162514264337593543950335m, reader.ReadDecimal());
        Assert.Equal(Small.MinusTwo, reader.ReadEnum<Small>());
        Assert.Equal(new Vector3(1, float.NaN, -0f), reader.ReadVector3());
        // The direction (0, 0, 2) comes back with length one, while the zero direction of the next
        // ray stays zero instead of turning into NaN.
        Assert.Equal(new Ray(new Vector3(1, 2, 3), new Vector3(0, 0, 1)), reader.ReadRay());
        Assert.Equal(new Ray(default, default), reader.ReadRay());
        Assert.Equal(matrix, reader.ReadMatrix4x4());
        Assert.Equal(new Rect(1, 2, 3, 4), reader.ReadRect());
        Assert.Equal(new Vector3Int(int.MinValue, 0, int.MaxValue), reader.ReadVector3Int());
        Assert.Equal(ulong.MaxValue, reader.ReadUInt64());
        Assert.Equal(0, reader.Available);
    }

    /// <summary>
    /// The first row's length is int.MaxValue, so adding it to position 4 would overflow an int.
    /// The second promises a byte that is not there, and the last is cut within the length itself.
    /// </summary>
    [Theory]
    [InlineData("FFFFFF7F00000000000000000000")]   // says it has two thousand million letters
    [InlineData("01000000")]
    [InlineData("01000000FF")]                     // no UTF-8
    [InlineData("010000")]
    public void A_reader_refuses_broken_text_and_stays_where_it_was(string bytes)
    {
        using var reader = new Reader(Convert.FromHexString(bytes));
        Assert.Throws<DamagedMessageException>(() => reader.ReadString());
        Assert.Equal(0, reader.Position);
    }

    [Fact]
    public void A_reader_never_leaves_its_part_of_the_array()
    {
        // The reader owns the indices 10 to 12. Four bytes from 10 would end at 14, beyond 13,
        // though the array itself has room.
        using var reader = new Reader(new byte[20], 10, 3);
        var error = Assert.Throws<DamagedMessageException>(() => reader.ReadInt32());
        Assert.Equal("Read length 4 from position 10 extends beyond 13", error.Message);
        Assert.Equal(3, reader.Available);

        // Positions count from the start of the array. The end, 13, is allowed and leaves nothing
        // to read, while 9 and 14 lie outside.
        reader.Reset(13);
        Assert.Throws<DamagedMessageException>(() => reader.ReadByte());
        Assert.Throws<ArgumentException>(() => reader.Reset(9));
        Assert.Throws<ArgumentException>(() => reader.Reset(14));
        reader.Dispose();
        Assert.Throws<ObjectDisposedException>(() => reader.ReadByte());
    }

    [Fact]
    public void A_message_that_grows_too_long_is_refused_and_the_rest_stays()
    {
        using var writer = new Writer(new Allocator(new HostConfig { AllocatorMaxLength = 5000 }));
        writer.WriteBytes(new byte[4999]);
        // 4999 and 2 bytes make 5001, one more than allowed. The single byte written later fits
        // exactly, at index 4999.
        Assert.Throws<InvalidOperationException>(() => writer.Write((ushort)1));
        // Assert.Throws wants the exact type, so the enum over long is refused for what it is and
        // not for the lack of room.
        Assert.Throws<ArgumentException>(() => writer.WriteEnum(Huge.One));
        Assert.Equal(4999, writer.Position);
        writer.Write((byte)7);
        Assert.Equal(7, writer.Buffer[4999]);
    }

    [Fact]
    public void Buffers_come_back_from_the_pool_once()
    {
        byte[]? buffer = _allocator.CreateMessage(100);
        var first = buffer;
        // Eight threads give back the same variable at once. Were the buffer pooled twice, both
        // calls below would get it and two owners would write into one array.
        Parallel.For(0, 8, _ => _allocator.ReturnMessage(ref buffer));
        Assert.Same(first, _allocator.CreateMessage(50));
        Assert.NotSame(first, _allocator.CreateMessage(50));
    }
}
