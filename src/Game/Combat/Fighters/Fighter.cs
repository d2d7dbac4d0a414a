using System.Numerics;
using Quorrin.Engine;

namespace Combat;

/// <summary>Somebody who fights, steered by a player's input or by a brain. What they can do is in their abilities.</summary>
public class Fighter : Script
{
    /// <summary>Fighters look, shoot and are hit at this height.</summary>
    public const float HipHeight = 0.7f;

    public FighterType Type = FighterType.Computer;

    /// <summary>The child that shows the fighter and carries the weapon.</summary>
    public SceneObject Model = null!;

    /// <summary>Off, the fighter leaves its animator to somebody else.</summary>
    public bool DrivesAnimator = true;

    private static readonly List<Fighter> s_all = Statics.List<Fighter>();

    private List<FighterAbility> _abilities = [];
    private float _conditionSeconds;

    /// <summary>Every active fighter, the dead among them.</summary>
    public static IReadOnlyList<Fighter> All => s_all;

    public string PlayerID { get; private set; } = FighterInput.DefaultPlayerID;

    /// <summary>Null for the computer, and for a player whose input is on another machine.</summary>
    public FighterInput? Input { get; private set; }

    public StateMachine<FighterCondition> Condition { get; } = new();
    public StateMachine<MovementState> Movement { get; } = new();

    public FighterBody Body { get; private set; } = null!;
    public Health Health { get; private set; } = null!;
    public SceneObject CameraTarget { get; private set; } = null!;

    public bool IsPlayer => Type == FighterType.Player;
    public bool IsDead => Condition.Current == FighterCondition.Dead;

    /// <summary>Where it faces; the model follows within a physics step.</summary>
    public Vector3 Forward => Body.Enabled ? Body.Heading : Transform.Forward;

    protected override void OnCreate()
    {
        Body = Get<FighterBody>()!;
        Health = Get<Health>()!;
        if (Model == null) Model = Object;
        CameraTarget = new SceneObject("CameraTarget", Object);
        _abilities = Object.GetAllBelow<FighterAbility>();
    }

    protected override void OnEnable() => s_all.Add(this);

    protected override void OnFrame()
    {
        if (Time.Delta <= 0 || IsDead) return;

        CountDownCondition();
        foreach (var ability in _abilities)
        {
            if (!ability.IsPermitted) continue;

            if (Input != null) ability.HandleInput();
            ability.ProcessAbility();
        }
    }

    protected override void OnDisable() => s_all.Remove(this);

    /// <summary>The first ability of a class, or null.</summary>
    public T? GetAbility<T>() where T : FighterAbility => GetBelow<T>();

    public void SetPlayerID(string playerId)
    {
        PlayerID = playerId;
        BindInput();
    }

    /// <summary>Takes the input that has this fighter's player id.</summary>
    public void BindInput() => Input = IsPlayer ? FighterInput.Of(PlayerID) : null;

    /// <summary>Afterwards the condition is normal again. The dead stay dead.</summary>
    public void SetConditionFor(FighterCondition condition, float seconds, bool resetForces = false)
    {
        if (IsDead || seconds <= 0) return;

        Condition.Change(condition);
        _conditionSeconds = seconds;
        if (resetForces) Body.ResetForces();
    }

    /// <summary>Ends whatever the fighter was doing.</summary>
    public void Reset()
    {
        _conditionSeconds = 0;
        Movement.Change(MovementState.Idle);
        Body.Stop();
        foreach (var ability in _abilities) ability.ResetAbility();
    }

    private void CountDownCondition()
    {
        if (_conditionSeconds <= 0) return;

        _conditionSeconds -= Time.Delta;
        if (_conditionSeconds <= 0) Condition.Change(FighterCondition.Normal);
    }
}

public enum FighterType { Player, Computer }

public enum FighterCondition { Normal = 0, Dashing = 1, Frozen = 2, Paused = 3, Dead = 4, Stunned = 5, UsingSkill = 6 }

public enum MovementState { Idle, Walking, Dashing }
