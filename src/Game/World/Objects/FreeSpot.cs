using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The one answer to whether a spot is free for something of a certain size.</summary>
public static class FreeSpot
{
    public const int Solids = 1 << Layers.Default | 1 << Layers.Structure | 1 << Layers.Wall;

    private const float PlantRadius = 0.3f;
    private const float PersonRadius = 0.8f;

    // Off the ground, which may slope.
    private const float Lift = 0.1f;

    private const int FarthestRescue = 20, FarthestStep = 3;
    private const float ProbeHeight = 30;

    private static readonly List<Collider> s_found = Statics.SceneList<Collider>();

    /// <summary>
    /// Nothing solid is there, and nobody claims it. The colliders around have to be awake: <see cref="Footing.IsReadyAt"/>.
    /// </summary>
    /// <param name="self">What wants to stand there is not in its own way.</param>
    public static bool IsFree(Vector3 foot, float radius, SceneObject? self = null) =>
        !IsBlocked(foot + Vector3.UnitY * (radius + Lift), radius, Solids | 1 << Layers.Cells, self) && !IsClaimed(foot, radius, self);

    /// <summary>A person, a plant or something that a player has built is there.</summary>
    public static bool IsClaimed(Vector3 foot, float radius, SceneObject? self = null)
    {
        foreach (var player in PlayerCharacter.GetAll())
            if (player.Object != self && Vector3.Distance(player.Position, foot) < PersonRadius + radius) return true;

        return IsBuiltOn(foot, radius, self) || IsPlanted(foot, radius, self);
    }

    public static bool IsBuiltOn(Vector3 foot, float radius, SceneObject? self = null)
    {
        foreach (var built in Construction.GetAll())
            if (built.Object != self && built.IsBuilt() && built.GetSelectable().IsAlive(out var thing)
                && Vector3.Distance(thing.GetClosestPoint(foot), foot) < radius)
                return true;

        return false;
    }

    /// <summary>People walk through crops, so no collider tells of them.</summary>
    public static bool IsPlanted(Vector3 foot, float radius, SceneObject? self = null)
    {
        foreach (var plant in Plant.GetAll())
            if (plant.Object != self && plant.IsBuilt() && Vector3.Distance(plant.Position, foot) < PlantRadius + radius) return true;

        return false;
    }

    public static bool IsBlocked(Vector3 centre, float radius, int mask, SceneObject? self) =>
        Physics.OverlapSphere(centre, radius, s_found, mask) && IsAnyInTheWay(self);

    public static bool IsBlocked(Vector3 centre, Vector3 halfSize, int mask, SceneObject? self) =>
        Physics.OverlapBox(centre, halfSize, Quaternion.Identity, s_found, mask) && IsAnyInTheWay(self);

    /// <summary>
    /// Where a thing stands from now on when its place has become a hill, a pond or a house; false while that is fine. It keeps to
    /// whole metres, so what stands on the grid stays on it.
    /// </summary>
    public static bool TryRescue(SceneObject thing, float radius, out Vector3 spot)
    {
        var place = thing.Position;
        var isSunk = NearestLand.TryRescue(place, swims: false, out spot);
        if (!isSunk && !IsInHouse(thing)) return false;
        if (isSunk && IsSameCell(place, spot) && !IsBlocked(spot + Vector3.UnitY * (radius + Lift), radius, Solids, thing)) return true;

        for (var ring = 1; ring <= FarthestRescue; ring++)
            for (var x = -ring; x <= ring; x++)
                for (var z = -ring; z <= ring; z += Math.Abs(x) == ring ? 1 : 2 * ring)
                    if (Footing.TryFind(place + new Vector3(x, 0, z), ProbeHeight, ProbeHeight, Footing.Mask, out spot)
                        && IsFree(spot, radius, thing))
                        return true;

        return false;
    }

    /// <summary>The place itself, or the nearest around it that nobody claims: for what can step aside.</summary>
    public static Vector3 StepAside(Vector3 place, float radius)
    {
        for (var metres = 0; metres <= FarthestStep; metres++)
            for (var turn = 0; turn < 8; turn++)
            {
                var (sin, cos) = MathF.SinCos(turn * MathF.Tau / 8);
                var spot = place + new Vector3(sin, 0, cos) * metres;
                if (!IsClaimed(spot, radius)) return spot;
            }

        return place;
    }

    // It is lifted with the ground, as the crops beside it are.
    private static bool IsSameCell(Vector3 place, Vector3 spot) => Vectors.FlatDistance(place, spot) < 0.01f;

    // Something of the island covers its middle. What a player has built may: a chest stands on a rug.
    private static bool IsInHouse(SceneObject thing)
    {
        if (!Physics.OverlapSphere(thing.Position + Vector3.UnitY * 0.5f, 0.05f, s_found, 1 << Layers.Structure)) return false;

        foreach (var found in s_found)
            if (!found.IsTrigger && found.Object.GetAbove<MapObjectControl>() != null) return true;

        return false;
    }

    // Players are never in the way.
    private static bool IsAnyInTheWay(SceneObject? self)
    {
        foreach (var found in s_found)
            if (!found.IsTrigger && !found.Object.Has<PlayerCharacter>() && !IsPartOf(found.Object, self)) return true;

        return false;
    }

    private static bool IsPartOf(SceneObject? part, SceneObject? whole)
    {
        while (part != null && part != whole) part = part.Parent;
        return part != null;
    }
}
