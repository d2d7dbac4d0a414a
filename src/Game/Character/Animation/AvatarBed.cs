using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace KorvelEngine;

/// <summary>
/// Shows a bed under the copy of a player who sleeps. What players build stands in their own game only, so they would lie in the air.
/// </summary>
public class AvatarBed : Script
{
    /// <summary>Looks like a bed and does nothing. It has its origin where the sleeper's is.</summary>
    public Template stand_in = null!;

    // Whoever goes to bed hops into it, and the bed stands still.
    private const float RestSeconds = 0.15f;

    // In metres. The network brings a copy to its place in ever smaller steps.
    private const float SmallestStep = 0.005f, NextToBed = 0.1f;

    private PlayerCharacter _character = null!;
    private Animator _animator = null!;
    private SceneObject? _bed;
    private Vector3 _place;
    private float _restSeconds;

    protected override void OnCreate()
    {
        _character = GetAbove<PlayerCharacter>()!;
        _animator = Get<Animator>()!;
    }

    protected override void OnFrame()
    {
        _restSeconds = Vector3.Distance(_character.Position, _place) < SmallestStep ? _restSeconds + Time.Delta : 0;
        _place = _character.Position;
        var isAsleep = !_character.Enabled && _animator.IsSet("Sleep");
        if (_bed == null)
        {
            if (isAsleep && _restSeconds > RestSeconds) _bed = stand_in.Make(_place, _character.Rotation);
        }
        else if (!isAsleep && Vector3.Distance(_place, _bed.Position) > NextToBed)
        {
            // Whoever has woken up still lies on it for a moment.
            TakeAway();
        }
    }

    protected override void OnDisable() => TakeAway();

    private void TakeAway()
    {
        if (_bed != null) _bed.Destroy();
        _bed = null;
    }
}
