/*
 * Registers the island's six tunes, each composed as arrays of bars and played by a new Band, so
 * that no bar count or note number carries over from one tune to the next. A tune chains its
 * verses, and for each bar the Band first calls the accompaniment with the chord and then plays
 * the melody. The accompaniments place their notes by beats within the present bar, so each suits
 * a certain number of beats: Waltzing and Rocking fill three, the others four. EndOn comes last,
 * because it puts its chord into the bar after the last verse and mixes the tape.
 */
using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>
/// The island's tunes. They are heard for hours, so they are slow, leave gaps, hand the melody round, and go somewhere else in the middle.
/// </summary>
public sealed class Music : Family
{
    /// <summary>
    /// Made once and used for each stroke. The Band passes the volume along with the samples, so
    /// the array itself has to stay as it is.
    /// </summary>
    private static readonly float[] s_brush = Rustle(5200, 4200, 0.2f, rise: 0.1f);
    private static readonly float[] s_shaker = Rustle(7200, 6400, 0.07f, rise: 0.2f);

    // The tones of a chord up and down, an eighth each.
    private static readonly int[] s_wave = [0, 1, 2, 3, 2, 1, 0, 1];

    public Music()
    {
        AddMusic("island_morning", IslandMorning);
        AddMusic("harbour_waltz", HarbourWaltz);
        AddMusic("evening_swing", EveningSwing);
        AddMusic("paper_boats", PaperBoats);
        AddMusic("orchard_path", OrchardPath);
        AddMusic("fireflies", Fireflies);
    }

    private static Sound IslandMorning()
    {
        // In the melodies a number after the colon is a length in beats, a note without one lasts
        // a single beat, and a dash is silence. Each bar here adds up to four beats, as beatsInBar
        // below expects.
        Bar[] waking =
        [
            new("Cmaj7", "E5:1.5 G5:.5 D5 E5"), new("Em7", "B4:1.5 D5:.5 G4:2"), new("Fmaj7", "A4 C5:.5 E5:.5 F5 E5"), new("C", "G5:3 -"),
            new("Am7", "E5:1.5 A5:.5 G5 E5"), new("Fmaj7", "C5:1.5 E5:.5 A4:2"), new("Dm7", "F5 E5:.5 D5:.5 A4 C5"), new("G", "D5:3 -"),
        ];
        Bar[] outdoors =
        [
            new("Fmaj7", "- A5:.5 G5:.5 A5 C6"), new("G", "B5:1.5 G5:.5 D5:2"), new("Em7", "- G5:.5 E5:.5 G5 B5"),
            new("Am7", "A5:1.5 E5:.5 C5:2"),
            new("Dm7", "D5 F5 A5:1.5 F5:.5"), new("G", "G5 D5 B4:1.5 D5:.5"), new("Cmaj7", "E5:2 D5:.5 E5:.5 G4"), new("C", "C5:3 -"),
        ];
        Bar[] clouds =
        [
            new("Am7", "A4:1.5 C5:.5 E5:2"), new("Em7", "D5:1.5 B4:.5 G4:2"), new("Fmaj7", "A4 C5 E5:1.5 D5:.5"),
            new("C", "E5:1.5 D5:.5 C5:2"),
            new("Dm7", "F5:1.5 E5:.5 D5 A4"), new("Am7", "C5:1.5 D5:.5 E5:2"), new("Fmaj7", "A5:1.5 G5:.5 E5 C5"), new("G", "D5:3 -"),
        ];
        // The opening takes only the third and fourth bars, Fmaj7 and C, without a melody. With
        // the six full verses that makes 50 bars, about 136 s, before the last chord.
        return new Band(beatsAMinute: 88, beatsInBar: 4)
            .Verse(waking[2..4], null, Picking)
            .Verse(waking, Marimba, Picking).Verse(outdoors, Flute, Picking, second: Clarinet)
            .Verse(clouds, Harp, Floating).Verse(clouds, Clarinet, Floating, second: Harp)
            .Verse(waking, MusicBox, Picking).Verse(outdoors, Marimba, Picking, second: Flute)
            .EndOn("Cmaj7");
    }

    private static void Picking(Band band, string chord)
    {
        // Bass and hum hold the first beat, which is why the picking below starts half a beat
        // later.
        Floating(band, chord);
        var keys = Notes.KeysOf(chord, Band.ChordKeys).Order().ToArray();
        // The third pick takes the top tone, whether the chord has three tones or four. Place 2 is
        // fixed, so a chord needs at least three; with exactly three, the picks at 1.5 and 3 are
        // the same key.
        foreach (var (beat, place) in (ReadOnlySpan<(float, int)>)[(0.5f, 0), (1, 1), (1.5f, keys.Length - 1), (2.5f, 1), (3, 2)])
            band.Play(Guitar, keys[place], beat, 1.5f, 0.17f, -0.4f);
    }

    private static void Floating(Band band, string chord)
    {
        band.Play(Bass, Notes.KeysOf(chord, Band.BassKeys)[0], 0, 3.5f, 0.3f);
        // Hum fades for 0.8 s after its length. At 88 beats a minute a bar lasts 2.73 s and the
        // hum about 3.19 s, so each chord dies away beneath the swelling of the next one.
        band.Strum(Hum, chord, 0, 3.5f, 0.035f, 0.4f);
    }

    private static Sound HarbourWaltz()
    {
        Bar[] quay =
        [
            new("F", "A4 C5 F5"), new("Am", "E5:2 C5"), new("Bb", "D5:1.5 F5:.5 D5"), new("F", "C5:3"),
            new("Gm", "Bb4 D5 G5"), new("C7", "E5:1.5 D5:.5 Bb4"), new("F", "A4:1.5 C5:.5 A4"), new("C7", "G4:2 -"),
        ];
        Bar[] boats =
        [
            new("Dm", "F5:2 A5"), new("Bb", "G5 F5 D5"), new("F", "C5:1.5 A4:.5 C5"), new("A7", "C#5:2 E5"),
            new("Bb", "F5 D5 Bb4"), new("C7", "G4 Bb4 E5"), new("F", "F5:3"), new("F", "-:3"),
        ];
        // Sixteen bars, twice as long as the other two parts, so the middle of the tune has room
        // to wander.
        Bar[] tide =
        [
            new("Bb", "D5:2 F5"), new("F", "C5:2 A4"), new("Gm", "Bb4 D5 G5"), new("Dm", "F5:3"),
            new("Eb", "G5:2 F5"), new("Bb", "D5 F5 Bb5"), new("C7", "G5 E5 C5"), new("C7", "E5:3"),
            new("Bb", "F5:1.5 Eb5:.5 D5"), new("F", "C5:2 F5"), new("Gm", "G5:1.5 F5:.5 D5"), new("Dm", "A4:3"),
            new("Eb", "G4 Bb4 Eb5"), new("F", "C5:2 A4"), new("C7", "Bb4:1.5 C5:.5 E5"), new("C7", "G5:2 -"),
        ];
        // The opening is the second half of quay, whose closing C7 leads into the F of the first
        // full verse. The last verse leaves out the silent eighth bar of boats, so that the final
        // chord sounds in its place instead of after a gap.
        return new Band(beatsAMinute: 100, beatsInBar: 3)
            .Verse(quay[4..], null, Waltzing)
            .Verse(quay, Squeezebox, Waltzing).Verse(boats, Squeezebox, Waltzing, second: Clarinet)
            .Verse(quay, MusicBox, Waltzing)
            .Verse(tide, Clarinet, Rocking, second: Harp)
            .Verse(boats, Flute, Waltzing, second: Clarinet)
            .Verse(quay, Guitar, Waltzing).Verse(boats[..7], Squeezebox, Waltzing, second: Flute)
            .EndOn("F");
    }

    /// <summary>
    /// Bass on the first beat, guitar and brush on the other two, the third softer than the second.
    /// That fills a bar of three beats.
    /// </summary>
    private static void Waltzing(Band band, string chord)
    {
        band.Play(Bass, Notes.KeysOf(chord, Band.BassKeys)[0], 0, 1.5f, 0.34f);
        band.Strum(Guitar, chord, 1, 0.4f, 0.1f, -0.4f);
        band.Strum(Guitar, chord, 2, 0.4f, 0.08f, -0.4f);
        band.Play(s_brush, 1, 0.03f, 0.5f);
        band.Play(s_brush, 2, 0.02f, 0.5f);
    }

    private static void Rocking(Band band, string chord)
    {
        band.Play(Bass, Notes.KeysOf(chord, Band.BassKeys)[0], 0, 2.5f, 0.3f);
        var keys = Notes.KeysOf(chord, Band.ChordKeys).Order().ToArray();
        // Six half beats fill a bar of three. The remainder keeps the wave inside the chord: with
        // four tones the places are 0, 1, 2, 3, 2, 1, and with three the 3 turns into 0, so the
        // figure drops back to the lowest key.
        for (var i = 0; i < 6; i++) band.Play(Harp, keys[s_wave[i] % keys.Length], i * 0.5f, 1, 0.12f, -0.4f);
    }

    private static Sound EveningSwing()
    {
        Bar[] lamps =
        [
            new("Gmaj7", "-:.5 B4:.5 D5:.5 F#5:1.5 E5:.5 D5:.5"), new("Em7", "E5:1.5 B4:1.5 -"),
            new("Am7", "-:.5 C5:.5 E5:.5 G5:1.5 E5:.5 C5:.5"), new("D7", "F#5 A4:2 -"),
            new("Bm7", "D5:.5 F#5:.5 A5:1.5 F#5:.5 D5"), new("E7", "G#5:1.5 E5:.5 D5 B4"),
            new("Am7", "C5:.5 E5:1.5 B4 A4"), new("D7", "F#4:.5 A4:2.5 -"),
        ];
        Bar[] homewards =
        [
            new("Cmaj7", "E5:1.5 G5:.5 B5 G5"), new("Cm6", "A5:1.5 Eb5:1.5 -"), new("Bm7", "D5:1.5 F#5:.5 A5 F#5"),
            new("Em7", "G5:1.5 B4:1.5 -"),
            new("Am7", "-:.5 A4:.5 C5:.5 E5:.5 G5 E5"), new("D7", "F#5:.5 D5:1.5 C5 A4"), new("Gmaj7", "B4:.5 G4:2.5 -"),
            new("Gmaj7", "-:4"),
        ];
        Bar[] corner =
        [
            new("B7", "D#5:1.5 F#5:.5 A5 F#5"), new("B7", "D#5:.5 B4:2.5 -"), new("E7", "G#5:1.5 E5:.5 D5 E5"), new("E7", "B4:3 -"),
            new("A7", "C#5:.5 E5 G5:1.5 E5"), new("A7", "C#5:.5 A4:2.5 -"), new("D7", "F#5:1.5 E5:.5 C5 A4"),
            new("D7", "D5:.5 E5:.5 F#5:.5 A5:1.5 -"),
        ];
        // A swing of 0.15 makes notes that start exactly on a half beat about 0.1 s late, at 0.65
        // of the beat instead of 0.5. In the first bar of lamps this delays B4 and the long F#5,
        // but not the D5 between them.
        return new Band(beatsAMinute: 92, beatsInBar: 4, swing: 0.15f)
            .Verse(lamps[2..4], null, Strolling)
            .Verse(lamps, Vibraphone, Strolling).Verse(homewards, Vibraphone, Strolling, second: Clarinet)
            .Verse(corner, Clarinet, Strolling).Verse(lamps, Guitar, Strolling)
            .Verse(corner, Vibraphone, Strolling, second: Flute).Verse(homewards[..7], Flute, Strolling, second: Clarinet)
            .EndOn("Gmaj7");
    }

    private static void Strolling(Band band, string chord)
    {
        // Left in the order in which KeysOf gives the tones, unlike the sorted keys of the picked
        // chords. The bass takes the first, third and second of them, so the chord must have at
        // least three.
        var low = Notes.KeysOf(chord, Band.BassKeys);
        band.Play(Bass, low[0], 0, 1.7f, 0.34f);
        band.Play(Bass, low[2], 2, 0.9f, 0.27f);
        band.Play(Bass, low[1], 3, 0.9f, 0.21f);
        band.Strum(Guitar, chord, 1, 0.35f, 0.08f, -0.4f);
        band.Strum(Guitar, chord, 3, 0.35f, 0.07f, -0.4f);
        // Only the stroke at 1.5 is moved by the swing; those on whole beats stay in place.
        foreach (var beat in (ReadOnlySpan<float>)[1, 1.5f, 3]) band.Play(s_brush, beat, 0.05f, 0.5f);
    }

    private static Sound PaperBoats()
    {
        Bar[] folding =
        [
            new("D", "F#5:1.5 E5:.5 D5 A4"), new("A", "C#5:1.5 D5:.5 E5:2"), new("Bm7", "D5:1.5 F#5:.5 A5 F#5"),
            new("G", "G5:1.5 F#5:.5 D5:2"),
            new("D", "A5:1.5 F#5:.5 E5 D5"), new("Em7", "G5 E5 B4:2"), new("A7", "C#5 E5:1.5 G5:.5 E5"), new("D", "D5:3 -"),
        ];
        Bar[] stream =
        [
            new("G", "B4:1.5 D5:.5 G5 A5"), new("D", "F#5:2 D5 A4"), new("Em7", "G5:1.5 E5:.5 B4 D5"), new("Bm7", "D5:1.5 C#5:.5 B4:2"),
            new("G", "B5:1.5 A5:.5 G5 D5"), new("D", "A5:1.5 F#5:.5 D5 F#5"), new("A7", "E5:1.5 G5:.5 E5 C#5"), new("A7", "E5:3 -"),
        ];
        Bar[] willows =
        [
            new("Bm", "F#5:1.5 D5:.5 B4:2"), new("F#m", "A5:1.5 F#5:.5 C#5:2"), new("G", "D5:1.5 E5:.5 G5 B5"), new("D", "A5:3 F#5"),
            new("Em", "E5:1.5 G5:.5 B5 G5"), new("Bm", "F#5 D5:3"), new("Em7", "G5:1.5 E5:.5 D5 B4"), new("A7", "C#5:1.5 E5:.5 A5:2"),
        ];
        // The shortened stream leaves out its two bars of A7, and the last two bars of folding, A7
        // and D, bring the tune home instead. EndOn then repeats the D as a closing chord, after
        // 42 bars or 126 s.
        return new Band(beatsAMinute: 80, beatsInBar: 4)
            .Verse(folding[..2], null, Rippling)
            .Verse(folding, Clarinet, Rippling).Verse(stream, Flute, Rippling, second: Clarinet)
            .Verse(willows, Vibraphone, Floating, second: Clarinet)
            .Verse(folding, MusicBox, Rippling, second: Flute).Verse(stream[..6], Flute, Rippling, second: Clarinet)
            .Verse(folding[6..], Clarinet, Rippling)
            .EndOn("D");
    }

    private static void Rippling(Band band, string chord)
    {
        band.Play(Bass, Notes.KeysOf(chord, Band.BassKeys)[0], 0, 3.5f, 0.28f);
        var keys = Notes.KeysOf(chord, Band.ChordKeys).Order().ToArray();
        for (var i = 0; i < 8; i++)
        {
            var place = s_wave[i];
            // Where a chord has only three tones, place 3 becomes the lowest key an octave up, so
            // the wave still climbs to its crest; with four tones it is simply the fourth key. The
            // notes on beats 0 and 2 are the louder ones and mark the pulse.
            band.Play(Harp, keys[place % keys.Length] + (place < keys.Length ? 0 : 12), i * 0.5f, 1, i % 4 == 0 ? 0.17f : 0.13f, -0.35f);
        }
    }

    private static Sound OrchardPath()
    {
        Bar[] baskets =
        [
            new("A", "E5 C#5:.5 E5:.5 A5 E5"), new("D", "F#5 D5:.5 F#5:.5 A5 F#5"), new("A", "E5:1.5 C#5:.5 A4 C#5"), new("E", "B4:3 -"),
            new("A", "C#5 E5:.5 C#5:.5 A4 C#5"), new("D", "D5 F#5 A5 F#5"), new("E7", "E5:1.5 D5:.5 B4 G#4"), new("A", "A4:3 -"),
        ];
        Bar[] ladders =
        [
            new("D", "A5:1.5 F#5:.5 D5 F#5"), new("A", "E5:1.5 C#5:.5 E5:2"), new("Bm7", "D5 F#5 B5:1.5 A5:.5"), new("E7", "G#5:3 -"),
            new("D", "F#5:1.5 A5:.5 F#5 D5"), new("C#m", "E5:1.5 C#5:.5 G#4:2"), new("Bm7", "B4 D5 F#5 D5"), new("E7", "E5:3 -"),
        ];
        Bar[] shade =
        [
            new("F#m", "C#5:2 A4 C#5"), new("D", "D5:2 F#5:2"), new("A", "E5:1.5 C#5:.5 A4:2"), new("E", "B4:1.5 E5:.5 G#5:2"),
            new("F#m", "A5:2 F#5 C#5"), new("Bm", "D5:1.5 F#5:.5 B4:2"), new("D", "F#5 A5 F#5 D5"), new("E7", "E5:2 B4 D5"),
        ];
        // Both verses of shade change to Picking, whose hum and plucked chords give a rest from
        // the trot. The last verse stops after the E7, before the closing bar of baskets, and
        // EndOn supplies the A in its place.
        return new Band(beatsAMinute: 112, beatsInBar: 4)
            .Verse(baskets[..2], null, Trotting)
            .Verse(baskets, Guitar, Trotting).Verse(baskets, Squeezebox, Trotting, second: Clarinet)
            .Verse(ladders, Flute, Trotting, second: Squeezebox).Verse(baskets, Marimba, Trotting)
            .Verse(shade, Clarinet, Picking, second: Harp).Verse(shade, Flute, Picking, second: Clarinet)
            .Verse(ladders, Squeezebox, Trotting, second: Flute).Verse(baskets[..7], Guitar, Trotting, second: Squeezebox)
            .EndOn("A");
    }

    private static void Trotting(Band band, string chord)
    {
        var low = Notes.KeysOf(chord, Band.BassKeys);
        band.Play(Bass, low[0], 0, 0.9f, 0.32f);
        band.Play(Bass, low[2], 2, 0.9f, 0.28f);
        band.Strum(Guitar, chord, 1, 0.3f, 0.09f, -0.4f);
        band.Strum(Guitar, chord, 3, 0.3f, 0.08f, -0.4f);
        // The shaker is twice as loud between the beats as on them, which gives the trot its lift
        // against bass and guitar on the whole beats.
        for (var i = 0; i < 8; i++) band.Play(s_shaker, i * 0.5f, i % 2 == 0 ? 0.015f : 0.03f, 0.5f);
    }

    private static Sound Fireflies()
    {
        Bar[] glow =
        [
            new("Fmaj7", "A4 C5 E5"), new("Em7", "D5:2 B4"), new("Dm7", "F5:1.5 E5:.5 C5"), new("Cmaj7", "B4:2 G4"),
            new("Fmaj7", "C5 E5 A5"), new("Em7", "G5:2 E5"), new("Dm7", "F5 D5 A4"), new("G7", "B4:3"),
        ];
        Bar[] meadow =
        [
            new("Am7", "C5:2 E5"), new("Em7", "G5:2 D5"), new("Fmaj7", "A5:1.5 G5:.5 E5"), new("Cmaj7", "E5:3"),
            new("Dm7", "F5 A5 C6"), new("Am7", "G5:2 E5"), new("Dm7", "F5:1.5 E5:.5 D5"), new("G7", "D5:3"),
        ];
        Bar[] moon =
        [
            new("Ebmaj7", "G5:2 D5"), new("Bb", "F5:2 D5"), new("Cm7", "Eb5:1.5 G5:.5 Bb5"), new("Gm7", "F5:3"),
            new("Abmaj7", "C5 Eb5 G5"), new("Ebmaj7", "Bb5:2 G5"), new("Fm7", "Ab5:1.5 G5:.5 F5"), new("G7", "D5:2 B4"),
        ];
        // The last verse leaves out the eighth bar of glow, so Dm7 goes straight to the final
        // Cmaj7 without the G7. That makes 49 bars of three beats, about 119 s, before the chord.
        return new Band(beatsAMinute: 74, beatsInBar: 3)
            .Verse(glow[..2], null, Rocking)
            .Verse(glow, Vibraphone, Rocking).Verse(meadow, Clarinet, Rocking, second: Vibraphone)
            .Verse(moon, Flute, Rocking, second: Clarinet).Verse(glow, MusicBox, Rocking)
            .Verse(meadow, Vibraphone, Rocking, second: Flute).Verse(glow[..7], Harp, Rocking, second: Clarinet)
            .EndOn("Cmaj7");
    }
}
