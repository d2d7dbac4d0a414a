using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Shows an islander beside players who stand on the way, and beside what the player has built there. Whoever moves the islanders knows
/// nothing of that, since it stands in this game only.
/// </summary>
public class FolkDetour : Script
{
    private const float Shoulders = 0.35f;

    // The detour begins and ends so far from the thing.
    private const float Run = 2.5f;

    private const float Pace = 1.2f;
    private const float TurnSpeed = 150;
    private const float WalkingSpeed = 1;

    // Half of one.
    private static readonly Vector3 s_person = new(0.25f, 0.7f, 0.25f);

    private Vector3 _aside;
    private float _turn;

    // After the network has moved the islander.
    protected override void OnLateFrame()
    {
        var wanted = FindDetour();
        if (wanted == Vector3.Zero && _aside == Vector3.Zero && _turn == 0) return;

        var before = _aside;
        _aside = Vectors.MoveToward(_aside, wanted, Pace * Time.Delta);
        Turn(Vector3.Dot(_aside - before, Transform.Right));
        for (var i = 0; i < Object.ChildCount; i++)
        {
            var part = Object.GetChild(i).Transform;
            part.LocalPosition = Vector3.Transform(_aside, Quaternion.Inverse(Rotation));
            part.LocalRotation = Angles.FromEuler(0, _turn, 0);
        }
    }

    // Nobody walks sideways.
    private void Turn(float stepAside)
    {
        if (Time.Delta <= 0) return;

        var wanted = float.RadiansToDegrees(MathF.Atan2(stepAside / Time.Delta, WalkingSpeed));
        _turn = Vectors.MoveToward(_turn, wanted, TurnSpeed * Time.Delta);
    }

    private Vector3 FindDetour()
    {
        var longest = Vector3.Zero;
        foreach (var built in Construction.GetAll())
        {
            if (Vectors.FlatDistance(built.Position, Position) > Run * 2 || !built.IsBuilt()) continue;
            if (!built.Get<Collider>().IsAlive(out var body) || body.IsTrigger) continue;

            var detour = FindDetour(body.Bounds);
            if (detour.LengthSquared() > longest.LengthSquared()) longest = detour;
        }

        foreach (var player in PlayerCharacter.GetAll())
        {
            var detour = FindDetour(Bounds.Around(player.Position + Vector3.UnitY * s_person.Y, s_person));
            if (detour.LengthSquared() > longest.LengthSquared()) longest = detour;
        }

        return longest;
    }

    private Vector3 FindDetour(Bounds thing)
    {
        var side = Transform.Right;
        var offset = Position - thing.Center;
        var across = Vector3.Dot(offset, side);
        var reach = ReachOf(thing, side);
        if (MathF.Abs(across) >= reach || MathF.Abs(offset.Y) > thing.Size.Y) return Vector3.Zero;

        var ahead = MathF.Abs(Vector3.Dot(offset, Transform.Forward)) - ReachOf(thing, Transform.Forward);
        var share = 1 - Vectors.SmoothStep(0, Run, ahead);

        // Once it has begun on one side it stays there.
        var begun = Vector3.Dot(_aside, side);
        var goesRight = begun == 0 ? across >= 0 : begun > 0;
        return side * ((goesRight ? reach : -reach) - across) * share;
    }

    private static float ReachOf(Bounds thing, Vector3 direction) =>
        (MathF.Abs(direction.X) * thing.Size.X + MathF.Abs(direction.Z) * thing.Size.Z) / 2 + Shoulders;
}
