/*
 * Lays generated noises on fresh tapes and registers them by name through AddNoise, which turns a
 * finished tape into a mono sound at the given level. That last step scales the whole tape, so the
 * volumes in a recipe set only the balance between its layers. Hammering, Splash and Phrase fill a
 * tape in a loop and return it, so that a recipe can go on adding to it.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The short sounds of hands and buttons: cloth, wood and water, and the quieter the more often they come.</summary>
public sealed class Noises : NoiseFamily
{
    public Noises()
    {
        AddNoise("take", () => new Tape().Add(0, Rustle(1500, 2800, 0.1f, rise: 0.4f)).Add(0.06f, Knock(250, 0.014f), 0.5f)
            .Add(0.07f, Rustle(2400, 1200, 0.12f), 0.6f));
        AddNoise("drop", () => new Tape().Add(0, Bubble(190, 80, 0.12f)).Add(0, Knock(210, 0.02f), 0.5f)
            .Add(0.01f, Rustle(1600, 700, 0.16f), 0.6f));
        // The third blow falls at 0.30 s and the note follows at 0.48 s. With another number of
        // blows this time has to move too.
        AddNoise("craft", () => Hammering(520, 3).Add(0.48f, MusicBox(Notes.PitchOf("G5"), 0), 0.4f));
        AddNoise("build", () => Hammering(210, 4).Add(0.62f, Bubble(170, 70, 0.3f), 1.3f));
        AddNoise("chop", () => new Tape().Add(0, Knock(240, 0.04f)).Add(0, Rustle(2600, 900, 0.14f, rise: 0.01f), 0.8f));
        AddNoise("splash", Splash);
        AddNoise("shutter", () => new Tape().Add(0, Knock(1500, 0.006f)).Add(0.07f, Knock(1050, 0.009f)), Level.Tick);
        AddNoise("clap", () => new Tape().Add(0, Rustle(1700, 1200, 0.07f, rise: 0.01f)));
        AddNoise("kick", () => new Tape().Add(0, Bubble(210, 80, 0.13f)).Add(0, Knock(320, 0.012f), 0.6f));
        AddNoise("coin", () => new Tape().Add(0, Clink(2093, 0.05f), 0.7f).Add(0.055f, Clink(2637, 0.04f), 0.5f)
            .Add(0.12f, Clink(2349, 0.11f)));

        AddNoise("click", () => new Tape().Add(0, Knock(880, 0.011f)).Add(0, Rustle(3200, 2200, 0.02f, rise: 0.02f), 0.2f), Level.Tick);
        AddNoise("open", () => new Tape().Add(0, Rustle(1200, 3200, 0.16f, rise: 0.5f)).Add(0.1f, Knock(430, 0.009f), 0.5f), Level.Tick);
        AddNoise("close", () => new Tape().Add(0, Rustle(3000, 1100, 0.14f, rise: 0.3f)).Add(0.08f, Knock(330, 0.011f), 0.6f), Level.Tick);

        // The hall comes last, because it echoes only what is already on the tape.
        AddNoise("success", () => Phrase(MusicBox, 0.09f, "G4", "D5", "E5", "B5").InHall(0.3f), Level.Voice);
        AddNoise("failure", () => Phrase(Marimba, 0.15f, "E4", "C#4"));
    }

    private static Tape Hammering(float pitch, int blows)
    {
        var tape = new Tape();
        for (var blow = 0; blow < blows; blow++)
            tape.Add(blow * 0.15f, Knock(pitch * Scatter.Between(0.92f, 1.1f, blow), 0.028f))
                .Add(blow * 0.15f, Rustle(2400, 1500, 0.04f, seed: blow), 0.3f);
        return tape;
    }

    private static Tape Splash()
    {
        var tape = new Tape().Add(0, Bubble(240, 90, 0.16f)).Add(0.01f, Rustle(900, 3400, 0.65f, rise: 0.08f), 0.8f);
        for (var drop = 0; drop < 9; drop++)
        {
            var pitch = Scatter.Between(500, 1300, drop);
            // The extra numbers 1 and 2 give time and volume a scatter of their own. Without them
            // both would follow the pitch.
            tape.Add(Scatter.Between(0.12f, 0.65f, drop, 1), Bubble(pitch, pitch * 1.7f, 0.05f), Scatter.Between(0.1f, 0.3f, drop, 2));
        }

        return tape;
    }

    private static Tape Phrase(Instrument instrument, float gap, params string[] notes)
    {
        var tape = new Tape();
        // "C#4" is key 61, about 277 Hz, and as the second note of "failure" it starts at 0.15 s.
        foreach (var (place, note) in notes.Index()) tape.Add(place * gap, instrument(Notes.PitchOf(note), gap));
        return tape;
    }
}
