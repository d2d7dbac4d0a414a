using System.Numerics;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>
/// The mood of a computer fighter: it starts no fight for a while after the start and after a fight, and flees when badly hurt. Otherwise
/// twenty of them would kill each other in the first minute. As a decision it is true right after somebody has hit it.
/// </summary>
public class AITemper : AIDecision
{
    /// <summary>Seconds in which it starts no fight, drawn between x and y: at the start of the match, and after each fight.</summary>
    public Vector2 FirstPeace = new(30, 60);
    public Vector2 Peace = new(15, 30);

    /// <summary>It runs below this share of its health.</summary>
    public float FleesBelow = 0.35f;

    // In a ring this small there is nowhere to hide.
    private const float ShowdownRadius = 15;

    // In half of this time, half of the fighters fall. The last ring settles the rest.
    private const float SecondsToThinOut = 450;

    // Fights that have begun go on, so they stop a little early.
    private const float Restraint = 0.04f;

    private const float RetaliationSeconds = 0.5f;
    private const float SecondsBetweenFlights = 9;

    private RestrictedArea _zone = null!;
    private SceneObject? _attacker;
    private double _hitAt;
    private double _avoidsFightsUntil;
    private double _ignoresLootUntil;
    private double _fledAt = double.NegativeInfinity;

    public bool IsGreedy => IsWeak || Time.Now >= _ignoresLootUntil;
    public bool WantsToFlee => IsWeak && !IsShowdown && Time.Now - _fledAt > SecondsBetweenFlights;

    private bool IsWeak => Fighter.Health.CurrentHealth < Fighter.Health.MaximumHealth * FleesBelow;
    private bool IsShowdown => _zone.CurrentAreaRadius <= ShowdownRadius;

    /// <summary>Makes the attacker the brain's target.</summary>
    public override bool Decide()
    {
        if (_attacker == null || Time.Now - _hitAt > RetaliationSeconds) return false;

        Brain.Target = _attacker;
        _attacker = null;
        return true;
    }

    /// <summary>
    /// Players are no more wanted than anybody else. The fighters thin out evenly from the first minute on. Who is unarmed is spared until
    /// the ring has narrowed, and hunted from then on.
    /// </summary>
    public bool WouldFight(SceneObject other)
    {
        if (IsShowdown) return true;
        if (IsWeak || Time.Now < _avoidsFightsUntil) return false;
        if (IsUnarmed(other.Get<Fighter>()!)) return _zone.CurrentAreaRadius < _zone.InitialAreaRadius;

        var shareAlive = (float)NetworkPlayerManager.Instance.AliveCount / Arena.Instance!.EntryPoints.Length;
        return shareAlive > 1 - Time.SinceSceneLoad / SecondsToThinOut + Restraint;
    }

    public bool IsInRing(float margin) => _zone.IsSafe(Fighter.Position, MathF.Min(margin, _zone.CurrentAreaRadius / 3));

    public void CalmDown() => AvoidFightsFor(Peace);

    public void BreakPeace() => _avoidsFightsUntil = 0;

    /// <summary>It lets loot lie for a few seconds, so that something is left for the players.</summary>
    public void DelayLooting() => _ignoresLootUntil = Time.Now + Chance.Shared.Range(2f, 7f);

    public void RecordFlight()
    {
        _fledAt = Time.Now;
        CalmDown();
    }

    protected override void Initialize()
    {
        _zone = Find.First<RestrictedArea>()!;
        AvoidFightsFor(FirstPeace);
        Fighter.Health.OnHit.Add(RecordHit);
    }

    private static bool IsUnarmed(Fighter other) =>
        other.GetAbility<WeaponHand>()!.CurrentWeapon.IsAlive(out var weapon) && weapon.Name == AIDetectItems.BareHands;

    private void AvoidFightsFor(Vector2 seconds) => _avoidsFightsUntil = Time.Now + Chance.Shared.Range(seconds.X, seconds.Y);

    private void RecordHit()
    {
        var attacker = Fighter.Health.LastInstigator;
        if (attacker == null || !attacker.Has<Fighter>()) return;

        _attacker = attacker;
        _hitAt = Time.Now;
    }
}
