/*
 * Registers the arena's noises, each a recipe that mixes instrument samples on a Tape, and one
 * looping tune. Whoosh, Thump and Run build the shapes that recur: moving air, a heavy blow and a
 * quick row of notes. The tune takes another path: RingOfTwenty hands its bars to a Band, which
 * calls Driving for each bar before it plays that bar's melody. The drum arrays are made once and
 * shared by their hits, so nothing may write into them.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The arena: blows that thump rather than hurt, and a quick tune in a minor key.</summary>
public sealed class BattleSounds : NoiseFamily
{
    /// <summary>
    /// The glide is geometric, so halfway through the pitch is about 85 Hz, the root of 150 times
    /// 48, and the loudness has already sunk to a quarter.
    /// </summary>
    private static readonly float[] s_drum = Bubble(150, 48, 0.2f);
    private static readonly float[] s_snare = Rustle(4200, 2600, 0.15f, rise: 0.01f);
    private static readonly float[] s_shaker = Rustle(7000, 6000, 0.05f);

    public BattleSounds()
    {
        AddNoise("battle_swing", () => Whoosh(700, 2400, 0.2f));
        AddNoise("battle_thrust", () => Whoosh(2600, 1100, 0.14f));
        AddNoise("battle_dash", () => Whoosh(400, 1800, 0.3f).Add(0, Bubble(140, 260, 0.12f), 0.5f));
        AddNoise("battle_bow", () => Whoosh(3200, 1800, 0.18f).Add(0, Bubble(330, 190, 0.12f), 1.2f));
        AddNoise("battle_cast", () => Whoosh(1500, 4200, 0.26f).Add(0, Bubble(420, 1300, 0.22f)));
        // The second gust needs its own seed, or it would be shaped from the same random draws as
        // the first. The first is loudest at 0.245 s and the second at 0.45 s, so the air comes
        // round twice.
        AddNoise("battle_whirl", () => Whoosh(600, 2000, 0.7f).Add(0.3f, Rustle(800, 2600, 0.3f, 0.5f, seed: 2)));
        AddNoise("battle_hit", () => Thump(220, 0.16f).Add(0, Knock(410, 0.02f)));
        AddNoise("battle_shield_hit", () => Thump(300, 0.3f).Add(0, Clink(1480, 0.07f)));
        // Two tones that start 13 Hz apart and end 11 Hz apart beat against each other, which
        // makes the hit throb.
        AddNoise("battle_zone_hit", () => new Tape().Add(0, Bubble(190, 120, 0.26f)).Add(0, Bubble(203, 131, 0.26f)));
        AddNoise("battle_blast", () => Thump(130, 0.6f).Add(0.03f, Rustle(700, 160, 0.55f), 1.2f), Level.Voice);
        AddNoise("battle_death", () => Thump(160, 0.5f).Add(0.05f, Bubble(720, 180, 0.4f), 0.6f), Level.Voice);
        AddNoise("battle_orb", () => new Tape().Add(0, Bubble(880, 1760, 0.08f)).Add(0.05f, Clink(2637, 0.04f), 0.4f));
        AddNoise("battle_heal", () => Run(Marimba, 0.06f, "C5", "E5", "G5"));
        AddNoise("battle_shield", () => Run(Vibraphone, 0.06f, "D5", "A5", "D6"));
        AddNoise("battle_weapon", () => Whoosh(2200, 5200, 0.4f).Add(0.1f, Clink(1760, 0.08f)));
        AddNoise("battle_box", () => Run(MusicBox, 0.05f, "A4", "E5", "A5", "C#6").Add(0, Knock(190, 0.05f), 2));
        AddNoise("battle_level", () => Run(MusicBox, 0.07f, "D5", "F#5", "A5", "D6", "F#6").InHall(0.3f), Level.Voice);
        AddNoise("battle_warning", () => Run(Squeezebox, 0.22f, "A3", "A3", "D4").InHall(0.3f), Level.Voice);
        AddNoise("battle_victory", () => Run(Squeezebox, 0.16f, "D4", "F#4", "A4", "D5", "A4", "D5", "F#5").InHall(0.4f), Level.Fanfare);
        AddNoise("battle_defeat", () => Run(Marimba, 0.24f, "A4", "G4", "F4", "D4").InHall(0.4f), Level.Fanfare);
        AddMusic("ring_of_twenty", RingOfTwenty);
    }

    /// <summary>
    /// Loudest after 35% of its time: battle_swing peaks at 0.07 s, when its pitch has climbed from
    /// 700 to about 1080 Hz.
    /// </summary>
    private static Tape Whoosh(float from, float to, float seconds) => new Tape().Add(0, Rustle(from, to, seconds, 0.35f));

    /// <summary>
    /// The body falls to a third of its pitch, from 220 to about 73 Hz for battle_hit, while the
    /// smack on top lasts 0.08 s however long the body is.
    /// </summary>
    private static Tape Thump(float pitch, float seconds) => new Tape()
        .Add(0, Bubble(pitch, pitch / 3, seconds)).Add(0, Rustle(2200, 700, 0.08f, rise: 0.01f), 0.7f);

    private static Tape Run(Instrument instrument, float gap, params string[] notes)
    {
        var tape = new Tape();
        // Each note but the last is held for 0.8 of the gap, so battle_warning holds 0.176 s,
        // 0.176 s and 0.5 s. Marimba and MusicBox ignore the length they are given and ring on.
        foreach (var (place, note) in notes.Index())
            tape.Add(place * gap, instrument(Notes.PitchOf(note), place == notes.Length - 1 ? 0.5f : gap * 0.8f));
        return tape;
    }

    private static Sound RingOfTwenty()
    {
        Bar[] chase =
        [
            new("Dm", "D5:.5 D5:.5 F5:.5 A5 G5:.5 F5:.5 E5:.5"), new("Dm", "F5 D5:.5 A4:1.5 -"),
            new("Bb", "Bb4:.5 D5:.5 F5:.5 Bb5 A5:.5 G5:.5 F5:.5"), new("C", "G5 E5:.5 C5:1.5 -"),
            new("Dm", "D5:.5 F5:.5 A5:.5 D6 C6:.5 A5:.5 F5:.5"), new("Gm", "G5:.5 Bb5:.5 G5:.5 D5:1.5 G5"),
            new("A7", "A5:.5 G5:.5 E5:.5 C#5 E5:.5 A4"), new("Dm", "D5:2 -:2"),
        ];
        Bar[] circling =
        [
            new("F", "A5:1.5 C6:1.5 A5"), new("C", "G5:1.5 E5:1.5 G5"), new("Gm", "Bb5:1.5 G5:1.5 D5"),
            new("Dm", "F5:.5 E5:.5 F5:.5 A5:2.5"),
            new("Bb", "D5:1.5 F5:1.5 Bb5"), new("C", "C6:1.5 G5:1.5 E5"), new("A7", "C#5 E5 G5 E5"), new("A7", "A5:2 -:2"),
        ];
        Bar[] storm =
        [
            new("Gm", "Bb5:.5 A5:.5 G5 D5:2"), new("Dm", "F5:1.5 A5:1.5 F5"), new("Gm", "G5:.5 A5:.5 Bb5 D6:2"),
            new("Dm", "A5:1.5 F5:1.5 D5"),
            new("Eb", "G5:1.5 Bb5:1.5 G5"), new("Eb", "F5:.5 Eb5:.5 Bb4:3"), new("A7", "C#5:.5 E5:.5 G5:.5 A5:.5 C#6:2"),
            new("A7", "A5:.5 G5:.5 E5 C#5:2"),
        ];
        // The verses add up to 64 bars, about 111 s at this speed, and GoRound takes the length of
        // the loop from that count.
        return new Band(beatsAMinute: 138, beatsInBar: 4)
            .Verse(chase, Marimba, Driving).Verse(chase, Squeezebox, Driving, second: Clarinet)
            .Verse(circling, Flute, Driving, second: Clarinet).Verse(chase[..4], null, Driving)
            .Verse(storm, Squeezebox, Driving, second: Flute).Verse(circling, Vibraphone, Driving, second: Clarinet)
            .Verse(chase, Guitar, Driving).Verse(storm, Clarinet, Driving, second: Squeezebox)
            .Verse(chase[..4], null, Driving)
            .GoRound();
    }

    private static void Driving(Band band, string chord)
    {
        var low = Notes.KeysOf(chord, Band.BassKeys);
        // Tone 2 needs a chord of at least three tones.
        foreach (var (beat, tone) in (ReadOnlySpan<(float, int)>)[(0, 0), (1.5f, 0), (2, 0), (3, 2), (3.5f, 0)])
            band.Play(Bass, low[tone], beat, 0.45f, 0.36f);
        // Without swing these half beats fall midway, about 0.217 s after the beat, but for the
        // Band's scatter of up to 12 ms.
        foreach (var beat in (ReadOnlySpan<float>)[0.5f, 1.5f, 2.5f, 3.5f])
        {
            band.Strum(Guitar, chord, beat, 0.25f, 0.06f, -0.4f);
            band.Play(s_shaker, beat, 0.025f, 0.5f);
        }

        foreach (var beat in (ReadOnlySpan<float>)[0, 2, 2.5f]) band.Play(s_drum, beat, 0.45f);
        foreach (var beat in (ReadOnlySpan<float>)[1, 3]) band.Play(s_snare, beat, 0.09f, 0.2f);
    }
}
