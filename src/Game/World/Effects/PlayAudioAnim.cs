using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>Plays sounds for an animation: each mark of the animator beside it is the name of one.</summary>
public class PlayAudioAnim : Script
{
    public string channel = "animation";
    public float volume = 0.8f;

    protected override void OnCreate()
    {
        if (Get<Animator>().IsAlive(out var animator)) animator.Marked.Add(this, mark => PlaySound(GameSounds.Get(mark)));
    }

    public void PlaySound(Sound? clip) => TheAudio.SFX(channel, clip, volume);
    public void PlayMusic(Sound? clip) => TheAudio.Music(channel, clip, volume);
    public void SetChannel(string name) => channel = name;
    public void SetVolume(float vol) => volume = vol;
}
