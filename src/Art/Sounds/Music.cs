using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The island's tunes. They are heard for hours, so they are slow, leave gaps, and hand the melody round.</summary>
public sealed class Music : Family
{
    private static readonly float[] s_brush = Rustle(4200, 3200, 0.22f, rise: 0.15f);

    public Music()
    {
        AddSound("island_morning", IslandMorning);
        AddSound("harbour_waltz", HarbourWaltz);
        AddSound("evening_swing", EveningSwing);
    }

    private static Sound IslandMorning()
    {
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
        return new Band(beatsAMinute: 88, beatsInBar: 4)
            .Verse(waking[2..4], null, Picking)
            .Verse(waking, Marimba, Picking).Verse(outdoors, Flute, Picking)
            .Verse(waking, MusicBox, Floating).Verse(outdoors, Marimba, Picking)
            .EndOn("Cmaj7");
    }

    private static void Picking(Band band, string chord)
    {
        Floating(band, chord);
        var keys = Notes.KeysOf(chord, Band.ChordKeys).Order().ToArray();
        foreach (var (beat, place) in (ReadOnlySpan<(float, int)>)[(0.5f, 0), (1, 1), (1.5f, keys.Length - 1), (2.5f, 1), (3, 2)])
            band.Play(Guitar, keys[place], beat, 1.5f, 0.15f, -0.4f);
    }

    private static void Floating(Band band, string chord)
    {
        band.Play(Bass, Notes.KeysOf(chord, Band.BassKeys)[0], 0, 3.5f, 0.32f);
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
        return new Band(beatsAMinute: 104, beatsInBar: 3)
            .Verse(quay[4..], null, Waltzing)
            .Verse(quay, Squeezebox, Waltzing).Verse(boats, Squeezebox, Waltzing)
            .Verse(quay, MusicBox, Waltzing).Verse(boats, Flute, Waltzing)
            .Verse(quay, Guitar, Waltzing).Verse(boats[..7], Squeezebox, Waltzing)
            .EndOn("F");
    }

    private static void Waltzing(Band band, string chord)
    {
        band.Play(Bass, Notes.KeysOf(chord, Band.BassKeys)[0], 0, 1.5f, 0.36f);
        band.Strum(Guitar, chord, 1, 0.4f, 0.09f, -0.4f);
        band.Strum(Guitar, chord, 2, 0.4f, 0.07f, -0.4f);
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
        return new Band(beatsAMinute: 92, beatsInBar: 4, swing: 0.15f)
            .Verse(lamps[2..4], null, Strolling)
            .Verse(lamps, Vibraphone, Strolling).Verse(homewards, Vibraphone, Strolling)
            .Verse(lamps, Guitar, Strolling).Verse(homewards[..7], Flute, Strolling)
            .EndOn("Gmaj7");
    }

    private static void Strolling(Band band, string chord)
    {
        var low = Notes.KeysOf(chord, Band.BassKeys);
        band.Play(Bass, low[0], 0, 1.7f, 0.36f);
        band.Play(Bass, low[2], 2, 0.9f, 0.28f);
        band.Play(Bass, low[1], 3, 0.9f, 0.22f);
        band.Strum(Guitar, chord, 1, 0.35f, 0.07f, -0.4f);
        band.Strum(Guitar, chord, 3, 0.35f, 0.06f, -0.4f);
        foreach (var beat in (ReadOnlySpan<float>)[1, 1.5f, 3]) band.Play(s_brush, beat, 0.03f, 0.5f);
    }
}
