using KorvelEngine;
using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Plays one track through all scenes of the item maker, and ends with the first scene that has no studio.</summary>
public class StudioMusic : Script
{
    public static void Play()
    {
        if (Find.First<StudioMusic>() == null) new SceneObject("Studio music").Add<StudioMusic>();
    }

    protected override void OnCreate() => Studio.KeepInside(this);

    protected override void OnFirstFrame() => StartRoutine(async () =>
    {
        var track = await GameSounds.ReadTrack("harbour_waltz");
        var source = Object.Add<SoundSource>();
        source.Clip = track;
        source.Volume = 0.3f * (PlayerData.Get()?.music_volume ?? 1);
        source.Loops = true;
        source.Play();
    });
}
