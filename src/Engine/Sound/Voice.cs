namespace Quorrin.Engine;

/// <summary>One playing of a sound. The main thread sets it, the sound thread moves it on.</summary>
internal sealed class Voice
{
    public const int UsualPriority = 128;

    /// <summary>Too short to be heard as a fade, long enough not to be heard as a crack.</summary>
    public const float ShortestFade = 0.01f;

    /// <summary>What the volume glides to.</summary>
    public volatile float Volume = 1f;

    public volatile bool Loops;

    /// <summary>It was stopped or came to its end. The mixer still fades it out.</summary>
    public volatile bool HasEnded;

    private readonly Sound _sound;
    private readonly SampleWindow _window;
    private readonly float _fadeSeconds;
    private readonly float _speed;
    private double _moment;
    private float _gain;

    // The highest volume so far: a fade from there to silence takes its whole time.
    private float _fullVolume;

    /// <param name="fadeSeconds">From silence to full volume and back. The shortest fade leaves the first stroke as it is.</param>
    /// <param name="speed">1 keeps the pitch.</param>
    public Voice(Sound sound, float volume, float fadeSeconds = ShortestFade, float speed = 1)
    {
        _sound = sound;
        _window = new SampleWindow(sound);
        _fadeSeconds = MathF.Max(fadeSeconds, ShortestFade);
        _speed = speed;
        _gain = fadeSeconds > ShortestFade ? 0 : volume;
        Volume = volume;
        HasEnded = sound.MomentCount == 0;
    }

    /// <summary>Lower is more important.</summary>
    public int Priority { get; init; } = UsualPriority;

    /// <summary>Nothing more will be heard of it.</summary>
    public bool IsSilent => HasEnded && (_gain == 0 || _moment >= _sound.MomentCount);

    public float SecondsLeft => (float)((_sound.MomentCount - _moment) / _sound.Rate / _speed);

    /// <summary>Time passes without being heard.</summary>
    public void Skip(double seconds)
    {
        MoveTo(_moment + seconds * _sound.Rate * _speed);
        _gain = HasEnded ? 0 : Volume;
    }

    /// <summary>Adds this sound to left and right samples at the given rate.</summary>
    public void Mix(Span<float> output, int rate)
    {
        var channels = _sound.Channels;
        var last = _sound.MomentCount - 1;
        var step = (double)_sound.Rate / rate * _speed;
        _fullVolume = MathF.Max(_fullVolume, Volume);
        var glide = _fullVolume / (_fadeSeconds * rate);
        for (var i = 0; i < output.Length && !IsSilent; i += 2)
        {
            var target = HasEnded ? 0 : Volume;
            _gain = _gain < target ? MathF.Min(_gain + glide, target) : MathF.Max(_gain - glide, target);

            var at = (int)_moment;
            _window.MoveTo(at);
            var samples = _window.Samples;
            var here = (at - _window.First) * channels;

            // The end and the beginning of music are never there together, so its last moment stands alone.
            var next = at < last ? here + channels : Loops && _window.First == 0 ? 0 : here;
            var part = (float)(_moment - at);
            var gain = _gain / short.MaxValue;
            output[i] += Between(samples[here], samples[next], part) * gain;
            output[i + 1] += Between(samples[here + channels - 1], samples[next + channels - 1], part) * gain;
            MoveTo(_moment + step);
        }
    }

    private static float Between(short a, short b, float part) => a + (b - a) * part;

    private void MoveTo(double moment)
    {
        if (moment >= _sound.MomentCount)
        {
            if (Loops && _sound.MomentCount > 0) moment %= _sound.MomentCount;
            else HasEnded = true;
        }

        _moment = moment;
    }
}
