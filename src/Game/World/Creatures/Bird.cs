/*
 * Runs a bird as a small state machine on top of Character, which does the moving. OnFrame adds to
 * _stateTimer and hands over to the step for the current state: Sit leads to Fly, directly or
 * through Alerted, then FlyDown leads back to Sit. ChangeState restarts the timer, and Show keeps
 * model and colliders in line with being in the air or on the ground. Death arrives through the
 * signal of Character rather than through OnFrame.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Sits near its home, flies off when somebody comes or it has sat enough, and later comes down again.</summary>
public class Bird : Script
{
    /// <summary>Half the side of the square in which it lands.</summary>
    public float wander_radius = 10f;

    public float fly_duration = 20f;
    public float sit_duration = 20f;
    public float detect_range = 5f;
    public float detect_angle = 360f;
    public float detect_360_range = 1f;
    public float reaction_time = 0.2f;
    public Animator sit_model = null!, fly_model = null!;

    private const float FlightHeight = 20f, ProbeHeight = 50f;

    private Character _character = null!;
    private List<Collider> _colliders = null!;
    /// <summary>
    /// Starts as Sit, the zero value of the enum.
    /// </summary>
    private BirdState _state;
    private float _stateTimer;
    private Vector3 _targetPos;
    private SlowTimer _updateTimer;
    private bool _hasArrived;

    public BirdState GetState() => _state;

    protected override void OnCreate()
    {
        _character = Get<Character>()!;
        _colliders = Object.GetAllBelow<Collider>();
        _updateTimer = SlowTimer.Start();
        Rotation = Angles.FromEuler(0, Chance.Shared.Range(0f, 360f), 0);
        _character.onDeath.Add(OnDeath);
        Show(isFlying: false);
    }

    protected override void OnFrame()
    {
        if (_character.IsHalted()) return;

        // A bird in the air flies on wherever it is; one on the ground waits for that to be there.
        var isPerched = _state is BirdState.Sit or BirdState.Alerted;
        // Returns before the timer advances, so waiting for the ground doesn't use up sitting
        // time.
        if (isPerched && !_character.IsGroundReady()) return;

        _stateTimer += Time.Delta;
        if (!_hasArrived) Arrive();
        else if (isPerched) Sit();
        else Fly();
    }

    // It may have been saved in mid-flight.
    private void Arrive()
    {
        _hasArrived = true;
        // Near its home a failed search leaves it sitting. More than half a metre above, it would
        // sit in the air, so it takes off and searches again later.
        if (!TryFlyDown() && Position.Y > _character.Home.Y + 0.5f) TakeOff();
    }

    private void Sit()
    {
        // One timer serves both states: with the defaults a calm bird leaves after 20 seconds, an
        // alerted one after 0.2.
        if (_stateTimer > (_state == BirdState.Sit ? sit_duration : reaction_time)) TakeOff();
        else if (_state == BirdState.Sit && _updateTimer.Tick() && IsThreatened())
        {
            ChangeState(BirdState.Alerted);
            _character.Stop();
        }
    }

    private void Fly()
    {
        var isThere = _character.HasReachedMoveTarget();
        if (_state == BirdState.FlyDown)
        {
            if (isThere) Land();
            return;
        }

        // Up at its height it vanishes, until TryFlyDown shows it again.
        if (isThere) fly_model.Object.SetActive(false);
        if (_stateTimer > fly_duration) TryFlyDown();
    }

    private bool IsThreatened()
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null && Vector3.Distance(player.Position, Position) < detect_range
            && Senses.Sees(Transform, player.Position, detect_angle, detect_360_range))
            return true;

        // Other animals need no line of sight, unlike the player: distance and danger suffice.
        foreach (var other in Character.GetAll())
            if (Vector3.Distance(other.Position, Position) < detect_range && Senses.IsDangerous(other, to: _character)) return true;

        return false;
    }

    private Vector3 Scattered(Vector3 centre) =>
        centre + new Vector3(Chance.Shared.Range(-wander_radius, wander_radius), 0, Chance.Shared.Range(-wander_radius, wander_radius));

    private void TakeOff()
    {
        PositionalSound.Play("wings", "wings", Position);
        Get<CreatureLook>()!.Call();
        ChangeState(BirdState.Fly);
        Show(isFlying: true);
        // The height is measured from home, not from where it sits, so repeated flights don't
        // climb ever higher.
        _character.MoveTo(Scattered(Position with { Y = _character.Home.Y + FlightHeight }));
    }

    private bool TryFlyDown()
    {
        // Reset even if no place is found, so that the next try comes a whole fly_duration later
        // and not in the next frame.
        _stateTimer = 0;
        var place = Scattered(_character.Home);
        if (!Footing.IsReadyAt(place) || !PhysicsTool.FindGroundPosition(place, ProbeHeight, _character.ground_layer, out var ground))
            return false;

        ChangeState(BirdState.FlyDown);
        Show(isFlying: true);
        _character.MoveTo(ground);
        // Kept for Land, because arriving is only approximate and the bird must end exactly on the
        // ground.
        _targetPos = ground;
        return true;
    }

    private void Land()
    {
        ChangeState(BirdState.Sit);
        // Must follow ChangeState, which zeroes the timer. Starting between -1 and 1 makes a sit
        // of 20 seconds last 19 to 21.
        _stateTimer = Chance.Shared.Range(-1f, 1f);
        _character.Stop();
        _character.PutAt(_targetPos);
        Show(isFlying: false);
    }

    private void OnDeath()
    {
        ChangeState(BirdState.Dead);
        // It may die while flying or while hidden aloft; either way the body needs a visible
        // model.
        sit_model.Object.SetActive(true);
        fly_model.Object.SetActive(false);
    }

    private void ChangeState(BirdState next)
    {
        _state = next;
        _stateTimer = 0;
    }

    private void Show(bool isFlying)
    {
        sit_model.Object.SetActive(!isFlying);
        fly_model.Object.SetActive(isFlying);
        // Without colliders nothing blocks it on its way up or down.
        foreach (var collider in _colliders) collider.Enabled = !isFlying;
    }
}

public enum BirdState { Sit = 0, Fly = 2, FlyDown = 4, Alerted = 5, Dead = 10 }
