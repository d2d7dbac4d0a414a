/*
 * Tests playback, mixing and the reading of sound files without any sound device. Playback runs on
 * the world's time in the first test, while the mixing tests pull samples straight from the
 * Speaker through Listen and look at the numbers. For the reader, Wav puts together small files
 * byte by byte, which Sound.Read must accept or refuse.
 */
using System.Buffers.Binary;

namespace Quorrin.Engine.Tests;

public class SoundTests
{
    /// <summary>
    /// The samples are all zero, as only the length matters to the tests that use it.
    /// </summary>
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
        // A new clip ends the playing of the old one, even of one that loops.
        source.Clip = Tone(1);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Sounds_are_mixed_at_their_volumes_and_end_on_time()
    {
        using var world = new TestWorld();
        var source = world.Add<SoundSource>();
        // Two channels at half the output rate, so each pair lasts two output frames. The left
        // side becomes 8000, 12000, 16000, 16000: the mean is put in between and the last value is
        // held.
        source.Clip = new Sound("step", [8000, -8000, 16000, -16000], 2, 24_000);
        source.Volume = 0.5f;
        Speaker.Volume = 0.5f;
        source.Play();

        var heard = Listen(seconds: 0.01f);
        // The sound may begin after some silence, so the comparison starts at the first sample
        // that is not zero.
        var start = Array.FindIndex(heard, sample => sample != 0);
        float[] expected = [1, -1, 1.5f, -1.5f, 2, -2, 2, -2, 0, 0, 0, 0];
        // The two volumes make a quarter, which turns 8000 into 2000, the unit of the expected
        // values.
        for (var i = 0; i < expected.Length; i++) Assert.Equal(expected[i] * 2000 / short.MaxValue, heard[start + i], 0.0001f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Stopping_and_muting_leave_no_crack_and_loud_sums_are_not_clipped()
    {
        using var world = new TestWorld();
        var hum = new short[48_000];
        // A second holds 100 whole waves, so the loop has no seam. A cosine starts at its peak, so
        // beginning without a fade would be heard as a jump.
        for (var i = 0; i < hum.Length; i++) hum[i] = (short)(30_000 * MathF.Cos(i * MathF.Tau * 100 / 48_000));
        var sources = new SoundSource[3];
        for (var i = 0; i < sources.Length; i++)
        {
            sources[i] = world.Add<SoundSource>();
            sources[i].Clip = new Sound("hum", hum, 1, 48_000);
            sources[i].Loops = true;
            sources[i].FadeSeconds = 0.02f;
            sources[i].Play();
        }

        var heard = new List<float>(Listen(0.3f));
        // Three hums in step would add up to about 2.75. The mixer has to bring that below 1, and
        // the last check shows that it does so smoothly.
        Assert.InRange(heard.Max(), 0.7f, 0.9f);
        Speaker.Volume = 0;
        heard.AddRange(Listen(0.1f));
        Assert.Equal(0, heard[^1]);

        Speaker.Volume = 0.3f;
        heard.AddRange(Listen(0.1f));
        Assert.NotEqual(0, heard[^1]);
        foreach (var source in sources) source.Object.SetActive(false);
        heard.AddRange(Listen(0.1f));
        Assert.Equal(0, heard[^1]);
        // Left and right alternate, so the sample before on the same side is two places back. A
        // sudden stop at full height would be a jump of about 0.8, far over the limit.
        Assert.InRange(Enumerable.Range(2, heard.Count - 2).Max(i => MathF.Abs(heard[i] - heard[i - 2])), 0, 0.05f);
    }

    /// <summary>
    /// Gives both channels interleaved at 48,000 frames a second, so the array has two values for
    /// each frame.
    /// </summary>
    private static float[] Listen(float seconds)
    {
        var heard = new float[(int)(seconds * 48_000) * 2];
        Speaker.Mix(heard);
        return heard;
    }

    /// <summary>
    /// Samples of 8 bits are unsigned: (255 - 128) * 256 = 32512. With 24 bits the lowest byte is
    /// dropped, leaving 1 + 2 * 256 = 513. Kind 3 holds floats: the bytes are 0.5, and half of
    /// 32767 is cut to 16383.
    /// </summary>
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
        // An empty file, one cut off in the head of its format chunk, a kind that is not
        // supported, and one that has only the first letters of an Ogg file.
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
        // The chunk before the format has an odd length and so is followed by a padding byte. A
        // reader that skips only three bytes would miss everything after it.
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
