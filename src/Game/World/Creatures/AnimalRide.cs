using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>An animal to ride on. Its rider's keys and clicks steer it; without a rider it stays where it is.</summary>
public class AnimalRide : Script
{
    public float ride_speed = 5f;

    /// <summary>Where the rider's feet would be if they stood.</summary>
    public Transform? ride_root;

    public bool use_navmesh = true;

    private static readonly List<AnimalRide> animal_list = Statics.List<AnimalRide>();

    private Character character = null!;
    private CreatureLook _look = null!;
    private PlayerCharacter? rider;
    private float regular_speed;
    private bool default_avoid, default_navmesh;

    public static List<AnimalRide> GetAll() => animal_list;
    public static AnimalRide? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(animal_list, pos, range);

    public Character GetCharacter() => character;
    public bool IsDead() => character.IsDead();
    public bool IsMoving() => character.IsMoving();
    public Vector3 GetMove() => character.GetMove();
    public Vector3 GetFacing() => character.GetFacing();
    public Vector3 GetRideRoot() => ride_root != null ? ride_root.Position : Position;

    public bool CanMove() =>
        rider != null && rider.IsControlsEnabled() && !IsDead() && !TheGame.IsPausedNow() && !TheGameplay.Get().isMenuScene;

    protected override void OnCreate()
    {
        animal_list.Add(this);
        character = Get<Character>()!;
        _look = Get<CreatureLook>()!;
        regular_speed = character.move_speed;
        default_avoid = character.avoid_obstacles;
        default_navmesh = character.use_navmesh;
    }

    protected override void OnFirstFrame()
    {
        var mouse = PlayerControlsMouse.Get();
        if (mouse == null) return;

        mouse.onClickFloor.Add(RideTo);
        mouse.onClickObject.Add(this, (thing, _) => RideTo(thing.Position));
        mouse.onHold.Add(FollowPointer);
    }

    protected override void OnFrame()
    {
        if (!CanMove()) return;

        var way = rider!.GetSteering() * ride_speed;
        if (way.Length() > 0.1f) character.DirectMoveToward(way);
        else if (character.IsStuck()) character.Stop();
        _look.SetRunning(IsMoving());
    }

    protected override void OnDestroy()
    {
        animal_list.Remove(this);
        RemoveRider();
    }

    public void SetRider(PlayerCharacter player)
    {
        if (rider != null) return;

        rider = player;
        character.avoid_obstacles = false;
        character.move_speed = ride_speed;
        character.use_navmesh = use_navmesh;
        character.Stop();
        EnableAnimal(false);
        _look.Call();
    }

    public void StopRide()
    {
        if (rider == null) return;

        rider = null;
        character.avoid_obstacles = default_avoid;
        character.move_speed = regular_speed;
        character.use_navmesh = default_navmesh;
        StopMove();
        EnableAnimal(true);
    }

    public void StopMove()
    {
        character.Stop();
        _look.SetRunning(false);
    }

    /// <summary>Makes the rider get off.</summary>
    public void RemoveRider()
    {
        if (rider != null && rider.Riding != null) rider.Riding.StopRide();
    }

    private void RideTo(Vector3 pos)
    {
        if (CanMove()) character.MoveTo(pos);
    }

    private void FollowPointer(Vector3 pos)
    {
        if (CanMove() && !TheGame.IsMobile()) character.DirectMoveTo(pos);
    }

    private void EnableAnimal(bool on)
    {
        if (Get<Animal>().IsAlive(out var animal)) animal.Enabled = on;
    }
}
