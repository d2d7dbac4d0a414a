namespace Quorrin.Engine;

/// <summary>One sound while it plays. The main thread sets it, the sound thread moves it on.</summary>
internal sealed class Voice(Sound sound)
{
    public const int UsualPriority = 128;

    private double _moment;

    public volatile float Volume = 1f;
    public volatile bool Loops;
    public volatile bool HasEnded = sound.MomentCount == 0;

    /// <summary>Lower is more important.</summary>
    public int Priority { get; set; } = UsualPriority;

    /// <summary>Only while the sound thread is kept out.</summary>
    public void Restart(Sound next)
    {
        sound = next;
        _moment = 0;
        HasEnded = sound.MomentCount == 0;
    }

    /// <summary>Time passes without being heard.</summary>
    public void Skip(double seconds) => MoveTo(_moment + seconds * sound.Rate);

    /// <summary>Adds this sound to left and right samples at the given rate.</summary>
    public void Mix(Span<float> output, int rate, float masterVolume)
    {
        var volume = Volume * masterVolume / short.MaxValue;
        var step = (double)sound.Rate / rate;
        for (var i = 0; i < output.Length && !HasEnded; i += 2)
        {
            var at = (int)_moment;
            var part = (float)(_moment - (int)_moment);
            output[i] += Between(at, 0, part) * volume;
            output[i + 1] += Between(at, sound.Channels - 1, part) * volume;
            MoveTo(_moment + step);
        }
    }

    private float Between(int moment, int channel, float part)
    {
        var next = moment + 1 < sound.MomentCount ? moment + 1 : moment;
        var (a, b) = (sound.Samples[moment * sound.Channels + channel], sound.Samples[next * sound.Channels + channel]);
        return a + (b - a) * part;
    }

    private void MoveTo(double moment)
    {
        if (moment >= sound.MomentCount)
        {
            if (Loops && sound.MomentCount > 0) moment %= sound.MomentCount;
            else HasEnded = true;
        }

        _moment = moment;
    }
}
