/*
 * Animates the model in looks as the Destructible beside it is hit or dies. Sway and a toppling
 * Begin call Aim first, which stops a running sway and sets the _axis that Lean turns about.
 * Without that stop, the old sway and the fall would both write the rotation.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Shows how a <see cref="Destructible"/> gives way: a tree sways under each blow and falls away from the player, and everything shrinks.
/// </summary>
public class Collapse : Script
{
    public Transform looks = null!;
    public bool topples;

    private const float ShrinkSeconds = 0.25f;
    private const float FallenDegrees = 84f;
    private const float SwaySeconds = 0.8f;
    private const float SwayDegrees = 7f;

    private Tween? _sway;
    private Quaternion _upright;
    private Vector3 _axis;

    protected override void OnCreate()
    {
        _upright = looks.LocalRotation;
        Get<Destructible>()!.onDeath.Add(Begin);
        if (topples) Get<Destructible>()!.onDamaged.Add(Sway);
    }

    private void Sway()
    {
        Aim();
        // Squaring left damps two full swings: after 0.1 s it is 0.875, and the lean about 5.4
        // degrees.
        _sway = Tween.Count(1, 0, SwaySeconds, left => Lean(SwayDegrees * left * left * MathF.Sin((1 - left) * 2 * MathF.Tau)), this)
            .With(Easing.Linear);
    }

    private void Begin()
    {
        var fallSeconds = MathF.Max(Get<Destructible>()!.destroy_delay - ShrinkSeconds, 0);
        var size = looks.LocalScale;
        // With a destroy_delay of 1, shrinking starts at 0.75 s and ends at 1; the fall below
        // takes 0.6 s.
        Tween.Count(1, 0.01f, ShrinkSeconds, share => looks.LocalScale = size * share, this).Delayed(fallSeconds);
        if (!topples) return;

        Aim();
        Tween.Count(0, FallenDegrees, fallSeconds * 0.8f, Lean, this).With(Easing.CubicIn);
    }

    private void Aim()
    {
        _sway?.Stop();
        var player = PlayerCharacter.GetFirst();
        _axis = Vector3.Cross(Vector3.UnitY, player == null ? Vector3.UnitZ : (Position - player.Position).Flat().Normalized());
    }

    private void Lean(float degrees) =>
        looks.Rotation = Quaternion.CreateFromAxisAngle(_axis, degrees * Angles.ToRadians) * Rotation * _upright;
}
