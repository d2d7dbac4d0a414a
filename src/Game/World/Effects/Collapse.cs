using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Fills the moments after a <see cref="Destructible"/> has died: a tree falls away from the player, and everything shrinks.
/// </summary>
public class Collapse : Script
{
    public Transform looks = null!;
    public bool topples;

    private const float ShrinkSeconds = 0.25f;
    private const float FallenDegrees = 84f;

    protected override void OnCreate() => Get<Destructible>()!.onDeath.Add(Begin);

    private void Begin()
    {
        var fallSeconds = MathF.Max(Get<Destructible>()!.destroy_delay - ShrinkSeconds, 0);
        var size = looks.LocalScale;
        Tween.Count(1, 0.01f, ShrinkSeconds, share => looks.LocalScale = size * share, this).Delayed(fallSeconds);
        if (!topples) return;

        var player = PlayerCharacter.GetFirst();
        var away = player == null ? Vector3.UnitZ : (Position - player.Position).Flat().Normalized();
        var axis = Vector3.Cross(Vector3.UnitY, away);
        var upright = looks.Rotation;
        Tween.Count(0, FallenDegrees * Angles.ToRadians, fallSeconds * 0.8f,
            angle => looks.Rotation = Quaternion.CreateFromAxisAngle(axis, angle) * upright, this).With(Easing.CubicIn);
    }
}
