using System.Numerics;

namespace KorvelEngine;

/// <summary>Plays sounds of the world, the quieter the farther they are from the local player.</summary>
public static class PositionalSound
{
    public static void Play(string channel, string sound, Vector3 place, float range = 14f, float volume = 0.8f)
    {
        var listener = PlayerCharacter.GetFirst();
        if (listener == null || sound == "") return;

        var nearness = 1 - Vector3.Distance(listener.Position, place) / range;
        if (nearness > 0) TheAudio.SFX(channel, GameSounds.Get(sound), volume * nearness);
    }
}
