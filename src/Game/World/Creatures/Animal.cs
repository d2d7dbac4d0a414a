using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What kept and wild animals share: they stroll around a home, think twice a second, and doze when nobody is near.</summary>
public abstract class Animal : Script
{
    public WanderBehavior wander = WanderBehavior.WanderNear;
    public float wander_range = 10f;

    /// <summary>Seconds between two strolls.</summary>
    public float wander_interval = 10f;

    /// <summary>How far it notices food or threats.</summary>
    public float detect_range = 5f;

    protected Character character = null!;
    protected CreatureLook look = null!;
    protected bool is_running;

    // So that the first stroll begins at once.
    protected float state_timer = 99f;

    // It may have followed somebody or something so far beyond its range.
    private const float Stray = 1f;

    private SlowTimer _updateTimer;
    private bool _isActive, _hasArrived;

    public Signal onAttack { get; } = new();
    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();

    public bool IsDead() => character.IsDead();
    public bool IsActive() => _isActive;
    public bool IsMoving() => character.IsMoving();
    public bool IsRunning() => IsMoving() && is_running;
    public string GetUID() => character.GetUID();

    /// <summary>It has nothing to do but stroll.</summary>
    protected abstract bool IsAtLeisure { get; }

    protected override void OnCreate()
    {
        character = Get<Character>()!;
        look = Get<CreatureLook>()!;
        _updateTimer = SlowTimer.Start();
        if (wander != WanderBehavior.None) Rotation = Angles.FromEuler(0, Chance.Shared.Range(0f, 360f), 0);

        character.onAttack.Add(this, onAttack.Raise);
        character.onDamaged.Add(this, onDamaged.Raise);
        character.onDeath.Add(this, OnDeath);
    }

    // It is home again whenever nobody looks, at the latest when a visit begins.
    protected override void OnFrame()
    {
        _isActive = false;
        if (character.IsHalted()) return;

        if (!_hasArrived || (IsAtLeisure && !IsWatched)) ReturnHome();
        _hasArrived = true;
        _isActive = !character.IsResting() && (!IsAtLeisure || IsMoving() || IsWatched);
        if (!_isActive) return;

        state_timer += Time.Delta;
        Act();
        if (_updateTimer.Tick()) Think();
        look.SetRunning(is_running);
    }

    // Switched off by the distance, it would wait where the player has left it.
    protected override void OnDisable()
    {
        if (!character.GetSelectable().is_active && !IsDead()) ReturnHome();
    }

    /// <summary>In every frame in which it is active.</summary>
    protected abstract void Act();

    /// <summary>About twice a second while it is active.</summary>
    protected abstract void Think();

    protected virtual void OnDeath() => onDeath.Raise();

    protected virtual Vector3 FindWanderTarget(Vector3 direction) =>
        (wander == WanderBehavior.WanderFar ? Position : character.Home) + direction * Chance.Shared.Range(0f, wander_range);

    protected void Wander()
    {
        if (state_timer > wander_interval && wander != WanderBehavior.None)
        {
            state_timer = Chance.Shared.Range(-1f, 1f);
            Stroll();
        }

        if (character.IsStuck()) character.Stop();
    }

    protected void Stroll() => character.MoveTo(FindWanderTarget(Senses.AnyDirection()));

    private void ReturnHome()
    {
        var isHome = wander == WanderBehavior.WanderFar || Vectors.FlatDistance(Position, character.Home) <= wander_range + Stray;
        if (isHome || (_hasArrived && IsInSight(character.Home))) return;

        character.Stop();
        character.PutAt(character.Home);
        character.StepAside();
    }

    private float SightRange => MathF.Max(2 * detect_range, 0.8f * character.GetSelectable().active_range);
    private bool IsWatched => IsInSight(Position);

    private bool IsInSight(Vector3 place)
    {
        var camera = TheCamera.Get();
        return camera != null && Vector3.Distance(camera.GetTargetPos(), place) < SightRange;
    }
}
