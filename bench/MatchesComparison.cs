using Combat;
using Combat.Addons;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>
/// Twenty matches of the computer alone, faster than life. Each must end with one winner, no error and nobody stuck. One of the fighters
/// only gathers orbs, as a newcomer does, and should soon meet somebody.
/// </summary>
public sealed class MatchesComparison : Comparison
{
    public const float LongestSeconds = 420;

    private const int Matches = 20;

    // The ring closes in for the second time from 100 to 112 s.
    private const double SecondRing = 112;

    public override string Name => "matches";
    public override string Summary =>
        "twenty battles of computer fighters without a window: winners, errors, fighters stuck, length, first contact, deaths";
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
        var deaths = matches.SelectMany(match => match.Deaths).ToList();
        figures.Add("deaths before the second ring has closed in", 100.0 * deaths.Count(seconds => seconds < SecondRing) / deaths.Count,
            "%", aim: 50);
    }

    private static Result Play(int number)
    {
        Prepare();
        Scenes.Add<ComputerBattleScene>(ComputerBattleScene.Name);
        Scenes.Load(ComputerBattleScene.Name);
        Loop.Frame(1 / 60f);

        var record = Find.First<MatchRecord>()!;
        var gatherer = Chance.Shared.Pick(Fighter.All);
        gatherer.Object.Add<Gatherer>();
        while (NetworkPlayerManager.Instance.Winner == null && Time.SinceSceneLoad < LongestSeconds) Loop.Frame(1 / 60f);

        var winner = NetworkPlayerManager.Instance.Winner;
        var hasOneWinner = winner != null && Fighter.All.Where(fighter => !fighter.IsDead).SequenceEqual([winner]);
        var firstContact = record.FirstContactOf(gatherer) ?? Time.SinceSceneLoad;
        var result = new Result(hasOneWinner, Time.SinceSceneLoad, record.LongestStuckSeconds, firstContact, [.. record.Deaths]);
        Console.WriteLine($"match {number}: {record}; first contact of the gatherer at {firstContact:0} s");
        Loop.End();
        return result;
    }

    private sealed record Result(bool HasOneWinner, double Seconds, double LongestStuck, double FirstContact, double[] Deaths);

    /// <summary>Runs from one orb of the safe zone to the next and fights nobody.</summary>
    private sealed class Gatherer : Script
    {
        private PickableExp? _goal;
        private RestrictedArea _zone = null!;

        protected override void OnFirstFrame()
        {
            _zone = Find.First<RestrictedArea>()!;
            Get<AIBrain>()!.IsBrainActive = false;
        }

        protected override void OnFrame()
        {
            if (_goal != null && _goal.Object.IsActive && _zone.IsSafe(_goal.Position)) return;

            _goal = Find.All<PickableExp>().Where(orb => _zone.IsSafe(orb.Position))
                .MinBy(orb => Vectors.FlatDistance(orb.Position, Position));
            Get<FighterPath>()!.SetDestination(_goal != null ? _goal.Object : _zone.Object);
        }
    }
}
