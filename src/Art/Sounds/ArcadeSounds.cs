using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The ticks, rattles and fanfares of the machines, and the tune of their hall.</summary>
public sealed class ArcadeSounds : Family
{
    private static readonly float[] s_shaker = Rustle(5200, 4200, 0.09f, rise: 0.2f);

    public ArcadeSounds()
    {
        AddSound("arcade_tick", () => new Tape(0.06f).Add(0, Knock(1250, 0.008f)).ToMono(0.22f));
        AddSound("arcade_lever", () => Rattle(0.22f, 6, 700).Add(0.2f, Knock(180, 0.04f), 1.6f).ToMono(0.45f));
        AddSound("arcade_stop", () => new Tape(0.5f).Add(0, Knock(210, 0.035f)).Add(0.01f, Clink(1568, 0.08f), 0.4f).ToMono(0.5f));
        AddSound("arcade_mix", () => Rattle(0.5f, 13, 950).ToMono(0.22f));
        AddSound("arcade_roll", () => Rattle(0.35f, 7, 520).Add(0.4f, Bubble(420, 200, 0.1f), 2).ToMono(0.4f));
        AddSound("arcade_pop", () => new Tape(0.25f).Add(0, Bubble(300, 1100, 0.08f)).Add(0, Rustle(3000, 1800, 0.1f), 0.4f).ToMono(0.5f));
        AddSound(
            "arcade_motor", () => new Tape(1.1f).Add(0, Squeezebox(98, 1)).Add(0, Rustle(500, 700, 1, rise: 0.5f), 0.2f).ToMono(0.16f));
        AddSound("arcade_win", Fanfare);
        AddSound("arcade_tune", Tune);
    }

    private static Tape Rattle(float seconds, int knocks, float pitch)
    {
        var tape = new Tape(seconds + 0.25f);
        for (var i = 0; i < knocks; i++)
            tape.Add((i + Scatter.At(i) * 0.6f) * seconds / knocks, Knock(pitch * Scatter.Between(0.75f, 1.4f, i, 1), 0.01f));
        return tape;
    }

    private static Sound Fanfare()
    {
        var tape = new Tape(2.2f);
        foreach (var (place, note) in ((string[])["C5", "E5", "G5", "A5", "G5", "C6", "E6"]).Index())
            tape.Add(place * 0.085f, Marimba(Notes.PitchOf(note), 0.1f)).Add(place * 0.085f, MusicBox(Notes.PitchOf(note), 0.1f), 0.5f);
        for (var coin = 0; coin < 9; coin++)
            tape.Add(0.55f + coin * 0.08f, Clink(Scatter.Between(2000, 3100, coin), 0.05f), 0.3f);
        return tape.InHall(0.3f).ToMono(0.55f);
    }

    private static Sound Tune()
    {
        Bar[] lights =
        [
            new("G", "B4:.5 D5:.5 G5 D5:.5 E5:.5 D5"), new("Em", "G5:.5 E5:.5 B4 - E5"), new("C", "E5:.5 G5:.5 A5 G5:.5 E5:.5 C5"),
            new("D7", "D5:1.5 F#5:.5 A5 -"), new("G", "B5:.5 A5:.5 G5 D5:.5 B4:.5 D5"), new("C", "E5 C5:.5 E5:.5 G5:2"),
            new("D7", "F#5:.5 E5:.5 D5 A4:.5 C5:.5 F#5"), new("G", "G5:2 - -"),
        ];
        return new Band(beatsAMinute: 116, beatsInBar: 4).Verse(lights, Marimba, Bouncing).Verse(lights, MusicBox, Bouncing).EndOn("G");
    }

    private static void Bouncing(Band band, string chord)
    {
        var bass = Notes.KeysOf(chord, Band.BassKeys);
        for (var beat = 0; beat < 4; beat += 2)
        {
            band.Play(Bass, bass[beat], beat, 0.8f, 0.34f);
            band.Strum(Guitar, chord, beat + 1, 0.4f, 0.08f, -0.3f);
            band.Play(s_shaker, beat + 1.5f, 0.02f, 0.4f);
        }
    }
}
