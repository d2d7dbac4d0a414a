/*
 * Registers the sounds of the arcade and composes its tune. Short effects are laid on a Tape from
 * the knocks, clinks and bubbles of Instruments, with Rattle for anything that shakes. Tune writes
 * melodies as bars of text and hands them to a Band, together with a lead instrument and Bouncing,
 * which plays the accompaniment for a chord.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The ticks, rattles and fanfares of the machines, and the tune of their hall.</summary>
public sealed class ArcadeSounds : NoiseFamily
{
    /// <summary>
    /// Made once and shared, since the accompaniment strikes it four times in each bar.
    /// </summary>
    private static readonly float[] s_shaker = Rustle(7200, 6200, 0.08f, rise: 0.15f);

    public ArcadeSounds()
    {
        AddNoise("arcade_tick", () => new Tape().Add(0, Knock(1250, 0.008f)), Level.Tick);
        AddNoise("arcade_lever", () => Rattle(0.22f, 6, 700).Add(0.2f, Knock(180, 0.04f), 1.6f));
        AddNoise("arcade_stop", () => new Tape().Add(0, Knock(210, 0.035f)).Add(0.01f, Clink(1568, 0.08f), 0.4f));
        AddNoise("arcade_mix", () => Rattle(0.5f, 13, 950));
        AddNoise("arcade_roll", () => Rattle(0.35f, 7, 520).Add(0.4f, Bubble(420, 200, 0.1f), 2));
        AddNoise("arcade_pop", () => new Tape().Add(0, Bubble(300, 1100, 0.08f)).Add(0, Rustle(3000, 1800, 0.1f), 0.4f));
        AddNoise("arcade_motor", () => new Tape().Add(0, Squeezebox(98, 1)).Add(0, Rustle(500, 700, 1, rise: 0.5f), 0.2f));
        AddNoise("arcade_win", Fanfare, Level.Fanfare);
        AddMusic("arcade_tune", Tune);
    }

    private static Tape Rattle(float seconds, int knocks, float pitch)
    {
        var tape = new Tape();
        // Divides the time into equal slots and shifts each knock within the rhythm by Scatter, so
        // it doesn't sound like a machine gun. The pitch varies too: 700 gives knocks from 525 to
        // 980.
        for (var i = 0; i < knocks; i++)
            tape.Add((i + Scatter.At(i) * 0.6f) * seconds / knocks, Knock(pitch * Scatter.Between(0.75f, 1.4f, i, 1), 0.01f));
        return tape;
    }

    private static Tape Fanfare()
    {
        var tape = new Tape();
        // Seven notes 0.085 apart, the last at 0.51, each doubled by a quieter music box.
        foreach (var (place, note) in ((string[])["C5", "E5", "G5", "A5", "G5", "C6", "E6"]).Index())
            tape.Add(place * 0.085f, Marimba(Notes.PitchOf(note), 0.1f)).Add(place * 0.085f, MusicBox(Notes.PitchOf(note), 0.1f), 0.5f);
        // Nine coins follow the melody, from 0.55 to 1.19, with pitches scattered so that they
        // tumble.
        for (var coin = 0; coin < 9; coin++)
            tape.Add(0.55f + coin * 0.08f, Clink(Scatter.Between(2000, 3100, coin), 0.05f), 0.3f);
        return tape.InHall(0.3f);
    }

    private static Sound Tune()
    {
        // Each bar is a chord and its melody. A number after the colon is a length in beats; a
        // bare note or a dash counts one. Every bar must add up to the four beats given to Band:
        // the first is .5 + .5 + 1 + .5 + .5 + 1.
        Bar[] lights =
        [
            new("G", "B4:.5 D5:.5 G5 D5:.5 E5:.5 D5"), new("Em", "G5:.5 E5:.5 B4 - E5"), new("C", "E5:.5 G5:.5 A5 G5:.5 E5:.5 C5"),
            new("D7", "D5:1.5 F#5:.5 A5 -"), new("G", "B5:.5 A5:.5 G5 D5:.5 B4:.5 D5"), new("C", "E5 C5:.5 E5:.5 G5:2"),
            new("D7", "F#5:.5 E5:.5 D5 A4:.5 C5:.5 F#5"), new("G", "G5:2 - -"),
        ];
        Bar[] coins =
        [
            new("Em", "G5 E5:.5 G5:.5 B5 G5"), new("Am", "C5 E5:.5 C5:.5 A4 C5"), new("D7", "F#5 A5:.5 F#5:.5 D5 C5"),
            new("G", "B4 D5 G5:2"),
            new("C", "E5 G5:.5 E5:.5 C5 E5"), new("Bm", "D5 F#5 B5 F#5"), new("Am7", "E5:.5 G5:.5 A5 G5 E5"),
            new("D7", "D5:.5 F#5:.5 A5:3"),
        ];
        Bar[] wheels =
        [
            new("F", "A5:1.5 F5:.5 C5 F5"), new("C", "G5:1.5 E5:.5 C5:2"), new("Dm7", "F5 A5 D5 F5"), new("Am", "E5 C5 A4:2"),
            new("Bb", "D5:1.5 F5:.5 Bb5 F5"), new("F", "C5 F5 A5:2"), new("Am7", "G5:.5 E5:.5 C5 E5 G5"), new("D7", "F#5 A5:3"),
        ];
        // All three parts are eight bars long. They return with other instruments, and "second"
        // adds another voice, so that repeats don't sound the same.
        return new Band(beatsAMinute: 116, beatsInBar: 4)
            .Verse(lights, Marimba, Bouncing).Verse(lights, MusicBox, Bouncing, second: Clarinet)
            .Verse(coins, Vibraphone, Bouncing).Verse(wheels, Clarinet, Bouncing, second: Marimba)
            .Verse(lights, Guitar, Bouncing).Verse(wheels, Flute, Bouncing, second: Vibraphone)
            .Verse(coins, Marimba, Bouncing, second: Clarinet)
            .GoRound();
    }

    private static void Bouncing(Band band, string chord)
    {
        // The loop reads keys 0 and 2, so a chord must yield at least three bass keys.
        var bass = Notes.KeysOf(chord, Band.BassKeys);
        // Each pass covers two beats: bass on the first, guitar on the second, and the shaker
        // halfway after both, a little louder the second time.
        for (var beat = 0; beat < 4; beat += 2)
        {
            band.Play(Bass, bass[beat], beat, 0.8f, 0.34f);
            band.Strum(Guitar, chord, beat + 1, 0.4f, 0.08f, -0.3f);
            band.Play(s_shaker, beat + 0.5f, 0.03f, 0.4f);
            band.Play(s_shaker, beat + 1.5f, 0.06f, 0.4f);
        }
    }
}
