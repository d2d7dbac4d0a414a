/*
 * Writes a looping cosine as a music file, reads it back with the engine's own reader and compares
 * length and samples.
 */
using Quorrin.Art.Files;

namespace Quorrin.Art.Tests;

public class MusicFileTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_loop_comes_back_at_its_exact_length_and_without_a_seam(int channels)
    {
        // No multiple of the coder's frames, and the wave is high where the loop begins.
        const int length = 100_001;
        var wave = new float[length * channels];
        // Channels are interleaved, and the whole division gives both the same value. Exactly 900
        // waves fit, so the end meets the beginning.
        for (var i = 0; i < wave.Length; i++) wave[i] = 0.5f * MathF.Cos(i / channels * MathF.Tau * 900 / length);

        var read = Engine.Sound.Read("loop.ogg", MusicFile.Write(new Sound(wave, channels, Loops: true)));

        var samples = read.Samples;
        Assert.Equal((channels, Sound.Rate, wave.Length), (read.Channels, read.Rate, samples.Length));
        // Samples come back as 16-bit numbers; the tolerance allows for lossy coding.
        for (var i = 0; i < wave.Length; i++) Assert.Equal(wave[i], samples[i] / 32768f, 0.05f);
    }
}
