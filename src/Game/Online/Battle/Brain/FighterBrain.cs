/*
 * Builds the state machine of a computer fighter. The constructor adds the components that several
 * states share, then AddTo creates the states around them and adds the two state listeners last. A
 * fight runs from Chase to Attack, on to Skill or Circle, and from Circle back to Chase. A lost
 * target or a chase given up leads through Withdraw to Wander, and leaving the ring leads to
 * Return. The brain, the temper and the wandering and path actions are single instances, so a
 * setting changed on one of them changes each state that uses it.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Composes the brain of a computer fighter: its actions, its decisions and the states that tie them together.</summary>
public sealed class FighterBrain
{
    /// <summary>
    /// Taken from the global listener's constant, so that both go by the same name.
    /// </summary>
    public const string Wander = AIGlobalStateListener.WanderingState;
    public const string Loot = "Loot";
    public const string Rest = "Look Around";
    public const string Chase = "Chase";
    public const string Attack = "Attack";
    public const string Circle = "Circle";
    public const string Skill = "Use Skill";
    public const string Flee = "Flee";
    public const string Withdraw = "Withdraw";
    public const string Return = "Return To Ring";

    private const float SightRadius = 10;
    /// <summary>
    /// Wider than the sight, so that an enemy noticed at 10 is not dropped again at 11; the chase
    /// goes on up to 16.
    /// </summary>
    private const float GiveUpDistance = 16;

    private readonly SceneObject _root;
    private readonly CustomAIBrain _brain;
    private readonly AITemper _temper;
    private readonly CustomAIActionMoveRandomly3DInsideBounds _wander;
    private readonly AIActionPathToTarget _path;
    private readonly AIDetectItems _seesLoot;
    private readonly AIDecision _seesEnemy;
    private readonly AIDecision _targetLives;
    private readonly AIDecision _isInRange;
    private readonly AITransition _toRing;
    private readonly AITransition _toFlight;

    private FighterBrain(SceneObject root, Action<AITemper> setTemper)
    {
        _root = root;
        _brain = root.Add<CustomAIBrain>(brain => brain.ActionInterval = 0.08f);
        _temper = root.Add(setTemper);
        _wander = AddWandering();
        _path = root.Add<AIActionPathToTarget>();
        _seesLoot = AddLootDetection();
        _seesEnemy = root.Add<CustomAIDecisionDetectTargetRadius3DWithCooldown>(sight =>
        {
            sight.Radius = SightRadius;
            sight.Filter = _temper.WouldFight;
        });
        _targetLives = root.Add<AIDecisionTargetLives>();
        _isInRange = root.Add<AIDecisionTargetInRange>();
        // These two transitions are made once and reused by several states. Return ends on a
        // different ring value, 4, so that leaving the ring and being back in it are judged
        // separately.
        _toRing = new(When(() => !_temper.IsInRing(0.5f)), Return);
        _toFlight = new(When(() => _temper.WantsToFlee), Flee);
    }

    /// <summary>For a fighter that has its abilities already.</summary>
    public static void AddTo(SceneObject fighter, Action<AITemper> setTemper)
    {
        var made = new FighterBrain(fighter, setTemper);
        // The order matters: Attacking() creates the brain's skill action by way of
        // AddSkillChoice, and UsingSkill() puts that action into its own state. Built the other
        // way round, the Skill state would hold null.
        made._brain.States =
        [
            made.Wandering(), made.Looting(), made.Resting(), made.Chasing(), made.Attacking(), made.Circling(), made.UsingSkill(),
            made.Fleeing(), made.Withdrawing(), made.Returning(),
        ];
        fighter.Add<AILocalStateListener>();
        fighter.Add<AIGlobalStateListener>();
    }

    /// <summary>
    /// FightPace counts the fighters in these states to decide when the next fight may begin.
    /// Fleeing, withdrawing or having no state yet does not count, so a new fighting state has to
    /// be added here.
    /// </summary>
    public static bool IsFight(AIState? state) => state?.Name is Chase or Attack or Circle or Skill;

    /// <summary>
    /// The limit slows the walking action from the brain's 0.08 seconds to 0.4, while the decisions
    /// are still asked in between. Loot is followed only by the unarmed or the greedy.
    /// </summary>
    private AIState Wandering() => new(Wander)
    {
        ShouldBeLimited = true,
        TimeLimit = 0.4f,
        Actions = [_wander],
        Transitions =
        [
            _toRing,
            new(_temper, Chase),
            new(_seesEnemy, Chase),
            new(_seesLoot, Loot) { OnlyIf = () => _seesLoot.IsUnarmed || _temper.IsGreedy },
        ],
    };

    /// <summary>
    /// Loot that is not reached within 7 seconds is given up through Withdraw, which does not look
    /// for loot; going straight to Wander could pick the same item again.
    /// </summary>
    private AIState Looting() => new(Loot)
    {
        Actions =
        [
            _root.Add<AIActionMoveTowardsItems>(going =>
            {
                going.pathfinder = _path;
                going.moveTowards = _root.Add<AIActionWalkToTarget>();
                going.moveRand = _wander;
            }),
        ],
        Transitions =
        [
            _toRing,
            new(_temper, Chase),
            new(_seesEnemy, Chase),
            new(_root.Add<AIDecisionLootedItems>(looted => looted.aIDetectItems = _seesLoot), Rest),
            new(_targetLives, null, Wander),
            new(After(7, 7), Withdraw),
        ],
    };

    /// <summary>
    /// Sight is not asked here, only the temper, so an enemy coming near does not by itself end the
    /// rest of 0.4 to 1.4 seconds.
    /// </summary>
    private AIState Resting() => new(Rest)
    {
        Entered = _temper.DelayLooting,
        Actions = [_root.Add<AIActionIdle>()],
        Transitions = [_toRing, new(_temper, Chase), new(After(0.4f, 1.4f), Wander)],
    };

    /// <summary>
    /// Where a decision has null as its first state, the fighter stays while the answer is yes and
    /// leaves on a no: a living target within 16 keeps the chase going. After 2.5 to 4 seconds out
    /// of range it is given up anyway.
    /// </summary>
    private AIState Chasing() => new(Chase)
    {
        Actions = [_path],
        Transitions =
        [
            _toRing,
            _toFlight,
            new(_targetLives, null, Withdraw),
            new(_isInRange, Attack),
            new(_root.Add<AIDecisionTargetWithin>(near => near.Distance = GiveUpDistance), null, Withdraw),
            new(After(2.5f, 4), Withdraw),
        ],
    };

    /// <summary>
    /// Moves and aims at the same time. If no skill is chosen within 1.2 to 2.2 seconds, the
    /// fighter breaks off to circle.
    /// </summary>
    private AIState Attacking() => new(Attack)
    {
        Actions =
        [
            _root.Add<AIActionCircleTarget>(feet => feet.SidewaysSpeed = 0.25f),
            _root.Add<CustomAIActionShootAimbot3D>(aim =>
            {
                aim.rangeToleranceDotProductAimbot = 0.98f;
                aim.meleeToleranceDotProductAimbot = 0.8f;
            }),
        ],
        Transitions = [_toRing, _toFlight, new(_targetLives, null, Withdraw), new(AddSkillChoice(), Skill), new(After(1.2f, 2.2f), Circle)],
    };

    // The pause between two attacks gives a player the chance to strike.
    private AIState Circling() => new(Circle)
    {
        Actions =
        [
            _root.Add<AIActionCircleTarget>(feet =>
            {
                feet.SidewaysSpeed = 0.7f;
                feet.ExtraDistance = 1.5f;
            }),
        ],
        Transitions = [_toRing, _toFlight, new(_targetLives, null, Withdraw), new(After(0.6f, 1.2f), Chase)],
    };

    /// <summary>
    /// Has no way out to the ring or to flight, so a skill is not broken off for either. The limit
    /// of 5 seconds keeps the action from starting the skill again on the next tick, and the exit
    /// is asked only once timeExecute is no longer above zero.
    /// </summary>
    private AIState UsingSkill() => new(Skill)
    {
        isSkill = true,
        ShouldBeLimited = true,
        TimeLimit = 5,
        Actions = [_brain.AIUseWeaponSKill],
        Transitions = [new(After(0.3f, 0.3f), Circle)],
    };

    private AIState Fleeing()
    {
        // Kept in a variable because the state's transition has to ask the very action that does
        // the running whether it is cornered.
        var away = _root.Add<AIActionMoveAwayFromTarget3DWithAvoidance>();
        // The flight lasts as long as this cooldown of 3 seconds runs; its end leads to Withdraw.
        var running = _root.Add<AIDecisionIsOnCooldown>(cooldown => cooldown.CooldownTime = 3);
        return new(Flee)
        {
            Entered = StartFlight,
            Actions = [away],
            Transitions = [_toRing, new(When(() => away.IsCornered), Withdraw), new(running, null, Withdraw)],
        };
    }

    // Walks on for a moment, ignoring loot and enemies, so that it does not turn back to what it has just given up.
    private AIState Withdrawing() => new(Withdraw)
    {
        Entered = _temper.CalmDown,
        Actions = [_wander],
        Transitions = [new(After(0.6f, 1.2f), Wander)],
    };

    /// <summary>
    /// Picks a new goal on entry, so that the fighter does not keep walking towards the one that
    /// led it out. Enemies and loot are ignored until it is back.
    /// </summary>
    private AIState Returning() => new(Return)
    {
        Entered = _wander.PickRandomPosition,
        Actions = [_wander],
        Transitions = [new(When(() => _temper.IsInRing(4)), Wander)],
    };

    /// <summary>
    /// The flight is recorded even when there is no target to dash away from.
    /// </summary>
    private void StartFlight()
    {
        _temper.RecordFlight();
        if (_brain.Target == null) return;

        // Points from the target to the fighter, on the ground only: at (3, 0, 4) with the target
        // at the origin, the dash gets (3, 4).
        var away = _root.Position - _brain.Target.Position;
        _root.Get<FighterDash>()!.TryDash(new Vector2(away.X, away.Z));
    }

    private CustomAIActionMoveRandomly3DInsideBounds AddWandering() => _root.Add<CustomAIActionMoveRandomly3DInsideBounds>(wander =>
    {
        wander.boundsType = BoundsType.Sphere;
        wander.maxDistanceFromCenter = 0.9f;
        wander.Pace = 0.65f;
        wander.MaximumDurationInADirection = 6;
        wander.MinimumDistance = 1.5f;
        wander.ObstaclesDetectionDistance = 0.3f;
    });

    private AIDetectItems AddLootDetection() => _root.Add<AIDetectItems>(sight =>
    {
        // The mask wants a bit, not the layer's number: layer 5 would become 32.
        sight.TargetLayerMask = 1 << Layers.Loot;
        sight.hpLoot = 0.7f;
        sight.shouldUseRandomRadius = true;
        sight.Radiuses =
            [new(AI_LOOT_TYPE.WEAPON, 16, 22), new(AI_LOOT_TYPE.BOX, 14, 20), new(AI_LOOT_TYPE.POTION, 12, 18),
                new(AI_LOOT_TYPE.EXP, 6, 10)];
    });

    /// <summary>
    /// Ties three parts to one skill action: the choice writes the index into it, the Skill state
    /// runs it, and the brain reads its execution time. A second instance would break that link.
    /// The fighter needs its skill ability and Exp before this runs.
    /// </summary>
    private CustomAIDetectTargetForUsingSkill AddSkillChoice()
    {
        _brain.CharacterUseWeaponSkill = _root.Get<CharacterUseWeaponSkill>()!;
        _brain.AIUseWeaponSKill = _root.Add<CustomAIUseWeaponSkill>(use =>
        {
            use.ShootForSkill = true;
            use.MinimumDistance = 1.2f;
        });
        return _root.Add<CustomAIDetectTargetForUsingSkill>(choice =>
        {
            choice.AIUsingSkill = _brain.AIUseWeaponSKill;
            choice.CharacterUseWeaponSkill = _brain.CharacterUseWeaponSkill;
            choice.characterExp = _root.Get<Exp>()!;
        });
    }

    /// <summary>
    /// Adds a new component with each call, so a decision meant for several states has to be kept,
    /// as _toRing and _toFlight are.
    /// </summary>
    private AIDecisionWhen When(Func<bool> condition) => _root.Add<AIDecisionWhen>(decision => decision.Condition = condition);

    /// <summary>
    /// Each use gets a timer of its own. Equal bounds, such as 7 and 7, leave no spread.
    /// </summary>
    private AIDecisionTimeIsUp After(float minSeconds, float maxSeconds) => _root.Add<AIDecisionTimeIsUp>(time =>
    {
        time.MinSeconds = minSeconds;
        time.MaxSeconds = maxSeconds;
    });
}
