using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// What is seen and heard of an animal. It measures how fast its object really moves, so feet do not slide, not against a wall and not
/// on another player's screen.
/// </summary>
public class CreatureLook : Script
{
    public Animator animator = null!;

    /// <summary>Names of sounds; empty for none.</summary>
    public string voice = "", hurt_voice = "", step_sound = "";

    /// <summary>Now and then it nibbles at the ground where it stands.</summary>
    public bool grazes;

    /// <summary>How deep the model lies in water; 0 for what does not swim.</summary>
    public float draught;

    private const float SlowestWalk = 0.1f, FastestRun = 12f;
    private const float ChatterRange = 14f, QuietSeconds = 4f;

    private static double s_lastChatter;

    private Character? _character;
    private Vector3 _lastPlace;
    private float _speed, _untilCall, _untilGraze, _lift;

    private bool IsDead => _character != null && _character.IsDead();

    protected override void OnCreate()
    {
        _untilCall = Chance.Shared.Range(3f, 30f);
        _untilGraze = Chance.Shared.Range(1f, 8f);
        if (step_sound != "") animator.Marked.Add(OnMark);
        if (!Get<Character>().IsAlive(out var character)) return;

        _character = character;
        character.onAttack.Add(this, () => Play("Attack"));
        character.onDamaged.Add(OnDamaged);
        character.onDeath.Add(OnDeath);
    }

    protected override void OnEnable() => _lastPlace = Position;

    protected override void OnFrame()
    {
        animator.Enabled = !TheGame.IsPausedNow();
        if (!animator.Enabled || IsDead || Time.Delta <= 0) return;

        var speed = MathF.Min(Vectors.FlatDistance(Position, _lastPlace) / Time.Delta, FastestRun);
        _lastPlace = Position;
        _speed = Vectors.Lerp(_speed, speed, 15 * Time.Delta);
        animator.Set("Speed", _speed);
        animator.Set("Move", _speed > SlowestWalk);

        StandOnWhatIsSeen();
        if (IsDue(ref _untilCall, 15, 45)) CallIfQuiet();
        if (grazes && _speed < SlowestWalk && IsDue(ref _untilGraze, 4, 10)) Play("Eat");
    }

    // Far away, where the scripts are switched off, the bones stand still too.
    protected override void OnDisable()
    {
        if (animator != null) animator.Enabled = false;
    }

    public void Play(string trigger)
    {
        if (!IsDead) animator.SetTrigger(trigger);
    }

    public void SetRunning(bool isRunning) => animator.Set("Run", isRunning);

    public void Call() => PositionalSound.Play(voice, voice, Position);

    // However large the herd, there is some quiet between two calls.
    private void CallIfQuiet()
    {
        if (Math.Abs(Time.Now - s_lastChatter) < QuietSeconds || !PlayerCharacter.GetFirst().IsAlive(out var listener)) return;
        if (Vector3.Distance(listener.Position, Position) > ChatterRange) return;

        s_lastChatter = Time.Now;
        Call();
    }

    private static bool IsDue(ref float secondsLeft, float shortestPause, float longestPause)
    {
        secondsLeft -= Time.Delta;
        if (secondsLeft > 0) return false;

        secondsLeft = Chance.Shared.Range(shortestPause, longestPause);
        return true;
    }

    // It lies in the water, and on a bed it stands higher than its object.
    private void StandOnWhatIsSeen()
    {
        var wanted = IsOnWater() ? -draught : Footing.GetSeenHeight(Position) - Position.Y;
        var lift = Vectors.MoveToward(_lift, wanted, 2 * Time.Delta);
        if (lift == _lift) return;

        animator.Transform.LocalPosition += Vector3.UnitY * (lift - _lift);
        _lift = lift;
    }

    private bool IsOnWater() =>
        draught > 0 && Physics.Ray(Position + Vector3.UnitY * 0.1f, -Vector3.UnitY, out _, 0.25f, 1 << Layers.Water);

    private void OnMark(string mark)
    {
        if (mark == "step") PositionalSound.Play("hooves", step_sound, Position, range: 10, volume: 0.5f);
    }

    private void OnDamaged()
    {
        Play("Damaged");
        PositionalSound.Play("hurt animal", hurt_voice, Position);
    }

    // The hit that killed it has triggered a flinch, which would lift it up again.
    private void OnDeath()
    {
        animator.Rebind();
        animator.SetTrigger("Death");
    }
}
