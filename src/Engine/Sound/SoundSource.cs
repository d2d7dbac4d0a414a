using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Plays one sound at a time. Sounds have no place in space: whoever wants only near ones asks for the distance.</summary>
public class SoundSource : Component
{
    private Voice? _voice;

    /// <summary>Another one ends what plays; null is silence.</summary>
    public Sound? Clip
    {
        get;
        set
        {
            if (field == value) return;
            Stop();
            field = value;
        }
    }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get;
        set
        {
            field = value;
            if (_voice != null) _voice.Volume = value;
        }
    } = 1f;

    public bool Loops
    {
        get;
        set
        {
            field = value;
            if (_voice != null) _voice.Loops = value;
        }
    }

    /// <summary>0 is the most important, 256 the least. It decides who is heard when more sounds play than the mixer has voices.</summary>
    public int Priority { get; set; } = Voice.UsualPriority;

    /// <summary>
    /// From full volume to silence, when it is stopped or its volume changes. Whatever plays next begins meanwhile, so long fades blend.
    /// </summary>
    public float FadeSeconds { get; set; } = Voice.ShortestFade;

    /// <summary>How far pitch and loudness may differ from one time to the next: 0.05 is up to a twentieth.</summary>
    public float Variation { get; set; }

    /// <summary>False from the frame after its end. Without a sound device time passes all the same.</summary>
    public bool IsPlaying => _voice is { HasEnded: false };

    /// <summary>Until its end, or until a loop begins again; 0 when nothing plays.</summary>
    public float SecondsLeft => _voice is { HasEnded: false } voice ? voice.SecondsLeft : 0;

    /// <summary>From the beginning; without a clip nothing happens.</summary>
    public void Play()
    {
        Stop();
        if (Clip == null || !IsActiveAndEnabled) return;

        var speed = Chance.Shared.Range(1 - Variation, 1 + Variation);
        var loudness = Chance.Shared.Range(1 - 2 * Variation, 1);
        _voice = new Voice(Clip, Volume * loudness, FadeSeconds, speed) { Loops = Loops, Priority = Priority };
        Speaker.Start(_voice);
    }

    /// <summary>What still fades out needs no source any more.</summary>
    public void Stop()
    {
        if (_voice != null) _voice.HasEnded = true;
        _voice = null;
    }

    protected internal override void OnDisable() => Stop();
}
