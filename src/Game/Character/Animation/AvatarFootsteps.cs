using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// What one hears of a movement when it gets there: feet that are set down, water that is pushed back, a swing, a clap, a bite. Those of
/// others are softer, and fade with the distance.
/// </summary>
public class AvatarFootsteps : Script
{
    public float volume = 0.6f;

    /// <summary>Metres from which on the steps of others are silent.</summary>
    public float earshot = 8f;

    private static readonly Dictionary<GroundCover, string[]> s_sounds = new()
    {
        [GroundCover.Grass] = Steps("grass"),
        [GroundCover.Water] = Steps("water"),
        [GroundCover.Sand] = Steps("sand"),
        [GroundCover.Earth] = Steps("sand"),
        [GroundCover.Paving] = Steps("stone"),
        [GroundCover.Soil] = Steps("grass"),
        [GroundCover.Boards] = Steps("wood"),
    };

    private static readonly string[] s_gestures = ["clap", "swing", "eat", "drink"];

    private int _last;

    protected override void OnCreate() => Get<Animator>()!.Marked.Add(OnMark);

    private static string[] Steps(string ground) => [.. Enumerable.Range(1, 4).Select(foot => $"step_{ground}_{foot}")];

    private void OnMark(string mark)
    {
        var listener = PlayerCharacter.GetFirst();
        var isGesture = s_gestures.Contains(mark);
        if (listener == null || !isGesture && mark is not ("step" or "stroke")) return;

        var nearness = 1 - Vector3.Distance(listener.Position, Position) / earshot;
        if (nearness <= 0) return;

        if (isGesture) TheAudio.SFX(mark, GameSounds.Get(mark), nearness);
        else Move(mark == "stroke" ? mark : PickStep(), listener.Object == Object.Root, nearness);
    }

    private string PickStep()
    {
        var sounds = s_sounds[Footing.CoverAt(Position)];
        _last = (_last + Chance.Shared.Range(1, sounds.Length)) % sounds.Length;
        return sounds[_last];
    }

    private void Move(string sound, bool isOwn, float nearness) =>
        TheAudio.SFX(isOwn ? "steps" : "other steps", GameSounds.Get(sound), isOwn ? volume : volume * nearness / 2);
}
