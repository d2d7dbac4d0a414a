using Combat;
using Combat.Addons;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>
/// Sixty matches of the computer alone, faster than life. Each must end with one winner, no error and nobody stuck. One of the fighters
/// counts as a player and only gathers orbs, as a newcomer does: that one should never be alone for long, and fall no sooner than others.
/// Nor should another one, who gathers only in the middle. Sixty more matches last until three have fallen, with a player who stands still.
/// </summary>
public sealed class MatchesComparison : Comparison
{
    public const float LongestSeconds = 420;

    private const int Matches = 60;
    private const int Fighters = 20;

    // The ring closes in for the second time from 100 to 112 s.
    private const double SecondRing = 112;

    public override string Name => "matches";
    public override string Summary =>
        "sixty battles of computer fighters without a window: winners, errors, fighters stuck, length, deaths, how newcomers do";
    public override int Rounds => 1;

    public static void Prepare()
    {
        // Nobody answers there: names and reports are not measured, and no local servers are started for them.
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", "http://127.0.0.1:1");
        Loop.Claim();
        Log.WritesToConsole = false;
        GameModels.OpenWorks();
        GameTemplates.Register();
    }

    public override void Run(Figures figures)
    {
        var errors = 0;
        void Count(LogEntry entry)
        {
            if (entry.Level is LogLevel.Info or LogLevel.Warning) return;
            if (errors++ < 10) Console.Error.WriteLine($"{entry.Source}: {entry.Error?.ToString() ?? entry.Text}");
        }

        Log.Written += Count;
        var matches = Enumerable.Range(1, Matches).Select(Play).ToList();
        var earlyFalls = Enumerable.Range(1, Matches).Count(_ => FallsEarlyStandingStill());
        Log.Written -= Count;

        figures.Add("matches without exactly one winner", matches.Count(match => !match.HasOneWinner), "", aim: 1);
        figures.Add("errors in the log", errors, "", aim: 1);
        figures.Add("the longest that a fighter walked without getting anywhere", matches.Max(match => match.LongestStuck), "s", aim: 4);
        figures.Add("the shortest match", matches.Min(match => match.Seconds), "s");
        figures.Add("the median match", Figures.MedianOf(matches.Select(match => match.Seconds)), "s");
        figures.Add("the longest match", matches.Max(match => match.Seconds), "s");
        figures.Add("who only gathers meets somebody after, median", Figures.MedianOf(matches.Select(match => match.FirstContact)), "s",
            aim: 30);
        figures.Add("who only gathers meets somebody after, at worst", matches.Max(match => match.FirstContact), "s", aim: 60);
        figures.Add("who only gathers has nobody near for, median", Figures.MedianOf(matches.Select(match => match.LongestAlone)), "s",
            aim: 40);
        figures.Add("who only gathers has nobody near for, at worst", matches.Max(match => match.LongestAlone), "s", aim: 90);
        figures.Add("the longest time without a death, median", Figures.MedianOf(matches.Select(match => match.LongestPause)), "s",
            aim: 45);
        figures.Add("the longest time without a death, at worst", matches.Max(match => match.LongestPause), "s");
        AddNewcomers(figures, matches, earlyFalls);
        var deaths = matches.SelectMany(match => match.Deaths).ToList();
        figures.Add("deaths before the second ring has closed in", 100.0 * deaths.Count(seconds => seconds < SecondRing) / deaths.Count,
            "%", aim: 50);
    }

    // Of twenty places, the middle ones are 10 and 11.
    private static void AddNewcomers(Figures figures, List<Result> matches, int earlyFalls)
    {
        const int OneInTen = Matches / 10;
        figures.Add("who only gathers falls after, median", Figures.MedianOf(matches.Select(match => match.FellAt)), "s");
        figures.Add("who only gathers is one of the first three to fall", matches.Count(match => match.Place > Fighters - 3), "matches",
            aim: OneInTen + 1);
        AddPlace(figures, "who only gathers", matches.Select(match => match.Place));
        AddPlace(figures, "who stays in the middle", matches.Select(match => match.PlaceInMiddle));
        figures.Add("who stands still is one of the first three to fall", earlyFalls, "matches", aim: 3 * Matches / Fighters + 1);
    }

    private static void AddPlace(Figures figures, string who, IEnumerable<int> places)
    {
        var place = Figures.MedianOf(places.Select(place => (double)place));
        figures.Add($"{who} comes, median", place, "th");
        figures.Add("which is so far from the middle of the field", Math.Abs(place - 10.5), "places", aim: 4);
    }

    private static void Begin()
    {
        Prepare();
        Scenes.Add<ComputerBattleScene>(ComputerBattleScene.Name);
        Scenes.Load(ComputerBattleScene.Name);
        Loop.Frame(1 / 60f);
    }

    private static T AddNewcomer<T>() where T : Newcomer, new() =>
        Chance.Shared.Pick(Fighter.All.Where(fighter => !fighter.IsPlayer).ToList()).Object.Add<T>();

    private static bool FallsEarlyStandingStill()
    {
        Begin();
        var newcomer = AddNewcomer<Newcomer>();
        var record = Find.First<MatchRecord>()!;
        while (record.Deaths.Count < 3 && Time.SinceSceneLoad < LongestSeconds) Loop.Frame(1 / 60f);
        Loop.End();
        return newcomer.FellAt != null;
    }

    private static Result Play(int number)
    {
        Begin();
        var newcomer = AddNewcomer<Gatherer>();
        var inMiddle = AddNewcomer<GathererInMiddle>();
        var gatherer = newcomer.Get<Fighter>()!;
        var record = Find.First<MatchRecord>()!;
        while (NetworkPlayerManager.Instance.Winner == null && Time.SinceSceneLoad < LongestSeconds) Loop.Frame(1 / 60f);

        var winner = NetworkPlayerManager.Instance.Winner;
        var hasOneWinner = winner != null && Fighter.All.Where(fighter => !fighter.IsDead).SequenceEqual([winner]);
        var firstContact = record.FirstContactOf(gatherer) ?? Time.SinceSceneLoad;
        var fellAt = newcomer.FellAt ?? Time.SinceSceneLoad;
        var result = new Result(hasOneWinner, Time.SinceSceneLoad, record.LongestStuckSeconds, firstContact, newcomer.LongestAlone, fellAt,
            newcomer.Place, inMiddle.Place, [.. record.Deaths]);
        var fate = $"the gatherer met somebody at {firstContact:0} s, was alone for up to {newcomer.LongestAlone:0} s, " +
            $"had up to {newcomer.LargestCrowd} others near, and fell at {fellAt:0} s as number {newcomer.Place}; " +
            $"the one in the middle fell as number {inMiddle.Place}";
        Console.WriteLine($"match {number}: {record}; {fate}");
        Loop.End();
        return result;
    }

    private sealed record Result(bool HasOneWinner, double Seconds, double LongestStuck, double FirstContact, double LongestAlone,
        double FellAt, int Place, int PlaceInMiddle, double[] Deaths)
    {
        public double LongestPause => Deaths.Prepend(0).Zip(Deaths, (last, next) => next - last).Max();
    }

    /// <summary>Takes the place of a player, as healthy and as fast as one, who has not found the keys yet.</summary>
    private class Newcomer : Script
    {
        /// <summary>Seconds into the match; null while it lives.</summary>
        public double? FellAt { get; private set; }

        /// <summary>1 for the winner.</summary>
        public int Place { get; private set; } = 1;

        protected override void OnCreate()
        {
            var self = Get<Fighter>()!;
            self.Type = FighterType.Player;
            self.GetAbility<FighterMovement>()!.MovementSpeed = FighterTemplates.Player.Prototype.Get<FighterMovement>()!.WalkSpeed;
            Get<AIBrain>()!.IsBrainActive = false;
            self.Reset();
            EventBus.Listen<CharacterDeathEvent>(this, death =>
            {
                if (death.Owner != self) return;

                FellAt = Time.SinceSceneLoad;
                Place = 1 + Fighter.All.Count(other => other != self && !other.IsDead);
            });
        }
    }

    /// <summary>Runs from one orb of the safe zone to the next, looks around at each, and fights nobody.</summary>
    private class Gatherer : Newcomer
    {
        private const double SecondsToLookAround = 1;

        // A little farther than a player sees.
        private const float NearRadius = 12;

        private PickableExp? _goal;
        private double _restsUntil;
        private double _lastCompanyAt;
        private RestrictedArea _zone = null!;

        /// <summary>How far from the middle of the safe zone it goes for an orb.</summary>
        protected virtual float Range => float.PositiveInfinity;

        /// <summary>The most seconds in a row, while it lived, in which nobody was near.</summary>
        public double LongestAlone { get; private set; }

        /// <summary>The most who were near at once.</summary>
        public int LargestCrowd { get; private set; }

        protected override void OnFirstFrame() => _zone = Find.First<RestrictedArea>()!;

        protected override void OnFrame()
        {
            if (FellAt == null) WatchCompany();
            if (_goal != null && _goal.Object.IsActive && _zone.IsSafe(_goal.Position)) return;

            if (_goal != null)
            {
                _goal = null;
                _restsUntil = Time.Now + SecondsToLookAround;
                Get<FighterPath>()!.Stop();
            }

            if (Time.Now < _restsUntil) return;

            _goal = Find.All<PickableExp>()
                .Where(orb => _zone.IsSafe(orb.Position) && Vectors.FlatDistance(orb.Position, _zone.CurrentAreaCenter) < Range)
                .MinBy(orb => Vectors.FlatDistance(orb.Position, Position));
            Get<FighterPath>()!.SetDestination(_goal != null ? _goal.Object : _zone.Object);
        }

        private void WatchCompany()
        {
            bool IsNear(Fighter other) => !other.IsDead && Vectors.FlatDistance(other.Position, Position) < NearRadius;
            var others = Fighter.All.Count(IsNear) - 1;
            LargestCrowd = Math.Max(LargestCrowd, others);
            if (others > 0) _lastCompanyAt = Time.SinceSceneLoad;
            LongestAlone = Math.Max(LongestAlone, Time.SinceSceneLoad - _lastCompanyAt);
        }
    }

    /// <summary>Follows no trail of orbs outwards, and waits where there are no more.</summary>
    private sealed class GathererInMiddle : Gatherer
    {
        protected override float Range => 15;
    }
}
