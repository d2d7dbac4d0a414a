namespace Quorrin.Engine;

/// <summary>Plays one sound at a time. Sounds have no place in space: whoever wants only near ones asks for the distance.</summary>
public class SoundSource : Component
{
    private Voice? _voice;

    /// <summary>Another one cuts off what plays; null is silence.</summary>
    public Sound? Clip
    {
        get;
        set
        {
            if (field == value) return;
            Stop();
            field = value;

            // The voice would keep a whole track in memory.
            if (value == null) _voice = null;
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

    /// <summary>False from the frame after its end. Without a sound device time passes all the same.</summary>
    public bool IsPlaying => _voice is { HasEnded: false };

    /// <summary>From the beginning; without a clip nothing happens.</summary>
    public void Play()
    {
        Stop();
        if (Clip == null || !IsActiveAndEnabled) return;

        _voice ??= new Voice(Clip);
        _voice.Volume = Volume;
        _voice.Loops = Loops;
        _voice.Priority = Priority;
        Speaker.Start(_voice, Clip);
    }

    public void Stop()
    {
        if (_voice != null) _voice.HasEnded = true;
    }

    protected internal override void OnDisable() => Stop();
}
