using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Quorrin.Engine;

/// <summary>Everything that is heard, and how loud.</summary>
public static unsafe class Speaker
{
    private const int Rate = 48_000;

    private const int MostHeard = 64;
    private const int ClosingMilliseconds = 60;

    // The most important first.
    private static readonly List<Voice> s_voices = [];

    private static readonly Lock s_lock = new();
    private static readonly float[] s_mixed = new float[4096];
    private static volatile Limiter s_limiter = new(Rate);
    private static SDL_AudioStream* s_device;
    private static volatile float s_volume = 1f;

    // It glides to the volume.
    private static float s_gain = 1f;

    /// <summary>Over all sounds, 0 to 1.</summary>
    public static float Volume { get => s_volume; set => s_volume = Math.Clamp(value, 0f, 1f); }

    static Speaker()
    {
        Loop.Motion.Add(AdvanceWithoutDevice);
        Statics.OnReset(() =>
        {
            lock (s_lock) s_voices.Clear();
            s_limiter = new Limiter(Rate);
            Volume = 1f;
        });
    }

    /// <summary>What is heard next: left and right samples in turn, 48,000 of each in a second.</summary>
    public static void Mix(Span<float> samples)
    {
        samples.Clear();
        lock (s_lock)
        {
            for (var i = 0; i < s_voices.Count; i++)
                if (i < MostHeard) s_voices[i].Mix(samples, Rate);
                else s_voices[i].Skip(samples.Length / 2.0 / Rate);
            DropSilent();
        }

        ApplyVolume(samples);
        s_limiter.Apply(samples);
    }

    /// <summary>Plays a short sound to its end, whatever becomes of the scene.</summary>
    public static void Play(Sound? sound, float volume)
    {
        if (sound != null) Start(new Voice(sound, volume));
    }

    internal static void Start(Voice voice)
    {
        lock (s_lock)
        {
            if (s_voices.Count == 0) s_gain = s_volume;
            var place = s_voices.Count;
            while (place > 0 && s_voices[place - 1].Priority > voice.Priority) place--;
            s_voices.Insert(place, voice);
        }
    }

    /// <summary>Without a device the game says so once and stays silent.</summary>
    internal static void Open()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) || HasNoCard())
        {
            Log.Info("There is no sound device, so the game is silent.");
            return;
        }

        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 2, freq = Rate };
        s_device = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        if (s_device != null) SDL_ResumeAudioStreamDevice(s_device);
        else Log.Info($"The sound device does not open, so the game is silent: {SDL_GetError()}.");
    }

    internal static void Close()
    {
        if (s_device != null)
        {
            // Cut off in the middle of a wave, the last thing to be heard would be a crack.
            s_volume = 0;
            SDL_Delay(ClosingMilliseconds);
            SDL_DestroyAudioStream(s_device);
        }

        s_device = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    // This sound system always claims to have a device, and fills the console with complaints when it is opened in vain.
    private static bool HasNoCard() => SDL_GetCurrentAudioDriver() == "alsa" && !File.Exists("/proc/asound/cards");

    private static void AdvanceWithoutDevice()
    {
        if (s_device != null) return;

        lock (s_lock)
        {
            foreach (var voice in s_voices) voice.Skip(Time.UnscaledDelta);
            DropSilent();
        }
    }

    // Called by the sound thread whenever the device wants more.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint data, SDL_AudioStream* stream, int wantedBytes, int totalBytes)
    {
        for (var left = wantedBytes / sizeof(float); left > 0;)
        {
            var piece = s_mixed.AsSpan(0, Math.Min(left + (left & 1), s_mixed.Length));
            Mix(piece);
            fixed (float* samples = piece) SDL_PutAudioStreamData(stream, (nint)samples, piece.Length * sizeof(float));
            left -= piece.Length;
        }
    }

    private static void DropSilent() => s_voices.RemoveAll(static voice => voice.IsSilent);

    private static void ApplyVolume(Span<float> samples)
    {
        const float glide = 1 / (Voice.ShortestFade * Rate);
        var volume = s_volume;
        for (var i = 0; i < samples.Length; i += 2)
        {
            s_gain += Math.Clamp(volume - s_gain, -glide, glide);
            samples[i] *= s_gain;
            samples[i + 1] *= s_gain;
        }
    }
}
