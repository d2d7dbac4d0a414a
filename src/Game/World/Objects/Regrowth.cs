using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Lets what was felled or picked come back after a while. It only writes the record, which the game's clock counts down.
/// </summary>
public class Regrowth : Script
{
    public RegrowthType type;

    /// <summary>What grows; null for another of the same.</summary>
    public IdData? spawn_data;

    /// <summary>How far away it may grow, and how far its like is counted. With 0 it grows back in the very place.</summary>
    public float range = 10f;

    /// <summary>Nothing grows where so many stand already.</summary>
    public int max = 5;

    public float probability = 0.5f;

    /// <summary>Game hours.</summary>
    public float duration = 48f;

    public int valid_floor = Footing.Mask;
    public bool random_rotation;
    public bool random_scale;

    private const int Tries = 10;
    private const float RoomForItem = 0.3f;
    private const float RoomForPlayer = 1f;

    private bool IsInPlace => range <= 0;

    protected override void OnCreate()
    {
        if (type != RegrowthType.OnDeath) return;

        if (Object.Has<Destructible>()) Get<Destructible>()!.onDeath.Add(CreateRegrowth);
        if (Object.Has<Item>()) Get<Item>()!.onDestroy.Add(CreateRegrowth);
    }

    protected override void OnFirstFrame()
    {
        if (type != RegrowthType.OnCreate) return;

        StartRoutine(async () =>
        {
            if (!Footing.IsReadyAt(Position)) await Wait.Until(() => Footing.IsReadyAt(Position));
            CreateRegrowth();
        });
    }

    public void CreateRegrowth()
    {
        var data = spawn_data ?? (Object.Has<SObject>() ? Get<SObject>()!.GetData() : null);
        var uid = Object.Has<UniqueID>() ? Get<UniqueID>()!.unique_id : "";
        if (data == null || uid == "" || PlayerData.LoadLast().HasWorldRegrowth(uid)) return;
        if (SObject.CountSceneObjects(data, Position, range) >= max) return;

        // Where it stood is good enough, even under the eaves of a house or beside a fence. An animal comes back home.
        var origin = Object.Has<Character>() ? Get<Character>()!.Home : Position;
        var place = IsInPlace ? origin : FindPosition();
        if (!IsInPlace && !IsPositionValid(place)) return;

        var rotation = random_rotation ? Angles.FromEuler(Transform.Euler.X, Chance.Shared.Range(0f, 360f), 0) : Rotation;
        var scale = random_scale ? Chance.Shared.Range(0.75f, 1.25f) : 1f;
        CreateRegrowthData(uid, data.id, SceneNav.GetCurrentScene(), place, rotation, scale, duration, probability);
    }

    public static RegrowthData CreateRegrowthData(
        string uid, string id, string scene, Vector3 pos, Quaternion rot, float scale, float duration, float probability)
    {
        var record = new RegrowthData
        {
            data_id = id,
            uid = uid,
            scene = scene,
            pos = pos,
            rot = rot,
            scale = scale,
            time = duration,
            probability = probability,
            since = GameClock.Hours,
        };
        PlayerData.LoadLast().AddWorldRegrowth(uid, record);
        return record;
    }

    /// <summary>A player stands, has sown or has built where it would grow.</summary>
    public static bool IsPlaceTaken(RegrowthData data) =>
        CharacterData.Get(data.data_id) == null && FreeSpot.IsClaimed(data.pos, SpawnData.Get(data.data_id)?.radius ?? RoomForItem);

    /// <summary>The thing that came back, or null when the dice or the scene said no.</summary>
    public static SceneObject? SpawnRegrowth(RegrowthData data)
    {
        if (!Chance.Shared.Hits(data.probability) || data.scene != SceneNav.GetCurrentScene()) return null;
        if (PlayerData.LoadLast().IsObjectRemoved(data.uid) && Revive(data).IsAlive(out var revived)) return revived;
        if (CraftData.Get(data.data_id) is not { } craft)
            return SpawnData.Get(data.data_id) is { } spawn ? Spawnable.Create(spawn, data.pos, data.rot, data.scale) : null;

        var grown = Craftable.Create(craft, data.pos);
        if (grown == null) return null;

        grown.Rotation = data.rot;
        grown.Transform.LocalScale *= data.scale;
        return grown;
    }

    /// <summary>It has waited for long enough. What the scene brought also waits until its place has arrived and is awake.</summary>
    public static bool IsDue(RegrowthData data, float now) => HasWaited(data, now) && data.scene == SceneNav.GetCurrentScene()
        && (!PlayerData.LoadLast().IsObjectRemoved(data.uid) || Footing.IsReadyAt(data.pos));

    /// <summary>
    /// At the start of a visit, before the scene brings its things: those that are due again are simply among them.
    /// </summary>
    public static void ReturnToScene()
    {
        var game = PlayerData.LoadLast();
        var now = GameClock.Hours;
        var scene = SceneNav.GetCurrentScene();
        foreach (var (uid, data) in game.world_regrowth)
        {
            if (data.probability < 1 || data.scene != scene || !game.IsObjectRemoved(uid)) continue;
            if (!HasWaited(data, now) || IsPlaceTaken(data)) continue;
            if (game.player_characters.Values.Any(player => Vector3.Distance(player.position, data.pos) < RoomForPlayer)) continue;

            game.ClearRemovedObject(uid);
            game.RemoveWorldRegrowth(uid);
        }
    }

    private static bool HasWaited(RegrowthData data, float now) => data.since >= 0 && now - data.since >= data.time;

    // What belongs to the scene needs no record: it comes back as itself, and at the next visit the scene brings it.
    private static SceneObject? Revive(RegrowthData data)
    {
        if (UniqueID.GetByID(data.uid).IsAlive(out var sleeping) && !sleeping.IsPendingDestroy)
        {
            PlayerData.LoadLast().ClearRemovedObject(data.uid);
            return sleeping;
        }

        var revived = SpawnData.Get(data.data_id) is { } spawn ? Spawnable.Revive(spawn, data)
            : CharacterData.Get(data.data_id) is { } animal ? Character.Revive(animal, data)
            : null;
        if (revived != null) PlayerData.LoadLast().ClearRemovedObject(data.uid);
        return revived;
    }

    /// <summary>The first valid one of some random places; failing that, the last.</summary>
    public Vector3 FindPosition()
    {
        var place = Position;
        for (var attempt = 0; attempt < Tries; attempt++)
        {
            var (sin, cos) = MathF.SinCos(Chance.Shared.Range(0f, MathF.Tau));
            place = Position + new Vector3(cos, 0, sin) * Chance.Shared.Range(0f, range);
            place.Y = FindYPosition(place);
            if (IsPositionValid(place)) break;
        }

        return place;
    }

    public float FindYPosition(Vector3 pos) => Footing.TryFind(pos, 30f, 10f, valid_floor, out var floor) ? floor.Y : pos.Y;

    public bool IsPositionValid(Vector3 pos) => Footing.TryFind(pos, 1.5f, 0.5f, valid_floor, out _);
}

/// <summary>When the waiting begins.</summary>
public enum RegrowthType { OnDeath = 0, OnCreate = 10 }

/// <summary>Only marks an object.</summary>
public class WorldRegrowth : Script;
