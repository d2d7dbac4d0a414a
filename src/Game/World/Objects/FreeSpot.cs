using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The one answer to whether a spot is free for something of a certain size.</summary>
public static class FreeSpot
{
    public const int Solids = 1 << Layers.Default | 1 << Layers.Structure | 1 << Layers.Wall;

    private const int AvatarObstacles = Layers.Ground | 1 << Layers.Default | 1 << Layers.Wall | 1 << Layers.Creature;

    private const float PlantRadius = 0.3f;
    private const float PersonRadius = 0.8f;

    // From the middle of the largest thing without a body to its edge.
    private const float WidestReach = 2;

    // A pebble at the edge of something new is not in its way.
    private const float EdgeMargin = 0.1f;

    // Off the ground, which may slope.
    private const float Lift = 0.1f;

    // Whoever builds into something is refused, and nothing lies so far below the middle of a thing by chance.
    private const float BuriedHeight = 0.2f;

    private static readonly List<Collider> s_found = Statics.SceneList<Collider>();
    private static readonly List<Renderer> s_parts = [];

    /// <summary>
    /// Nothing solid is there, and nobody claims it. The colliders around have to be awake: <see cref="Footing.IsReadyAt"/>.
    /// </summary>
    /// <param name="self">What wants to stand there is not in its own way.</param>
    public static bool IsFree(Vector3 foot, float radius, SceneObject? self = null) =>
        HasRoom(foot, radius, self) && !IsClaimed(foot, radius, self);

    /// <summary>Something so wide can stand there without touching anything solid.</summary>
    public static bool HasRoom(Vector3 foot, float radius, SceneObject? self = null) =>
        !IsBlocked(foot + Vector3.UnitY * (radius + Lift), radius, Solids | 1 << Layers.Cells, self);

    /// <summary>
    /// Something of the island covers the middle of what stands there. What players have built may: things stand close to each other.
    /// </summary>
    public static bool IsBuriedAt(Vector3 foot) =>
        Physics.OverlapSphere(foot + Vector3.UnitY * BuriedHeight, 0.01f, s_found, 1 << Layers.Structure)
        && s_found.Exists(static found =>
            !found.IsTrigger && found.Object.GetAbove<MapObjectControl>() != null && !DistantChunks.IsGone(found));

    /// <summary>Somebody could stand with their feet there, beside others and among crops.</summary>
    public static bool HasRoomForAvatar(Vector3 feet, float radius)
    {
        Physics.OverlapSphere(feet + Vector3.UnitY * AvatarSize.Waist, radius, s_found, AvatarObstacles);
        return s_found.TrueForAll(static collider => collider.IsTrigger);
    }

    /// <summary>A person, a plant or something that a player has built is there.</summary>
    public static bool IsClaimed(Vector3 foot, float radius, SceneObject? self = null) =>
        HasPersonAt(foot, radius, self) || IsBuiltOn(foot, radius, self) || IsPlanted(foot, radius, self);

    public static bool HasPersonAt(Vector3 foot, float radius, SceneObject? self = null)
    {
        foreach (var player in PlayerCharacter.GetAll())
            if (player.Object != self && Vector3.Distance(player.Position, foot) < PersonRadius + radius) return true;

        return false;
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

    /// <summary>One sees something there that nobody bumps into, such as pebbles that nobody has taken yet.</summary>
    public static bool IsCovered(Vector3 foot, Vector3 halfSize)
    {
        var room = Bounds.Around(foot, Vector3.Max(halfSize - new Vector3(EdgeMargin), new Vector3(Lift)));
        foreach (var thing in BuildObstacle.GetAll())
            if (Vector3.Distance(thing.Position, foot) < WidestReach + halfSize.Length() && IsSeenIn(room, thing.Object)) return true;

        return false;
    }

    public static bool IsBlocked(Vector3 centre, float radius, int mask, SceneObject? self) =>
        Physics.OverlapSphere(centre, radius, s_found, mask) && IsAnyInTheWay(self);

    public static bool IsBlocked(Vector3 centre, Vector3 halfSize, int mask, SceneObject? self) =>
        Physics.OverlapBox(centre, halfSize, Quaternion.Identity, s_found, mask) && IsAnyInTheWay(self);

    private static bool IsSeenIn(Bounds room, SceneObject thing)
    {
        var isSeen = false;
        thing.GetAllBelow(s_parts);
        foreach (var part in s_parts) isSeen |= part.IsDrawnIn(room);
        s_parts.Clear();
        return isSeen;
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
