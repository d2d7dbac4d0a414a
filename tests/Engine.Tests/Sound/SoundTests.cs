using System.Buffers.Binary;

namespace Quorrin.Engine.Tests;

public class SoundTests
{
    private static Sound Tone(float seconds) => new("tone", new short[(int)(seconds * 8000)], 1, 8000);

    [Fact]
    public void Without_a_device_time_passes_all_the_same()
    {
        using var world = new TestWorld();
        var source = world.Add<SoundSource>();
        source.Play();
        Assert.False(source.IsPlaying);

        source.Clip = Tone(0.5f);
        source.Play();
        world.Play(0.4f);
        Assert.True(source.IsPlaying);
        world.Play(0.2f);
        Assert.False(source.IsPlaying);

        source.Loops = true;
        source.Play();
        world.Play(3);
        Assert.True(source.IsPlaying);
        source.Clip = Tone(1);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Sounds_are_mixed_at_their_volumes_and_end_on_time()
    {
        using var world = new TestWorld();
        var source = world.Add<SoundSource>();
        source.Clip = new Sound("step", [8000, -8000, 16000, -16000], 2, 24_000);
        source.Volume = 0.5f;
        Speaker.Volume = 0.5f;
        source.Play();

        var heard = new float[12];
        Speaker.Mix(heard);
        float[] expected = [1, -1, 1.5f, -1.5f, 2, -2, 2, -2, 0, 0, 0, 0];
        for (var i = 0; i < heard.Length; i++) Assert.Equal(expected[i] * 2000 / short.MaxValue, heard[i], 0.0001f);
        Assert.False(source.IsPlaying);
    }

    [Theory]
    [InlineData(1, 8, new byte[] { 255, 0 }, new short[] { 32512, -32768 })]
    [InlineData(1, 16, new byte[] { 1, 2 }, new short[] { 513 })]
    [InlineData(1, 24, new byte[] { 9, 1, 2 }, new short[] { 513 })]
    [InlineData(3, 32, new byte[] { 0, 0, 0, 0x3f }, new short[] { 16383 })]
    public void Wav_files_of_the_usual_kinds_are_read(ushort kind, ushort bits, byte[] data, short[] samples)
    {
        var sound = Sound.Read("step.wav", Wav(kind, bits, data));
        Assert.Equal(samples, sound.Samples.ToArray());
        Assert.Equal(22050, sound.Rate);
    }

    [Fact]
    public void Damaged_files_are_refused_by_name()
    {
        var whole = Wav(1, 16, [1, 2]);
        foreach (var file in new[] { [], whole[..30], Wav(2, 4, [1]), "OggS and then nothing"u8.ToArray() })
            Assert.Contains("step", Assert.Throws<InvalidDataException>(() => Sound.Read("step", file)).Message);
    }

    private static byte[] Wav(ushort kind, ushort bits, byte[] data)
    {
        var format = new byte[16];
        BinaryPrimitives.WriteUInt16LittleEndian(format, kind);
        format[2] = 1;
        BinaryPrimitives.WriteInt32LittleEndian(format.AsSpan(4), 22050);
        BinaryPrimitives.WriteUInt16LittleEndian(format.AsSpan(14), bits);
        var extra = (byte)3;
        return
        [
            .. "RIFF"u8, 0, 0, 0, 0, .. "WAVE"u8,
            .. "LIST"u8, extra, 0, 0, 0, 1, 2, 3, 0,
            .. "fmt "u8, 16, 0, 0, 0, .. format,
            .. "data"u8, (byte)data.Length, 0, 0, 0, .. data,
        ];
    }
}
