using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The short sounds of hands, feet and buttons: soft and wooden, and the quieter the more often they come.</summary>
public sealed class Noises : Family
{
    public Noises()
    {
        foreach (var foot in Enumerable.Range(1, 4)) AddSound($"step_{foot}", () => Step(foot));
        AddSound("take", () => new Tape(0.22f).Add(0, Bubble(380, 760, 0.09f)).Add(0.06f, Bubble(620, 1240, 0.13f), 0.7f).ToMono(0.45f));
        AddSound("drop", () => new Tape(0.25f).Add(0, Bubble(300, 110, 0.14f)).Add(0.01f, Rustle(900, 500, 0.16f), 0.3f).ToMono(0.45f));
        AddSound("craft", () => Hammering(520, 3).Add(0.48f, MusicBox(Notes.PitchOf("G5"), 0), 0.5f).ToMono(0.5f));
        AddSound("build", () => Hammering(210, 4).Add(0.62f, Bubble(170, 70, 0.3f), 1.3f).ToMono(0.6f));
        AddSound("chop", () => new Tape(0.3f).Add(0, Knock(240, 0.04f)).Add(0, Rustle(2600, 900, 0.14f, rise: 0.01f), 0.8f).ToMono(0.6f));
        AddSound("splash", Splash);
        AddSound("click", () => new Tape(0.08f).Add(0, Knock(880, 0.011f)).ToMono(0.28f));
        AddSound("shutter", () => new Tape(0.2f).Add(0, Knock(1500, 0.006f)).Add(0.07f, Knock(1050, 0.009f)).ToMono(0.4f));
        AddSound("clap", () => new Tape(0.12f).Add(0, Rustle(1700, 1200, 0.07f, rise: 0.01f)).ToMono(0.45f));
        AddSound("kick", () => new Tape(0.2f).Add(0, Bubble(210, 80, 0.13f)).Add(0, Knock(320, 0.012f), 0.6f).ToMono(0.6f));
        AddSound("open", () => Sweep(420, 700));
        AddSound("close", () => Sweep(620, 360));
        AddSound("coin", () => new Tape(0.6f).Add(0, Clink(2093, 0.05f), 0.7f).Add(0.055f, Clink(2637, 0.04f), 0.5f)
            .Add(0.12f, Clink(2349, 0.11f)).ToMono(0.33f));
        AddSound("success", () => Phrase(MusicBox, 0.09f, "G4", "D5", "E5", "B5").InHall(0.3f).ToMono(0.45f));
        AddSound("failure", () => Phrase(Marimba, 0.15f, "E4", "C#4").ToMono(0.4f));
    }

    private static Sound Step(int foot) => new Tape(0.16f)
        .Add(0, Bubble(Scatter.Between(130, 170, foot), 70, 0.07f))
        .Add(0.008f, Rustle(Scatter.Between(1100, 1700, foot, 1), 700, 0.13f, rise: 0.12f, seed: foot), 0.45f)
        .ToMono(0.2f);

    private static Tape Hammering(float pitch, int blows)
    {
        var tape = new Tape(1.5f);
        for (var blow = 0; blow < blows; blow++)
            tape.Add(blow * 0.15f, Knock(pitch * Scatter.Between(0.92f, 1.1f, blow), 0.028f))
                .Add(blow * 0.15f, Rustle(2400, 1500, 0.04f, seed: blow), 0.3f);
        return tape;
    }

    private static Sound Splash()
    {
        var tape = new Tape(0.8f).Add(0, Bubble(240, 90, 0.16f)).Add(0.01f, Rustle(900, 3400, 0.65f, rise: 0.08f), 0.8f);
        for (var drop = 0; drop < 9; drop++)
        {
            var pitch = Scatter.Between(500, 1300, drop);
            tape.Add(Scatter.Between(0.12f, 0.65f, drop, 1), Bubble(pitch, pitch * 1.7f, 0.05f), Scatter.Between(0.1f, 0.3f, drop, 2));
        }

        return tape.ToMono(0.5f);
    }

    private static Sound Sweep(float from, float to) =>
        new Tape(0.22f).Add(0, Rustle(from * 2, to * 2, 0.16f, rise: 0.4f), 0.25f).Add(0.03f, Bubble(from, to, 0.16f)).ToMono(0.28f);

    private static Tape Phrase(Instrument instrument, float gap, params string[] notes)
    {
        var tape = new Tape(2.2f);
        foreach (var (place, note) in notes.Index()) tape.Add(place * gap, instrument(Notes.PitchOf(note), gap));
        return tape;
    }
}
