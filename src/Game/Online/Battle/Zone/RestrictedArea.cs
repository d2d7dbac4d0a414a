using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Addon;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The safe zone. It narrows in phases and hurts who is outside; both only offline or on the server.</summary>
public class RestrictedArea : NetworkBehaviour
{
    public float initialAreaRadius = 250;
    public float minAreaRadius = 10;

    /// <summary>In seconds, as are the next two.</summary>
    public float narrowInterval = 120;
    public float narrowDurationEachPhase = 10;
    public float warningBeforeNarrowTime = 20;

    public float narrowRadiusEachPhase = 50;
    public float scaleUnitPerRadiusUnit = 4;

    private NetworkAuthority _networkAuthority = null!;
    private TouchDamage _damageOnTouchComponent = null!;
    private Routine? _disposableTimer;
    private Vector3? _fixedAreaCenter;

    /// <summary>With the seconds left.</summary>
    public Signal<float> OnBeforeNarrowRestrictedArea { get; } = new();

    public Signal<Vector3, float> OnNarrowRestrictedArea { get; } = new();

    public float InitialAreaRadius => initialAreaRadius;

    /// <summary>From the start of the match until the zone is as small as it gets.</summary>
    public float SecondsToClose =>
        MathF.Ceiling((initialAreaRadius - minAreaRadius) / narrowRadiusEachPhase) * (narrowInterval + narrowDurationEachPhase);

    /// <summary>Where the zone is, or where it is going while it narrows; so too its radius.</summary>
    public Vector3 CurrentAreaCenter { get; private set; }
    public float CurrentAreaRadius { get; private set; }

    /// <summary>The radius of the ring as it stands around this object's position just now.</summary>
    public float RingRadius => Transform.LocalScale.X / scaleUnitPerRadiusUnit;

    protected override void OnCreate()
    {
        base.OnCreate();
        _networkAuthority = Get<NetworkAuthority>()!;
        _damageOnTouchComponent = Get<TouchDamage>()!;
        CurrentAreaCenter = Position;
        CurrentAreaRadius = initialAreaRadius;
        Transform.LocalScale = ScaleOf(initialAreaRadius);
        if (!Match.RunsRules) return;

        ClaimAuthority();
        AddListenerToCompoundCollider();
        StartTimer();
    }

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (!Match.RunsRules) return;

        var fighters = Fighter.All;
        for (var i = fighters.Count - 1; i >= 0; i--)
            if (Vectors.FlatDistance(fighters[i].Position, Position) > RingRadius) _damageOnTouchComponent.Touch(fighters[i].Body.Collider);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    public bool IsTimeToWarningBeforeNarrowArea(int elapsedSecond) => narrowInterval <= warningBeforeNarrowTime + elapsedSecond;
    public bool IsTimeToNarrowArea(int elapsedSecond) => narrowInterval <= elapsedSecond;
    public bool ReachedMinimumAreaRadius() => CurrentAreaRadius <= minAreaRadius;

    /// <summary>Whether a place is still safe when the present narrowing is over, with metres to spare.</summary>
    public bool IsSafe(Vector3 place, float margin = 0) => Vectors.FlatDistance(place, CurrentAreaCenter) <= CurrentAreaRadius - margin;

    public void ClaimAuthority()
    {
        _networkAuthority.SetAuthority(true);
        _networkAuthority.Claim(1);
    }

    /// <summary>Besides the outside of the ring, every trigger below this object hurts who stays in it.</summary>
    public void AddListenerToCompoundCollider()
    {
        foreach (var trigger in Object.GetAllBelow<Collider>())
            if (!trigger.Object.Has<ZoneTrigger>()) trigger.Object.Add<ZoneTrigger>(part => part.Zone = this);
    }

    public void OnChildTriggerStay(Collider collider) => _damageOnTouchComponent.Touch(collider);

    public void StartTimer()
    {
        StopTimer();
        _disposableTimer = CountEvery(1, Tick);
    }

    public void StopTimer()
    {
        _disposableTimer?.Stop();
        _disposableTimer = null;
    }

    public void NarrowRestrictedArea()
    {
        if (!_networkAuthority.Authority) return;

        NarrowTo(CalculateNewAreaCenter(), Math.Clamp(CurrentAreaRadius - narrowRadiusEachPhase, minAreaRadius, initialAreaRadius));
    }

    /// <summary>Moves the ring there within one phase.</summary>
    public void NarrowTo(Vector3 center, float radius)
    {
        CurrentAreaCenter = center;
        CurrentAreaRadius = radius;
        Tween.Move(Transform, center, narrowDurationEachPhase).With(Easing.Linear).For(this);
        Tween.Scale(Transform, ScaleOf(radius), narrowDurationEachPhase).With(Easing.Linear).For(this);
    }

    /// <summary>Drawn once: the zone moves with its first narrowing and then shrinks around that point.</summary>
    public Vector3 CalculateNewAreaCenter()
    {
        var shift = Chance.Shared.InCircle() * (CurrentAreaRadius / scaleUnitPerRadiusUnit);
        return _fixedAreaCenter ??= CurrentAreaCenter + new Vector3(shift.X, 0, shift.Y);
    }

    private void Tick(int elapsedSecond)
    {
        if (IsTimeToWarningBeforeNarrowArea(elapsedSecond))
        {
            var secondsLeft = MathF.Max(0, narrowInterval - elapsedSecond);
            OnBeforeNarrowRestrictedArea.Raise(secondsLeft);
            RestrictedAreaEvent.Trigger(RestrictedAreaState.OnBeforeNarrow, secondsLeft, 0, 0, 0, 0);
        }

        if (!IsTimeToNarrowArea(elapsedSecond)) return;

        NarrowRestrictedArea();
        var center = CurrentAreaCenter;
        OnNarrowRestrictedArea.Raise(center, CurrentAreaRadius);
        RestrictedAreaEvent.Trigger(RestrictedAreaState.OnNarrow, 0, center.X, center.Y, center.Z, CurrentAreaRadius);
        if (!ReachedMinimumAreaRadius()) Delay(narrowDurationEachPhase, StartTimer);
        StopTimer();
    }

    private Vector3 ScaleOf(float radius) => new Vector3(radius, radius, 0) * scaleUnitPerRadiusUnit;

    private sealed class ZoneTrigger : Script
    {
        public RestrictedArea Zone = null!;

        protected override void OnTriggerStay(Collider other) => Zone.OnChildTriggerStay(other);
    }
}
