using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A soft sound whenever the animation sets a foot down: one's own, and more quietly those of people close by.</summary>
public class AvatarFootsteps : Script
{
    public float volume = 0.35f;

    /// <summary>Metres from which on the steps of others are silent.</summary>
    public float earshot = 8f;

    private static readonly string[] s_sounds = ["step_1", "step_2", "step_3", "step_4"];

    private int _last;

    protected override void OnCreate() => Get<Animator>()!.Marked.Add(OnMark);

    private void OnMark(string mark)
    {
        var listener = PlayerCharacter.GetFirst();
        if (mark is not ("step" or "clap") || listener == null) return;

        var nearness = 1 - Vector3.Distance(listener.Position, Position) / earshot;
        if (nearness <= 0) return;

        if (mark == "clap") TheAudio.SFX("claps", GameSounds.Get("clap"), nearness);
        else Step(listener, nearness);
    }

    private void Step(PlayerCharacter listener, float nearness)
    {
        _last = (_last + Chance.Shared.Range(1, s_sounds.Length)) % s_sounds.Length;
        var isOwn = listener.Object == Object.Root;
        TheAudio.SFX(isOwn ? "steps" : "other steps", GameSounds.Get(s_sounds[_last]), isOwn ? volume : volume * nearness / 2);
    }
}
