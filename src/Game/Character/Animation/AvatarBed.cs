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

    private PlayerCharacter _character = null!;
    private Animator _animator = null!;
    private SceneObject? _bed;

    protected override void OnCreate()
    {
        _character = GetAbove<PlayerCharacter>()!;
        _animator = Get<Animator>()!;
    }

    // Whoever has woken up stands on it until the first step.
    protected override void OnFrame()
    {
        var isAsleep = !_character.Enabled && _animator.IsSet("Sleep");
        if (isAsleep && _bed == null) _bed = stand_in.Make();
        if (_bed == null) return;

        if (isAsleep) _bed.Transform.SetPose(_character.Position, _character.Rotation);
        else if (_character.Position != _bed.Position) TakeAway();
    }

    protected override void OnDisable() => TakeAway();

    private void TakeAway()
    {
        if (_bed != null) _bed.Destroy();
        _bed = null;
    }
}
