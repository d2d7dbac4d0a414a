using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Lets a player who arrives inside somebody else take a step aside. All newcomers arrive on the same spot.</summary>
public class StepAsideOnArrival : Script
{
    private const float TooClose = 0.7f;

    // The avatars of the others appear a moment after one's own arrival.
    private const float WatchSeconds = 3f;

    // Beside each other, not behind: nobody should hide the other from the camera.
    private static readonly Vector3[] s_steps =
        [new(1.3f, 0, 0), new(-1.3f, 0, 0), new(1.1f, 0, 1.3f), new(-1.1f, 0, 1.3f), new(1.1f, 0, -1.3f), new(-1.1f, 0, -1.3f)];

    private float _watched;
    private bool _isStepping;

    protected override void OnFrame()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null || !player.IsGrounded()) return;

        var isWalking = player.IsMoving() || player.IsAutoMove();
        if (_isStepping && isWalking) return;

        // Two who arrive together may step to the same side.
        if (_isStepping) _watched = 0;
        _isStepping = false;
        _watched += Time.Delta;
        Enabled = _watched < WatchSeconds && !isWalking;
        if (Enabled && IsTaken(player.Position, player)) StepAside(player);
    }

    private void StepAside(PlayerCharacter player)
    {
        var free = s_steps.Select(step => player.Position + step).Where(place => !IsTaken(place, player)).ToList();
        Enabled = free.Count > 0;
        if (!Enabled) return;

        _isStepping = true;
        player.MoveTo(free[Chance.Shared.Range(0, free.Count)]);
    }

    private static bool IsTaken(Vector3 place, PlayerCharacter newcomer) =>
        PlayerCharacter.GetAll().Exists(other => other != newcomer && Vector3.Distance(other.Position, place) < TooClose);
}
