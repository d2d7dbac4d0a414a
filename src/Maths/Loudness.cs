namespace Quorrin.Maths;

/// <summary>How loud sounds seem to people, in LUFS (ITU-R BS.1770): 0 is about full scale, and 10 less is half as loud.</summary>
public static class Loudness
{
    /// <summary>The filters are made for so many samples a second.</summary>
    public const int Rate = 48_000;

    /// <summary>What a silent recording has.</summary>
    public const float Silence = -70;

    private const int StepsInBlock = 4;
    private const int StepLength = Rate / 10;

    /// <summary>Of a whole recording, without its pauses.</summary>
    /// <param name="samples">With two channels left and right take turns; one channel is heard from both sides.</param>
    public static float OfWhole(ReadOnlySpan<float> samples, int channels)
    {
        var blocks = MeasureBlocks(samples, channels).FindAll(power => ToLoudness(power) > Silence);
        if (blocks.Count == 0) return Silence;

        var threshold = ToLoudness(blocks.Average()) - 10;
        return ToLoudness(blocks.Where(power => ToLoudness(power) > threshold).Average());
    }

    /// <summary>Of the loudest 0.4 seconds, which suits single short sounds.</summary>
    public static float OfLoudestMoment(ReadOnlySpan<float> samples, int channels) =>
        MathF.Max(Silence, ToLoudness(MeasureBlocks(samples, channels).Max()));

    private static float ToLoudness(double power) => (float)(-0.691 + 10 * Math.Log10(power + 1e-20));

    // Blocks of 0.4 seconds, a new one every tenth of a second.
    private static List<double> MeasureBlocks(ReadOnlySpan<float> samples, int channels)
    {
        var steps = new double[Math.Max(StepsInBlock, (samples.Length / channels + StepLength - 1) / StepLength)];
        for (var channel = 0; channel < channels; channel++)
        {
            // A shelf for the head, then a high-pass for the ear.
            var head = new Filter(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
            var ear = new Filter(1, -2, 1, -1.99004745483398, 0.99007225036621);
            for (int i = channel, moment = 0; i < samples.Length; i += channels, moment++)
            {
                var heard = ear.Pass(head.Pass(samples[i]));
                steps[moment / StepLength] += heard * heard * (channels == 1 ? 2 : 1) / (StepLength * StepsInBlock);
            }
        }

        var blocks = new List<double>();
        for (var i = StepsInBlock; i <= steps.Length; i++) blocks.Add(steps.AsSpan(i - StepsInBlock, StepsInBlock).ToArray().Sum());
        return blocks;
    }

    private struct Filter(double b0, double b1, double b2, double a1, double a2)
    {
        private double _first, _second;

        public double Pass(double sample)
        {
            var output = b0 * sample + _first;
            _first = b1 * sample - a1 * output + _second;
            _second = b2 * sample - a2 * output;
            return output;
        }
    }
}
