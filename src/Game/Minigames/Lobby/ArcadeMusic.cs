using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Plays the tune of the hall, beside the scene's <see cref="TheAudio"/>.</summary>
public class ArcadeMusic : Script
{
    protected override void OnFirstFrame() =>
        StartRoutine(async () => TheAudio.Music("music", await GameSounds.ReadTrack("arcade_tune")));
}
