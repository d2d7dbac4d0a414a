using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Swings the avatar up and over an edge that it could not walk onto: a bank, or the top of a ladder.</summary>
public class AvatarVault : Script
{
    private const float ChestHeight = 0.55f;
    private const int Obstacles = Layers.Ground | 1 << Layers.Default | 1 << Layers.Wall | 1 << Layers.Creature;

    private static readonly List<Collider> s_found = Statics.List<Collider>();

    private Vector3 _from, _to;
    private float _seconds, _share = 1;

    public bool IsUnderWay => _share < 1;

    /// <summary>Whether the avatar could stand with its feet there.</summary>
    public bool HasRoomAt(Vector3 feet)
    {
        var radius = Get<PlayerCharacter>()!.GetColliderRadius() * 0.8f;
        Physics.OverlapSphere(feet + Vector3.UnitY * ChestHeight, radius, s_found, Obstacles);
        return s_found.TrueForAll(static collider => collider.IsTrigger);
    }

    protected override void OnFrame()
    {
        if (!IsUnderWay || TheGame.IsPausedNow()) return;

        // Up first and ahead later, which clears the edge.
        _share = MathF.Min(1, _share + Time.Delta / _seconds);
        var height = Vectors.Lerp(_from.Y, _to.Y, Vectors.SmoothStep(0, 0.6f, _share));
        Position = Vector3.Lerp(_from, _to, _share * _share) with { Y = height };
    }

    public void Begin(Vector3 to, float seconds)
    {
        _from = Position;
        _to = to;
        _seconds = seconds;
        _share = 0;
    }
}
