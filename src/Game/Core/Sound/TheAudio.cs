using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// Plays sounds and music on named channels, one sound at a time on each. What the <see cref="Playlist"/>'s channel plays goes on while
/// scenes change, until the next one has music of its own.
/// </summary>
public class TheAudio : Script
{
    public static readonly Template Template = new("TheAudio", manager => manager.Add<TheAudio>());

    private const float MusicFadeSeconds = 0.5f;
    private const float WorldVariation = 0.05f;

    // Here one sound answers each click, and it should be the same.
    private const string InterfaceChannel = "UI";

    private static readonly Dictionary<string, SoundSource> s_channelsMusic = Statics.Map<string, SoundSource>();

    // What was asked for last, by channel name; effects and music of one name share it.
    private static readonly Dictionary<string, float> s_channelsVolume = Statics.Map<string, float>();

    private static TheAudio? s_instance;

    private readonly Dictionary<string, SoundSource> _channelsSfx = [];

    private static float MusicVolume => PlayerData.Get()?.music_volume ?? 1f;
    private static float SfxVolume => PlayerData.Get()?.sfx_volume ?? 1f;

    /// <summary>That of the present scene, or null.</summary>
    public static TheAudio? Get() => s_instance == null ? null : s_instance;

    public static void SFX(string channel, Sound? audio, float volume = 0.8f)
    {
        if (s_instance != null) s_instance.PlaySFX(channel, audio, volume);
    }

    public static void Music(string channel, Sound? audio, float volume = 0.4f, bool loop = true)
    {
        if (s_instance != null) s_instance.PlayMusic(channel, audio, volume, loop);
    }

    public static void Stop(string channel)
    {
        if (s_instance != null) s_instance.StopMusic(channel);
    }

    protected override void OnCreate()
    {
        s_instance = this;
        foreach (var (channel, source) in s_channelsMusic)
            if (channel != Playlist.Channel) source.Stop();
    }

    protected override void OnFirstFrame() => Speaker.Volume = PlayerData.Get()?.master_volume ?? 1f;

    /// <summary>Without priority, a sound that still plays on this channel goes on and the new one is dropped.</summary>
    public void PlaySFX(string channel, Sound? sound, float vol = 0.8f, bool priority = true)
    {
        if (string.IsNullOrEmpty(channel) || sound == null) return;

        s_channelsVolume[channel] = vol;
        if (!_channelsSfx.TryGetValue(channel, out var source))
        {
            source = CreateChannel(channel)!;
            source.Variation = channel == InterfaceChannel ? 0 : WorldVariation;
            _channelsSfx[channel] = source;
        }

        if (!priority && source.IsPlaying) return;

        Play(source, sound, SfxVolume * vol, loop: false);
    }

    /// <summary>The track that plays already goes on undisturbed.</summary>
    public void PlayMusic(string channel, Sound? music, float vol = 0.4f, bool loop = true)
    {
        if (string.IsNullOrEmpty(channel) || music == null) return;

        s_channelsVolume[channel] = vol;
        if (!s_channelsMusic.TryGetValue(channel, out var source))
        {
            source = new SceneObject("AudioChannel-" + channel).Add<SoundSource>();
            source.FadeSeconds = MusicFadeSeconds;
            Scenes.Keep(source.Object);
            s_channelsMusic[channel] = source;
        }

        if (source.IsPlaying && source.Clip == music) return;

        Play(source, music, MusicVolume * vol, loop);
    }

    public void StopMusic(string channel)
    {
        var source = GetMusicChannel(channel);
        if (source != null) source.Stop();
    }

    public bool IsMusicPlaying(string channel)
    {
        var source = GetMusicChannel(channel);
        return source != null && source.IsPlaying;
    }

    public SoundSource? GetChannel(string channel) => _channelsSfx.GetValueOrDefault(channel);
    public SoundSource? GetMusicChannel(string channel) => s_channelsMusic.GetValueOrDefault(channel);
    public bool DoesChannelExist(string channel) => _channelsSfx.ContainsKey(channel);
    public bool DoesMusicChannelExist(string channel) => s_channelsMusic.ContainsKey(channel);

    /// <summary>After the player moved a volume slider.</summary>
    public void RefreshVolume()
    {
        Speaker.Volume = PlayerData.Get()?.master_volume ?? 1f;
        foreach (var (channel, source) in _channelsSfx) source.Volume = s_channelsVolume[channel] * SfxVolume;
        foreach (var (channel, source) in s_channelsMusic) source.Volume = s_channelsVolume[channel] * MusicVolume;
    }

    /// <summary>A source of its own for an effect channel; null without a name.</summary>
    public SoundSource? CreateChannel(string channel, int priority = 128) => string.IsNullOrEmpty(channel)
        ? null
        : new SceneObject("AudioChannel-" + channel, Object).Add<SoundSource>(source => source.Priority = priority);

    private static void Play(SoundSource source, Sound sound, float volume, bool loop)
    {
        source.Clip = sound;
        source.Volume = volume;
        source.Loops = loop;
        source.Play();
    }
}
