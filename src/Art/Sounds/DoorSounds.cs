/*
 * Registers the noises of gates, doors and chests, mixed from knocks, rustles and a synthesised
 * hinge. What opens begins with Latch and then Creak, and what closes begins with the blow of the
 * wood and lets Latch follow 0.05 to 0.07 s later. Both helpers work from Instruments' samples:
 * Latch adds to the tape it is given, while Creak fills an array of its own.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>Old wood on its hinges: garden gates, house doors and chests.</summary>
public sealed class DoorSounds : NoiseFamily
{
    public DoorSounds()
    {
        AddNoise("gate_open", () => Latch(new Tape(), 0, 1250).Add(0.08f, Creak(0.45f, 620, 760), 0.5f));
        AddNoise("gate_close", () => Latch(new Tape().Add(0, Knock(260, 0.03f)).Add(0, Rustle(1800, 900, 0.08f), 0.4f), 0.05f, 1150));
        AddNoise("door_open", () => Latch(new Tape(), 0, 820).Add(0.1f, Creak(0.55f, 330, 450), 0.5f)
            .Add(0.1f, Rustle(400, 900, 0.5f, rise: 0.4f), 0.25f));
        AddNoise("door_close", () => Latch(new Tape().Add(0, Knock(105, 0.06f)).Add(0, Bubble(120, 55, 0.16f), 0.8f)
            .Add(0, Rustle(900, 400, 0.14f), 0.5f), 0.06f, 760));
        AddNoise("door_knock", () => new Tape().Add(0, Knock(190, 0.04f)).Add(0.17f, Knock(205, 0.04f), 0.9f)
            .Add(0.36f, Knock(185, 0.045f)));
        // The creak's last slip starts before 0.39 s, so the knock at 0.4 s is the lid coming to
        // rest.
        AddNoise("chest_open", () => Latch(new Tape(), 0, 980).Add(0.07f, Creak(0.32f, 440, 620), 0.5f).Add(0.4f, Knock(230, 0.03f), 0.5f));
        AddNoise("chest_close", () => Latch(new Tape().Add(0, Knock(165, 0.045f)).Add(0, Knock(98, 0.06f), 0.7f)
            .Add(0, Rustle(1500, 600, 0.1f), 0.4f), 0.07f, 1050));
    }

    /// <summary>
    /// Two clicks 35 ms apart, the second lower: 1250 Hz is followed by 900 Hz.
    /// </summary>
    private static Tape Latch(Tape tape, float second, float pitch) => tape.Add(second, Knock(pitch, 0.007f), 0.6f)
        .Add(second + 0.035f, Knock(pitch * 0.72f, 0.01f), 0.8f).Add(second, Rustle(4200, 3000, 0.03f, rise: 0.02f), 0.3f);

    /// <summary>A hinge sticks and slips, quickly at first and then more slowly; the wood rings at each slip.</summary>
    private static float[] Creak(float seconds, float from, float to)
    {
        // The extra 0.05 s leaves room for the last slip, whose ring lasts 0.03 s.
        var samples = new float[(int)((seconds + 0.05f) * Sound.Rate)];
        var second = 0f;
        for (var slip = 0; second < seconds; slip++)
        {
            var share = second / seconds;
            var ring = Knock(Vectors.Lerp(from, to, share) * Scatter.Between(0.96f, 1.04f, slip), 0.005f);
            var start = (int)(second * Sound.Rate);
            var volume = MathF.Sin(MathF.PI * (0.08f + 0.9f * share)) * Scatter.Between(0.5f, 1, slip, 1);
            // Slips come closer together than a ring is long, so the rings are summed.
            for (var i = 0; i < ring.Length && start + i < samples.Length; i++) samples[start + i] += ring[i] * volume;
            // This step stays above zero, which ends the loop.
            second += Vectors.Lerp(0.011f, 0.024f, share) * Scatter.Between(0.8f, 1.25f, slip, 2);
        }

        return samples;
    }
}
