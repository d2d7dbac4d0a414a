using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>What the animals say, and the sounds of hooves, paws and swimmers.</summary>
public sealed class AnimalVoices : Family
{
    public AnimalVoices()
    {
        AddSound("voice_hen", () => Calls([0, 0.16f, 0.3f], call => Call(0.09f, [430, 520 + 30 * call, 380], [900, 1300], rasp: 0.25f))
            .Add(0.48f, Call(0.32f, [480, 760, 720, 560], [1000, 1500, 1100], rasp: 0.2f)).ToMono(0.35f));
        AddSound("voice_chick", () => Calls([0, 0.2f, 0.36f], call => Bubble(3300 + 150 * call, 2500, 0.11f)).ToMono(0.22f));
        AddSound("voice_cow", () => Once(Call(1.3f, [105, 138, 146, 140, 100], [240, 330, 620, 560, 300], rasp: 0.05f), 0.5f));
        AddSound("voice_sheep", () => Once(Call(0.85f, [270, 310, 300, 265], [500, 1000, 1050, 900], rasp: 0.12f, bleat: 9), 0.38f));
        AddSound(
            "voice_pig", () => Calls([0, 0.26f], call => Call(0.18f, [95, 150 + 25 * call, 85], [420, 800, 450], rasp: 0.5f)).ToMono(0.4f));
        AddSound("voice_horse", () => Once(Call(1.1f, [620, 1050, 860, 600, 380, 250], [1300, 1700, 900], rasp: 0.15f, bleat: 12), 0.38f));
        AddSound("voice_deer", () => Once(Call(0.35f, [520, 640, 430], [900, 1200, 700], rasp: 0.1f), 0.32f));
        AddSound("voice_dog", () => Calls([0, 0.27f], call => Call(0.15f, [330, 500 - 30 * call, 260], [600, 1100, 500], rasp: 0.35f))
            .ToMono(0.45f));
        AddSound("voice_kitten", () => Once(Call(0.55f, [640, 860, 820, 600], [1100, 2300, 1500, 800], rasp: 0.02f), 0.28f));
        AddSound("voice_duckling", () => Calls([0, 0.2f], _ => Call(0.13f, [620, 700, 540], [1500, 1900], rasp: 0.3f)).ToMono(0.26f));
        AddSound("voice_gull", () =>
            Calls([0, 0.36f, 0.62f], call => Call(0.3f - 0.05f * call, [950, 1400, 1150, 860], [2100, 2600, 1700], 0.12f))
            .ToMono(0.28f));
        AddSound("voice_wolf", () => new Tape(2.8f).Add(0, Call(2, [290, 440, 470, 465, 450, 330], [380, 520, 480, 380], rasp: 0.01f))
            .InHall(0.5f).ToMono(0.4f));
        AddSound("yelp", () => Once(Call(0.18f, [700, 1150, 620], [1200, 1600, 900], rasp: 0.1f), 0.36f));
        AddSound("bite", () => new Tape(0.4f).Add(0, Knock(520, 0.012f), 0.8f)
            .Add(0, Call(0.32f, [130, 95, 80], [700, 480], rasp: 0.7f, bleat: 28)).ToMono(0.5f));
        AddSound("wings", () => Calls([0, 0.13f, 0.27f, 0.42f], call => Rustle(500, 1100, 0.12f, rise: 0.35f, seed: call)).ToMono(0.25f));
        AddSound("hoof", () => new Tape(0.2f).Add(0, Knock(330, 0.014f)).Add(0.07f, Knock(270, 0.016f), 0.8f).ToMono(0.25f));
        AddSound("scrape", () => Calls([0, 0.2f, 0.4f, 0.6f, 0.8f], call => Rustle(1300, 600, 0.16f, rise: 0.2f, seed: call)).ToMono(0.3f));
        AddSound("jump", () => new Tape(0.2f).Add(0, Bubble(220, 470, 0.15f)).Add(0, Rustle(700, 1500, 0.15f, 0.3f), 0.25f).ToMono(0.25f));
        AddSound("stroke", () => new Tape(0.5f).Add(0, Rustle(600, 1900, 0.45f, rise: 0.3f)).Add(0.2f, Bubble(520, 860, 0.06f), 0.4f)
            .ToMono(0.16f));
    }

    private static Sound Once(float[] samples, float peak) =>
        new Tape((float)samples.Length / Sound.Rate + 0.03f).Add(0, samples).ToMono(peak);

    private static Tape Calls(float[] starts, Func<int, float[]> call)
    {
        var tape = new Tape(starts[^1] + 0.55f);
        foreach (var (place, start) in starts.Index()) tape.Add(start, call(place));
        return tape;
    }

    /// <summary>A throat: a row of overtones, of which the mouth lets those near its formant through.</summary>
    /// <param name="seconds">Its length.</param>
    /// <param name="pitches">The melody in hertz, spread evenly over the call.</param>
    /// <param name="formants">The vowels in hertz, likewise: 300 is an "oo", 1000 an "ah".</param>
    /// <param name="rasp">How unevenly the throat swings, from 0 to 1.</param>
    /// <param name="bleat">How many times a second it trembles.</param>
    private static float[] Call(float seconds, float[] pitches, float[] formants, float rasp, float bleat = 0)
    {
        const int Overtones = 18;
        var samples = new float[(int)(seconds * Sound.Rate)];
        var cycles = 0.0;
        for (var i = 0; i < samples.Length; i++)
        {
            var share = (float)i / samples.Length;
            var tremble = MathF.Sin(MathF.Tau * bleat * i / Sound.Rate);
            var roughness = rasp * Scatter.Between(-1, 1, (int)cycles);
            var pitch = Along(pitches, share) * (1 + 0.05f * tremble + 0.2f * roughness);
            var formant = Along(formants, share);
            cycles += pitch / Sound.Rate;
            for (var overtone = 1; overtone <= Overtones && overtone * pitch < 7000; overtone++)
            {
                var volume =
                    (Resonance(overtone * pitch, formant) + 0.4f * Resonance(overtone * pitch, formant * 2.3f)) / MathF.Sqrt(overtone);
                samples[i] += volume * MathF.Sin(MathF.Tau * overtone * (float)(cycles % 1));
            }

            samples[i] *= Vectors.SmoothStep(
                0, 0.12f, share) * Vectors.SmoothStep(1, 0.65f, share) * (1 + 0.4f * tremble + 0.5f * roughness);
        }

        return samples;
    }

    private static float Resonance(float pitch, float formant) => 1 / (1 + MathF.Pow((pitch - formant) / (0.3f * formant), 2));

    private static float Along(float[] values, float share)
    {
        var at = share * (values.Length - 1);
        return Vectors.Lerp(values[(int)at], values[Math.Min((int)at + 1, values.Length - 1)], Vectors.SmoothStep(0, 1, at % 1));
    }
}
