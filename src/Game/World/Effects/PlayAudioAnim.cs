using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Plays sounds for the marks of an animation.</summary>
public class PlayAudioAnim : Script
{
    public string channel = "animation";
    public float volume = 0.8f;

    public void PlaySound(Sound? clip) => TheAudio.SFX(channel, clip, volume);
    public void PlayMusic(Sound? clip) => TheAudio.Music(channel, clip, volume);
    public void SetChannel(string name) => channel = name;
    public void SetVolume(float vol) => volume = vol;
}
