using System.Numerics;
using KorvelEngine;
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

    /// <summary>Below this share of its health it runs from whoever has more.</summary>
    public float FleesBelow = 0.35f;

    // In a ring this small there is nowhere to hide.
    private const float ShowdownRadius = 15;

    // How long it waits after a death, as a share of the time until the next one should follow. A fight takes a while, so it begins early.
    private const float Patience = 0.6f;
    private const float PatienceWithUnarmed = 0.3f;

    private const float RetaliationSeconds = 0.5f;
    private const float SecondsBetweenFlights = 9;

    private RestrictedArea _zone = null!;
    private FightPace _pace = null!;
    private SceneObject? _attacker;
    private double _hitAt;
    private double _avoidsFightsUntil;
    private double _ignoresLootUntil;
    private double _fledAt = double.NegativeInfinity;

    public bool IsGreedy => IsWeak || Time.Now >= _ignoresLootUntil;
    public bool WantsToFlee => IsOutmatchedBy(Brain.Target) && !IsShowdown && Time.Now - _fledAt > SecondsBetweenFlights;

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
    /// Players are no more wanted than anybody else. Who is unarmed is spared until the ring narrows for the second time, and attacked
    /// sooner than others from then on. Spared for one ring only, whoever stays in the middle would fall among the first.
    /// </summary>
    public bool WouldFight(SceneObject other)
    {
        if (IsShowdown) return true;
        if (IsOutmatchedBy(other) || Time.Now < _avoidsFightsUntil) return false;
        if (!IsUnarmed(other.Get<Fighter>()!)) return _pace.IsFightDue(Patience);

        var hasNarrowedTwice = _zone.CurrentAreaRadius < _zone.InitialAreaRadius - _zone.narrowRadiusEachPhase;
        return hasNarrowedTwice && _pace.IsFightDue(PatienceWithUnarmed);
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
        _pace = Find.First<FightPace>()!;
        AvoidFightsFor(FirstPeace);
        Fighter.Health.OnHit.Add(RecordHit);
    }

    // Among the badly hurt, the healthier one still dares. Else a match in which all are hurt would stand still.
    private bool IsOutmatchedBy(SceneObject? other) =>
        IsWeak && other.IsAlive(out var opponent) && opponent.Get<Health>()!.CurrentHealth >= Fighter.Health.CurrentHealth;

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
