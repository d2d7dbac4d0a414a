/*
 * Registers each animal sound as a name and a function that plays it onto a Tape. Most voices come
 * from Call, which adds up overtones sample by sample under a gliding pitch and formant; hooves,
 * wings and water use the knocks, rustles and bubbles of Instruments. Once and Calls lay the
 * samples on a tape, one time or at several starts.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>What the animals say, and the sounds of hooves, paws and swimmers.</summary>
public sealed class AnimalVoices : NoiseFamily
{
    public AnimalVoices()
    {
        // Three short clucks whose middle pitch climbs from 520 to 580, then a longer call after
        // the last of them.
        AddVoice("voice_hen", () => Calls([0, 0.16f, 0.3f], call => Call(0.09f, [430, 520 + 30 * call, 380], [900, 1300], rasp: 0.25f))
            .Add(0.48f, Call(0.32f, [480, 760, 720, 560], [1000, 1500, 1100], rasp: 0.2f)));
        AddVoice("voice_chick", () => Calls([0, 0.2f, 0.36f], call => Bubble(3300 + 150 * call, 2500, 0.11f)));
        AddVoice("voice_cow", () => Once(Call(1.3f, [105, 138, 146, 140, 100], [240, 330, 620, 560, 300], rasp: 0.05f)));
        AddVoice("voice_sheep", () => Once(Call(0.85f, [270, 310, 300, 265], [500, 1000, 1050, 900], rasp: 0.12f, bleat: 9)));
        AddVoice("voice_pig", () => Calls([0, 0.26f], call => Call(0.18f, [95, 150 + 25 * call, 85], [420, 800, 450], rasp: 0.5f)));
        AddVoice("voice_horse", () => Once(Call(1.1f, [620, 1050, 860, 600, 380, 250], [1300, 1700, 900], rasp: 0.15f, bleat: 12)));
        AddVoice("voice_deer", () => Once(Call(0.35f, [520, 640, 430], [900, 1200, 700], rasp: 0.1f)));
        AddVoice("voice_dog", () => Calls([0, 0.27f], call => Call(0.15f, [330, 500 - 30 * call, 260], [600, 1100, 500], rasp: 0.35f)));
        AddVoice("voice_kitten", () => Once(Call(0.55f, [640, 860, 820, 600], [1100, 2300, 1500, 800], rasp: 0.02f)));
        AddVoice("voice_duckling", () => Calls([0, 0.2f], _ => Call(0.13f, [620, 700, 540], [1500, 1900], rasp: 0.3f)));
        AddVoice("voice_gull", () =>
            Calls([0, 0.36f, 0.62f], call => Call(0.3f - 0.05f * call, [950, 1400, 1150, 860], [2100, 2600, 1700], 0.12f)));
        AddVoice("voice_wolf", () => new Tape().Add(0, Call(2, [290, 440, 470, 465, 450, 330], [380, 520, 480, 380], rasp: 0.01f))
            .InHall(0.5f));
        AddVoice("yelp", () => Once(Call(0.18f, [700, 1150, 620], [1200, 1600, 900], rasp: 0.1f)));
        AddVoice("bite", () => new Tape().Add(0, Knock(520, 0.012f), 0.8f)
            .Add(0, Call(0.32f, [130, 95, 80], [700, 480], rasp: 0.7f, bleat: 28)));
        // The place in the row serves as seed, so that the beats of the wings don't all rustle
        // alike.
        AddNoise("wings", () => Calls([0, 0.13f, 0.27f, 0.42f], call => Rustle(500, 1100, 0.12f, rise: 0.35f, seed: call)));
        AddNoise("hoof", () => new Tape().Add(0, Knock(330, 0.014f)).Add(0.07f, Knock(270, 0.016f), 0.8f));
        AddNoise("scrape", () => Calls([0, 0.2f, 0.4f, 0.6f, 0.8f], call => Rustle(1300, 600, 0.16f, rise: 0.2f, seed: call)));
        AddNoise("jump", () => new Tape().Add(0, Bubble(130, 70, 0.08f), 0.7f).Add(0, Rustle(700, 1900, 0.2f, rise: 0.4f))
            .Add(0.02f, Rustle(3800, 3000, 0.09f, rise: 0.2f), 0.25f));
        AddNoise("stroke", () => new Tape().Add(0, Rustle(600, 2100, 0.55f, rise: 0.3f))
            .Add(0.1f, Rustle(3600, 2800, 0.4f, rise: 0.3f), 0.2f)
            .Add(0.22f, Bubble(520, 860, 0.06f), 0.3f).Add(0.34f, Bubble(700, 1100, 0.04f), 0.2f));
    }

    /// <summary>
    /// Voices share one level, while the other sounds here keep the default of AddNoise.
    /// </summary>
    private void AddVoice(string name, Func<Tape> play) => AddNoise(name, play, Level.Voice);

    private static Tape Once(float[] samples) => new Tape().Add(0, samples);

    /// <summary>
    /// Each call is told its place, counted from 0, so that repeats can differ in pitch, length or
    /// seed.
    /// </summary>
    private static Tape Calls(float[] starts, Func<int, float[]> call)
    {
        var tape = new Tape();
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
        // Counts swings of the throat so far. Adding a little per sample keeps the wave unbroken
        // while the pitch glides; multiplying time by the current pitch would make it jump.
        var cycles = 0.0;
        for (var i = 0; i < samples.Length; i++)
        {
            var share = (float)i / samples.Length;
            var tremble = MathF.Sin(MathF.Tau * bleat * i / Sound.Rate);
            // Chosen by the number of the swing, so it holds for a whole swing and changes with
            // the next; a new value per sample would be plain hiss.
            var roughness = rasp * Scatter.Between(-1, 1, (int)cycles);
            // Trembling bends the pitch by 5% and roughness by up to 20% times rasp, so a rasp of
            // 0.5 gives at most 10%.
            var pitch = Along(pitches, share) * (1 + 0.05f * tremble + 0.2f * roughness);
            var formant = Along(formants, share);
            cycles += pitch / Sound.Rate;
            // Stops below 7000 hertz or after 18 overtones: a pitch of 105 gets all 18, but 1400
            // only four, as the fifth would lie at 7000.
            for (var overtone = 1; overtone <= Overtones && overtone * pitch < 7000; overtone++)
            {
                // A second, weaker resonance at 2.3 times the formant makes it sound more like a
                // mouth, and the root quietens high overtones.
                var volume =
                    (Resonance(overtone * pitch, formant) + 0.4f * Resonance(overtone * pitch, formant * 2.3f)) / MathF.Sqrt(overtone);
                // Whole swings can be dropped because every overtone also starts afresh there;
                // this keeps the angle small enough for a float.
                samples[i] += volume * MathF.Sin(MathF.Tau * overtone * (float)(cycles % 1));
            }

            // Swells over the first 12% of the call. The second step has its edges swapped, so it
            // falls from 1 at 65% to 0 at the end, and neither end clicks.
            samples[i] *= Vectors.SmoothStep(
                0, 0.12f, share) * Vectors.SmoothStep(1, 0.65f, share) * (1 + 0.4f * tremble + 0.5f * roughness);
        }

        return samples;
    }

    /// <summary>
    /// Is 1 at the formant and a half at 30% to either side: a formant of 1000 halves 700 and 1300.
    /// </summary>
    private static float Resonance(float pitch, float formant) => 1 / (1 + MathF.Pow((pitch - formant) / (0.3f * formant), 2));

    private static float Along(float[] values, float share)
    {
        // With three values, a share of 0.25 gives 0.5, halfway between the first and second. The
        // limit on the next index keeps the end of the list, or a single value, from reading past
        // it.
        var at = share * (values.Length - 1);
        return Vectors.Lerp(values[(int)at], values[Math.Min((int)at + 1, values.Length - 1)], Vectors.SmoothStep(0, 1, at % 1));
    }
}
