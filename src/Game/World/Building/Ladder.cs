using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Something to climb, from whichever of its two sides is free.</summary>
public class Ladder : Script
{
    /// <summary>The step over its top, as the climber sees it: z is ahead.</summary>
    public Vector3 top_jump_offset;

    private Collider _collide = null!;

    public Bounds GetBounds() => _collide.Bounds;

    /// <summary>How far somebody stands before or behind it.</summary>
    public Vector3 GetOffsetDir(Vector3 player_pos) => Transform.Forward * Vector3.Dot(player_pos - Position, Transform.Forward);

    public bool IsSideBlocked(Vector3 dir) => Vector3.Dot(dir, Transform.Forward) > 0 ? IsFrontBlocked() : IsBackBlocked();

    // Measured when asked: in its first frame it may be a ghost, or the cliff behind it has not arrived.
    public bool IsFrontBlocked() => IsBlocked(Transform.Forward);
    public bool IsBackBlocked() => IsBlocked(-Transform.Forward);

    protected override void OnCreate()
    {
        _collide = GetBelow<Collider>()!;
        Get<Selectable>()!.onUse.Add(ClimbLadder);
    }

    public void ClimbLadder(PlayerCharacter player)
    {
        if (player.Climbing != null) player.Climbing.Climb(this);
    }

    private bool IsBlocked(Vector3 side) =>
        Physics.Ray(Position + Vector3.UnitY * 0.5f, side, out _, 1f, ~(1 << Layers.Player | 1 << Layers.Creature));
}
