/*
 * Lends an animal's Character to a rider. SetRider swaps in the riding speed and navigation
 * settings and switches off the Animal script, StopRide puts back what OnCreate noted, and in
 * between the rider's steering and the mouse events move the animal. Each way of steering asks
 * CanMove first, so input does nothing without a living animal and a rider in control.
 */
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

    private static readonly List<AnimalRide> s_animalList = Statics.List<AnimalRide>();

    private Character _character = null!;
    private CreatureLook _look = null!;
    private PlayerCharacter? _rider;
    /// <summary>
    /// These three are read once in OnCreate and written back by StopRide, so a change made to the
    /// Character in between is lost when the rider gets off.
    /// </summary>
    private float _regularSpeed;
    private bool _defaultAvoid, _defaultNavmesh;

    public static List<AnimalRide> GetAll() => s_animalList;
    public static AnimalRide? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_animalList, pos, range);

    public Character GetCharacter() => _character;
    public bool IsDead() => _character.IsDead();
    public bool IsMoving() => _character.IsMoving();
    public Vector3 GetMove() => _character.GetMove();
    public Vector3 GetFacing() => _character.GetFacing();
    public Vector3 GetRideRoot() => ride_root != null ? ride_root.Position : Position;

    public bool CanMove() =>
        _rider != null && _rider.IsControlsEnabled() && !IsDead() && !TheGame.IsPausedNow() && !TheGameplay.Get().isMenuScene;

    protected override void OnCreate()
    {
        s_animalList.Add(this);
        _character = Get<Character>()!;
        _look = Get<CreatureLook>()!;
        _regularSpeed = _character.move_speed;
        _defaultAvoid = _character.avoid_obstacles;
        _defaultNavmesh = _character.use_navmesh;
    }

    protected override void OnFirstFrame()
    {
        var mouse = PlayerControlsMouse.Get();
        if (mouse == null) return;

        // Each animal of this kind listens to the same mouse; CanMove singles out the one that is
        // ridden.
        mouse.onClickFloor.Add(RideTo);
        mouse.onClickObject.Add(this, (thing, _) => RideTo(thing.Position));
        mouse.onHold.Add(FollowPointer);
    }

    protected override void OnFrame()
    {
        if (!CanMove()) return;

        var way = _rider!.GetSteering() * ride_speed;
        // At a ride_speed of 5, steering must exceed 0.02 to count. Below that nothing is stopped
        // unless the animal is stuck, so a walk begun by a click goes on when no key is pressed.
        if (way.Length() > 0.1f) _character.DirectMoveToward(way);
        else if (_character.IsStuck()) _character.Stop();
        _look.SetRunning(IsMoving());
    }

    protected override void OnDestroy()
    {
        s_animalList.Remove(this);
        RemoveRider();
    }

    public void SetRider(PlayerCharacter player)
    {
        // The first rider keeps the seat; a second call changes nothing.
        if (_rider != null) return;

        _rider = player;
        _character.avoid_obstacles = false;
        _character.move_speed = ride_speed;
        _character.use_navmesh = use_navmesh;
        _character.Stop();
        // Otherwise its own strolling, fleeing or feeding would give the same Character competing
        // orders.
        EnableAnimal(false);
        _look.Call();
    }

    /// <summary>
    /// Frees only the animal's side; RemoveRider goes through the rider instead, so that the
    /// rider's side is ended as well.
    /// </summary>
    public void StopRide()
    {
        if (_rider == null) return;

        _rider = null;
        _character.avoid_obstacles = _defaultAvoid;
        _character.move_speed = _regularSpeed;
        _character.use_navmesh = _defaultNavmesh;
        StopMove();
        EnableAnimal(true);
    }

    public void StopMove()
    {
        _character.Stop();
        _look.SetRunning(false);
    }

    /// <summary>Makes the rider get off.</summary>
    public void RemoveRider()
    {
        if (_rider != null && _rider.Riding != null) _rider.Riding.StopRide();
    }

    private void RideTo(Vector3 pos)
    {
        if (CanMove()) _character.MoveTo(pos);
    }

    private void FollowPointer(Vector3 pos)
    {
        if (CanMove() && !TheGame.IsMobile()) _character.DirectMoveTo(pos);
    }

    private void EnableAnimal(bool on)
    {
        // Finds livestock and wild animals alike through their base class, and does nothing for a
        // mount that has neither.
        if (Get<Animal>().IsAlive(out var animal)) animal.Enabled = on;
    }
}
