using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Counts what computer fighters do in a match, and watches for those who walk without getting anywhere.</summary>
public class MatchRecord : Script
{
    private const float MinProgress = 0.75f;

    private readonly Dictionary<Fighter, (Vector3 Place, double Since)> _progress = [];
    private readonly List<int> _aliveByMinute = [];
    private string _stuckAt = "nowhere";

    public int WeaponsTaken { get; private set; }
    public int BoxesOpened { get; private set; }
    public int OrbsTaken { get; private set; }
    public int SkillsUsed { get; private set; }
    public int Flights { get; private set; }
    public int KilledByFighters { get; private set; }
    public int KilledByRing { get; private set; }
    public double LongestStuckSeconds { get; private set; }

    protected override void OnCreate()
    {
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned => Watch(spawned.newlySpawnedPlayer));
        EventBus.Listen<WeaponSkillUseEvent>(this, _ => SkillsUsed++);
        EventBus.Listen<PickEvent>(this, CountPick);
        EventBus.Listen<CharacterDeathEvent>(this, CountDeath);
        Repeat(60, 60, () => _aliveByMinute.Add(NetworkPlayerManager.Instance.AliveCount));
    }

    protected override void OnPhysicsStep()
    {
        foreach (var fighter in Fighter.All) CheckProgress(fighter);
    }

    public override string ToString()
    {
        var winner = NetworkPlayerManager.Instance.Winner;
        var end = winner == null
            ? "no winner"
            : $"won at level {winner.Get<Exp>()!.CurrentLevel} with {winner.GetAbility<WeaponHand>()!.CurrentWeapon!.Name}";
        return $"{Time.SinceSceneLoad:0} s, {end}; alive by minute {string.Join(' ', _aliveByMinute)}; " +
            $"{KilledByFighters} defeated, {KilledByRing} by the ring; {WeaponsTaken} weapons, {BoxesOpened} boxes, {OrbsTaken} orbs, " +
            $"{SkillsUsed} skills, {Flights} flights; stuck {LongestStuckSeconds:0.0} s ({_stuckAt})";
    }

    private void Watch(SceneObject fighter)
    {
        if (fighter.Get<AIBrain>().IsAlive(out var brain)) brain.FindState(FighterBrain.Flee)!.Entered += () => Flights++;
    }

    private void CountPick(PickEvent pick)
    {
        if (pick.Item is CustomPickableWeapon) WeaponsTaken++;
        if (pick.Item is PickableExp) OrbsTaken++;
        if (pick.Item is PickableLootBox) BoxesOpened++;
    }

    private void CountDeath(CharacterDeathEvent death)
    {
        if (death.Instigator != null) KilledByFighters++;
        else KilledByRing++;
    }

    // Standing on a weapon or trading blows on one spot is not being stuck.
    private void CheckProgress(Fighter fighter)
    {
        var state = fighter.Get<AIBrain>()!.CurrentState?.Name;
        var isWalking = fighter.Movement.Current == MovementState.Walking && state is not (FighterBrain.Attack or FighterBrain.Skill);
        if (!isWalking || !_progress.TryGetValue(fighter, out var last)
            || Vectors.FlatDistance(last.Place, fighter.Position) > MinProgress)
        {
            _progress[fighter] = (fighter.Position, Time.Now);
        }
        else if (Time.Now - last.Since > LongestStuckSeconds)
        {
            LongestStuckSeconds = Time.Now - last.Since;
            _stuckAt = $"{state} at {fighter.Position.X:0}, {fighter.Position.Z:0}";
        }
    }
}
