namespace Quorrin.Art.Sounds;

/// <summary>One bar of a tune: its chord and its melody.</summary>
internal readonly record struct Bar(string Chord, string Melody);

/// <summary>Plays a tune verse by verse onto a tape, a little unevenly, as people do.</summary>
/// <param name="swing">The share of a beat by which notes between two beats come late.</param>
internal sealed class Band(int beatsAMinute, int beatsInBar, float swing = 0)
{
    public const int BassKeys = 38;
    public const int ChordKeys = 55;

    private const float HallShare = 0.35f;

    private readonly Tape _tape = new();
    private readonly Dictionary<(Instrument, int Key, float Beats), float[]> _notes = [];
    private int _played;
    private int _bar;

    private float BeatSeconds => 60f / beatsAMinute;

    /// <param name="lead">Who has the melody; nobody in a verse that is only accompaniment.</param>
    /// <param name="accompany">Plays one bar to a chord.</param>
    /// <param name="second">Who sings along with the longer notes, on the next tone of the chord below.</param>
    public Band Verse(Bar[] bars, Instrument? lead, Action<Band, string> accompany, int octaves = 0, Instrument? second = null)
    {
        foreach (var bar in bars)
        {
            accompany(this, bar.Chord);
            if (lead != null)
                foreach (var (beat, key, beats) in Notes.ReadBar(bar.Melody, beatsInBar))
                {
                    Play(lead, key + 12 * octaves, beat, beats, volume: 0.5f, side: 0.1f);
                    if (second != null && beats >= 1) Play(second, Notes.Below(key, bar.Chord), beat, beats, volume: 0.22f, side: 0.45f);
                }

            _bar++;
        }

        return this;
    }

    /// <summary>One note, at a beat of the present bar.</summary>
    public void Play(Instrument instrument, int key, float beat, float beats, float volume, float side = 0)
    {
        if (!_notes.TryGetValue((instrument, key, beats), out var samples))
        {
            samples = instrument(Notes.PitchOf(key), beats * BeatSeconds);
            _notes[(instrument, key, beats)] = samples;
        }

        Play(samples, beat, volume, side);
    }

    public void Play(float[] samples, float beat, float volume, float side = 0)
    {
        var late = (beat % 1 == 0.5f ? swing * BeatSeconds : 0) + Scatter.Between(0, 0.012f, _played, 1);
        _tape.Add((_bar * beatsInBar + beat) * BeatSeconds + late, samples, volume * Scatter.Between(0.8f, 1, _played, 2), side);
        _played++;
    }

    /// <summary>A chord whose tones come one shortly after the other, from the lowest up.</summary>
    public void Strum(Instrument instrument, string chord, float beat, float beats, float volume, float side)
    {
        foreach (var (place, key) in Notes.KeysOf(chord, ChordKeys).Order().Index())
            Play(instrument, key, beat + place * 0.025f, beats, volume, side);
    }

    /// <summary>A last chord, which dies away.</summary>
    public Sound EndOn(string chord)
    {
        Play(Instruments.Bass, Notes.KeysOf(chord, BassKeys)[0], 0, beatsInBar, 0.35f);
        Strum(Instruments.Guitar, chord, 0, beatsInBar, 0.16f, -0.3f);
        return _tape.InHall(HallShare).ToStereo(Level.Music);
    }

    /// <summary>Exactly the bars that were played, and round again.</summary>
    public Sound GoRound() => _tape.InHall(HallShare).ToLoop(_bar * beatsInBar * BeatSeconds, Level.Music);
}
