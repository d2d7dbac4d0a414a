/*
 * Gathers figures about a match from two sources: events, which OnCreate subscribes to, and a look
 * at each fighter on every physics step. The events feed the counters and the list of deaths,
 * while the steps find first contacts and the longest time without progress. ToString puts nearly
 * all of it into one line. Flights are counted only for fighters whose spawn event comes after
 * OnCreate, because Watch hooks into their brains then.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Counts what computer fighters do in a match, and watches for those who walk without getting anywhere.</summary>
public class MatchRecord : Script
{
    /// <summary>
    /// In units along the ground, measured from where the fighter last made progress and not from
    /// step to step.
    /// </summary>
    private const float MinProgress = 0.75f;

    // About as far as a player sees around the own fighter.
    private const float SightRadius = 10;

    private readonly Dictionary<Fighter, double> _firstContacts = [];
    private readonly List<double> _deaths = [];
    /// <summary>
    /// Where and when each fighter last made progress, or was last seen not walking.
    /// </summary>
    private readonly Dictionary<Fighter, (Vector3 Place, double Since)> _progress = [];
    private readonly List<int> _aliveByMinute = [];
    /// <summary>
    /// Belongs to LongestStuckSeconds and changes only together with it.
    /// </summary>
    private string _stuckAt = "nowhere";

    public int WeaponsTaken { get; private set; }
    public int BoxesOpened { get; private set; }
    public int OrbsTaken { get; private set; }
    public int PotionsTaken { get; private set; }
    public int SkillsUsed { get; private set; }
    public int Flights { get; private set; }
    public int KilledByFighters { get; private set; }
    public int KilledByRing { get; private set; }
    public double LongestStuckSeconds { get; private set; }

    /// <summary>Seconds into the match at which each fighter fell.</summary>
    public IReadOnlyList<double> Deaths => _deaths;

    /// <summary>Seconds into the match at which somebody first had another fighter in sight; null when nobody ever was.</summary>
    public double? FirstContactOf(Fighter fighter) => _firstContacts.TryGetValue(fighter, out var seconds) ? seconds : null;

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
        foreach (var fighter in Fighter.All)
        {
            CheckProgress(fighter);
            // The search through all others stops for a fighter once its first contact is known;
            // later ones never overwrite it.
            if (!_firstContacts.ContainsKey(fighter) && SeesAnother(fighter)) _firstContacts.Add(fighter, Time.SinceSceneLoad);
        }
    }

    public override string ToString()
    {
        var winner = NetworkPlayerManager.Instance.Winner;
        // A winner is expected to have experience and a weapon in hand.
        var end = winner == null
            ? "no winner"
            : $"won at level {winner.Get<Exp>()!.CurrentLevel} with {winner.GetAbility<WeaponHand>()!.CurrentWeapon!.Name}";
        return $"{Time.SinceSceneLoad:0} s, {end}; alive by minute {string.Join(' ', _aliveByMinute)}; " +
            $"{KilledByFighters} defeated, {KilledByRing} by the ring; {WeaponsTaken} weapons, {BoxesOpened} boxes, {OrbsTaken} orbs, " +
            $"{PotionsTaken} potions, {SkillsUsed} skills, {Flights} flights; stuck {LongestStuckSeconds:0.0} s ({_stuckAt}); " +
            $"deaths at {string.Join(' ', _deaths.Select(seconds => $"{seconds:0}"))}";
    }

    private static bool SeesAnother(Fighter fighter)
    {
        // Only distance counts: walls between the two are not considered, and the dead are passed
        // over.
        foreach (var other in Fighter.All)
            if (other != fighter && !other.IsDead && Vectors.FlatDistance(other.Position, fighter.Position) < SightRadius) return true;

        return false;
    }

    private void Watch(SceneObject fighter)
    {
        // Fighters without a brain are skipped. Each entry into the state counts, so one fighter
        // who flees three times adds 3.
        if (fighter.Get<AIBrain>().IsAlive(out var brain)) brain.FindState(FighterBrain.Flee)!.Entered += () => Flights++;
    }

    private void CountPick(PickEvent pick)
    {
        // The tests are separate, so an item that fits two of these types would count for both;
        // one that fits none is ignored.
        if (pick.Item is CustomPickableWeapon) WeaponsTaken++;
        if (pick.Item is PickableExp) OrbsTaken++;
        if (pick.Item is PickableLootBox) BoxesOpened++;
        if (pick.Item is PickablePotion) PotionsTaken++;
    }

    private void CountDeath(CharacterDeathEvent death)
    {
        _deaths.Add(Time.SinceSceneLoad);
        // Every death without an instigator goes to the ring, whatever caused it.
        if (death.Instigator != null) KilledByFighters++;
        else KilledByRing++;
    }

    // Standing on a weapon or trading blows on one spot is not being stuck.
    private void CheckProgress(Fighter fighter)
    {
        var state = fighter.Get<AIBrain>()!.CurrentState?.Name;
        var isWalking = fighter.Movement.Current == MovementState.Walking && state is not (FighterBrain.Attack or FighterBrain.Skill);
        // Starts the measurement afresh for a fighter seen for the first time, one who is not
        // walking or fights, and one who has got more than MinProgress away.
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
