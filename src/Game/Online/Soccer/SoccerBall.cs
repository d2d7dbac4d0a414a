using System.Numerics;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Belongs to the game whose player touched it last. That game moves it for everybody and counts its goals.</summary>
public class SoccerBall : Script
{
    public float boostedForceWhenCollideWithPlayer = 70;

    /// <summary>Multiplies the force above for the upward part of a kick.</summary>
    public float boostedYForceWhenCollideWithPlayer = 5;

    /// <summary>Seconds from one kick to the next.</summary>
    public float claimAuthorityCooldown = 1.5f;

    private const float DropHeight = 3.5f;
    private const float LostHeight = 10;
    private const float OrphanSeconds = 2;
    private const float NearDistance = 14;

    // The share of its speed that the grass takes in a second.
    private const float RollingDrag = 0.6f;

    private NetworkAuthority _networkAuthority = null!;
    private NetworkTransform _movement = null!;
    private Body _rigidbodyComp = null!;
    private Vector3 _defaultPosition;
    private double _nextKick;
    private double _lastStateAt;
    private int _stateCount;

    public bool isClaimingAuthorityOnCooldown => Time.Now < _nextKick;
    public bool IsOwned => _networkAuthority.IsOwner;

    /// <summary>The local player could see and hear it.</summary>
    public bool IsNearPlayer =>
        PlayerCharacter.GetFirst().IsAlive(out var player) && Vector3.Distance(player.Position, Position) < NearDistance;

    protected override void OnCreate()
    {
        _networkAuthority = Get<NetworkAuthority>()!;
        _movement = Get<NetworkTransform>()!;
        _rigidbodyComp = Get<Body>()!;
        _defaultPosition = Transform.LocalPosition with { Y = DropHeight };
        _lastStateAt = Time.UnscaledNow;
    }

    protected override void OnPhysicsStep()
    {
        const float kept = 1 - RollingDrag * Time.Step;
        _rigidbodyComp.Velocity *= new Vector3(kept, 1, kept);
        _rigidbodyComp.AngularVelocity *= kept;
    }

    protected override void OnFrame()
    {
        if (MathF.Abs(Transform.LocalPosition.Y) >= LostHeight) ResetPosition();

        // An owner sends several states a second, also of a ball that rests. When none arrive, the owner has left.
        if (IsOwned || _movement.StateCount != _stateCount) _lastStateAt = Time.UnscaledNow;
        _stateCount = _movement.StateCount;
        if (Time.UnscaledNow - _lastStateAt > OrphanSeconds && IsNearPlayer) Claim();
    }

    protected override void OnContactBegin(Contact contact)
    {
        if (contact.Other.Object.Tag != "Player") return;

        if (IsNearPlayer) TheAudio.SFX("ball", GameSounds.Get("kick"));
        if (!TryClaimAuthority(contact)) return;

        var lift = Vector3.UnitY * boostedYForceWhenCollideWithPlayer;
        _rigidbodyComp.AddForce((contact.RelativeVelocity.Flat() + lift) * boostedForceWhenCollideWithPlayer);
    }

    protected override void OnTriggerBegin(Collider other)
    {
        if (other.Object.Has<SoccerGoal>()) ResetPosition();
    }

    /// <summary>Drops it on the centre spot. Everybody but its owner waits for the owner's state.</summary>
    public void ResetPosition()
    {
        if (!IsOwned) return;

        _rigidbodyComp.Velocity = Vector3.Zero;
        _rigidbodyComp.AngularVelocity = Vector3.Zero;
        Transform.LocalPosition = _defaultPosition;
    }

    private bool TryClaimAuthority(Contact contact)
    {
        var player = contact.Other.Get<NetworkAuthority>();
        if (isClaimingAuthorityOnCooldown || player == null || !player.Authority) return false;

        _nextKick = Time.Now + claimAuthorityCooldown;
        Claim();
        return true;
    }

    private void Claim()
    {
        _networkAuthority.SetAuthority(true);
        _networkAuthority.Claim(1);
    }
}
