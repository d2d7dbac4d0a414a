using System.Buffers.Binary;
using Quorrin.Maths;

namespace Quorrin.Journeys;

/// <summary>A stretch of what a player hears, left and right in turn, 48,000 samples of each in a second.</summary>
internal sealed class Recording(float[] samples)
{
    private const int Rate = Loudness.Rate;
    private const float Inaudible = 0.001f;
    private const int Taps = 16;

    // Where the wave is at three moments between two samples.
    private static readonly float[][] s_between = [MakeFilter(0.25f), MakeFilter(0.5f), MakeFilter(0.75f)];

    public double Seconds => samples.Length / 2.0 / Rate;

    /// <summary>In LUFS.</summary>
    public float Level => Loudness.OfWhole(samples, 2);

    /// <summary>The highest point of the wave in decibels below full scale, samples or not.</summary>
    public float TruePeak
    {
        get
        {
            var highest = 0f;
            for (var i = Taps; i < samples.Length - Taps; i++)
            {
                highest = MathF.Max(highest, MathF.Abs(samples[i]));
                if (MathF.Abs(samples[i]) < highest / 2) continue;

                foreach (var filter in s_between)
                {
                    var sum = 0f;
                    for (var tap = 0; tap < Taps; tap++) sum += samples[i + 2 * tap - Taps + 2] * filter[tap];
                    highest = MathF.Max(highest, MathF.Abs(sum));
                }
            }

            return 20 * MathF.Log10(highest + 1e-6f);
        }
    }

    /// <summary>In seconds.</summary>
    public double LongestSilence
    {
        get
        {
            var longest = 0;
            var silent = 0;
            foreach (var sample in samples)
            {
                silent = MathF.Abs(sample) < Inaudible ? silent + 1 : 0;
                longest = Math.Max(longest, silent);
            }

            return longest / 2.0 / Rate;
        }
    }

    /// <summary>
    /// The largest step from one sample to the next that sticks out from the steps around it. A wave that is cut off makes one as high as
    /// itself; the stroke of a mallet makes a row of high steps, and none of them sticks out.
    /// </summary>
    public float LargestJump
    {
        get
        {
            const int around = 8;
            var largest = 0f;
            for (var i = 2 * around; i < samples.Length - 2 * around; i++)
            {
                var step = StepAt(i);
                if (step <= largest) continue;

                var usual = 0f;
                for (var k = 1; k < around; k++) usual = MathF.Max(usual, MathF.Max(StepAt(i - 2 * k), StepAt(i + 2 * k)));
                largest = MathF.Max(largest, step - usual);
            }

            return largest;
        }
    }

    private float StepAt(int i) => MathF.Abs(samples[i] - samples[i - 2]);

    public override string ToString() =>
        $"{Seconds,6:0.0} s {Level,7:0.0} LUFS {TruePeak,6:0.0} dB peak {LongestSilence,6:0.00} s silent {LargestJump,6:0.000} jump";

    /// <summary>Cuts a stretch out of the file that the game's sound is written to.</summary>
    public static Recording Read(string file, long start, long end)
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var bytes = new byte[end - start];
        stream.Position = start;
        stream.ReadExactly(bytes);
        var samples = new float[bytes.Length / sizeof(float)];
        for (var i = 0; i < samples.Length; i++) samples[i] = BinaryPrimitives.ReadSingleLittleEndian(bytes.AsSpan(i * sizeof(float)));
        return new Recording(samples);
    }

    /// <summary>As a .wav that any program plays.</summary>
    public void Save(string file)
    {
        using var writer = new BinaryWriter(File.Create(file));
        var size = samples.Length * sizeof(float);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        foreach (var number in (int[])[16, 3 | 2 << 16, Rate, Rate * 8, 8 | 32 << 16]) writer.Write(number);   // two channels of floats
        writer.Write("data"u8);
        writer.Write(size);
        foreach (var sample in samples) writer.Write(sample);
    }

    private static float[] MakeFilter(float part)
    {
        var filter = new float[Taps];
        for (var tap = 0; tap < Taps; tap++)
        {
            var x = MathF.PI * (tap - Taps / 2 + 1 - part);
            filter[tap] = MathF.Sin(x) / x * (0.5f + 0.5f * MathF.Cos(2 * x / Taps));
        }

        return filter;
    }
}
